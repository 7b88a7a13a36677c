/*
 * Checks how timed steps are numbered, grouped and measured, on a clock moved by hand; steps leave
 * no line until both the switch and the log type allow it.
 */
#include "diagnostics/zodebugtime.h"
#include "engine/core/time.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "recordedlog.h"

namespace
{

TEST(DebugTime, NumbersTheStepsOfEachGroup)
{
    const RecordedLog log;
    engine::Time::ByHand(true);
    ZoDebugTime& time = *ZoDebugTime::GetInstance();
    const auto step = [&](const char* desc, DebugTimeGroupType group)
    {
        engine::Time::Advance(0.5);
        time.LogTime(desc, group);
    };
    step("off", DebugTimeGroupType::GameInit);
    EXPECT_EQ(log.Lines().size(), 0u);

    PlatformInternal::UseDebugInitTime = true;
    Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
    step("a", DebugTimeGroupType::GameInit);
    step("b", DebugTimeGroupType::GameInit);
    step("c", DebugTimeGroupType::None);
    // Step a shows 1 because the step before it, which was not logged, left the last time
    // unchanged: 0.5 + 0.5. Step c belongs to no group and so closes the group of a, whose time
    // runs from a to c, again 1. The texts stop before values that depend on the start.
    const char* const expected[] = {
        "[====LogTime====group time] group :  ==== use time: ",
        "[====LogTime====group] [1 - 1] group : a ==== last step useTime : 1, sinceStartupTime : ",
        "[====LogTime====group] [1 - 2] group : a, detail : b ==== last step useTime : 0.5, sinceStartupTime : ",
        "[====LogTime====group time] group : a ==== use time: 1\r",
        "[====LogTime====normal] [2] c ==== last step useTime : 0.5, sinceStartupTime : "};
    ASSERT_EQ(log.Lines().size(), 5u);
    for (std::size_t i = 0; i < 5; ++i)
        EXPECT_NE(log.Lines()[i].text.find(expected[i]), std::string::npos) << log.Lines()[i].text;

    time.LogCountTimeBegin("load", 0.5f);
    // The total adds both calls, 0.25 + 0.75 = 1, while the use time covers only the span since
    // the previous call.
    for (const double seconds : {0.25, 0.75})
    {
        engine::Time::Advance(seconds);
        time.LogCountTime();
    }
    EXPECT_EQ(log.Lines().size(), 7u);
    EXPECT_EQ(log.Count("LogTime load [2] --- totalTime : 1, useTime : 0.75"), 1);
    engine::Time::ByHand(false);
}

} // namespace
