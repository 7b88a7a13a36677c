#pragma once

#include <string>

namespace engine
{

/// Where the game is seen. Open one before the first frame; then the frames draw by themselves,
/// and `Device::SavePicture` writes the last one.
class Display
{
public:
    /// Throws std::runtime_error with what is missing. The screen has the size given, and follows the window.
    static void OpenWindow(const std::string& title, int width, int height);
    static void OpenOffScreen(int width, int height);
    static void Close();
    /// For the frame.
    static void TakeEvents();
};

} // namespace engine
