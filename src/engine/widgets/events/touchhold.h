#pragma once

#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// The finger that holds a control: the first one that pressed it, until it is lifted. What others do there meanwhile
/// does not count, and neither does their release later on.
class TouchHold
{
public:
    TouchHold() = default;
    /// Takes over a finger that pressed something else.
    explicit TouchHold(UITouch* touch) : mTouch(touch) {}

    /// To be told of each press and release. False when it is that of another finger. One without a touch comes from
    /// code, and always counts.
    bool Follows(bool pressed)
    {
        const Ref<UITouch>& touch = UICamera::currentTouch;
        const bool isHeld = mTouch && mTouch->isDown && !mIsLoose;
        if (touch && mTouch != touch && (!pressed || isHeld))
            return false;
        mTouch = pressed ? touch : nullptr;
        mIsLoose = false;
        return true;
    }
    /// To be told when the control is hidden or needs its finger no more. Any other may then take it, though the first
    /// is still down.
    void Loosen() { mIsLoose = true; }
    /// Whether the running call is about the finger that holds the control.
    bool IsCurrent() const { return mTouch == UICamera::currentTouch && !mIsLoose; }
    /// The finger, which may have been lifted or let go since. Null when code pressed the control.
    UITouch* Touch() const { return mTouch; }

private:
    Ref<UITouch> mTouch;
    bool mIsLoose = false;
};

} // namespace engine
