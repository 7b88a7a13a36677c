#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <vector>

/// An element of a list that load notifications extend, shorten and sort while it is being ticked.
class Visited
{
public:
    /// Visits each element once, however the list changes; those that join meanwhile wait for the next walk.
    template <class T, class Visit>
    static void EachOnce(const std::vector<engine::Ref<T>>& list, Visit visit)
    {
        const std::uint64_t walk = ++sWalks;
        for (std::size_t i = 0; i < list.size();)
        {
            const engine::Ref<T> element = list[i];
            if (element->mLastWalk < walk)
            {
                element->mLastWalk = walk;
                visit(*element);
            }
            const bool stayed = i < list.size() && list[i] == element;
            i = stayed ? i + 1 : 0;
        }
    }

    /// For an element that joins a list once more.
    void SkipRunningWalks() { mLastWalk = sWalks; }

private:
    static inline std::uint64_t sWalks = 0;

    std::uint64_t mLastWalk = sWalks;
};
