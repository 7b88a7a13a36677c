#pragma once

#include "engine/core/callback.h"

#include <optional>

namespace engine
{

class Component;
class RunningSteps;

/// Runs one frame: clocks, finished background work, component callbacks, step sequences, destruction, drawing. What
/// the engine's other rooms do in its phases stands in EnterFrameWork.
class Frame
{
public:
    enum class Phase
    {
        Screen, // the window's events and size; like the next two also while the application is paused
        Input,
        HostMessages,
        Loads,
        Sound,
        Video,
        Physics, // once for each fixed step
        Animation,
        AfterLate, // everything stands where it will be drawn
        Draw,
        Gui,
        Show, // the finished picture goes to the window
        Count
    };
    static void Add(Phase phase, Callback<void()> work);
    static void Remove(Phase phase, const Callback<void()>& work);

    /// One frame that took the real time since the last one, or as long as it is told.
    static void Run(std::optional<double> seconds = {});
    /// Runs frames at the target rate until somebody asks to quit, or for a number of frames; then ends the program's
    /// world.
    static void Loop(int frames = -1);
    /// Quit callbacks, then every node is destroyed, the kept ones too.
    static void End();

    /// The enabled components that have the callback `Gui`, in the order of their enabling.
    static const std::vector<Component*>& GuiComponents();
    /// The same for `AboutToBeDrawn`.
    static const std::vector<Component*>& DrawListeners();

private:
    friend class Component;
    friend class Destroyer;

    /// Enabled components get their callbacks.
    static void Enter(Component& component);
    static void Leave(Component& component);
    static void RunFirst();
    static void RunList(std::size_t list);
    static void Start(RunningSteps& sequence);
    static void AdvanceSteps(bool fixed);
};

} // namespace engine
