#pragma once

#include "engine/core/counted.h"

#include <vector>

/// The dialog objects that an owner releases together with itself. An object that is released earlier removes itself.
template <class T>
class OwnedObjects
{
public:
    void Add(T* object)
    {
        if (object)
            mObjects.emplace_back(object);
    }
    void Remove(const T* object)
    {
        std::erase_if(mObjects, [object](const engine::Ref<T>& own) { return own.Identity() == object; });
    }
    /// Releases all objects, and those that are added meanwhile.
    void ReleaseAll()
    {
        while (!mObjects.empty())
            for (const engine::Ref<T>& object : std::exchange(mObjects, {}))
                object->TryRelease(false);
    }
    void Clear() { mObjects.clear(); }

    const std::vector<engine::Ref<T>>& All() const { return mObjects; }

private:
    std::vector<engine::Ref<T>> mObjects;
};
