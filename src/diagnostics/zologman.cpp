#include "diagnostics/zologman.h"

#include "engine/core/console.h"

using engine::Console;

void ZoLogMan::LogMsg(const LogText& text, bool, ZoControlLogType)
{
    if (sLogType != LOG_TYPE::LOG_NO)
        Console::Information(text.Joined());
}

void ZoLogMan::LogWarning(const LogText& text, bool, ZoControlLogType)
{
    if (sLogType != LOG_TYPE::LOG_NO)
        Console::Warning(text.Joined());
}

void ZoLogMan::LogError(const LogText& text, bool, ZoControlLogType)
{
    if (sLogType != LOG_TYPE::LOG_NO)
        Console::Error(text.Joined());
}

void ZoLogMan::LogException(const LogText& text, bool, ZoControlLogType)
{
    if (sLogType != LOG_TYPE::LOG_NO)
        Console::Exception(text.Joined());
}

void ZoLogMan::LogException(const std::exception& exception, bool, ZoControlLogType)
{
    if (sLogType != LOG_TYPE::LOG_NO)
        Console::Exception(exception.what());
}
