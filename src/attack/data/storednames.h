#pragma once

#include "action/data/membernames.h"
#include "engine/core/fields.h"

#include <charconv>
#include <optional>

// Attack files store a member of an enumeration as its name.

/// A member's exact name or a decimal number, and nothing else.
template <class E>
std::optional<E> ParseStoredName(std::string_view text)
{
    if (E member{}; SetByMemberName(member, text))
        return member;
    std::int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(static_cast<E>(number))
                                                                    : std::nullopt;
}

/// The game takes the text as it comes; the packer wants a member of E.
template <class E>
void DescribeStoredName(engine::Fields& f, const char* name, std::string& text)
{
    f(name, text);
    if (E member{}; f.Checks() && !SetByMemberName(member, text))
        f.Refuse(name, "there is no " + text);
}
