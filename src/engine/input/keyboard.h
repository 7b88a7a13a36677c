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
    /// Opens the keyboard for an input field, in pixels of the screen. An input method shows its suggestions beside it.
    static void Open(const Rect& field);
    /// The field for which it was opened last. A phone moves the screen so that the keyboard doesn't hide it.
    static const Rect& Field() { return sField; }
    static void Close();
    /// The player may also have put it away, with a phone's back key.
    static bool IsOpen();

    /// The system's clipboard; without a window, one of the program's own.
    static std::string Clipboard();
    static void Clipboard(const std::string& text);

private:
    static inline bool sIsOpen = false;
    static inline Rect sField;
};

} // namespace engine
