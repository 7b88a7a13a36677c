/*
 * Checks how a DateTime is written, which fields it refuses and how it steps while the clock
 * stands.
 */
#include "engine/core/time.h"
#include "engine/services/datetime.h"

#include <gtest/gtest.h>

using engine::DateTime;

namespace
{

TEST(DateTime, WritesItsForms)
{
    const DateTime moment({2024, 3, 7, 9, 5, 3});
    // Ticks are ten millionths of a second since the start of year 1: 738951 days and 32703
    // seconds here.
    EXPECT_EQ(moment.Ticks(), 638453991030000000);
    EXPECT_EQ(moment.Text(), "3/7/2024 9:05:03 AM");
    EXPECT_EQ(moment.FileText(), "20240307_090503");
    EXPECT_EQ(DateTime({2024, 2, 29, 0, 0, 0}).Text(), "2/29/2024 12:00:00 AM");
    EXPECT_EQ(DateTime({9999, 12, 31, 12, 0, 0}).Text(), "12/31/9999 12:00:00 PM");
    EXPECT_EQ(DateTime().FileText(), "00010101_000000");
}

TEST(DateTime, RefusesWhatIsNoDate)
{
    // Month 257 would pass as January if it were cut to eight bits before the check.
    const DateTime::Fields wrong[] = {{2021, 13, 1, 0, 0, 0}, {2021, 1, 0, 0, 0, 0},  {0, 1, 1, 0, 0, 0},
                                      {2021, 2, 29, 0, 0, 0}, {2021, 1, 1, 24, 0, 0}, {2021, 257, 1, 0, 0, 0}};
    for (const DateTime::Fields& fields : wrong)
        EXPECT_THROW(DateTime{fields}, std::out_of_range) << fields.year << "/" << fields.month << "/" << fields.day;
}

TEST(DateTime, StepsWhileTheClockStands)
{
    engine::Time::ByHand(true);
    const DateTime first = DateTime::UtcNow(), second = DateTime::UtcNow();
    EXPECT_EQ(second.Ticks(), first.Ticks() + 1);
    // The setting is global, so it is taken back for later tests.
    engine::Time::ByHand(false);
}

} // namespace
