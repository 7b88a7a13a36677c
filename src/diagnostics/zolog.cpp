/*
 * Filters log entries by level, adds a header, the time and the frame number, and hands them to
 * the outputs. Log is the way in: it checks the mask, puts the header before the text and calls
 * Console, which doesn't check the mask itself. Console serves the runtime console and the log
 * file first, then the engine's console and the bundle log unless the log type is LOG_FILE.
 */
#include "diagnostics/zolog.h"

#include "diagnostics/zologman.h"
#include "engine/core/callstack.h"
#include "engine/core/console.h"
#include "engine/core/time.h"
#include "engine/services/datetime.h"
#include "engine/services/text.h"
#include "foundation/zomacroconf.h"
#include "frame/zoluamanager.h"
#include "script/hook.h"

#include <typeinfo>

ZoLog::ZoLog(std::int32_t type, LoggerFile sink) : mType(type), mSink(sink)
{
    SetLoggerTypeString();
}

void ZoLog::SetLoggerTypeString()
{
    HOOK_VOID(this);
    static constexpr const char* HEADERS[] = {"Default--", "Gui--", "Anim--", "Entity--", "Effect--", "Resource--"};
    // The sink's value is the index, so the order must follow LoggerFile. LF_Count has no header
    // and can't be used as a sink.
    mLogTypeStr = HEADERS[static_cast<int>(mSink)];
}

bool ZoLog::IsType(LoggerType level) const
{
    HOOK(this, level);
    return mType & ZoLogMan::TypeInt(level);
}

void ZoLog::Log(LoggerType level, std::string text, const std::exception* exception, const std::string& stack,
                bool threadcall)
{
    HOOK_VOID(this, level, text, exception, stack, threadcall);
    // Comes first, so a refused level costs neither a header nor a script traceback.
    if (!IsType(level))
        return;
    // The exception's type and message replace the text that was passed in. Without an exception
    // object the text stays, even at this level.
    if (level == LoggerType::LT_EXCEPTION && exception)
        text = GetExceptionInfo(exception);
    // A script traceback is requested only when there is no exception object.
    Console(GetHeadByType(level) + text, level, stack, threadcall, !exception);
}

std::string ZoLog::GetHeadByType(LoggerType level) const
{
    HOOK(this, level);
    switch (level)
    {
    case LoggerType::LT_WARNING:
        return mLogTypeStr + WARNING;
    case LoggerType::LT_ERROR:
        return mLogTypeStr + ERROR;
    case LoggerType::LT_EXCEPTION:
        return mLogTypeStr + EXPTIONG;
    case LoggerType::LT_MSG:
        return mLogTypeStr + MSG;
    }
    // A value outside the four levels gets the sink's header alone.
    return mLogTypeStr;
}

std::string ZoLog::GetExceptionInfo(const std::exception* exception) const
{
    HOOK(this, exception);
    // Through the reference, typeid finds the actual class of the exception and not just
    // std::exception.
    return exception ? engine::ReadableSymbol(typeid(*exception).name()) + ": " + exception->what() : "";
}

std::string ZoLog::GetLogTime() const
{
    HOOK(this);
    const engine::DateTime::Fields now = engine::DateTime::Now().Parts();
    return engine::Format("[{0}/{1} {2}:{3}:{4}]", {now.month, now.day, now.hour, now.minute, now.second});
}

void ZoLog::Console(std::string text, LoggerType level, const std::string& stack, bool threadcall,
                    bool withLuaTraceback)
{
    HOOK_VOID(this, text, level, stack, threadcall, withLuaTraceback);
    std::string message = GetLogTime() + " ";
    // With `threadcall` set, the entry skips both the script traceback and the frame number and
    // carries only the time.
    if (!threadcall)
    {
        if (withLuaTraceback)
            text = ZoLuaManager::StatckTraceback(text);
        message += "<" + std::to_string(engine::Time::FrameNumber()) + "> ";
    }
    message += text + "\r\n";
    // Only `entry` holds the stack. The runtime console and the log file get it, while the
    // engine's console and the bundle log get `message`.
    const std::string entry = message + stack + "\r\n";

    // Loaded once, so the callback that is tested is also the one called, even if another thread
    // changes it in between.
    if (const auto console = ZoLogMan::runtimeConsole.load())
        console(entry, level, threadcall);
    ZoLogMan::WriteLog(entry);
    if (ZoLogMan::LogType() == LOG_TYPE::LOG_FILE)
        return;

    using Level = engine::Console::Level;
    // Errors, exceptions and unknown levels all go out as Error; the last argument marks the
    // exceptions among them.
    engine::Console::Echo(level == LoggerType::LT_MSG       ? Level::Information
                          : level == LoggerType::LT_WARNING ? Level::Warning
                                                            : Level::Error,
                          message, level == LoggerType::LT_EXCEPTION);
    ZoMacroConf::WriteBundleLog(message);
}
