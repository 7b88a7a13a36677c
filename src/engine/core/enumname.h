#pragma once

#include "engine/core/type.h"

#include <charconv>
#include <stdexcept>
#include <string_view>

namespace engine
{

/// The name of an enumeration's member, or its number when it has no name.
template <class E>
requires std::is_enum_v<E> std::string EnumName(E value)
{
    const auto number = static_cast<std::int32_t>(value);
    const Enumeration* members = Enumeration::Of(typeid(E));
    return members ? members->Text(number) : std::to_string(number);
}

/// Sets the value by a member's exact name. Any other text gives false and changes nothing.
template <class E>
bool SetByName(E& value, std::string_view text)
{
    for (const auto& [name, number] : Enumeration::Of(typeid(E))->All())
        if (name == text)
        {
            value = static_cast<E>(number);
            return true;
        }
    return false;
}

/// Sets the value by what EnumName gives: a member's exact name or a decimal number. Any other text gives false and
/// changes nothing.
template <class E>
bool SetByNameOrNumber(E& value, std::string_view text)
{
    if (SetByName(value, text))
        return true;
    std::int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    value = static_cast<E>(number);
    return true;
}

/// The member with that exact name or decimal number. Any other text throws std::invalid_argument.
template <class E>
E EnumNamed(const std::string& text)
{
    if (E value{}; SetByNameOrNumber(value, text))
        return value;
    throw std::invalid_argument("no member is named \"" + text + "\"");
}

} // namespace engine
