#pragma once

#include "script/loader.h"
#include "script/stack.h"

#include "engine/core/callback.h"

#include <string>
#include <string_view>
#include <vector>

namespace script
{

/// The machine that runs all scripts: there is at most one. Without it nothing fails: tables are none, calls give their
/// default, hooks are off.
class State
{
public:
    /// Makes the machine with Lua's libraries and all offered classes; an older one is closed first.
    static State& Create();
    /// The machine, or null.
    static State* Main();
    /// Turns off all references and hooks, then ends the machine. When a script is running, this waits until the
    /// outermost call has returned.
    static void Close();

    /// Starts the scripts: the client sets its first globals, then the content's hot fixes run, before any other
    /// script.
    void Start(const engine::Callback<void()>& setGlobals = {});

    /// Gets the errors that reach no caller. While it is not set, they go to the engine's console.
    static inline engine::Callback<void(const std::exception&)> onError;

    template <class T>
    void Global(const char* name, const T& value)
    {
        Globals().Set(name, value);
    }
    Table Globals() const;

    /// Runs a text as a script; throws Error.
    void Run(std::string_view text, const std::string& name = "=script");
    /// Runs the script that the loader finds under the name; throws Error.
    void RunFile(const std::string& name);
    /// Calls a global function and gives all its results. If there is no such function, that is logged, and there are
    /// none.
    std::vector<Value> Call(const std::string& function, const std::vector<Value>& arguments = {});

    /// Runs a module's opener, such as luaopen_cjson. With a name, `require` finds the table that it leaves.
    void Open(int (*opener)(lua_State*), const char* name = nullptr);
    /// Has the opener run at the first `require` of the name.
    void Preload(const char* name, int (*opener)(lua_State*));

    // How much is alive. HeldObjects and References tell what it is.
    int HeapKilobytes() const;
    void CollectGarbage();
    /// The message with the script's stack below it; unchanged without a machine.
    static std::string Traceback(const std::string& message);

private:
    State() = default;

    engine::Ref<Loader> mLoader; // goes with the machine
};

} // namespace script
