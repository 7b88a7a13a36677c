#pragma once

#include "engine/assets/nosuch.h"
#include "engine/core/enumname.h"
#include "engine/core/fields.h"

/// Some files store a member of E as its name. The packer refuses a text that names no member.
template <class E>
void DescribeStoredName(engine::Fields& f, const char* name, std::string& text)
{
    f(name, text);
    if (E member{}; f.Checks() && !engine::SetByName(member, text))
        f.Refuse(name, engine::NoSuchMember(text, *engine::Enumeration::Of(typeid(E))));
}

/// The same where the class keeps the member itself. In the game a text that is neither a name nor a number throws.
template <class E>
requires std::is_enum_v<E>
void DescribeStoredName(engine::Fields& f, const char* name, E& member)
{
    std::string text = engine::EnumName(member);
    DescribeStoredName<E>(f, name, text);
    member = engine::EnumNamed<E>(text);
}
