#pragma once

#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// The finger that holds a control: the first one that pressed it, until it is lifted. What others do there meanwhile
/// does not count, and neither does their release later on.
class TouchHold
{
public:
    /// To be told of each press and release. False when it is that of another finger. One without a touch comes from
    /// code, and always counts.
    bool Follows(bool pressed)
    {
        const Ref<UITouch>& touch = UICamera::currentTouch;
        const bool isOther = touch && mTouch != touch && (!pressed || (mTouch && mTouch->isDown));
        if (!isOther)
            mTouch = pressed ? touch : nullptr;
        return !isOther;
    }
    /// Whether the running call is about the finger that holds the control.
    bool IsCurrent() const { return mTouch == UICamera::currentTouch; }

private:
    Ref<UITouch> mTouch;
};

} // namespace engine
