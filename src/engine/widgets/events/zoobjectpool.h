#pragma once

#include "engine/core/console.h"
#include "engine/core/counted.h"

#include <vector>

namespace engine
{

/// Spare objects, the last one returned first. It neither resets them nor limits their number.
template <class T>
class ZoObjectPool
{
public:
    Ref<T> Get()
    {
        if (mStack.empty())
            return Make<T>();
        Ref<T> element = std::move(mStack.back());
        mStack.pop_back();
        return element;
    }

    /// Notices only the one on top being returned again.
    void Return(Ref<T> element)
    {
        if (!mStack.empty() && mStack.back() == element)
            Console::Error("Internal error. Trying to destroy object that is already released to pool.");
        else
            mStack.push_back(std::move(element));
    }

    void DestroyPool() { mStack = {}; }

private:
    std::vector<Ref<T>> mStack;
};

} // namespace engine
