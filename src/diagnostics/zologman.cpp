/*
 * Takes log entries through one path: the level functions filter by log type and control type,
 * Write joins the text, and Log picks a sink, adds a stack if wanted and hands the entry over. The
 * sinks and the two append files live in one shared State; the files open with their first entry,
 * under fileLock, and stay open until CloseFiles. Failures while logging or writing files are
 * caught and reported, so that they do not reach the code that wanted to log.
 */
#include "diagnostics/zologman.h"

#include "engine/core/callstack.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/datetime.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zomacroconf.h"
#include "frame/zoengineroot.h"
#include "script/hotfix.h"

#include <array>
#include <memory>
#include <mutex>
#include <optional>

using engine::File;

namespace
{

const bool enteredLogMan = script::HotFix::EnterLog("ZoLogMan.");

struct State
{
    // Indexed by the value of LoggerFile: sink 0 is built with LoggerFile 0, and so on to 5.
    // GetLoggerFile relies on this order.
    std::array<ZoLog, 6> sinks = MakeSinks(std::make_index_sequence<6>());
    std::mutex fileLock;
    std::optional<File> runFile, bundleFile;

    template <std::size_t... I>
    static std::array<ZoLog, 6> MakeSinks(std::index_sequence<I...>)
    {
        constexpr std::int32_t EVERY_LEVEL = 30;
        return {ZoLog(EVERY_LEVEL, static_cast<LoggerFile>(I))...};
    }
};

State& Get()
{
    static State* const state = new State; // outlives every other static object, since anything may log at its end
    return *state;
}

std::string LogFolder()
{
    return ZoEngineRoot::PersistentDataPath() + "/ZoLog";
}

/// The stack by names alone: most lines are routine, and the debug data cost a second and 150 MB.
[[gnu::noinline]] std::string StackNames()
{
    std::string text;
    for (const engine::StackCall* call : engine::NamedCallStack())
        if (!call->method.starts_with("StackNames"))
            text += (text.empty() ? "" : "\r\n") + call->type + ":" + call->method;
    return text;
}

/// Opens a file so that new text goes to its end.
void Open(std::optional<File>& file, const std::string& folder, const std::string& name)
{
    // The folder has to exist before the file is opened in it. With Append, a file of the same
    // name keeps its earlier text.
    engine::Folders::Create(folder);
    file.emplace(folder + "/" + name, File::Mode::Append);
}

} // namespace

void ZoLogMan::Write(LoggerType level, const LogText& text, bool threadcall) noexcept
{
    // The parts are joined only here, after the callers have checked Passes, so a filtered entry
    // costs no string building.
    Log(level, text.Joined(), nullptr, LoggerFile::LF_DEFAULT, threadcall);
}

void ZoLogMan::Log(LoggerType level, std::string text, const std::exception* exception, LoggerFile sink,
                   bool threadcall) noexcept
try
{
    const script::HotFix::Alone alone;
    HOOK_VOID(level, text, exception, sink, threadcall);
    // Checked again because Log is public and can be called without Passes.
    if (IsNoLog())
        return;
    // A sink out of range gives null, and the entry is dropped.
    if (ZoLog* log = GetLoggerFile(sink))
    {
        // Exceptions get the costly trace with files and lines, other levels the names alone, and
        // with LogStackTrace off no stack is walked at all.
        const std::string stack = !LogStackTrace()                    ? ""
                                  : level == LoggerType::LT_EXCEPTION ? GetStackTrace()
                                                                      : StackNames();
        log->Log(level, std::move(text), exception, stack, threadcall);
    }
}
catch (...)
{
    engine::ReportException();
}

void ZoLogMan::LogException(const std::exception& exception, bool threadcall, ZoControlLogType type)
{
    HOOK_VOID(exception, threadcall, type);
    // Counted before the filter, so an exception counts even when the log is off or narrowed to
    // another type.
    if (!threadcall) // the workers' exceptions are failures of the network
        engine::Console::CountException(exception.what());
    if (Passes(type))
        Log(LoggerType::LT_EXCEPTION, "", &exception, LoggerFile::LF_DEFAULT, threadcall);
}

void ZoLogMan::LogErrorInEitorPack(const LogText& text, bool threadcall, ZoControlLogType type)
{
    HOOK_VOID(text, threadcall, type);
    if (Passes(type))
        Write(LoggerType::LT_ERROR, {errTag, " : ", text.Joined()}, threadcall);
}

void ZoLogMan::LogProgress(const LogText& text, std::int32_t cnt, std::int32_t totalCnt, ZoControlLogType type)
{
    HOOK_VOID(text, cnt, totalCnt, type);
    // Turns the zero-based cnt into a position. The sum is done in 64 bits, so the largest 32-bit
    // cnt does not overflow.
    if (Passes(type))
        LogMsg({text.Joined(), std::int64_t{cnt} + 1, "/", totalCnt});
}

