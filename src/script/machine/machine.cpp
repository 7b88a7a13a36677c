/*
 * Turns Lua failures into C++ exceptions and brings exceptions to the client's log. Protected,
 * RunOwnScript and PushScript hand a failed load or call to ThrowError, which throws the message
 * on the stack as Error. ReportError ends the path in a catch block: it adds a traceback where an
 * Error has none and passes it to State::onError or else to the console.
 */
#include "script/machine.h"

#include "script/state.h"

#include "engine/core/console.h"

namespace script
{

namespace
{

void Report(const std::exception& error)
{
    if (State::onError)
        State::onError(error);
    else
        engine::Console::Exception(error.what());
}

} // namespace

void Machine::Close()
{
    State::Close();
}

void Machine::ThrowTooDeep()
{
    throw Error("scripts and the client call each other too deeply");
}

void ProtectedCall::ThrowWrongThread()
{
    throw Error("a script function was called off the main thread");
}

void ThrowError(lua_State* L)
{
    std::size_t size = 0;
    // Null when the error value is neither a string nor a number, such as a table. The message is
    // copied but stays on the stack for the caller to clear.
    const char* text = lua_tolstring(L, -1, &size);
    throw Error(text ? std::string(text, size) : "an error without a text");
}

void Protected(lua_State* L, lua_CFunction function, int arguments, int results)
{
    lua_pushcfunction(L, function);
    // Moves the function below its arguments, as lua_pcall wants it: with one argument, from -1 to
    // -2.
    lua_insert(L, -arguments - 1);
    if (lua_pcall(L, arguments, results, 0) != 0)
        ThrowError(L);
}

void RunOwnScript(lua_State* L, const char* name, std::string_view text, int arguments, int results)
{
    if (luaL_loadbuffer(L, text.data(), text.size(), name) != 0)
        ThrowError(L);
    lua_insert(L, -arguments - 1);
    if (lua_pcall(L, arguments, results, 0) != 0)
        ThrowError(L);
}

bool HasTraceback(std::string_view text)
{
    return text.find("\nstack traceback:") != std::string_view::npos;
}

void ReportError() noexcept
{
    try
    {
        // Throws the current exception again to learn its type, so without one the program would
        // end.
        throw;
    }
    catch (const std::exception& error)
    {
        try
        {
            if (dynamic_cast<const Error*>(&error) && !HasTraceback(error.what()))
                return Report(Error(State::Traceback(error.what())));
            Report(error);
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

void ThrowWrongResult(const Reference& function, const WrongKind& error)
{
    const StackGuard guard(Machine::running);
    lua_Debug place;
    function.Push(Machine::running);
    // ">" takes the function from the stack, and "S" fills in the source and the line where it is
    // defined.
    lua_getinfo(Machine::running, ">S", &place);
    throw Error(std::string(place.short_src) + ":" + std::to_string(place.linedefined) +
                ": this function gives a wrong result (" + error.what() + ")");
}

void PushScript(lua_State* L, const std::string& name)
{
    const engine::Ref<Loader>& loader = Loader::Installed();
    const std::optional<std::string> text = loader ? loader->ReadFile(name) : std::nullopt;
    if (!text)
        throw Error(State::Traceback("script missing: " + name)); // else nothing would tell who wants it
    // The "@" marks the chunk name as a file name, so messages begin like "ui/panel.lua:12:".
    const std::string chunk = "@" + name + (name.ends_with(".lua") ? "" : ".lua");
    if (luaL_loadbuffer(L, text->data(), text->size(), chunk.c_str()) != 0)
        ThrowError(L);
}

} // namespace script
