/*
 * Takes lines from any thread and sends each to the log file, to a recording, or to stdout and
 * stderr. Write and Echo both end in TakeLine, which does this under one lock; Echo first decides
 * whether a quiet console shows the line. Exceptions are counted apart from the lines, so the
 * count goes on while the console is off. The lock is not recursive, so code that has it must not
 * call another function here that takes it.
 */
#include "engine/core/console.h"

#include "engine/core/consolefile.h"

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
    // Atomic, since they are read and set without the lock.
    std::atomic<bool> on = true, quiet = false;
    std::FILE* file = nullptr;
    int recordings = 0;
    std::vector<Console::Line> lines;
    Console::Exceptions exceptions;
};

ConsoleState& TheConsole()
{
    static ConsoleState* state =
        new ConsoleState; // outlives every other static object, since anything may write at its end
    return *state;
}

void PrintLine(std::FILE* out, Console::Level level, std::string_view text)
{
    static constexpr const char* PREFIX[] = {"", "warning: ", "error: ", "exception: "};
    const std::string line = PREFIX[static_cast<int>(level)] + std::string(text) + '\n';
    std::fwrite(line.data(), 1, line.size(), out); // a script's text may have zeros in it
    std::fflush(out);
}

void TakeLine(Console::Level level, std::string_view text, bool isShown)
{
    ConsoleState& state = TheConsole();
    if (!state.on)
        return;
    const std::lock_guard guard(state.lock);
    if (state.file)
        PrintLine(state.file, level, text);
    if (isShown && state.recordings)
        state.lines.push_back({level, std::string(text)});
    else if (isShown)
        PrintLine(level == Console::Level::Information ? stdout : stderr, level, text);
}

} // namespace

void Console::Write(Level level, std::string_view text)
{
    TakeLine(level, text, true);
}

void Console::Echo(Level level, std::string_view text, bool isGrave)
{
    TakeLine(level, text, isGrave || !TheConsole().quiet);
}

void KeepConsoleIn(const std::string& path)
{
    ConsoleState& state = TheConsole();
    const std::lock_guard guard(state.lock);
    if (state.file)
        std::fclose(state.file);
    // Mode w empties the file, and e keeps it from being passed on to programs started with exec.
    // On failure the result is null, and TakeLine then skips the file.
    state.file = std::fopen(path.c_str(), "we");
}

void Console::Quiet(bool on)
{
    TheConsole().quiet = on;
}

Console::Exceptions Console::CountedExceptions()
{
    const std::lock_guard guard(TheConsole().lock);
    return TheConsole().exceptions;
}

void Console::CountException(std::string_view text)
{
    const std::lock_guard guard(TheConsole().lock);
    Exceptions& exceptions = TheConsole().exceptions;
    if (exceptions.count++ == 0)
        exceptions.first = text;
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
    // Recordings share one list. Only the outermost clears it, so an inner one also sees the lines
    // from before it began.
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
    // Lines gives a copy, so the search runs without the lock. A line that contains the text twice
    // counts once.
    for (const Line& line : Lines())
        count += line.text.find(text) != std::string::npos;
    return count;
}

std::string ExceptionText()
{
    try
    {
        // Throws the handled exception again to sort it by type. With none being handled, this
        // ends the program.
        throw;
    }
    catch (const std::exception& exception)
    {
        return exception.what();
    }
    catch (...)
    {
        // This is the raw name from the compiler: a thrown int gives "i".
        const std::type_info* type = abi::__cxa_current_exception_type();
        return type ? type->name() : "unknown exception";
    }
}

void ReportException() noexcept
{
    try
    {
        // Making the text or writing it may itself throw, for example when memory runs out, and
        // that must not leave a noexcept function.
        Console::Exception(ExceptionText());
    }
    catch (...)
    {
    }
}

} // namespace engine
