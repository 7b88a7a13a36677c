#pragma once

#include "script/call.h"

#include "engine/core/type.h"

#include <string_view>
#include <typeinfo>
#include <vector>

namespace script
{

struct Member;

/// How scripts hold a C++ class: objects that are counted are held, managers are watched, and everything else is a
/// record, copied whenever it crosses.
enum class Holding : std::uint8_t
{
    COUNTED,
    WATCHED,
    RECORD
};

template <class T>
constexpr Holding HoldingOf()
{
    static_assert(sizeof(T) > 0, "include the class's header where it is offered");
    return std::derived_from<T, engine::Counted>   ? Holding::COUNTED
           : std::derived_from<T, engine::Watched> ? Holding::WATCHED
                                                   : Holding::RECORD;
}

/// A function of a record's metatable, such as "__call". Exceptions may leave it.
struct Metamethod
{
    const char* name; // null ends a list
    int (*run)(lua_State*);
};

/// A kind of value for those who learn only at run time what they have: hooks.
struct Crossing
{
    const std::type_info* type;
    void (*push)(lua_State*, const void* value) = nullptr;
    void (*read)(lua_State*, int index,
                 void* value) = nullptr; // null where a new value cannot be put in the old one's place
};
template <class T>
constexpr Crossing MakeCrossing();
template <class T>
inline constexpr Crossing crossingOf = MakeCrossing<T>();
/// Null for a kind that no offered class uses.
const Crossing* FindCrossing(const std::type_info& type);

/// What scripts see of a class; see member.h.
struct Description;

/// What the room knows of a C++ class that scripts may meet. One for each class, at a fixed address.
struct ClassInfo
{
    const std::type_info* type;
    Holding holding;
    void (*destroy)(void* record) = nullptr;       // records only
    const engine::Type& (*engineType)() = nullptr; // counted ones only
    std::string_view name{};                       // empty while the class is not offered
    void (*describe)(ClassInfo&) = nullptr;        // fills the description
    const Metamethod* metamethods = nullptr;       // of records that can be called, added and the like
    const Crossing* crossing = nullptr;            // of a record, or of Ref to an object
    const ClassInfo* base = nullptr;               // the nearest offered one, found by itself
    Description* description = nullptr;            // once a script has named the class or met an object
    int metatable = 0, table = 0;                  // in the machine's registry; 0 until needed
    ClassInfo* next = nullptr;                     // in the list of offered classes

    bool IsBelow(const ClassInfo& other) const
    {
        const ClassInfo* info = this;
        while (info && info != &other)
            info = info->base;
        return info;
    }
};

template <class T>
constexpr ClassInfo MakeInfo()
{
    ClassInfo info{&typeid(T), HoldingOf<T>()};
    if constexpr (HoldingOf<T>() == Holding::COUNTED)
    {
        info.engineType = &engine::TypeOf<T>;
        info.crossing = &crossingOf<engine::Ref<T>>;
    }
    else if constexpr (HoldingOf<T>() == Holding::RECORD)
    {
        info.crossing = &crossingOf<T>;
        info.destroy = [](void* record) { static_cast<T*>(record)->~T(); };
        if constexpr (requires { T::METAMETHODS; })
            info.metamethods = T::METAMETHODS;
        else if constexpr (requires { Stack<T>::METAMETHODS; })
            info.metamethods = Stack<T>::METAMETHODS;
    }
    return info;
}

template <class T>
inline constinit ClassInfo infoOf = MakeInfo<T>();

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
void FinishRecord(lua_State* L, const ClassInfo& info);

/// An object that scripts hold now.
struct HeldObject
{
    const std::type_info* type; // its exact class
    std::string className;      // the full name
    engine::Counted* object;    // null for a manager
};
std::vector<HeldObject> HeldObjects();

/// The class that a script's class table stands for; null for another value.
const ClassInfo* ClassAt(lua_State* L, int index);
/// The class's table; nil when the class is not offered.
void PushClass(lua_State* L, const std::type_info& type);

/// Enters a class into the list of those that scripts can name.
void Offer(ClassInfo& info, const char* fullName);
std::string KindOf(const ClassInfo& info);

/// Lets scripts find every offered class by its full name.
void OpenClasses(lua_State* L);
void CloseClasses();
void OpenVectors(lua_State* L);

} // namespace script
