#pragma once

#include "engine/core/callback.h"
#include "engine/core/math.h"
#include "engine/input/key.h"

#include <cstdint>
#include <string>

namespace engine
{

/// Where the window, a test or the tour tells what the player does; `Input` shows it from the next frame on.
/// Positions are pixels of the panel, from its bottom left.
class InputFeed
{
public:
    /// A number that tells one finger from the others.
    using Finger = std::int64_t;

    static void FingerDown(Finger finger, const vec2& position);
    static void FingerMove(Finger finger, const vec2& position);
    static void FingerUp(Finger finger);

    static void PointerMove(const vec2& position);
    /// Presses or releases a mouse button. The primary one also makes a touch.
    static void Button(int button, bool down);
    static void Wheel(float notches);

    static void KeyDown(Key key);
    /// Repeats a key that is held. The game hears nothing of one whose press it has not heard.
    static void KeyRepeat(Key key);
    static void KeyUp(Key key);
    static void Text(std::string text);

    /// Somebody in front of the game, such as a film, who is told of each press of a finger, a button (Key::None) or a
    /// key. The game hears nothing of these.
    static inline Callback<void(Key key)> inFront;

    /// Cancels all touches and releases all buttons and keys, for when their ends may never be told.
    static void CancelAll();
    /// Puts everything back as it was at the start, without ending touches or keys. For tests.
    static void Reset();
};

} // namespace engine
