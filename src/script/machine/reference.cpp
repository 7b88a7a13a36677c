/*
 * Keeps Lua tables and functions alive for C++ and gives the same value the same Reference each
 * time. Reference::To finds or makes the entry, which lives in three places that must agree: the
 * registry, the table at `known`, and `all`. References::Sweep drops entries from all three once
 * no one else holds them, and References::Close cuts off the rest.
 */
#include "script/reference.h"

#include "script/machine.h"

namespace script
{

namespace
{

using engine::Ref;

// Holds one count of each reference itself, so Holders() above 1 means that someone else uses it.
std::vector<Ref<Reference>> all; // by index
// The limit grows with what was in use: with 1000 held at the last sweep, the 1257th new reference
// starts the next.
std::size_t madeSinceSweep = 0, heldAtSweep = 0;

} // namespace

// Lua's registry holds each value under its index, and the table at `known` has the index by value.
Ref<Reference> Reference::To(lua_State* L, int index)
{
    lua_pushvalue(L, index);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::known);
    lua_pushvalue(L, -2);
    lua_rawget(L, -2);
    // A value not yet known gives nil, which reads as 0; luaL_ref never gives 0 for a real entry.
    if (const auto place = static_cast<std::size_t>(lua_tointeger(L, -1)))
    {
        lua_pop(L, 3);
        return all[place];
    }
    lua_pop(L, 1);

    if (++madeSinceSweep > 256 + heldAtSweep)
        References::Sweep();
    const Ref<Reference> reference = engine::Make<Reference>();
    reference->mIsTable = lua_istable(L, -2);
    lua_pushvalue(L, -2);
    const int place = luaL_ref(L, LUA_REGISTRYINDEX);
    reference->mIndex = place;
    lua_insert(L, -2);
    lua_pushinteger(L, place);
    lua_rawset(L, -3);
    lua_pop(L, 1);

    if (all.size() <= static_cast<std::size_t>(place))
        all.resize(static_cast<std::size_t>(place) + 1);
    all[static_cast<std::size_t>(place)] = reference;
    return reference;
}

void Reference::Push(lua_State* L) const
{
    if (IsLive())
        lua_rawgeti(L, LUA_REGISTRYINDEX, Index());
    else
        lua_pushnil(L);
}

std::string Reference::Text() const
{
    const char* const kind = mIsTable ? "table" : "function";
    if (!IsLive())
        return kind;
    const StackGuard guard(Machine::running);
    Push(Machine::running);
    lua_pushfstring(Machine::running, "%s: %p", kind, lua_topointer(Machine::running, -1));
    return lua_tostring(Machine::running, -1);
}

void References::Sweep()
{
    madeSinceSweep = heldAtSweep = 0;
    lua_State* const L = Machine::running;
    if (!L || !lua_checkstack(L, 4))
        return;
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::known);
    for (Ref<Reference>& reference : all)
        if (reference && reference->Holders() > 1)
            ++heldAtSweep;
        else if (reference)
        {
            // The value is fetched while its index is still valid, to clear its entry in `known`.
            // If that entry stayed after luaL_unref, To could return the reference of whatever
            // gets the index next.
            reference->Push(L);
            lua_pushnil(L);
            lua_rawset(L, -3);
            luaL_unref(L, LUA_REGISTRYINDEX, reference->Index());
            reference = nullptr;
        }
    lua_pop(L, 1);
}

std::vector<Ref<Reference>> References::All()
{
    // Sweeps first so that only references held elsewhere are listed; the copies then keep them
    // from being swept.
    Sweep();
    std::vector<Ref<Reference>> living;
    for (const Ref<Reference>& reference : all)
        if (reference)
            living.push_back(reference);
    return living;
}

// Makes no Lua calls. Holders keep their Reference objects, but the index 0 no longer leads to a
// value.
void References::Close()
{
    for (const Ref<Reference>& reference : all)
        if (reference)
            reference->mIndex = 0;
    all.clear();
}

} // namespace script
