#pragma once

#include "engine/core/callback.h"
#include "engine/core/node.h"

namespace engine
{

/// What the handlers of `Gestures` get. Positions are pixels of the screen, from its bottom left.
struct Gesture
{
    int touchIndex = 0;
    vec2 startPosition{0}, position{0};
    vec2 movement{0};      // since the last frame
    float time = 0;        // real seconds since the last update
    int fingerCount = 0;   // also counts fingers that were lifted in this frame
    Ref<Node> pickedNode;  // the topmost UI node where the touch began; the UI's camera once that node is gone
    bool isOverUI = false; // whether the touch is over a UI node now; nodes with the IGNORE_JOYSTICK_TAG do not count
    float pinchChange = 0; // how far two fingers moved apart or together; never negative

    /// Whether the finger went farther in this frame than it rolls as it lifts. Of its last frame only touchUp tells,
    /// and on a slow device that can have been a whole swipe.
    bool HasSwept() const;
};

/// Turns the frame's touches into events, wherever on the screen they are. The events and the joystick's index outlive
/// the instance; without it nothing is raised.
class Gestures
{
public:
    using GestureEvent = Event<const Gesture&>;

    static constexpr char IGNORE_JOYSTICK_TAG[] = "<IgnoreJoystick>";

    /// touchDown comes in every update while the finger is down, touchUp alone in its last one. Once the joystick has
    /// taken a touch, that makes none of these events any more.
    static inline GestureEvent touchStart, touchDown, touchUp;
    /// pinchIn comes when two fingers move apart, pinchOut when they move together.
    static inline GestureEvent pinchIn, pinchOut, pinchEnd;
    /// Raised for every touch, after all other events of the update.
    static inline GestureEvent joystickTouchStart, joystickTouchDown, joystickSimpleTap, joystickDoubleTap,
        joystickTouchUp;

    static void CreateInstance();
    static void ReleaseInstance();
    /// Turns the gestures off or on. When they go off, every running touch gets its touchUp at once. When they go on,
    /// fingers that are already down are ignored.
    static void Enable(bool on);
    /// Raises the events of this frame. The UI's loop calls it once a frame.
    static void Update();

    /// The index of the touch that moves the joystick; -1 for none. That touch makes no ordinary events until it ends.
    static int JoystickTouchIndex();
    static void JoystickTouchIndex(int index);

    static int FingerCount();
    /// The position of the finger with the lowest index, or of the pointer when no finger is down.
    static vec2 FirstFingerPosition();
};

} // namespace engine
