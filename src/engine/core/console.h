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
    static void Exception(std::string_view text) { Write(Level::Exception, text); }
    static void Write(Level level, std::string_view text);

    /// A line that stands in a log file too. While the console is quiet it is shown only when it is grave.
    static void Echo(Level level, std::string_view text, bool isGrave);
    static void Quiet(bool on);

    static bool IsOn();
    static void TurnOn(bool on);

    /// For tests: keeps the lines instead of printing them, until it goes.
    class Recording
    {
    public:
        Recording();
        ~Recording();
        std::vector<Line> Lines() const;
        /// How many lines hold the text.
        int Count(std::string_view text) const;
    };
};

/// The text of the exception being handled. Call it inside a catch block.
std::string ExceptionText();
/// Writes the exception being handled to the console.
void ReportException() noexcept;

} // namespace engine
