#pragma once

#include "diagnostics/logtext.h"

#include <exception>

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

/// The client's log. Worker threads set `threadcall`.
class ZoLogMan
{
public:
    static void LogMsg(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL);
    static void LogWarning(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL);
    static void LogError(const LogText& text, bool threadcall = false, ZoControlLogType type = ZoControlLogType::ALL);
    static void LogException(const LogText& text, bool threadcall = false,
                             ZoControlLogType type = ZoControlLogType::ALL);
    static void LogException(const std::exception& exception, bool threadcall = false,
                             ZoControlLogType type = ZoControlLogType::ALL);

    static ::LOG_TYPE LogType() { return sLogType; }
    static void LogType(::LOG_TYPE type) { sLogType = type; }

private:
    static inline ::LOG_TYPE sLogType = ::LOG_TYPE::LOG_NO;
};
