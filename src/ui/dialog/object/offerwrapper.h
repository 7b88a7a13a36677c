#pragma once

#include "script/class.h"
#include "ui/dialog/object/zodlgobjectbase.h"

/// Offers scripts the three ways to make a wrapper: ZoDlgLabel(parent, component), ZoDlgLabel(parent, "path") and
/// ZoDlgLabel(parent, cousin). To be called in the wrapper's `.lua.cpp`.
template <class T>
void OfferWrapperConstructors(script::Members<T>& c)
{
    c.Maker([](ZoDlgObjectBase* parent, engine::Component* component) { return MakeWrapper<T>(parent, component); });
    c.Maker([](ZoDlgObjectBase* parent, const std::string& path) { return MakeWrapper<T>(parent, path); });
    c.Maker([](ZoDlgObjectBase* parent, ZoDlgObjectBase* cousin) { return MakeWrapper<T>(parent, cousin); });
}
