#pragma once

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
    /// Any number tells one finger from the others.
    using Finger = std::int64_t;

    static void FingerDown(Finger finger, const vec2& position);
    static void FingerMove(Finger finger, const vec2& position);
    static void FingerUp(Finger finger);

    static void PointerMove(const vec2& position);
    /// The primary one makes a touch.
    static void Button(int button, bool down);
    static void Wheel(float notches);

    /// Again for each repeat.
    static void KeyDown(Key key);
    static void KeyUp(Key key);
    static void Text(std::string text);

    /// Cancels all touches and lets go of all buttons and keys: their ends may never be told.
    static void CancelAll();
    /// As at the start, without telling of any end: for tests.
    static void Reset();
};

} // namespace engine
