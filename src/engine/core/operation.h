#pragma once

#include "engine/core/counted.h"

namespace engine
{

/// Something that takes more than a frame, and that is asked whether it is done. When what it wants is missing or
/// damaged, it ends normally, without a result.
class Operation : public Counted
{
public:
    virtual bool IsDone() const = 0;
    /// How much is done, from 0 to 1. It never falls.
    virtual float Progress() const { return IsDone() ? 1.0f : 0.0f; }

    /// Operations with a larger priority come first. It may be raised while the operation waits.
    int Priority() const { return mPriority; }
    virtual void Priority(int priority) { mPriority = priority; }

private:
    int mPriority = 0;
};

} // namespace engine
