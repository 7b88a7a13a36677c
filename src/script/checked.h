#pragma once

#include "engine/core/checked.h"
#include "script/stack.h"

/// Scripts get the object, or nil.
template <class T>
struct script::Stack<engine::Checked<T>>
{
    static void Push(lua_State* L, engine::Checked<T> object) { Stack<T*>::Push(L, object); }
};
