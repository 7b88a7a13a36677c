#pragma once

#include "script/classes/object.h"
#include "script/machine/call.h"
#include "script/octetbytes.h"
#include "script/table.h"

#include "engine/core/math.h"

#include <array>
#include <bit>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace script
{

namespace detail
{

template <class T>
concept Object = std::is_class_v<T> &&(std::derived_from<T, engine::Counted> || std::derived_from<T, engine::Watched>);

template <class T>
concept Record = requires
{
    Stack<T>::IS_RECORD;
};

template <class T>
void NewRecord(lua_State* L, const T& value)
{
    static_assert(alignof(T) <= 8);
    new (PushRecord(L, infoOf<T>, sizeof(T))) T(value);
    FinishRecord(L, infoOf<T>);
}

template <class T>
T& RecordAt(lua_State* L, int index)
{
    if (T* record = ObjectAt<T>(L, index)) [[likely]]
        return *record;
    ThrowWrongObject(L, index, infoOf<T>);
}

template <class A>
void PushArgument(lua_State* L, const A& argument)
{
    if constexpr (Object<A>)
        Stack<A*>::Push(L, const_cast<A*>(&argument));
    else
        Stack<std::decay_t<const A>>::Push(L, argument);
}

/// Reads an argument for a callable. An object that is taken by reference must be there.
template <class A>
decltype(auto) ReadArgument(lua_State* L, int index)
{
    using Value = std::remove_cvref_t<A>;
    if constexpr (Object<Value>)
    {
        Value* const object = ObjectAt<Value>(L, index);
        return object ? *object : (ThrowWrongObject(L, index, infoOf<Value>), *object);
    }
    else
        return Stack<Value>::Read(L, index);
}

} // namespace detail

/// How a kind of value crosses between C++ and Lua, the one place that knows:
///
///     Push    puts it on the stack
///     Read    gives the one at an index from the bottom, or throws WrongKind
///     Fits    whether the value could be one; chooses between the forms of an operation
///     Kind    its name in error texts
///
/// This general form is for records, which are copied each time.
template <class T>
struct Stack
{
    static_assert(std::is_class_v<T>, "this kind of value does not cross");
    static_assert(HoldingOf<T>() == Holding::RECORD, "objects cross as pointers, references or Ref");
    static constexpr bool IS_RECORD = true;

    static void Push(lua_State* L, const T& value) { detail::NewRecord(L, value); }
    static T& Read(lua_State* L, int index) { return detail::RecordAt<T>(L, index); }
    static bool Fits(lua_State* L, int index) { return ObjectAt<T>(L, index); }
    static std::string Kind() { return KindOf(infoOf<T>); }
};

// These throw WrongKind for any other kind of value. But a number is read as a text too, and nil as an empty text
// without an address.
double NumberAt(lua_State* L, int index);
bool BooleanAt(lua_State* L, int index);
std::string_view TextAt(lua_State* L, int index);

template <class T>
requires std::is_arithmetic_v<T>
struct Stack<T>
{
    static void Push(lua_State* L, T value) { lua_pushnumber(L, static_cast<lua_Number>(value)); }
    static T Read(lua_State* L, int index)
    {
        if constexpr (std::is_integral_v<T>)
            return ToInteger<T>(NumberAt(L, index));
        else
            return static_cast<T>(NumberAt(L, index));
    }
    static bool Fits(lua_State* L, int index) { return lua_type(L, index) == LUA_TNUMBER; }
    static std::string Kind() { return "number"; }
};

template <class T>
requires std::is_enum_v<T>
struct Stack<T> : Stack<std::underlying_type_t<T>>
{
    using Number = Stack<std::underlying_type_t<T>>;
    static void Push(lua_State* L, T value) { Number::Push(L, static_cast<std::underlying_type_t<T>>(value)); }
    static T Read(lua_State* L, int index) { return static_cast<T>(Number::Read(L, index)); }
};

template <>
struct Stack<bool>
{
    static void Push(lua_State* L, bool value) { lua_pushboolean(L, value); }
    static bool Read(lua_State* L, int index) { return BooleanAt(L, index); }
    static bool Fits(lua_State* L, int index) { return lua_type(L, index) == LUA_TBOOLEAN; }
    static std::string Kind() { return "boolean"; }
};

/// A text is valid only while it stands on the stack.
template <>
struct Stack<std::string_view>
{
    static void Push(lua_State* L, std::string_view text) { lua_pushlstring(L, text.data(), text.size()); }
    static std::string_view Read(lua_State* L, int index) { return TextAt(L, index); }
    static bool Fits(lua_State* L, int index) { return lua_isstring(L, index) || lua_isnoneornil(L, index); }
    static std::string Kind() { return "text"; }
};

template <>
struct Stack<std::string> : Stack<std::string_view>
{
    static std::string Read(lua_State* L, int index) { return std::string(Stack<std::string_view>::Read(L, index)); }
};

template <>
struct Stack<const char*> : Stack<std::string_view>
{
    static void Push(lua_State* L, const char* text) { lua_pushstring(L, text); }
    static const char* Read(lua_State* L, int index) { return Stack<std::string_view>::Read(L, index).data(); }
};

/// Bytes are texts for scripts. A span is valid as long as the text stands on the stack.
template <class T>
concept Byte = std::is_same_v<T, std::uint8_t> || std::is_same_v<T, std::byte>;
template <Byte B>
struct Stack<std::span<const B>> : Stack<std::string_view>
{
    static void Push(lua_State* L, std::span<const B> bytes)
    {
        lua_pushlstring(L, reinterpret_cast<const char*>(bytes.data()), bytes.size());
    }
    static std::span<const B> Read(lua_State* L, int index)
    {
        const std::string_view text = Stack<std::string_view>::Read(L, index);
        return {reinterpret_cast<const B*>(text.data()), text.size()};
    }
};
template <Byte B>
struct Stack<std::vector<B>> : Stack<std::span<const B>>
{
    static std::vector<B> Read(lua_State* L, int index)
    {
        const std::span<const B> bytes = Stack<std::span<const B>>::Read(L, index);
        return {bytes.begin(), bytes.end()};
    }
};

/// Nil stands for none.
template <class T>
struct Stack<std::optional<T>>
{
    static void Push(lua_State* L, const std::optional<T>& value)
    {
        if (value)
            Stack<T>::Push(L, *value);
        else
            lua_pushnil(L);
    }
    static std::optional<T> Read(lua_State* L, int index)
    {
        if (lua_isnoneornil(L, index))
            return {};
        return Stack<T>::Read(L, index);
    }
    static bool Fits(lua_State* L, int index) { return lua_isnoneornil(L, index) || Stack<T>::Fits(L, index); }
    static std::string Kind() { return Stack<T>::Kind() + " or nil"; }
};

/// A native address, which a number never stands for.
template <>
struct Stack<void*>
{
    static void Push(lua_State* L, const void* address)
    {
        if (address)
            lua_pushlightuserdata(L, const_cast<void*>(address));
        else
            lua_pushnil(L);
    }
    static void* Read(lua_State* L, int index)
    {
        if (!Fits(L, index))
            ThrowWrongKind(L, index, "address");
        return lua_touserdata(L, index);
    }
    static bool Fits(lua_State* L, int index) { return lua_islightuserdata(L, index) || lua_isnoneornil(L, index); }
    static std::string Kind() { return "address"; }
};
template <>
struct Stack<const void*> : Stack<void*>
{
};

template <class T>
constexpr Crossing MakeCrossing()
{
    Crossing crossing{&typeid(T)};
    if constexpr (!detail::Object<T>)
    {
        if constexpr (requires(lua_State * L, const T& value) { Stack<T>::Push(L, value); })
            crossing.push = [](lua_State* L, const void* value) { Stack<T>::Push(L, *static_cast<const T*>(value)); };
        if constexpr (std::is_copy_assignable_v<T> && requires(lua_State * L) { Stack<T>::Read(L, 1); })
            crossing.read = [](lua_State* L, int index, void* value)
            { *static_cast<T*>(value) = Stack<T>::Read(L, index); };
    }
    return crossing;
}

/// An object. Nil and destroyed objects are read as null.
template <class T>
requires std::is_class_v<T>
struct Stack<T*>
{
    using Class = std::remove_const_t<T>;

    static void Push(lua_State* L, T* object)
    {
        if constexpr (HoldingOf<Class>() == Holding::COUNTED)
            PushObject(L, const_cast<Class*>(object));
        else if constexpr (HoldingOf<Class>() == Holding::WATCHED)
            PushManager(L, const_cast<Class*>(object));
        else if (object)
            Stack<Class>::Push(L, *object);
        else
            lua_pushnil(L);
    }
    static T* Read(lua_State* L, int index)
    {
        if (Class* object = ObjectAt<Class>(L, index)) [[likely]]
        {
            if constexpr (HoldingOf<Class>() == Holding::COUNTED)
                return object->IsDestroyed() ? nullptr : object;
            else
                return object;
        }
        if (!lua_isnoneornil(L, index))
            ThrowWrongObject(L, index, infoOf<Class>);
        return nullptr;
    }
    static bool Fits(lua_State* L, int index) { return lua_isnoneornil(L, index) || ObjectAt<Class>(L, index); }
    static std::string Kind() { return KindOf(infoOf<Class>); }
};

/// The same for a Ref. A destroyed object is not read as null, but keeps its identity.
template <class T>
struct Stack<engine::Ref<T>> : Stack<T*>
{
    static void Push(lua_State* L, const engine::Ref<T>& object) { Stack<T*>::Push(L, object.Identity()); }
    static engine::Ref<T> Read(lua_State* L, int index)
    {
        if (T* object = ObjectAt<T>(L, index)) [[likely]]
            return object;
        return Stack<T*>::Read(L, index);
    }
};

template <>
struct Stack<Table>
{
    static void Push(lua_State* L, const Table& table);
    static Table Read(lua_State* L, int index);
    static bool Fits(lua_State* L, int index) { return lua_istable(L, index) || lua_isnoneornil(L, index); }
    static std::string Kind() { return "table"; }
};

template <>
struct Stack<Function>
{
    static void Push(lua_State* L, const Function& function);
    static Function Read(lua_State* L, int index);
    static bool Fits(lua_State* L, int index) { return lua_isfunction(L, index) || lua_isnoneornil(L, index); }
    static std::string Kind() { return "function"; }
};

/// For a call that is to give a table, no result at all is an error, while nil gives an empty Table.
template <>
struct detail::Results<Table>
{
    static constexpr int COUNT = LUA_MULTRET;
    static Table Read(const ProtectedCall& call)
    {
        if (lua_isnone(call.L, call.First()))
            ThrowWrongKind(call.L, call.First(), "table");
        return Stack<Table>::Read(call.L, call.First());
    }
};

/// Vectors, rotations, colours, rectangles, boxes and rays are values of their own in scripts, written in Lua.
enum class ValueKind
{
    VEC2,
    VEC3,
    VEC4,
    QUAT,
    COLOR,
    RECT,
    BOX,
    RAY,
    COUNT
};
void PushValue(lua_State* L, ValueKind kind, const float* parts);
void ReadValue(lua_State* L, int index, ValueKind kind, float* parts);
bool IsValue(lua_State* L, int index, ValueKind kind);
const char* NameOf(ValueKind kind);
void OpenVectors(lua_State* L);

template <class T, ValueKind KIND>
struct ValueStack
{
    static_assert(std::is_trivially_copyable_v<T> && sizeof(T) % sizeof(float) == 0);
    using Parts = std::array<float, sizeof(T) / sizeof(float)>;

    static void Push(lua_State* L, const T& value) { PushValue(L, KIND, std::bit_cast<Parts>(value).data()); }
    static T Read(lua_State* L, int index)
    {
        Parts parts;
        ReadValue(L, index, KIND, parts.data());
        return std::bit_cast<T>(parts);
    }
    static bool Fits(lua_State* L, int index) { return IsValue(L, index, KIND); }
    static std::string Kind() { return NameOf(KIND); }
};

// clang-format off
template <> struct Stack<engine::vec2> : ValueStack<engine::vec2, ValueKind::VEC2> {};
template <> struct Stack<engine::vec3> : ValueStack<engine::vec3, ValueKind::VEC3> {};
template <> struct Stack<engine::vec4> : ValueStack<engine::vec4, ValueKind::VEC4> {};
template <> struct Stack<engine::quat> : ValueStack<engine::quat, ValueKind::QUAT> {};
template <> struct Stack<engine::Color> : ValueStack<engine::Color, ValueKind::COLOR> {};
template <> struct Stack<engine::Rect> : ValueStack<engine::Rect, ValueKind::RECT> {};
template <> struct Stack<engine::Box> : ValueStack<engine::Box, ValueKind::BOX> {};
// clang-format on

template <>
struct Stack<engine::Ray> : ValueStack<engine::Ray, ValueKind::RAY>
{
    static engine::Ray Read(lua_State* L, int index)
    {
        const engine::Ray raw = ValueStack::Read(L, index);
        return {raw.Origin(), raw.Direction()}; // with a direction of length 1
    }
};

/// A class, given by its own table.
template <>
struct Stack<const engine::Type*>
{
    static void Push(lua_State* L, const engine::Type* type);
    static const engine::Type* Read(lua_State* L, int index);
    static bool Fits(lua_State* L, int index) { return lua_isnoneornil(L, index) || ClassAt(L, index); }
    static std::string Kind() { return "class"; }
};

} // namespace script

// The rest of what crosses.
#include "script/classes/callbacks.h"
#include "script/classes/containers.h"
#include "script/routines.h"
#include "script/value.h"
