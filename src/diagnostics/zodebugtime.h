#pragma once

#include <cstdint>
#include <string>

enum class DebugTimeGroupType
{
    None = 0,
    GameInit = 1,
    CreateLua = 2
};

/// Logs how long the steps of the start-up take: one line for each step, numbered within its group. It does nothing
/// until the platform settings switch it on.
class ZoDebugTime
{
public:
    static ZoDebugTime* GetInstance();

    /// Logs the step that has just ended.
    void LogTime(const std::string& desc, DebugTimeGroupType group = DebugTimeGroupType::None);
    /// Calls LogTime on the one instance.
    static void Mark(const char* step, DebugTimeGroupType group = DebugTimeGroupType::None)
    {
        GetInstance()->LogTime(step, group);
    }
    void ShowNormalDebugTime(const std::string& desc);
    void ShowGroupDebugTime(const std::string& desc);

    // These measure a step that is repeated. Only those that take more than `logMinTime` seconds are logged.
    void LogCountTimeBegin(const std::string& name, float logMinTime);
    void LogCountTime();

private:
    ZoDebugTime();

    double mLastLogTime; // real time, in seconds
    std::int32_t mLogCount = 0;
    DebugTimeGroupType mCurGroupType = DebugTimeGroupType::None;
    std::string mGroupName; // the step that opened the group
    std::int32_t mGroupIndex = 0;
    double mGroupStartTime = 0;
    double mUseTime = 0;

    std::string mCountName;
    double mBeginCountTime = 0, mLastLogCountTime = 0;
    std::int32_t mLogCountTimes = 0;
    float mLogMinTime = 0;
};
