/*
 * Two templates turn text into an enum value through the enum's registered members; on failure
 * both return false and leave the value as it was.
 */
#pragma once

#include "engine/core/enumname.h"

#include <string_view>

/// Takes a member's exact name and nothing else.
template <class E>
bool SetByMemberName(E& value, std::string_view text)
{
    for (const auto& [name, number] : engine::Enumeration::Of(typeid(E))->All())
        if (name == text)
        {
            value = static_cast<E>(number);
            return true;
        }
    return false;
}

template <class E>
bool SetByNameOrNumber(E& value, std::string_view text)
{
    // Parse fills a local, so failed input never reaches the caller's value.
    std::int32_t number = 0;
    if (!engine::Enumeration::Of(typeid(E))->Parse(text, number))
        return false;
    value = static_cast<E>(number);
    return true;
}
