#pragma once

#include "engine/core/fields.h"

#include <stdexcept>
#include <vector>

/// Reads or writes a list: first the number of items, then the items. Reading throws for a negative number, and for one
/// that is larger than the data, where they end.
template <class T, class Item>
void CheckedList(engine::Fields& f, const char* name, std::vector<T>& list, Item&& describe)
{
    auto count = static_cast<std::int32_t>(list.size());
    f(name, count);
    if (count < 0)
        throw std::out_of_range("a list with a negative number of items");
    f.Items(list, count, describe);
}
