#pragma once

#include "engine/core/callback.h"
#include "engine/core/node.h"

namespace engine
{

/// What the handlers of `Gestures` are told. Pixels of the screen, from its bottom left.
struct Gesture
{
    int touchIndex = 0;
    vec2 startPosition{0}, position{0};
    vec2 movement{0};      // since the last frame
    float time = 0;        // real seconds since the last update
    int fingerCount = 0;   // those lifted in this frame too
    Ref<Node> pickedNode;  // the topmost UI node where the touch began
    bool isOverUI = false; // where it is now; nodes with the IGNORE_JOYSTICK_TAG do not count
    float pinchChange = 0; // never negative: the event tells the direction
};

/// Turns the frame's touches into events, wherever on the screen they are. The events and the joystick's index outlive
/// the instance; without it nothing is raised.
class Gestures
{
public:
    using GestureEvent = Event<const Gesture&>;

    static constexpr char IGNORE_JOYSTICK_TAG[] = "<IgnoreJoystick>";

    /// "Down" comes in every update while the finger is down, "up" alone in its last one. A joystick's touch is heard
    /// here in its first update only.
    static inline GestureEvent touchStart, touchDown, touchUp;
    /// "In" when two fingers move apart.
    static inline GestureEvent pinchIn, pinchOut, pinchEnd;
    /// For every touch, after all the ordinary events of the update.
    static inline GestureEvent joystickTouchStart, joystickTouchDown, joystickSimpleTap, joystickDoubleTap,
        joystickTouchUp;

    static void CreateInstance();
    static void ReleaseInstance();
    /// Off: every running touch gets its touch up at once. On: fingers that are down already are ignored.
    static void Enable(bool on);
    /// Once a frame, from the UI's loop.
    static void Update();

    /// -1 for none. A touch that it has named makes no ordinary events until it ends.
    static int JoystickTouchIndex();
    static void JoystickTouchIndex(int index);

    static int FingerCount();
    /// Of the lowest index that is down; the pointer's without one.
    static vec2 FirstFingerPosition();
};

} // namespace engine
