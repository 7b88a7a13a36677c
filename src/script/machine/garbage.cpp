/*
 * Lets native memory that Lua cannot see drive its collector: reported bytes add up, and from 8
 * MiB on each report runs a collection step.
 */
#include "script/garbage.h"

#include "script/machine.h"

namespace script
{

void CountGarbage(std::size_t bytes) noexcept
try
{
    constexpr std::size_t TOLERATED = 8 << 20;
    static std::size_t uncollected = 0;
    uncollected += bytes;
    lua_State* const L = Machine::running;
    if (!L || uncollected < TOLERATED)
        return;
    const StackGuard guard(L);
    // In KiB and at least 1: 10000 bytes give 9 + 1 = 10.
    lua_pushinteger(L, static_cast<lua_Integer>(bytes / 1024 + 1));
    Protected( // scripts may have finalizers that fail
        L,
        [](lua_State* inner)
        {
            const bool isThrough = lua_gc(inner, LUA_GCSTEP, static_cast<int>(lua_tointeger(inner, 1)));
            lua_pushboolean(inner, isThrough);
            return 1;
        },
        1, 1);
    // Until a cycle ends, the sum stays and every report steps again.
    if (lua_toboolean(L, -1))
        uncollected = 0;
}
catch (...)
{
    ReportError();
}

} // namespace script
