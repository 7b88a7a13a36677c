/*
 * Keeps Lua tables and functions alive for C++, with one shared Reference per value. To finds the
 * value's index in the table at `known`, or enters a new Reference in the registry, in `known` and
 * in `all`, which must agree on the index. `all` is itself one holder, so Sweep lets go of entries
 * that have no other. Close makes the rest inert before the machine ends.
 */
#include "script/machine.h"
#include "script/stack.h"

#include <vector>

namespace script
{

namespace
{

using engine::Ref;

// Indices that the registry has given to other users stay null here, so loops test the entries.
std::vector<Ref<Reference>> all; // by index
std::size_t madeSinceSweep = 0, heldAtSweep = 0;

} // namespace

// Lua's registry holds each value under its index, and the table at `known` has the index by value.
Ref<Reference> Reference::To(lua_State* L, int index)
{
    lua_pushvalue(L, index);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::known);
    lua_pushvalue(L, -2);
    lua_rawget(L, -2);
    // A value not yet known gives nil, which reads as 0, and luaL_ref hands out no 0.
    if (const auto place = static_cast<std::size_t>(lua_tointeger(L, -1)))
    {
        lua_pop(L, 3);
        return all[place];
    }
    lua_pop(L, 1);

    // The limit grows with what was still held: after a sweep that found 1000, the 1257th new
    // reference starts the next one.
    if (++madeSinceSweep > 256 + heldAtSweep)
        References::Sweep();
    const Ref<Reference> reference = engine::Make<Reference>();
    reference->mIsTable = lua_istable(L, -2);
    lua_pushvalue(L, -2);
    const int place = luaL_ref(L, LUA_REGISTRYINDEX);
    reference->mIndex = place;
    // Moves the table below the value, which then serves as the key for its index.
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
            // The entry in `known` must go while the registry can still give the value. Once
            // luaL_unref has freed the index, luaL_ref may hand it to another value, and a stale
            // entry would lead To to the wrong Reference.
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
    Sweep();
    std::vector<Ref<Reference>> living;
    for (const Ref<Reference>& reference : all)
        if (reference)
            living.push_back(reference);
    return living;
}

void References::Close()
{
    // Holders elsewhere keep their objects, but index 0 makes IsLive false and Push give nil. No
    // luaL_unref is needed, since State::Close ends the whole machine afterwards.
    for (const Ref<Reference>& reference : all)
        if (reference)
            reference->mIndex = 0;
    all.clear();
}

Table Table::New()
{
    lua_State* const L = Machine::running;
    if (!L)
        return {};
    const StackGuard guard(L);
    lua_newtable(L);
    return Stack<Table>::Read(L, lua_gettop(L));
}

const std::string& Table::DebugName() const
{
    static const std::string NONE;
    return mReference ? mReference->name : NONE;
}

void Table::DebugName(std::string name)
{
    if (mReference)
        mReference->name = std::move(name);
}

Function Table::GetFunction(const std::string& name) const
{
    return Get<Function>(name);
}

int Table::Length() const
{
    const Opened table(*this);
    return table ? static_cast<int>(lua_objlen(table.L, -1)) : 0;
}

Table::Opened::Opened(const Table& table)
{
    if (!table.IsLive() || !Machine::running || !lua_checkstack(Machine::running, 8))
        return;
    L = Machine::running;
    ++Machine::depth;
    // Taken before the push, so that the destructor drops the table too.
    mTop = lua_gettop(L);
    table.mReference->Push(L);
}

Table::Opened::~Opened()
{
    if (!L)
        return;
    lua_settop(L, mTop);
    Machine::Leave();
}

int Table::Opened::Get()
{
    if (lua_getmetatable(L, -2))
    {
        lua_pop(L, 1);
        Protected(
            L, [](lua_State* inner) { return lua_gettable(inner, 1), 1; }, 2, 1);
    }
    else
        lua_rawget(L, -2);
    return lua_gettop(L);
}

void Table::Opened::Set()
{
    lua_rawset(L, -3);
}

void Stack<Table>::Push(lua_State* L, const Table& table)
{
    if (table)
        table.GetReference()->Push(L);
    else
        lua_pushnil(L);
}

Table Stack<Table>::Read(lua_State* L, int index)
{
    if (lua_istable(L, index))
        return Table(Reference::To(L, index));
    if (!lua_isnoneornil(L, index))
        ThrowWrongKind(L, index, "table");
    return {};
}

void Stack<Function>::Push(lua_State* L, const Function& function)
{
    if (function)
        function.GetReference()->Push(L);
    else
        lua_pushnil(L);
}

Function Stack<Function>::Read(lua_State* L, int index)
{
    if (lua_isfunction(L, index))
        return Function(Reference::To(L, index));
    // Nil and a missing argument pass as an empty Function; other values are refused.
    if (!lua_isnoneornil(L, index))
        ThrowWrongKind(L, index, "function");
    return {};
}

} // namespace script
