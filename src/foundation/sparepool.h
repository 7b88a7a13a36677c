#pragma once

#include "engine/core/counted.h"

#include <deque>
#include <functional>
#include <utility>
#include <vector>

/// Keeps used objects for their next use. The one that has waited longest is used first.
template <class T>
class SparePool
{
public:
    /// A used object, or a new one when there is none.
    engine::Ref<T> Take()
    {
        if (mSpare.empty())
            return engine::Make<T>();
        engine::Ref<T> first = std::move(mSpare.front());
        mSpare.pop_front();
        return first;
    }
    /// Takes over all objects of the list, and resets them. An object that somebody else still holds is left out, so
    /// that it is not handed out again.
    void Give(std::vector<engine::Ref<T>>& objects, void (T::*reset)() = &T::Reset)
    {
        for (engine::Ref<T>& object : std::exchange(objects, {}))
            if (object && object->Holders() == 1)
            {
                std::invoke(reset, *object);
                mSpare.push_back(std::move(object));
            }
    }
    void Clear() { mSpare.clear(); }
    std::size_t Count() const { return mSpare.size(); }

private:
    std::deque<engine::Ref<T>> mSpare;
};
