#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine
{

/// The engine's own output. Any thread may write; writing never fails.
class Console
{
public:
    enum class Level
    {
        Information,
        Warning,
        Error,
        Exception
    };
    struct Line
    {
        Level level;
        std::string text;
    };

    static void Information(std::string_view text) { Write(Level::Information, text); }
    static void Warning(std::string_view text) { Write(Level::Warning, text); }
    static void Error(std::string_view text) { Write(Level::Error, text); }
    static void Exception(std::string_view text)
    {
        CountException(text);
        Write(Level::Exception, text);
    }
    static void Write(Level level, std::string_view text);

    /// Writes a line that also goes into a log file. While the console is quiet, only grave lines are shown.
    static void Echo(Level level, std::string_view text, bool isGrave);
    static void Quiet(bool on);

    struct Exceptions
    {
        int count = 0;
        std::string first;
    };
    /// All that have ended a script's call or a step of the program, also while the console is off.
    static Exceptions CountedExceptions();
    /// For those that a log writes in its own way.
    static void CountException(std::string_view text);

    static bool IsOn();
    static void TurnOn(bool on);

    /// Keeps the console's lines instead of printing them, as long as this object lives. For tests.
    class Recording
    {
    public:
        Recording();
        ~Recording();
        std::vector<Line> Lines() const;
        /// The number of lines that contain the text.
        int Count(std::string_view text) const;
    };
};

/// The text of the exception being handled. Call it inside a catch block.
std::string ExceptionText();
/// Writes the exception being handled to the console.
void ReportException() noexcept;

} // namespace engine
