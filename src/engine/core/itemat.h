#pragma once

#include "engine/core/counted.h"

#include <vector>

namespace engine
{

/// The item at an index that may be wrong, as scripts and files may give it. Outside the list it is null.
template <class T>
T* ItemAt(const std::vector<Ref<T>>& list, std::ptrdiff_t index)
{
    return index >= 0 && index < std::ssize(list) ? list[static_cast<std::size_t>(index)].Get() : nullptr;
}

} // namespace engine
