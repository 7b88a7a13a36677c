#pragma once

#include "engine/core/type.h"

#include <charconv>
#include <stdexcept>
#include <string_view>

namespace engine
{

/// The name of an enumeration's member; its number where it has none.
template <class E>
requires std::is_enum_v<E> std::string EnumName(E value)
{
    const auto number = static_cast<std::int32_t>(value);
    const Enumeration* members = Enumeration::Of(typeid(E));
    return members ? members->Text(number) : std::to_string(number);
}

/// Takes a member's exact name. Any other text answers false and leaves the value.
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

/// Takes what EnumName gives: a member's exact name or a decimal number.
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

/// The same where any other text is an error: it throws std::invalid_argument.
template <class E>
E EnumNamed(const std::string& text)
{
    if (E value{}; SetByNameOrNumber(value, text))
        return value;
    throw std::invalid_argument("no member is named \"" + text + "\"");
}

} // namespace engine
