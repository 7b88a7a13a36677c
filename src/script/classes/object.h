#pragma once

#include "script/classes/classinfo.h"

#include <string>
#include <vector>

namespace script
{

/// What a Lua userdata holds that this room has made.
struct Held
{
    const void* mark; // tells ours from those of other modules
    const ClassInfo* info;
    engine::Counted* object; // the object or the watch of a manager; null for a record, which follows right behind
    static const char MARK;

    void* Record() { return this + 1; }
};

/// The contents of the userdata at an index; null for any other value.
Held* HeldAt(lua_State* L, int index);
/// The address of the object as another class; null when it is not of that class.
void* Cast(const Held& held, const std::type_info& wanted);

[[noreturn]] void ThrowWrongObject(lua_State* L, int index, const ClassInfo& wanted);

/// Where an object is. If it is known to be of the wanted class, that is its Counted or Watched part, otherwise the
/// object itself. Both are null when it is not of that class.
struct Found
{
    void* root;
    void* object;
};
Found Find(lua_State* L, int index, const ClassInfo& wanted);

/// The object at an index, even if it is destroyed; null when the value is no such object. It throws for a manager that
/// has ended.
template <class T>
T* ObjectAt(lua_State* L, int index)
{
    const Found found = Find(L, index, infoOf<T>);
    if constexpr (HoldingOf<T>() == Holding::COUNTED)
        if (found.root) [[likely]]
            return static_cast<T*>(static_cast<engine::Counted*>(found.root));
    if constexpr (HoldingOf<T>() == Holding::WATCHED)
        if (found.root) [[likely]]
            return static_cast<T*>(static_cast<engine::Watched*>(found.root));
    return static_cast<T*>(found.object);
}

/// Pushes an object. While scripts hold it, they get the same value each time. Null and destroyed objects become nil.
void PushObject(lua_State* L, engine::Counted* object);
void PushManager(lua_State* L, engine::Watched* manager);
/// Pushes a userdata with room for a record. The caller makes the record there, and then calls FinishRecord.
void* PushRecord(lua_State* L, ClassInfo& info, std::size_t size);
void FinishRecord(lua_State* L, ClassInfo& info);

/// An object that scripts hold now.
struct HeldObject
{
    const std::type_info* type; // its exact class
    std::string className;      // the full name
    engine::Counted* object;    // null for a manager
};
std::vector<HeldObject> HeldObjects();

/// Adds to the metatable on top of the stack what all objects can do.
void AddObjectFunctions(lua_State* L);
/// Sets up the global function `isnull`, and the table by which objects are known again.
void OpenObjects(lua_State* L);

} // namespace script
