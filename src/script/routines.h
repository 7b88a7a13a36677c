#pragma once

#include "script/stack.h"

#include "engine/core/steps.h"

namespace engine
{
class Component;
}

namespace script
{

/// Script functions that wait across frames. For scripts:
///
///     local routine = Routine.Start(function(name) ... end, "x") -- runs at once, up to its first wait
///     Routine.Wait()                                             -- for the next frame
///     Routine.Wait(2.5)                                          -- for seconds of game time
///     Routine.Wait("fixed")                                      -- for the next fixed step
///     Routine.Wait(function() return ready end)                  -- until it holds
///     Routine.Wait(routine)                                      -- for the end of another one
///     routine:Stop()
class Routines
{
public:
    /// Sets the component that runs the routines. They all end with it, and without one none starts.
    static void Host(engine::Component* component);
    /// Starts a routine. An error in it is logged, and ends it.
    static engine::Ref<engine::RunningSteps> Start(Function function);
    /// Gives the routine as steps that somebody else runs. An error in it reaches them.
    static engine::Steps Run(Function function);

    static void Open(lua_State* L);
};

/// Steps of the client's own that a script holds. They can be handed on only once.
struct HeldSteps : engine::Counted
{
    explicit HeldSteps(engine::Steps held) : steps(std::move(held)) {}
    engine::Steps steps;
};

/// Where the client takes steps, a script may give a function, or steps that it has got from the client.
template <>
struct Stack<engine::Steps>
{
    static engine::Steps Read(lua_State* L, int index)
    {
        if (HeldSteps* held = ObjectAt<HeldSteps>(L, index))
            return held->steps.IsDone() ? throw std::logic_error("a routine cannot be reset") : std::move(held->steps);
        if (!Fits(L, index))
            ThrowWrongKind(L, index, "function");
        return Routines::Run(Stack<Function>::Read(L, index));
    }
    static bool Fits(lua_State* L, int index) { return lua_isfunction(L, index) || ObjectAt<HeldSteps>(L, index); }
    static std::string Kind() { return "function"; }
};

} // namespace script
