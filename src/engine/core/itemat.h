#pragma once

#include "engine/core/counted.h"

#include <vector>

namespace engine
{

/// Null for an index outside the list, as scripts and files may give.
template <class T>
T* ItemAt(const std::vector<Ref<T>>& list, std::ptrdiff_t index)
{
    return index >= 0 && index < std::ssize(list) ? list[static_cast<std::size_t>(index)].Get() : nullptr;
}

} // namespace engine
