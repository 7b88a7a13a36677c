#pragma once

#include "script/hook.h"

struct lua_State;

/// How the arguments and results of hooked operations cross. Their types are known only when the program runs.
namespace script
{

/// Whether scripts hold such a value itself, not a copy.
bool IsObject(const Argument& argument);
void PushArgument(lua_State* L, const Argument& argument);
/// Puts a script's value in the argument's place. One that can't stand there is passed over or throws Error; in that of
/// an object it counts as none.
void ReadArgument(lua_State* L, int index, const Argument& argument);
/// The object at an index as another class; null for any other value.
void* FindObject(lua_State* L, int index, const std::type_info& type);

} // namespace script
