#pragma once

#include <algorithm>
#include <vector>

class ListExtension
{
public:
    /// Makes room once for a batch of elements to be added.
    template <class T>
    static void GrowIfMust(std::vector<T>& list, std::size_t added)
    {
        const std::size_t needed = list.size() + added;
        if (list.capacity() < needed)
            list.reserve(std::max({list.capacity() * 2, std::size_t{4}, needed}));
    }
};
