/*
 * Hands objects out from the end of a list to which Release adds them, and makes a new one when
 * the list is empty.
 */
#pragma once

#include "engine/core/counted.h"
#include "net/spinlock.h"

#include <mutex>
#include <vector>

namespace YELK::Common
{

/// Keeps unused objects to give them out again, on any thread. They are never freed.
template <class T>
class ObjectPool
{
public:
    engine::Ref<T> Get()
    {
        {
            const std::lock_guard lock(mLock);
            if (!mObjects.empty())
            {
                engine::Ref<T> object = std::move(mObjects.back());
                mObjects.pop_back();
                return object;
            }
        }
        // Made outside the lock, so that no other thread spins while a constructor runs.
        return engine::Make<T>();
    }
    // The object keeps its contents for the next user. It must not be released twice, or two users
    // would share it.
    void Release(engine::Ref<T> object)
    {
        const std::lock_guard lock(mLock);
        mObjects.push_back(std::move(object));
    }
    int Size() const
    {
        const std::lock_guard lock(mLock);
        return static_cast<int>(mObjects.size());
    }

private:
    mutable SpinLock mLock;
    std::vector<engine::Ref<T>> mObjects;
};

} // namespace YELK::Common
