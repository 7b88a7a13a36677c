#pragma once

#include "engine/core/counted.h"
#include "entity/recyclable.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <typeinfo>

/// Keeps objects for their next use. The one that was given back first is taken first. Their classes derive from
/// Counted and Recyclable.
class FreeList
{
public:
    /// Takes an object out; null when the list is empty.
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
    /// Takes an object of exactly this class out of a list that holds several classes; null when there is none.
    template <class T>
    engine::Ref<T> TakeExactly()
    {
        const auto found =
            std::ranges::find_if(mWaiting, [](const Waiting& waiting) { return *waiting.type == typeid(T); });
        return found == mWaiting.end() ? nullptr : engine::Ref<T>(static_cast<T*>(TakeAt(found).Identity()));
    }

    /// Runs `reset` on the object and keeps it, unless the list has as many as `room` says. An object that was given
    /// back already is ignored.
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
