/*
 * Carries values between Lua and the raw memory of a hooked operation's arguments, with only their
 * std::type_info to go by. PushArgument and ReadArgument are the two directions, and each tries
 * one kind of type after another until one fits. Objects cross as themselves, so their address is
 * first moved to the Counted or Watched base. Reading into a Ref also has to keep the object's
 * count right.
 */
#include "script/hotfixes/argument.h"

#include "engine/core/callstack.h"
#include "script/hotfixes/operationname.h"
#include "script/hotfixes/operations.h"
#include "script/stack.h"
#include "script/typeinfo.h"

#include <cstring>
#include <unordered_map>

namespace script
{

namespace
{

/// The class in "engine::Ref<ZoFoo>"; null for any other type.
const std::type_info* HeldClassOf(const std::type_info& type)
{
    constexpr std::string_view START = "engine::Ref<";
    const std::string name = engine::ReadableSymbol(type.name());
    if (!name.starts_with(START))
        return nullptr;
    // "engine::Ref<ZoFoo>" has 18 characters and START 12, so 18 - 12 - 1 = 5 are left: "ZoFoo",
    // without the closing bracket.
    return FindClass(PlainName(std::string_view(name).substr(START.size(), name.size() - START.size() - 1)));
}

/// What a pointer or a Ref points to; null for any other type. Where its class was only declared, the whole one is
/// looked up.
const std::type_info* WholePointeeOf(const std::type_info& type)
{
    static std::unordered_map<const std::type_info*, const std::type_info*> pointees;
    // A null answer is remembered as well, so the slow search by name runs once for each type.
    const auto [found, isNew] = pointees.try_emplace(&type);
    if (isNew)
    {
        const Pointee pointee = PointeeOf(type);
        found->second = pointee.type ? pointee.type : HeldClassOf(type);
        if (pointee.isOnlyDeclared)
            if (const std::type_info* const whole = FindClass(ClassName(*pointee.type)))
                found->second = whole;
    }
    return found->second;
}

// False leaves the stack as it was, so that PushArgument can try another way. The casts from void*
// hold only because BaseOf has already given the address of that very base.
bool PushAsObject(lua_State* L, const std::type_info& type, void* object)
{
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

/// Puts an object in the place of a pointer or a Ref, which holds it.
void PutObject(const Argument& place, const std::type_info& type, void* object)
{
    void* const before = std::exchange(*static_cast<void**>(place.value), object);
    // A plain pointer owns nothing, so only a Ref goes on to the counts.
    if (PointeeOf(*place.type).type)
        return;
    // Hold comes before LetGo: if the script gives back the same object with a count of 1, the
    // count goes to 2 and back, not through 0.
    if (object)
        static_cast<engine::Counted*>(BaseOf(object, type, typeid(engine::Counted)))->Hold();
    if (before)
        static_cast<engine::Counted*>(BaseOf(before, type, typeid(engine::Counted)))->LetGo();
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
    if (const std::type_info* pointee = WholePointeeOf(*argument.type);
        pointee && PushAsObject(L, *pointee, *static_cast<void**>(argument.value)))
        return;
    if (const Crossing* crossing = FindCrossing(*argument.type); crossing && crossing->push)
        return crossing->push(L, argument.value);
    // Read with a sign: 255 in one byte reaches the script as -1, and the lowest byte of -1 is 255
    // again when it comes back.
    if (IsEnumeration(*argument.type))
        return lua_pushnumber(L, argument.size == 1   ? *static_cast<std::int8_t*>(argument.value)
                                 : argument.size == 2 ? *static_cast<std::int16_t*>(argument.value)
                                                      : *static_cast<std::int32_t*>(argument.value));
    // Unknown types still take up one place, since the caller counts one value for each argument.
    lua_pushnil(L);
}

void ReadArgument(lua_State* L, int index, const Argument& argument)
{
    const Crossing* const crossing = FindCrossing(*argument.type);
    if (crossing && crossing->read)
        crossing->read(L, index, argument.value);
    else if (IsEnumeration(*argument.type))
    {
        // Only the lowest bytes are kept: with a size of 1, 300 becomes 44.
        const auto number = Stack<std::int64_t>::Read(L, index);
        std::memcpy(argument.value, &number, argument.size); // little-endian on all our devices
    }
    else if (const std::type_info* pointee = WholePointeeOf(*argument.type))
        PutObject(argument, *pointee, FindObject(L, index, *pointee));
}

void* FindObject(lua_State* L, int index, const std::type_info& type)
{
    const Held* const held = HeldAt(L, index);
    return held && IsClass(type) ? Cast(*held, type) : nullptr;
}

} // namespace script
