/*
 * Logs the time between successive calls, so each call names the step that it ends. LogTime
 * measures from mLastLogTime, stores the result in mUseTime and lets ShowNormalDebugTime or
 * ShowGroupDebugTime write the line. LogCountTimeBegin and LogCountTime measure a repeated step
 * with moments of their own, and the first must run before the second. These three do nothing
 * unless IsOn holds.
 */
#include "diagnostics/zodebugtime.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "script/hook.h"

namespace
{

bool IsOn()
{
    return PlatformInternal::UseDebugInitTime && Platform::LogType == LOG_TYPE::LOG_FILE_AND_CONSOLE;
}

float Since(double moment)
{
    // Since(0) gives the whole real time so far, which the log lines show as sinceStartupTime.
    return static_cast<float>(engine::Time::Real() - moment);
}

} // namespace

ZoDebugTime::ZoDebugTime() : mLastLogTime(engine::Time::Real()) {}

ZoDebugTime* ZoDebugTime::GetInstance()
{
    HOOK();
    static ZoDebugTime instance;
    return &instance;
}

void ZoDebugTime::LogTime(const std::string& desc, DebugTimeGroupType group)
{
    HOOK_VOID(this, desc, group);
    if (!IsOn())
        return;
    if (group != mCurGroupType)
    {
        // Has to come before the new group is set, since it reports the old name and start.
        ZoLogMan::LogMsg(
            {"[====LogTime====group time] group : ", mGroupName, " ==== use time: ", Since(mGroupStartTime)});
        mCurGroupType = group;
        if (group != DebugTimeGroupType::None)
        {
            // The first step of a group names it. mLogCount rises once for the whole group, so its
            // steps read "3 - 1", "3 - 2".
            mGroupName = desc;
            ++mLogCount;
            mGroupIndex = 0;
            mGroupStartTime = engine::Time::Real();
        }
    }
    mUseTime = engine::Time::Real() - mLastLogTime;
    if (group == DebugTimeGroupType::None)
        ShowNormalDebugTime(desc);
    else
        ShowGroupDebugTime(desc);
    // Read again after the line is written, so that the time spent writing it isn't charged to the
    // next step.
    mLastLogTime = engine::Time::Real();
}

void ZoDebugTime::ShowNormalDebugTime(const std::string& desc)
{
    HOOK_VOID(this, desc);
    ++mLogCount;
    ZoLogMan::LogMsg({"[====LogTime====normal] [", mLogCount, "] ", desc,
                      " ==== last step useTime : ", static_cast<float>(mUseTime), ", sinceStartupTime : ", Since(0)});
}

void ZoDebugTime::ShowGroupDebugTime(const std::string& desc)
{
    HOOK_VOID(this, desc);
    ++mGroupIndex;
    // A step with the group's own name, such as the one that opened it, is logged without a
    // detail.
    const bool opensGroup = desc == mGroupName;
    ZoLogMan::LogMsg({"[====LogTime====group] [", mLogCount, " - ", mGroupIndex, "] group : ", mGroupName,
                      opensGroup ? "" : ", detail : ", opensGroup ? "" : desc,
                      " ==== last step useTime : ", static_cast<float>(mUseTime), ", sinceStartupTime : ", Since(0)});
}

void ZoDebugTime::LogCountTimeBegin(const std::string& name, float logMinTime)
{
    HOOK_VOID(this, name, logMinTime);
    if (!IsOn())
        return;
    mCountName = name;
    mLogMinTime = logMinTime;
    // Both start at the same moment, but only mLastLogCountTime moves on with each round; the
    // other gives the total.
    mBeginCountTime = mLastLogCountTime = engine::Time::Real();
    mLogCountTimes = 0;
    ZoLogMan::LogError({"LogBegin ", name, " ----------------------------"});
}

void ZoDebugTime::LogCountTime()
{
    HOOK_VOID(this);
    if (!IsOn())
        return;
    ++mLogCountTimes;
    const float use = Since(mLastLogCountTime);
    // Quick rounds are counted though not logged, so the numbers may jump. With a limit of 0.1,
    // rounds of 0.2, 0.05 and 0.3 seconds appear as [1] and [3].
    if (mLogMinTime < use)
        ZoLogMan::LogError({"LogTime ", mCountName, " [", mLogCountTimes, "] --- totalTime : ", Since(mBeginCountTime),
                            ", useTime : ", use});
    mLastLogCountTime = engine::Time::Real();
}
