#pragma once

#include "engine/core/console.h"
#include "engine/core/counted.h"

#include <vector>

namespace engine
{

/// Unused objects that are given out again, the last one returned first. The pool neither resets them nor limits their
/// number.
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

    /// Takes an object back. An object that is returned twice in a row is taken only once.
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
