/*
 * Reads plain Lua values strictly by their type, and carries a Value, which may be of several
 * kinds, to and from the stack. Push goes by the alternative held, Read by the Lua type. Managers
 * travel inside a Value as their watch, so both ways have to treat them alike.
 */
#include "script/value.h"

namespace script
{

double NumberAt(lua_State* L, int index)
{
    // lua_tonumber alone would also take the string "5" and turn other values into 0.
    if (lua_type(L, index) != LUA_TNUMBER) [[unlikely]]
        ThrowWrongKind(L, index, "number");
    return lua_tonumber(L, index);
}

bool BooleanAt(lua_State* L, int index)
{
    if (lua_type(L, index) != LUA_TBOOLEAN) [[unlikely]]
        ThrowWrongKind(L, index, "boolean");
    return lua_toboolean(L, index);
}

std::string_view TextAt(lua_State* L, int index)
{
    std::size_t size = 0;
    // A number is accepted and becomes a string in its stack slot, 12 turning into "12". The view
    // points into Lua's memory, so it is good only while that string stays alive.
    if (const char* text = lua_tolstring(L, index, &size)) [[likely]]
        return {text, size};
    // Nil and a missing argument give empty text; LUA_TNONE lies below LUA_TNIL, so this
    // comparison lets both through.
    if (lua_type(L, index) > LUA_TNIL)
        ThrowWrongKind(L, index, "text");
    return {};
}

void Stack<Value>::Push(lua_State* L, const Value& value)
{
    std::visit(
        [L]<class T>(const T& held)
        {
            if constexpr (std::is_same_v<T, std::monostate>)
                lua_pushnil(L);
            else if constexpr (std::is_same_v<T, engine::Ref<engine::Counted>>)
            {
                // Read stores a manager's watch, so it is unwrapped here. If the manager has
                // ended, its null becomes nil.
                if (const auto* watch = dynamic_cast<engine::Watched::Watch*>(held.Identity()))
                    PushManager(L, watch->object);
                else
                    PushObject(L, held.Identity());
            }
            else
                Stack<T>::Push(L, held);
        },
        value);
}

Value Stack<Value>::Read(lua_State* L, int index)
{
    Value value;
    // The pointer only names the type to try and is never followed.
    const auto tryVector = [&]<class T>(T*)
    {
        if (!Stack<T>::Fits(L, index))
            return false;
        value = Stack<T>::Read(L, index);
        return true;
    };
    switch (lua_type(L, index))
    {
    case LUA_TBOOLEAN:
        return static_cast<bool>(lua_toboolean(L, index));
    case LUA_TNUMBER:
        return lua_tonumber(L, index);
    case LUA_TSTRING:
        return Stack<std::string>::Read(L, index);
    case LUA_TFUNCTION:
        return Stack<Function>::Read(L, index);
    case LUA_TUSERDATA:
        // A record isn't taken over: the result stays as constructed, without an error.
        if (const Held* held = HeldAt(L, index); held && held->info->holding != Holding::RECORD)
            return engine::Ref<engine::Counted>(held->object);
        break;
    case LUA_TTABLE:
        // A table without a metatable can skip the vector types. For others the first type that
        // fits wins, and a plain Table is the last resort. The metatable is popped before the
        // tries, so that a negative index still means the same value.
        if (!lua_getmetatable(L, index))
            return Stack<Table>::Read(L, index);
        lua_pop(L, 1);
        (void)(tryVector(static_cast<engine::vec3*>(nullptr)) || tryVector(static_cast<engine::vec2*>(nullptr)) ||
               tryVector(static_cast<engine::vec4*>(nullptr)) || tryVector(static_cast<engine::quat*>(nullptr)) ||
               tryVector(static_cast<engine::Color*>(nullptr)) || (value = Stack<Table>::Read(L, index), true));
        break;
    }
    return value;
}

} // namespace script
