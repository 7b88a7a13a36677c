#pragma once

struct SDL_Window;
union SDL_Event;

namespace engine
{

/// Feeds `Input` and `Screen` from the events of the game's window.
class WindowInput
{
public:
    /// Has to be called before the window system starts.
    static void SetHints();
    /// Takes the window; null when it goes.
    static void Attach(SDL_Window* window);
    static void Take(const SDL_Event& event);
};

} // namespace engine
