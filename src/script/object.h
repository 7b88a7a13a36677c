#pragma once

#include "script/classinfo.h"

#include <string>
#include <vector>

namespace script
{

/// What a userdata of this room holds.
struct Held
{
    const void* mark; // tells ours from those of other modules
    const ClassInfo* info;
    engine::Counted* object; // the object or the watch of a manager; null for a record, which follows right behind
    static const char MARK;

    void* Record() { return this + 1; }
};

/// Null when the value is not one of this room's.
Held* HeldAt(lua_State* L, int index);
/// The object as another class, by the compiler's type information; null when it isn't one.
void* Cast(const Held& held, const std::type_info& wanted);

[[noreturn]] void ThrowWrongObject(lua_State* L, int index, const ClassInfo& wanted);

/// Where an object is: its Counted or Watched part when it is known to be of the wanted class, else the object itself.
/// Both are null when it isn't one.
struct Found
{
    void* root;
    void* object;
};
Found Find(lua_State* L, int index, const ClassInfo& wanted);

/// The object, destroyed or not; null when the value isn't one. The end of a manager throws.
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

/// The same value each time, as long as scripts hold it. Null and destroyed objects are nil.
void PushObject(lua_State* L, engine::Counted* object);
void PushManager(lua_State* L, engine::Watched* manager);
/// Room for a record; once the caller has made it there, it is finished.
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

/// Gives the metatable on top what all objects can do.
void AddObjectFunctions(lua_State* L);
/// `isnull(x)`, and the table by which objects are known again.
void OpenObjects(lua_State* L);
void OpenVectors(lua_State* L);

} // namespace script
