#pragma once

#include "engine/assets/nosuch.h"
#include "engine/core/enumname.h"
#include "engine/core/fields.h"

/// Attack files store a member of E as its name. The game takes any text; the packer refuses a text that names no
/// member.
template <class E>
void DescribeStoredName(engine::Fields& f, const char* name, std::string& text)
{
    f(name, text);
    if (E member{}; f.Checks() && !engine::SetByName(member, text))
        f.Refuse(name, engine::NoSuchMember(text, *engine::Enumeration::Of(typeid(E))));
}
