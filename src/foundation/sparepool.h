#pragma once

#include "engine/core/counted.h"

#include <deque>
#include <functional>
#include <utility>
#include <vector>

/// Objects that wait for their next use, first come, first served.
template <class T>
class SparePool
{
public:
    /// A spare one, else a new one.
    engine::Ref<T> Take()
    {
        if (mSpare.empty())
            return engine::Make<T>();
        engine::Ref<T> first = std::move(mSpare.front());
        mSpare.pop_front();
        return first;
    }
    /// Takes over the whole list, reset. What somebody else still holds is not handed out again.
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
