#pragma once

#include "script/class.h"
#include "ui/dialog/object/zodlgobjectbase.h"

/// Offers scripts the two ways to make a cell's wrapper: ZoDlgCell() and ZoDlgCell(parent, setting). To be called in
/// the wrapper's `.lua.cpp`.
template <class T>
void OfferCellConstructors(script::Members<T>& c)
{
    c.template Constructor<>();
    c.Maker([](ZoDlgObjectBase* parent, engine::Component* cell) { return MakeWrapper<T>(parent, cell); });
}
