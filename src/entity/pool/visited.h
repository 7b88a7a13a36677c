#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <vector>

/// The base of elements in lists that are ticked. What a tick calls may add, remove and sort elements meanwhile.
class Visited
{
public:
    /// Visits each element once, however the list changes. Elements that are added meanwhile are visited the next time.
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

    /// To be called when an element is added to a list again, so that a running walk does not visit it.
    void SkipRunningWalks() { mLastWalk = sWalks; }

private:
    static inline std::uint64_t sWalks = 0;

    std::uint64_t mLastWalk = sWalks;
};
