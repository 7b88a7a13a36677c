#pragma once

#include <string>

namespace engine
{

/// The window in which the game is seen. It has to be opened before the first frame. Then every frame draws itself, and
/// `Device::SavePicture` writes the last one to a file.
class Display
{
public:
    enum class Place
    {
        MIDDLE,
        LEFT, // as wide as half the desktop
        RIGHT
    };

    /// Opens a window. The screen has this size at first, and follows the window. It throws std::runtime_error when
    /// something is missing.
    static void OpenWindow(const std::string& title, int width, int height, Place place = Place::MIDDLE);
    /// Opens a screen of that size without a window.
    static void OpenOffScreen(int width, int height);
    static void Close();
    /// Handles the events of the window. The frame calls it.
    static void TakeEvents();
};

} // namespace engine
