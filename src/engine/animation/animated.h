#pragma once

#include "engine/core/component.h"

namespace engine
{

class Renderer;

/// A component that takes part in the frame's animation pass, between the frame callbacks and the late ones.
class Animated : public Component
{
public:
    Animated();
    ~Animated() override;

    /// Whether a camera saw something below the node in the last drawn frame. What has no renderers, such as a dialog,
    /// counts as seen.
    bool IsOnScreen();

    /// Moves all of them on by the scaled time of the frame.
    static void AdvanceAll();

protected:
    /// Adds the component to the pass. It may be called at any time, also twice.
    void JoinPass();
    /// Takes the component out of the pass. It may be called at any time, also twice.
    void LeavePass();
    virtual void Advance(float seconds) = 0;
    void Dead() override;

private:
    std::int32_t mPlace = -1;
    Ref<Renderer> mSeen; // the renderer that was last on screen, or the first
    int mNextLook = 0;   // the first frame in which to look for another one
};

} // namespace engine
