#pragma once

#include "engine/core/fields.h"

#include <stdexcept>
#include <vector>

/// A list behind its number of items. A reader refuses a negative one, and finds out by the data's end that one is too
/// large.
template <class T, class Item>
void CheckedList(engine::Fields& f, const char* name, std::vector<T>& list, Item&& describe)
{
    auto count = static_cast<std::int32_t>(list.size());
    f(name, count);
    if (count < 0)
        throw std::out_of_range("a list with a negative number of items");
    f.Items(list, count, describe);
}
