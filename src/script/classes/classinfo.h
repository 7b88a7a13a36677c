#pragma once

#include "script/function.h"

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

/// How a kind of value crosses, for code that learns only at run time what it has in hand: hooks.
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
/// The crossing of a kind of value; null when no offered class uses it.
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

/// The offered class that is nearest to an object's exact class: that class itself or a base of it. Without any it is
/// `otherwise`.
ClassInfo& NearestInfo(const std::type_info& type, ClassInfo& otherwise);
/// Pushes the metatable of a class's objects.
void PushMetatable(lua_State* L, ClassInfo& info);

/// The class that a script's class table stands for; null for another value.
const ClassInfo* ClassAt(lua_State* L, int index);
/// Pushes the table that scripts have for a class; nil when the class is not offered.
void PushClass(lua_State* L, const std::type_info& type);

/// Enters a class into the list of those that scripts can name.
void Offer(ClassInfo& info, const char* fullName);
/// The first class in the list of offered ones. The others follow through `next`.
const ClassInfo* FirstOffered();
std::string KindOf(const ClassInfo& info);

/// Lets scripts find every offered class by its full name.
void OpenClasses(lua_State* L);
void CloseClasses();

/// The name of a class without its namespaces.
std::string ShortName(const std::type_info& type);

} // namespace script
