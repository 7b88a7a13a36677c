#pragma once

#include "engine/core/callback.h"
#include "engine/core/component.h"

namespace script
{

/// Gives scripts their frame events. It stands on the client's root node and does nothing without a machine.
class Looper : public engine::Component
{
public:
    // Each event gives its time in seconds. An error in one listener is logged, and the others still run. What the late
    // one does to dialogs shows in the next frame.
    static inline engine::Event<float> everyFrame, lateInFrame, fixedStep;

    static void Clear();

    /// How much real time has passed since the first frame, and how much this frame took.
    static float RunMilliseconds() { return static_cast<float>(sRunTime); }
    static float FrameMilliseconds() { return static_cast<float>(sFrameTime); }

    void Enabled();
    void Disabled();
    void EachFrame();
    void Late();

private:
    void Fixed();

    static inline double sRunTime = 0, sFrameTime = 0; // milliseconds
    double mLast = -1;                                 // seconds
};

} // namespace script
