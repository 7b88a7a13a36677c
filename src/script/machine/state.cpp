#include "script/state.h"

#include "script/hotfix.h"
#include "script/loader.h"
#include "script/looper.h"
#include "script/modules.h"
#include "script/routines.h"

#include "engine/core/console.h"

#include <luajit.h>

#include <memory>

namespace script
{

namespace
{

std::unique_ptr<State> main;
lua_State* machine = nullptr;
[[maybe_unused]] const bool onMainThread = Machine::isMainThread = true; // where the program starts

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
        {
            lua_pushfstring(L, "(error object is a %s value)", luaL_typename(L, 1));
            lua_replace(L, 1);
        }
        text = lua_tolstring(L, 1, &size);
    }
    if (!text || HasTraceback({text, size}))
    {
        lua_settop(L, 1);
        return 1;
    }
    luaL_traceback(L, L, text, 1);
    return 1;
}

/// Lua's own `print` would write past the console, and so past the file that has its lines.
constexpr char PRINT[] = R"lua(
local write = ...
local select, tostring, concat = select, tostring, table.concat
function print(...)
    local words = { ... }
    for i = 1, select("#", ...) do words[i] = tostring(words[i]) end
    write(concat(words, "\t"))
end
)lua";

/// Compiled code holds the very functions that it was made for, and so whatever they have captured; and by chance even
/// a function that runs only once is compiled. What scripts go on running is compiled again.
void DropCompiledCode(lua_State* L)
{
    const StackGuard guard(L);
    const auto drop = [](lua_State* inner)
    { return luaJIT_setmode(inner, 0, LUAJIT_MODE_ENGINE | LUAJIT_MODE_FLUSH), 0; };
    lua_cpcall(L, drop, nullptr); // inside a finalizer it is refused, with an error
}

} // namespace

State& State::Create()
{
    if (Machine::depth > 0)
        throw Error("a script cannot replace the machine that runs it");
    Close();
    lua_State* const L = luaL_newstate();
    if (!L)
        throw std::bad_alloc();
    machine = Machine::running = L;
    main.reset(new State);
    main->mLoader = Loader::Installed();

    luaL_openlibs(L);
    // Debian 12's LuaJIT compiles ordinary scripts wrongly: loops end too early, and "..." loses its first value.
    RunOwnScript(L, "=start", "if jit.version == 'LuaJIT 2.1.0-beta3' then jit.off() end", 0, 0);
    // That module would reach everything. Lua opens it by itself for the first number such as 1LL, but only once.
    RunOwnScript(L, "=start", "local ffi = require 'ffi'  package.loaded.ffi, package.preload.ffi = nil  return ffi", 0,
                 1);
    luaL_ref(L, LUA_REGISTRYINDEX); // Lua's own tables hang on it
    PushFunction(L, [](lua_State* inner)
                 { return engine::Console::Information(Stack<std::string_view>::Read(inner, 1)), 0; });
    RunOwnScript(L, "=print", PRINT, 1, 0);

    lua_newtable(L);
    Machine::known = luaL_ref(L, LUA_REGISTRYINDEX);
    lua_pushboolean(L, false);
    Machine::result = luaL_ref(L, LUA_REGISTRYINDEX);
    lua_pushcfunction(L, &AddTraceback);
    Machine::traceback = luaL_ref(L, LUA_REGISTRYINDEX);
    OpenObjects(L);
    OpenClasses(L);
    OpenVectors(L);
    Loader::OpenRequire(L);
    Routines::Open(L);
    main->Preload("VarneEngine.Profiler", &OpenProfiler);
    lua_settop(L, 0);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::traceback); // stays at the bottom, for calls from outside
    return *main;
}

void State::Start(const engine::Callback<void()>& setGlobals)
{
    setGlobals();
    HotFix::OpenStation(machine);
    if (!mLoader)
        return;
    try
    {
        RunFile("HotFix");
    }
    catch (...)
    {
        ReportError(); // the game starts without its fixes
    }
}

State* State::Main()
{
    return main.get();
}

void State::Close()
{
    Machine::closeAsked = Machine::depth > 0;
    if (!main || Machine::closeAsked)
        return;
    HotFix::Clear();
    Looper::Clear();
    References::Close();
    Machine::running = nullptr;
    const engine::Ref<Loader> loader = main->mLoader;
    main = nullptr;
    lua_close(std::exchange(machine, nullptr));
    CloseClasses();
    if (loader)
        loader->Dispose();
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
    if (luaL_loadbuffer(L, text.data(), text.size(), name.c_str()) != 0)
        ThrowError(L);
    Stack<Function>::Read(L, lua_gettop(L)).Call();
}

void State::RunFile(const std::string& name)
{
    const StackGuard guard(Machine::running);
    PushScript(Machine::running, name);
    Stack<Function>::Read(Machine::running, lua_gettop(Machine::running)).Call();
}

std::vector<Value> State::Call(const std::string& function, const std::vector<Value>& arguments)
{
    const Function found = Globals().GetFunction(function);
    ProtectedCall call(found.GetReference().Identity());
    if (!call)
    {
        try
        {
            throw Error("there is no script function " + function);
        }
        catch (...)
        {
            ReportError();
        }
        return {};
    }
    lua_checkstack(call.L, static_cast<int>(arguments.size()) + 8);
    for (const Value& argument : arguments)
        Stack<Value>::Push(call.L, argument);
    call.Run(static_cast<int>(arguments.size()), LUA_MULTRET);
    std::vector<Value> results;
    for (int index = call.First(); index <= lua_gettop(call.L); ++index)
        results.push_back(Stack<Value>::Read(call.L, index));
    return results;
}

void State::Open(lua_CFunction opener, const char* name)
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    Protected(L, opener, 0, 1);
    if (!name)
        return;
    lua_getfield(L, LUA_REGISTRYINDEX, "_LOADED");
    lua_insert(L, -2);
    lua_setfield(L, -2, name);
}

void State::Preload(const char* name, lua_CFunction opener)
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    lua_getglobal(L, "package");
    lua_getfield(L, -1, "preload");
    lua_pushcfunction(L, opener);
    lua_setfield(L, -2, name);
}

int State::HeapKilobytes() const
{
    return lua_gc(machine, LUA_GCCOUNT, 0);
}

void State::CollectGarbage()
{
    if (Machine::running) // not while the machine ends
        DropCompiledCode(Machine::running);
    References::Sweep();
    lua_gc(machine, LUA_GCCOLLECT, 0);
}

std::string State::Traceback(const std::string& message)
{
    lua_State* const L = Machine::running;
    lua_Debug call;
    if (!L || !Machine::isMainThread || !lua_getstack(L, 0, &call) || !lua_checkstack(L, 8))
        return message;
    const StackGuard guard(L);
    luaL_traceback(L, L, message.c_str(), 0);
    return lua_tostring(L, -1);
}

} // namespace script
