#include "engine/core/console.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <typeinfo>

#include <cxxabi.h>

namespace engine
{

namespace
{

struct ConsoleState
{
    std::mutex lock;
    std::atomic<bool> on = true, quiet = false;
    int recordings = 0;
    std::vector<Console::Line> lines;
};

ConsoleState& TheConsole()
{
    static ConsoleState* state =
        new ConsoleState; // outlives every other static object, since anything may write at its end
    return *state;
}

} // namespace

void Console::Write(Level level, std::string_view text)
{
    ConsoleState& state = TheConsole();
    if (!state.on)
        return;
    const std::lock_guard guard(state.lock);
    if (state.recordings)
    {
        state.lines.push_back({level, std::string(text)});
        return;
    }
    static constexpr const char* PREFIX[] = {"", "warning: ", "error: ", "exception: "};
    std::FILE* out = level == Level::Information ? stdout : stderr;
    std::fprintf(out, "%s%.*s\n", PREFIX[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
    std::fflush(out);
}

void Console::Echo(Level level, std::string_view text, bool isGrave)
{
    if (isGrave || !TheConsole().quiet)
        Write(level, text);
}

void Console::Quiet(bool on)
{
    TheConsole().quiet = on;
}

bool Console::IsOn()
{
    return TheConsole().on;
}

void Console::TurnOn(bool on)
{
    TheConsole().on = on;
}

Console::Recording::Recording()
{
    const std::lock_guard guard(TheConsole().lock);
    if (TheConsole().recordings++ == 0)
        TheConsole().lines.clear();
}

Console::Recording::~Recording()
{
    const std::lock_guard guard(TheConsole().lock);
    --TheConsole().recordings;
}

std::vector<Console::Line> Console::Recording::Lines() const
{
    const std::lock_guard guard(TheConsole().lock);
    return TheConsole().lines;
}

int Console::Recording::Count(std::string_view text) const
{
    int count = 0;
    for (const Line& line : Lines())
        count += line.text.find(text) != std::string::npos;
    return count;
}

std::string ExceptionText()
{
    try
    {
        throw;
    }
    catch (const std::exception& exception)
    {
        return exception.what();
    }
    catch (...)
    {
        const std::type_info* type = abi::__cxa_current_exception_type();
        return type ? type->name() : "unknown exception";
    }
}

void ReportException() noexcept
{
    try
    {
        Console::Exception(ExceptionText());
    }
    catch (...)
    {
    }
}

} // namespace engine
