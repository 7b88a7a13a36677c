#pragma once

#include "engine/core/object.h"

#include <algorithm>
#include <vector>

namespace engine
{

/// Adds an object to a list that is ordered by the time of creation.
template <class T>
void EnterByCreation(std::vector<T*>& list, T* object)
{
    const auto older = [](const T* a, const T* b) { return a->InstanceId() < b->InstanceId(); };
    list.insert(std::upper_bound(list.begin(), list.end(), object, older), object);
}

} // namespace engine