void ZoLogMan::LogGC(const LogText& text, bool threadcall, ZoControlLogType type)
{
    HOOK_VOID(text, threadcall, type);
    // 10,000,000 elements of 4 bytes make the 40 MB. This comes before the filter in LogError, so
    // the memory is taken even if nothing is logged.
    std::make_unique<volatile std::int32_t[]>(10'000'000)[0] = 0; // volatile, or the compiler would leave it out
    LogError(text, threadcall, type);
}

bool ZoLogMan::IsNoLog()
{
    HOOK();
    return ZoMacroConf::IsNoLog(LogType());
}

std::int32_t ZoLogMan::TypeInt(LoggerType level)
{
    HOOK(level);
    // One bit for each level, so that levels can be combined in a mask: value 3 gives 8.
    return 1 << static_cast<int>(level);
}

ZoLog* ZoLogMan::GetLoggerFile(LoggerFile sink)
{
    HOOK(sink);
    // A negative value becomes a huge index, so the one comparison below rejects both ends of the
    // range.
    const auto index = static_cast<std::size_t>(sink);
    return index < Get().sinks.size() ? &Get().sinks[index] : nullptr;
}

std::string ZoLogMan::GetStackTrace()
try
{
    HOOK();
    std::string text;
    for (const engine::StackCall& call : engine::CallStack())
    {
        // Drops this function's own frames at the top only; once a line has been added, a method
        // of that name is kept.
        if (text.empty() && call.method.starts_with("GetStackTrace"))
            continue;
        // Cuts off what depends on the machine: "/work/Assets/a/b.cs" becomes "Assets/a/b.cs".
        // Paths without "Assets/" stay whole.
        const std::size_t assets = call.file.find("Assets/");
        const std::string file = assets == std::string::npos ? call.file : call.file.substr(assets);
        text += LogText{text.empty() ? "" : "\r\n", call.type, ":", call.method, " (at ", file, ":", call.line, ")"}
                    .Joined();
    }
    return text;
}
catch (...)
{
    // Gives a text instead of throwing, so that Log still writes the entry, with this in place of
    // the stack.
    return "exception happened! = " + engine::ExceptionText();
}

std::string ZoLogMan::GetLogTime()
{
    HOOK();
    return GetLoggerFile(LoggerFile::LF_DEFAULT)->GetLogTime();
}

void ZoLogMan::WriteLog(const std::string& entry)
try
{
    HOOK_VOID(entry);
    // The lock covers the opening as well, or two threads with the first entry could both open a
    // file.
    const std::lock_guard guard(Get().fileLock);
    std::optional<File>& file = Get().runFile;
    if (!file)
        Open(file, LogFolder(), "ZoLog_" + engine::DateTime::Now().FileText() + ".txt");
    file->Write(entry);
    file->Flush();
}
catch (...)
{
    engine::ReportException();
}

std::string ZoLogMan::GetAllMsgs()
{
    HOOK();
    std::string text;
    // Each sink adds a line break even when it has no text, so six empty sinks give six blank
    // lines.
    for (const ZoLog& sink : Get().sinks)
        text += sink.Msg() + "\r\n";
    return text;
}

void ZoLogMan::ClearMsgs()
{
    HOOK_VOID();
    for (ZoLog& sink : Get().sinks)
        sink.Msg("");
}

void ZoLogMan::CreateOutLog()
try
{
    HOOK_VOID();
    engine::Folders::Create(LogFolder());
    const auto file = engine::Make<ZoTextFile>();
    if (!file->Open(LogFolder() + "/ZoLog.txt", OPEN_MODE::OPEN_WRITE_CREATE))
        return;
    file->Writer()->Write("begin log ---------------------------\r\n" + GetAllMsgs() +
                          "end log ---------------------------\r\n");
    file->Close();
}
catch (...)
{
    engine::ReportException();
}

void ZoLogMan::WriteBundleLog(std::string text)
try
{
    HOOK_VOID(text);
    if (!mbBundle)
        return;
    std::string line;
    // Puts the text on one line by dropping each "\n" and the "\r" before it. A lone "\r" stays:
    // "a\r\nb\rc\n" becomes "ab\rc".
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] != '\n' && text.compare(i, 2, "\r\n") != 0)
            line += text[i];
    // Added after the loop above, which would otherwise strip the line breaks of the stack too.
    // Such an entry ends with a blank line.
    if (LogStackTrace())
        line += "\n" + StackNames() + "\n";
    const std::lock_guard guard(Get().fileLock);
    std::optional<File>& file = Get().bundleFile;
    // With one file, later runs append to the same name; otherwise the name carries the time of
    // the first entry. The flag is read only at opening, so a change takes effect after
    // CloseFiles.
    if (!file)
        Open(file, "BundleLog",
             ShouldBundleLogOneFile ? "ZoBundleLog.txt" : "ZoBundleLog_" + engine::DateTime::Now().FileText() + ".txt");
    file->Write(line + "\n");
    file->Flush();
}
catch (...)
{
    engine::ReportException();
}

void ZoLogMan::CloseFiles()
{
    const std::lock_guard guard(Get().fileLock);
    Get().runFile.reset();
    Get().bundleFile.reset();
}
