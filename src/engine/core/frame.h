#pragma once

#include "engine/core/callback.h"

#include <optional>

namespace engine
{

class Component;
class Sequence;

/// Runs one frame: clocks, finished background work, component callbacks, step sequences, destruction, drawing. The
/// engine's other rooms enter their work for a phase.
class Frame
{
public:
    enum class Phase
    {
        System,     // screen size, input, messages from the host
        Background, // finished loads, sound and video positions
        Physics,    // once for each fixed step
        Animation,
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

private:
    friend class Component;
    friend class Destroyer;

    /// Enabled components get their callbacks.
    static void Enter(Component& component);
    static void Leave(Component& component);
    static void RunFirst();
    static void RunList(std::size_t list);
    static void Start(Sequence& sequence);
    static void RunSequences(bool fixed);
};

} // namespace engine
