#pragma once

namespace engine
{

/// A key. One that has an ASCII character is called by it, letters in lower case: Key('p'), or string.byte("p") in
/// scripts.
enum class Key
{
    None = 0,
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Escape = 27, // also the phone's back key
    Space = 32,
    Delete = 127,
    Up = 273,
    Down = 274,
    Right = 275,
    Left = 276,
    Insert = 277,
    Home = 278,
    End = 279,
    PageUp = 280,
    PageDown = 281,
    F1 = 282, // up to F12
    RightShift = 303,
    LeftShift = 304,
    RightControl = 305,
    LeftControl = 306,
    RightAlt = 307,
    LeftAlt = 308,
    Count
};

} // namespace engine
