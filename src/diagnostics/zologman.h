#pragma once

#include "diagnostics/logtext.h"
#include "diagnostics/zolog.h"
#include "script/hook.h"

#include <atomic>

enum class ZoControlLogType
{
    NONE = 0,
    ENTITY_LOAD = 1,
    ACTIN_LOAD = 2,
    ANIMATION_PLAY = 3,
    ATTACK_PLAY = 4,
    EFFECT_PLAY = 5,
    BUNDLE_PACK = 6,
    MATERIAL_LOAD = 7,
    AUDIO_PLAY = 8,
    SEQUENCE_PLAY = 9,
    SCENE_LOAD = 10,
    ALL = 11
};

enum class LOG_TYPE
{
    LOG_NO = 0,
    LOG_FILE = 1,
    LOG_FILE_AND_CONSOLE = 2
};

/// The client's log: `ZoLogMan::LogError({"load error : ", path});`. Any thread may write; worker threads set
/// `threadcall`. Nothing is written, nor any text joined, until the platform settings have set the log type.
class ZoLogMan
{
public:
    static constexpr const char* errTag = "$PackLog";

    // Scripts never need `threadcall`, which is for worker threads. ControlType can narrow the log to one `type`.
    static void LogMsg(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL)
    {
        HOOK_VOID(text, threadcall, type);
        if (Passes(type))
            Write(LoggerType::LT_MSG, text, threadcall);
    }
    static void LogWarning(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL)
    {
        HOOK_VOID(text, threadcall, type);
        if (Passes(type))
            Write(LoggerType::LT_WARNING, text, threadcall);
    }
    static void LogError(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL)
    {
        HOOK_VOID(text, threadcall, type);
        if (Passes(type))
            Write(LoggerType::LT_ERROR, text, threadcall);
    }
    static void LogException(const LogText& text, bool threadcall = false,
                             ZoControlLogType type = ZoControlLogType::ALL)
    {
        HOOK_VOID(text, threadcall, type);
        if (Passes(type))
            Write(LoggerType::LT_EXCEPTION, text, threadcall);
    }
    static void LogException(const std::exception& exception, bool threadcall = false,
                             ZoControlLogType type = ZoControlLogType::ALL);
    /// Logs an error with errTag in front.
    static void LogErrorInEitorPack(const LogText& text, bool threadcall = false,
                                    ZoControlLogType type = ZoControlLogType::ALL);
    /// Logs "Loading 1/10" for ("Loading ", 0, 10).
    static void LogProgress(const LogText& text, std::int32_t cnt, std::int32_t totalCnt,
                            ZoControlLogType type = ZoControlLogType::ALL);
    /// Logs an error, but first allocates 40 MB and drops them, to see how memory tools take it.
    static void LogGC(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL);
    static void Log(LoggerType level, std::string text, const std::exception* exception, LoggerFile sink,
                    bool threadcall) noexcept;

    static bool IsNoLog();
    static ::LOG_TYPE LogType() { return sLogType.load(std::memory_order_relaxed); }
    static void LogType(::LOG_TYPE type) { sLogType = type; }
    /// With any type but ALL, only calls that name exactly this type are written.
    static ZoControlLogType ControlType() { return sControlType.load(std::memory_order_relaxed); }
    static void ControlType(ZoControlLogType type) { sControlType = type; }
    /// Whether each entry ends with the stack of its caller.
    static bool LogStackTrace() { return sLogStackTrace; }
    static void LogStackTrace(bool on) { sLogStackTrace = on; }

    static std::int32_t TypeInt(LoggerType level);
    static ZoLog* GetLoggerFile(LoggerFile sink);
    static std::string GetStackTrace();
    static std::string GetLogTime();

    /// Writes into the log file of this run, which opens with the first entry and stays open.
    static void WriteLog(const std::string& entry);
    static std::string GetAllMsgs();
    static void ClearMsgs();
    /// Writes the kept texts into the summary file.
    static void CreateOutLog();

    // A file of its own for bundle work; only written while mbBundle is set.
    static inline bool mbBundle = false;
    static inline bool ShouldBundleLogOneFile = false;
    static void WriteBundleLog(std::string text);

    /// Where the runtime log console takes entries while it is open; it sets this itself.
    static inline std::atomic<void (*)(const std::string& entry, LoggerType, bool threadcall)> runtimeConsole = nullptr;

    /// For tests: the next entries open new files.
    static void CloseFiles();

private:
    static bool Passes(ZoControlLogType type)
    {
        return LogType() != LOG_TYPE::LOG_NO && (ControlType() == ZoControlLogType::ALL || ControlType() == type);
    }
    [[gnu::cold]] static void Write(LoggerType level, const LogText& text, bool threadcall) noexcept;

    static inline std::atomic<::LOG_TYPE> sLogType = ::LOG_TYPE::LOG_NO;
    static inline std::atomic<ZoControlLogType> sControlType = ZoControlLogType::ALL;
    static inline std::atomic<bool> sLogStackTrace = false;
};
