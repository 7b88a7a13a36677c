#pragma once

#include "script/stack.h"

#include <variant>

namespace script
{

/// A value of any kind, for what is not known when the program is built. std::monostate stands for nil.
using Value = std::variant<std::monostate, bool, double, std::string, engine::vec2, engine::vec3, engine::vec4,
                           engine::quat, engine::Color, engine::Ref<engine::Counted>, Function, Table>;

template <>
struct Stack<Value>
{
    static void Push(lua_State* L, const Value& value);
    static Value Read(lua_State* L, int index);
    static bool Fits(lua_State*, int) { return true; }
    static std::string Kind() { return "anything"; }
};

} // namespace script
