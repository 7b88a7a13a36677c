/*
 * Runs script functions as Lua coroutines inside the engine's own coroutines. Routine.Start leads
 * to Routines::Start, which gives the host component a sequence to run; that sequence resumes the
 * Lua thread, turns what the script yields into an engine wait, awaits it and resumes again until
 * the function ends. Without a host nothing starts and the script gets no handle.
 */
#include "script/routines.h"

#include "script/class.h"

#include "engine/core/component.h"

namespace script
{

namespace
{

engine::Ref<engine::Component> host;

void Describe(Members<engine::RunningSteps>& c)
{
    c.Operation("Stop", &engine::RunningSteps::Stop);
}
const Class<engine::RunningSteps> sequences("Routine.Handle", Describe);
const Class<HeldSteps> heldSteps("Routine.Steps", [](Members<HeldSteps>&) {});

// Arguments are bound in a closure because a thread starts with the function alone. The count from
// select keeps nils: Start(f, nil, 2) still calls f with two arguments.
constexpr char ROUTINE[] = R"lua(
local start = ...
Routine = { Wait = coroutine.yield }
function Routine.Start(run, ...)
    if not run then error("Routine.Start got no function", 2) end
    local count, arguments = select("#", ...), { ... }
    if count == 0 then return start(run) end
    return start(function() run(unpack(arguments, 1, count)) end)
end
)lua";

/// A script function in a coroutine of its own.
class Thread
{
public:
    explicit Thread(const Function& function)
    {
        lua_State* const L = Machine::running;
        // With no machine or no function the thread stays empty, and the first Resume reports the
        // end.
        if (!L || !function)
            return;
        const StackGuard guard(L);
        mThread = lua_newthread(L);
        // Lua would collect a thread that nothing refers to; this reference keeps it alive between
        // waits.
        mReference = Reference::To(L, lua_gettop(L));
        function.GetReference()->Push(mThread);
    }

    /// Runs up to the next wait and gives that; none at the end. An error is thrown.
    std::optional<engine::Steps::Wait> Resume()
    {
        if (!mReference || !mReference->IsLive())
            return {};
        Machine::CheckDepth();
        const Entered entered(mThread);
        // At the first resume the stack holds the function to run and must stay. Later it holds
        // what the last yield gave, which would otherwise come back as the results of Wait and
        // shift the next value from index 1.
        if (std::exchange(mStarted, true))
            lua_settop(mThread, 0);
        const int state = lua_resume(mThread, 0);
        if (state > LUA_YIELD)
            throw ErrorOf(mThread);
        if (state != LUA_YIELD)
            return {};
        try
        {
            return Next();
        }
        catch (const WrongKind& error)
        {
            lua_pushstring(mThread, error.what());
            throw ErrorOf(mThread); // with the place in the script
        }
    }

private:
    /// As `if` takes it: everything but nil and false.
    static bool Holds(const Function& condition)
    {
        // Where no call can be made the condition counts as met, so the routine goes on instead of
        // waiting for good.
        ProtectedCall call(condition.GetReference().Identity());
        if (call)
            call.Run(0, 1);
        return !call || lua_toboolean(call.L, call.First());
    }

    engine::Steps::Wait Next() const
    {
        switch (lua_type(mThread, 1))
        {
        case LUA_TNONE:
        case LUA_TNIL:
            return engine::NextFrame();
        case LUA_TNUMBER:
            return engine::Seconds(static_cast<float>(lua_tonumber(mThread, 1)));
        case LUA_TSTRING:
            return engine::FixedStep();
        case LUA_TFUNCTION:
            // The yielded value picks the wait: nothing for the next frame, 0.5 for half a second,
            // a string of whatever content for a fixed step, a function until it gives true. What
            // remains is read as the handle of another routine.
            return engine::Until([until = Stack<Function>::Read(mThread, 1)] { return Holds(until); });
        default:
            return engine::Until([routine = Stack<engine::Ref<engine::RunningSteps>>::Read(mThread, 1)]
                                 { return !routine || routine->IsDone(); });
        }
    }
    static Error ErrorOf(lua_State* thread)
    {
        // The text may be missing, since a script can throw a table or nil.
        const char* const text = lua_tostring(thread, -1);
        const StackGuard guard(thread);
        luaL_traceback(thread, thread, text ? text : "an error without a text", 0);
        return Error(lua_tostring(thread, -1));
    }

    lua_State* mThread = nullptr;
    engine::Ref<Reference> mReference;
    bool mStarted = false;
};

engine::Steps RunLogged(Function function)
{
    try
    {
        co_await Routines::Run(std::move(function));
    }
    catch (...)
    {
        // An error ends this routine here and doesn't travel on into the host.
        ReportError();
    }
}

} // namespace

void Routines::Host(engine::Component* component)
{
    host = component;
}

engine::Steps Routines::Run(Function function)
{
    Thread thread(function);
    while (const std::optional<engine::Steps::Wait> wait = thread.Resume())
        co_await *wait;
}

engine::Ref<engine::RunningSteps> Routines::Start(Function function)
{
    return host ? host->Start(RunLogged(std::move(function))) : nullptr;
}

void Routines::Open(lua_State* L)
{
    PushFunction(
        L, [](lua_State* inner)
        { return Stack<engine::Ref<engine::RunningSteps>>::Push(inner, Start(Stack<Function>::Read(inner, 1))), 1; });
    RunOwnScript(L, "=routine", ROUTINE, 1, 0);
}

} // namespace script
