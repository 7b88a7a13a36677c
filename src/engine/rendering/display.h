#pragma once

#include "engine/core/callback.h"

#include <string>

union SDL_Event;

namespace engine
{

/// Where the game is seen. Open one before the first frame; then the frames draw by themselves,
/// and `Device::SavePicture` writes the last one.
class Display
{
public:
    /// Throws std::runtime_error with what is missing. The screen has the size given; a window may be made larger or
    /// smaller and shows it stretched.
    static void OpenWindow(const std::string& title, int width, int height);
    static void OpenOffScreen(int width, int height);
    static void Close();
    /// For the frame.
    static void TakeEvents();

    /// Each system event, for touch and keys.
    static inline Event<const SDL_Event&> received;
};

} // namespace engine
