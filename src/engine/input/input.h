#pragma once

#include "engine/core/math.h"
#include "engine/input/key.h"

#include <span>
#include <string>
#include <string_view>

namespace engine
{

/// A finger on the screen, or the mouse while its left button is down. Positions are pixels of the screen, from its
/// bottom left.
struct Touch
{
    enum class Phase
    {
        Began,
        Moved,
        Stationary,
        Ended,    // it is listed for one more frame
        Cancelled // it is listed for one more frame
    };

    int index = 0; // the lowest index that was free when it came down
    vec2 position{0};
    vec2 movement{0}; // since the last frame
    Phase phase = Phase::Began;

    bool IsDown() const { return phase < Phase::Ended; }
};

/// Something typed: a text, or else a key that went down or repeats.
struct Keystroke
{
    std::string text;
    Key key = Key::None;
    bool withShift = false, withControl = false;
};

/// Touches, pointer and keys as they are in this frame. `InputFeed` is where they come from.
class Input
{
public:
    static constexpr int PRIMARY = 0, SECONDARY = 1, MIDDLE = 2, BUTTONS = 3;

    /// The touches of this frame, in the order of their indexes.
    static std::span<const Touch> Touches();
    static int FingersDown();

    /// The position of the pointer, in pixels from the bottom left. The first finger acts as pointer and primary button
    /// too.
    static vec2 Pointer();

    // Button 0 is the left one or the first finger, 1 the right one and 2 the middle one.
    static bool IsButtonHeld(int button);
    static bool ButtonWentDown(int button);
    static bool ButtonWentUp(int button);

    /// How far the pointer moved in this frame, for "Mouse X" or "Mouse Y": 0.1 for each pixel to the right or up.
    static float Axis(std::string_view name);
    /// How far the wheel was turned forward in this frame, in notches.
    static float Wheel();

    static bool IsKeyHeld(Key key);
    static bool KeyWentDown(Key key);
    static bool KeyWentUp(Key key);
    /// What was typed in this frame, in order.
    static std::span<const Keystroke> Keystrokes();

    /// Takes what InputFeed got since the last frame.
    static void BeginFrame();
};

} // namespace engine
