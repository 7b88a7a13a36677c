/*
 * Owns the one Lua machine and brackets the program's calls into it. Create makes the machine and
 * fills the registry slots in Machine that later calls use, and Close takes it down again. While
 * Machine::depth is above zero, Close only leaves a request, which the outermost ProtectedCall
 * carries out when it ends. A ProtectedCall is built first, gets its arguments pushed on the
 * stack, and is then run with AddTraceback as its handler. Lua errors leave here as C++
 * exceptions, made by TakeError.
 */
#include "script/state.h"

#include "script/hotfix.h"

#include "engine/core/console.h"

#include <memory>
#include <thread>

namespace script
{

namespace
{

std::unique_ptr<State> main;
lua_State* machine = nullptr;
// Set during static initialization, so the main thread is the one that runs the program's static
// initializers.
const std::thread::id mainThread = std::this_thread::get_id();

/// Keeps the stack of the innermost error: errors that pass through several calls arrive with it.
int AddTraceback(lua_State* L)
{
    std::size_t size = 0;
    const char* text = lua_tolstring(L, 1, &size);
    if (!text)
    {
        if (luaL_callmeta(L, 1, "__tostring"))
            lua_replace(L, 1);
        else
            lua_pushfstring(L, "(error object is a %s value)", luaL_typename(L, 1)), lua_replace(L, 1);
        text = lua_tolstring(L, 1, &size);
    }
    // There is still no text when __tostring gave something other than a string or number. That
    // value is passed on as it is, and TakeError puts its stock text in place.
    if (!text || std::string_view(text, size).find("\nstack traceback:") != std::string_view::npos)
        return lua_settop(L, 1), 1;
    // Level 1 leaves this handler itself out of the trace.
    luaL_traceback(L, L, text, 1);
    return 1;
}

Error TakeError(lua_State* L)
{
    std::size_t size = 0;
    const char* text = lua_tolstring(L, -1, &size);
    return Error(text ? std::string(text, size) : "an error without a text");
}

} // namespace

bool Machine::IsMainThread()
{
    return std::this_thread::get_id() == mainThread;
}

ProtectedCall::ProtectedCall(const Reference* function)
{
    if (!function || !function->IsLive())
        return;
    if (!Machine::IsMainThread())
        throw Error("a script function was called off the main thread");
    L = Machine::running;
    mTop = lua_gettop(L);
    if (!lua_checkstack(L, 32))
        throw Error("stack overflow in calls between the program and scripts");
    // Counted only after the last throw: a constructor that throws never gets its destructor, so
    // the depth would stay too high and Close would wait forever.
    ++Machine::depth;
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::traceback);
    lua_rawgeti(L, LUA_REGISTRYINDEX, function->Index());
}

ProtectedCall::~ProtectedCall()
{
    if (!L)
        return;
    lua_settop(L, mTop);
    // The stack is restored before this, because Close may end the machine that L belongs to.
    if (--Machine::depth == 0 && Machine::closeAsked)
        State::Close();
}

void ProtectedCall::Run(int arguments, int results)
{
    // The handler lies just above the old top and the function above it. With mTop 3, the handler
    // is at 4, the function at 5 and the arguments start at 6.
    if (lua_pcall(L, arguments, results, mTop + 1) != 0)
        throw TakeError(L);
}

void Protected(lua_State* L, lua_CFunction function, int arguments, int results)
{
    lua_pushcfunction(L, function);
    // Moves the function below its arguments, where lua_pcall wants it: with two arguments, the
    // stack a, b, f becomes f, a, b.
    lua_insert(L, -arguments - 1);
    if (lua_pcall(L, arguments, results, 0) != 0)
        throw TakeError(L);
}

void RunOwnScript(lua_State* L, const char* name, std::string_view text, int arguments, int results)
{
    if (luaL_loadbuffer(L, text.data(), text.size(), name) != 0)
        throw TakeError(L);
    lua_insert(L, -arguments - 1);
    if (lua_pcall(L, arguments, results, 0) != 0)
        throw TakeError(L);
}

void ReportError() noexcept
{
    try
    {
        // Works only inside a catch block: without a current exception, this would end the
        // program.
        throw;
    }
    catch (const std::exception& error)
    {
        try
        {
            if (State::onError)
                return State::onError(error);
            engine::Console::Exception(error.what());
        }
        catch (...)
        {
            engine::ReportException();
        }
    }
    catch (...)
    {
        engine::ReportException();
    }
}

void ThrowWrongKind(lua_State* L, int index, const char* expected)
{
    throw WrongKind(index, std::string(expected) + " expected, got " + lua_typename(L, lua_type(L, index)));
}

State& State::Create()
{
    // Close would merely be put off here, and the running script's machine would be overwritten.
    if (Machine::depth > 0)
        throw Error("a script cannot replace the machine that runs it");
    Close();
    lua_State* const L = luaL_newstate();
    if (!L)
        throw std::bad_alloc();
    machine = Machine::running = L;
    main.reset(new State);

    luaL_openlibs(L);
    lua_newtable(L);
    Machine::known = luaL_ref(L, LUA_REGISTRYINDEX);
    // False rather than nil, since luaL_ref gives nil no slot of its own but the shared
    // LUA_REFNIL.
    lua_pushboolean(L, false);
    Machine::result = luaL_ref(L, LUA_REGISTRYINDEX);
    lua_pushcfunction(L, &AddTraceback);
    Machine::traceback = luaL_ref(L, LUA_REGISTRYINDEX);
    OpenClasses(L);
    HotFix::OpenStation(L);
    OpenValues(L);
    lua_settop(L, 0);
    return *main;
}

State* State::Main()
{
    return main.get();
}

void State::Close()
{
    // Written on each call, so the delayed close, which comes at depth 0, also clears the request.
    Machine::closeAsked = Machine::depth > 0;
    if (!main || Machine::closeAsked)
        return;
    HotFix::Clear();
    References::Close();
    // Cleared before lua_close, so finalizers that run during it find no running machine.
    // CloseClasses follows only after those finalizers.
    Machine::running = nullptr;
    main = nullptr;
    lua_close(std::exchange(machine, nullptr));
    CloseClasses();
}

Table State::Globals() const
{
    const StackGuard guard(Machine::running);
    lua_pushvalue(Machine::running, LUA_GLOBALSINDEX);
    return Stack<Table>::Read(Machine::running, lua_gettop(Machine::running));
}

void State::Run(std::string_view text, const std::string& name)
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    // This only compiles the text: a syntax error is thrown before any of it runs.
    if (luaL_loadbuffer(L, text.data(), text.size(), name.c_str()) != 0)
        throw TakeError(L);
    Stack<Function>::Read(L, lua_gettop(L)).Call();
}

int State::HeapKilobytes() const
{
    return lua_gc(machine, LUA_GCCOUNT, 0);
}

void State::CollectGarbage()
{
    References::Sweep();
    lua_gc(machine, LUA_GCCOLLECT, 0);
}

std::string State::Traceback(const std::string& message)
{
    lua_State* const L = Machine::running;
    if (!L || !Machine::IsMainThread() || !lua_checkstack(L, 8))
        return message;
    const StackGuard guard(L);
    luaL_traceback(L, L, message.c_str(), 0);
    // The text belongs to Lua; it is copied into the result before the guard is destroyed.
    return lua_tostring(L, -1);
}

} // namespace script
