#pragma once

#include "script/class.h"
#include "ui/dialog/object/zodlgobjectbase.h"

/// For the `.lua.cpp` of a cell's wrapper: ZoDlgCell() and ZoDlgCell(parent, setting).
template <class T>
void OfferCellConstructors(script::Members<T>& c)
{
    c.template Constructor<>();
    c.Maker([](ZoDlgObjectBase* parent, engine::Component* cell) { return MakeWrapper<T>(parent, cell); });
}
