#pragma once

#include "script/stack.h"

namespace script
{

/// A record inside an object, for a getter to give. Scripts then change the object's own record instead of a copy, and
/// hold the object.
template <class T>
struct Part
{
    engine::Counted& owner;
    T& record;
};

void PushPart(lua_State* L, ClassInfo& info, engine::Counted& owner, void* record);

template <class T>
struct Stack<Part<T>>
{
    static void Push(lua_State* L, const Part<T>& part) { PushPart(L, infoOf<T>, part.owner, &part.record); }
    static std::string Kind() { return Stack<T>::Kind(); }
};

} // namespace script
