#pragma once

#include "engine/core/counted.h"

namespace engine
{

/// A plain pointer to something that scripts can take away. Following it while it is null throws EmptyReference.
template <class T>
class Checked
{
public:
    explicit Checked(T* object) : mObject(object) {}

    operator T*() const { return mObject; }
    T* operator->() const
    {
        if (!mObject)
            throw EmptyReference();
        return mObject;
    }
    T& operator*() const { return *operator->(); }

private:
    T* mObject;
};

} // namespace engine
