/*
 * Records effect plays on a clock moved by hand and checks the report that a stopped recording
 * leaves, including that minutes add up over several recordings.
 */
#include "diagnostics/zorecordeffect.h"
#include "engine/core/file.h"
#include "engine/core/time.h"
#include "recordedlog.h"

#include <gmock/gmock.h>

using testing::ContainsRegex;
using testing::StartsWith;

namespace
{

TEST(RecordEffect, ReportsTheMostPlayedFirst)
{
    const RecordedLog log;
    setenv("TZ", "UTC", 1);
    engine::Time::ByHand(true);
    engine::Time::SetUtcSeconds(1709802303);
    ZoRecordEffect record;
    const auto reportOf = [&](const char* played, double minutes)
    {
        record.ChangeRecordEffectState(true);
        for (const char* path = played; *path; ++path)
            record.RecordEffect(std::string(1, *path));
        engine::Time::Advance(minutes * 60);
        record.ChangeRecordEffectState(true);
        record.ChangeRecordEffectState(false);
        const std::string file = log.Folder() + "/RecordEffect/" + record.GetLogFileName();
        return engine::File::Exists(file) ? engine::File::ReadAll(file) : "";
    };
    record.RecordEffect("not recorded");
    // A recording without plays gives no text, yet its minute counts: the next one ends at two
    // minutes, so five plays of b make 2.5 a minute.
    EXPECT_EQ(reportOf("", 1), "");
    // The stopped clock steps a little with each reading.
    EXPECT_THAT(reportOf("acbbcacbbb", 1), ContainsRegex("\nb\t5\t2.5.*\nc\t3\t1.5.*\na\t2\t1.*\n$"));
    EXPECT_THAT(reportOf("aaa", 8), StartsWith("\xEF\xBB\xBF记录周期，共 9.99999")); // minutes of all recordings
    // The clock begins at 9:05:03 and has been moved two minutes when the second recording ends,
    // hence 9-7-3, without leading zeros.
    EXPECT_TRUE(engine::File::Exists(log.Folder() + "/RecordEffect/RecordEffect-2024-3-7-9-7-3.txt"));
    engine::Time::ByHand(false);
}

} // namespace
