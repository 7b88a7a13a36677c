#pragma once

#include <cstdint>
#include <exception>
#include <string>

enum class LoggerType
{
    LT_WARNING = 1,
    LT_ERROR = 2,
    LT_EXCEPTION = 3,
    LT_MSG = 4
};

enum class LoggerFile
{
    LF_DEFAULT = 0,
    LF_GUI = 1,
    LF_ANIMATION = 2,
    LF_ENTITY = 3,
    LF_EFFECT = 4,
    LF_RES = 5,
    LF_Count = 6
};

/// One sink of the log: takes the levels of its mask and writes each entry under its own header.
class ZoLog
{
public:
    static constexpr const char* WARNING = "Warning: \n";
    static constexpr const char* ERROR = "Error: \n";
    static constexpr const char* EXPTIONG = "Exception: \n";
    static constexpr const char* MSG = "Msg: \n";

    ZoLog(std::int32_t type, LoggerFile sink);

    void Log(LoggerType level, std::string text, const std::exception* exception, const std::string& stack,
             bool threadcall);
    void Console(std::string text, LoggerType level, const std::string& stack, bool threadcall, bool withLuaTraceback);

    bool IsType(LoggerType level) const;
    std::string GetHeadByType(LoggerType level) const;
    std::string GetExceptionInfo(const std::exception* exception) const;
    std::string GetLogTime() const;
    void SetLoggerTypeString();

    std::int32_t Type() const { return mType; }
    void Type(std::int32_t mask) { mType = mask; }
    /// The kept text: only the summary file prints it.
    const std::string& Msg() const { return mAllMsgs; }
    void Msg(std::string text) { mAllMsgs = std::move(text); }

private:
    std::int32_t mType = 1; // bit n takes level n
    LoggerFile mSink;
    std::string mLogTypeStr;
    std::string mAllMsgs;
};
