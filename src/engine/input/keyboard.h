#pragma once

#include "engine/core/math.h"

#include <string>

namespace engine
{

/// The system's text entry: the keyboard on a phone's screen, the input methods of a desktop, and the clipboard.
/// What is typed shows in `Input::Keystrokes`.
class Keyboard
{
public:
    /// An input method puts its candidates beside the field; pixels of the screen.
    static void Open(const Rect& field);
    static void Close();
    static bool IsOpen() { return sIsOpen; }

    /// The system's while there is a window, else the program's own.
    static std::string Clipboard();
    static void Clipboard(const std::string& text);

private:
    static inline bool sIsOpen = false;
};

} // namespace engine
