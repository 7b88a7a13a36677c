#pragma once

#include "engine/core/enumname.h"

/// Model files hold some enumerations as the names of their members. A number serves too; any other text throws.
template <class E>
E MemberNamed(const std::string& name)
{
    std::int32_t value = 0;
    if (!engine::Enumeration::Of(typeid(E))->Parse(name, value))
        throw std::invalid_argument("no member is named \"" + name + "\"");
    return static_cast<E>(value);
}
