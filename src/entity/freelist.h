#pragma once

#include "engine/core/counted.h"
#include "entity/recyclable.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <typeinfo>

/// Objects that wait for their next use; the one given back longest ago goes first. They are Counted and Recyclable.
class FreeList
{
public:
    /// None when none waits.
    template <class T>
    engine::Ref<T> Take()
    {
        if (mWaiting.empty())
            return nullptr;
        return &dynamic_cast<T&>(*TakeAt(mWaiting.begin()));
    }
    template <class T>
    engine::Ref<T> TakeOrMake()
    {
        return mWaiting.empty() ? engine::Make<T>() : Take<T>();
    }
    /// Of a list that holds several classes; derived ones do not count.
    template <class T>
    engine::Ref<T> TakeExactly()
    {
        const auto found =
            std::ranges::find_if(mWaiting, [](const Waiting& waiting) { return *waiting.type == typeid(T); });
        return found == mWaiting.end() ? nullptr : engine::Ref<T>(static_cast<T*>(TakeAt(found).Identity()));
    }

    /// Runs the reset step, then keeps the object while there is room. One that was given back already is ignored.
    template <class T, class Step>
    void GiveBack(T& object, Step reset, int room = std::numeric_limits<int>::max())
    {
        Recyclable& mark = object;
        if (std::exchange(mark.mGivenBack, true))
            return;
        const engine::Ref<T> held = &object;
        std::invoke(reset, object);
        if (Count() < room)
            mWaiting.push_back({&object, &mark, &typeid(object)});
        else
            mark.mGivenBack = false;
    }

    int Count() const { return static_cast<int>(mWaiting.size()); }
    void Clear()
    {
        while (!mWaiting.empty())
            TakeAt(mWaiting.begin());
    }

private:
    struct Waiting
    {
        engine::Ref<engine::Counted> object;
        Recyclable* mark;
        const std::type_info* type;
    };

    engine::Ref<engine::Counted> TakeAt(std::deque<Waiting>::iterator place)
    {
        place->mark->mGivenBack = false;
        engine::Ref<engine::Counted> object = std::move(place->object);
        mWaiting.erase(place);
        return object;
    }

    std::deque<Waiting> mWaiting;
};
