#pragma once

#include "engine/core/type.h"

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

} // namespace engine
