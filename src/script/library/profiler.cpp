/*
 * Counts where scripts spend their time with LuaJIT's sampling profiler. Between Start and Stop a
 * callback adds up the samples per function, and scripts read the totals as a property. Start
 * leaves earlier counts in place, so several runs add up.
 */
#include "script/profiler.h"

#include "script/class.h"
#include "script/modules.h"

#include <luajit.h>

namespace script
{

namespace
{

void Describe(Members<Profiler>& c)
{
    c.Raw("start", [](lua_State* L) { return Profiler::Start(L), 0; });
    c.Raw("stop", [](lua_State* L) { return Profiler::Stop(L), 0; });
    c.Property("samples", &Profiler::Samples);
}
const Class<Profiler> offeredProfiler("VarneEngine.Profiler", Describe);

} // namespace

void Profiler::Start(lua_State* L)
{
    luaJIT_profile_start(
        L, "fi5", // by function, every 5 ms
        [](void*, lua_State* running, int samples, int)
        {
            std::size_t size = 0;
            // One level deep, so the running function counts and not its callers. The profiler
            // reuses its buffer, hence the copy as a key.
            const char* const name = luaJIT_profile_dumpstack(running, "f", 1, &size);
            sSamples[std::string(name, size)] += samples;
        },
        nullptr);
}

void Profiler::Stop(lua_State* L)
{
    luaJIT_profile_stop(L);
}

int OpenProfiler(lua_State* L)
{
    lua_getfield(L, LUA_GLOBALSINDEX, "VarneEngine");
    lua_getfield(L, -1, "Profiler");
    return 1;
}

} // namespace script
