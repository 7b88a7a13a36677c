/*
 * Carries single values between C++ and Lua when their type is known only at run time. An argument
 * holds the address of the value, its type and its size; PushArgument turns it into a Lua value
 * and ReadArgument fills it from one. Objects cross as references, other types by their entry
 * among the crossings, and enumerations as numbers.
 */
#include "script/argument.h"

#include "script/operations.h"
#include "script/stack.h"
#include "script/typeinfo.h"

#include <cstring>
#include <unordered_map>

namespace script
{

namespace
{

/// What a pointer points to; null for any other type. Where its class was only declared, the whole one is looked up.
const std::type_info* WholePointeeOf(const std::type_info& type)
{
    static std::unordered_map<const std::type_info*, const std::type_info*> wholeClasses;
    const Pointee pointee = PointeeOf(type);
    if (!pointee.isOnlyDeclared)
        return pointee.type;
    // The entry starts as the declared type itself. If no whole class is found it stays so, and
    // later calls don't search again.
    const auto [found, isNew] = wholeClasses.try_emplace(pointee.type, pointee.type);
    if (isNew)
        if (const std::type_info* const whole = FindClass(ClassName(*pointee.type)))
            found->second = whole;
    return found->second;
}

bool PushAsObject(lua_State* L, const std::type_info& type, void* object)
{
    // Counted is tried first, so a class with both bases crosses as a counted object.
    if (void* counted = BaseOf(object, type, typeid(engine::Counted)))
    {
        PushObject(L, static_cast<engine::Counted*>(counted));
        return true;
    }
    if (void* watched = BaseOf(object, type, typeid(engine::Watched)))
    {
        PushManager(L, static_cast<engine::Watched*>(watched));
        return true;
    }
    return false;
}

} // namespace

bool IsObject(const Argument& argument)
{
    return IsBelow(*argument.type, typeid(engine::Counted)) || IsBelow(*argument.type, typeid(engine::Watched));
}

void PushArgument(lua_State* L, const Argument& argument)
{
    if (PushAsObject(L, *argument.type, argument.value))
        return;
    // Here the value is itself a pointer, so it is followed once to reach the object. Pointers to
    // anything else go on to the crossings.
    if (const std::type_info* pointee = WholePointeeOf(*argument.type);
        pointee && PushAsObject(L, *pointee, *static_cast<void**>(argument.value)))
        return;
    if (const Crossing* crossing = FindCrossing(*argument.type); crossing && crossing->push)
        return crossing->push(L, argument.value);
    // Read as signed at its own width, so a one-byte -1 arrives as -1 and not as 255.
    if (IsEnumeration(*argument.type))
        return lua_pushnumber(L, argument.size == 1   ? *static_cast<std::int8_t*>(argument.value)
                                 : argument.size == 2 ? *static_cast<std::int16_t*>(argument.value)
                                                      : *static_cast<std::int32_t*>(argument.value));
    lua_pushnil(L);
}

void ReadArgument(lua_State* L, int index, const Argument& argument)
{
    const Crossing* const crossing = FindCrossing(*argument.type);
    if (crossing && crossing->read)
        crossing->read(L, index, argument.value);
    else if (IsEnumeration(*argument.type))
    {
        // Only the lowest bytes that fit are copied: 258 read into a one-byte enumeration becomes
        // 2.
        const auto number = Stack<std::int64_t>::Read(L, index);
        std::memcpy(argument.value, &number, argument.size); // little-endian on all our devices
    }
    else if (const std::type_info* pointee = WholePointeeOf(*argument.type))
        *static_cast<void**>(argument.value) = FindObject(L, index, *pointee);
}

void* FindObject(lua_State* L, int index, const std::type_info& type)
{
    // Null when Lua holds no object there or the wanted type is no class, so a pointer argument
    // may well become null.
    const Held* const held = HeldAt(L, index);
    return held && IsClass(type) ? Cast(*held, type) : nullptr;
}

} // namespace script
