#pragma once

#include "script/function.h"

#include <lua.hpp>

#include <string>
#include <string_view>
#include <utility>

/// The inside of the script room, as its templates need it. Clients use State, Table, Function and Class.
namespace script
{

/// The one Lua machine.
struct Machine
{
    /// The coroutine that runs at the moment, for calls and for the stack of error texts; null without a machine.
    static inline lua_State* running = nullptr;
    static inline int depth = 0; // uses of the machine that have not ended yet
    /// Throws where scripts and the client call each other without end, before the native stack is used up.
    static void CheckDepth()
    {
        if (depth >= DEEPEST) [[unlikely]]
            ThrowTooDeep();
    }
    static inline bool closeAsked = false;
    /// Ends a use; the outermost one closes the machine if that was asked for meanwhile.
    static void Leave()
    {
        if (--depth == 0 && closeAsked) [[unlikely]]
            Close();
    }

    // Places in Lua's registry.
    static inline int traceback = 0; // the error handler of protected calls
    static inline int known = 0;     // value -> index, of all references
    static inline int result = 0;    // what a script gave back in an operation's place
    static inline int objects = 0;   // address -> the value that scripts have for the object, weak

    static constinit inline thread_local bool isMainThread = false;

private:
    static constexpr int DEEPEST = 200;

    static void Close();
    [[noreturn]] static void ThrowTooDeep();
};

/// While this lives, calls go to this coroutine, and the machine cannot close.
class Entered
{
public:
    explicit Entered(lua_State* L) : mOuter(std::exchange(Machine::running, L)) { ++Machine::depth; }
    Entered(const Entered&) = delete;
    Entered& operator=(const Entered&) = delete;
    ~Entered()
    {
        Machine::running = mOuter;
        Machine::Leave();
    }

private:
    lua_State* mOuter;
};

/// Puts the stack back at its end as it was. Until then the machine cannot close.
class StackGuard
{
public:
    explicit StackGuard(lua_State* L) : mEntered(L), mState(L), mTop(lua_gettop(L)) {}
    StackGuard(const StackGuard&) = delete;
    StackGuard& operator=(const StackGuard&) = delete;
    ~StackGuard() { lua_settop(mState, mTop); }

private:
    Entered mEntered;
    lua_State* mState;
    int mTop;
};

/// Calls code that is not the client's own, such as the opener of a module or a metatable that a script wrote. Its
/// error is thrown as Error.
void Protected(lua_State* L, lua_CFunction function, int arguments, int results);

/// Pushes the script of that name as a function; a missing or damaged one throws Error.
void PushScript(lua_State* L, const std::string& name);
/// Pushes a function that may throw. Scripts see its exceptions as errors.
void PushFunction(lua_State* L, int (*function)(lua_State*));

/// Runs a script that belongs to the program itself.
void RunOwnScript(lua_State* L, const char* name, std::string_view text, int arguments, int results);

/// Throws the script's error, which lies on top of the stack, as Error.
[[noreturn]] void ThrowError(lua_State* L);
bool HasTraceback(std::string_view errorText);
/// Gives the exception being handled to the client's log, with the place in the scripts. Call it inside a catch block.
void ReportError() noexcept;
[[noreturn]] void ThrowWrongKind(lua_State* L, int index, const char* expected);
/// Throws Error for a result of another kind than the one that was asked for, and names the function that gave it.
[[noreturn]] void ThrowWrongResult(const Reference& function, const WrongKind& error);

} // namespace script
