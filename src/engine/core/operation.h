#pragma once

#include "engine/core/counted.h"

namespace engine
{

/// Something that takes more than a frame. It is polled; a missing or damaged thing ends normally with no result.
class Operation : public Counted
{
public:
    virtual bool IsDone() const = 0;
    /// 0 to 1, never falling.
    virtual float Progress() const { return IsDone() ? 1.0f : 0.0f; }

    /// Larger first; may be raised while waiting.
    int Priority() const { return mPriority; }
    virtual void Priority(int priority) { mPriority = priority; }

private:
    int mPriority = 0;
};

} // namespace engine
