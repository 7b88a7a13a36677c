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
        Screen, // the window's events and size; the first three phases also run while the application is paused
        Input,
        HostMessages,
        Loads,
        Sound,
        Video,
        Physics, // runs once for each fixed step
        Animation,
        AfterLate, // when everything stands where it will be drawn
        Draw,
        Gui,
        Show, // the finished picture goes to the window
        Count
    };
    static void Add(Phase phase, Callback<void()> work);
    static void Remove(Phase phase, const Callback<void()>& work);

    /// Runs one frame. It lasts as many seconds as given, otherwise the real time since the last frame.
    static void Run(std::optional<double> seconds = {});
    /// Runs frames at the target rate until somebody asks to quit, or for a number of frames. Then it calls End.
    static void Loop(int frames = -1);
    /// Runs the quitting callbacks, then destroys every node, also the kept ones.
    static void End();

    /// The enabled components that have the callback `Gui`, in the order in which they were enabled.
    static const std::vector<Component*>& GuiComponents();
    /// The enabled components that have the callback `AboutToBeDrawn`, in the order in which they were enabled.
    static const std::vector<Component*>& DrawListeners();

private:
    friend class Component;
    friend class Destroyer;

    /// Adds an enabled component to the lists of callbacks.
    static void Enter(Component& component);
    static void Leave(Component& component);
    static void RunFirst();
    static void RunList(std::size_t list);
    static void Start(RunningSteps& sequence);
    static void AdvanceSteps(bool fixed);
};

} // namespace engine
