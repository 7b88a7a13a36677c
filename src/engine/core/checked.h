#pragma once

#include "engine/core/counted.h"

namespace engine
{

/// A plain pointer that may be null, but throws instead of being followed then: for what scripts can take away.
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
