/*
 * Lets C++ work on Lua tables through references that keep them in the registry. Table::Opened
 * puts the table on the machine's stack, Get and Set then work with the keys and values pushed
 * above it, and the destructor drops all of that again. The Stack forms carry tables and functions
 * across, with nil standing for an empty one.
 */
#include "script/table.h"

#include "script/stack.h"

namespace script
{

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
    // While this is above 0, State::Close only notes the request, so the stack stays valid until
    // the destructor.
    ++Machine::depth;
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
    // A metatable's __index may run a script and raise an error, so that lookup goes through
    // Protected.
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
    // Takes the key and the value above the table. It is raw, so __newindex is not consulted, and
    // a nil value removes the key.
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
    if (!lua_isnoneornil(L, index))
        ThrowWrongKind(L, index, "function");
    return {};
}

} // namespace script
