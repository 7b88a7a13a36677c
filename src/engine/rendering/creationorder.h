#pragma once

#include "engine/core/object.h"

#include <algorithm>
#include <vector>

namespace engine
{

/// Enters an object in a list that is kept in order of creation.
template <class T>
void EnterByCreation(std::vector<T*>& list, T* object)
{
    const auto older = [](const T* a, const T* b) { return a->InstanceId() < b->InstanceId(); };
    list.insert(std::upper_bound(list.begin(), list.end(), object, older), object);
}

} // namespace engine
