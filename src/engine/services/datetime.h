#pragma once

#include <compare>
#include <cstdint>
#include <string>

namespace engine
{

/// A date and time of the calendar, years 1 to 9999, in steps of 100 ns. It names no time zone.
class DateTime
{
public:
    struct Fields
    {
        int year, month, day, hour, minute, second;
    };

    static constexpr std::int64_t TICKS_PER_SECOND = 10000000;

    DateTime() = default; // the first moment of the year 1
    explicit DateTime(std::int64_t ticks) : mTicks(ticks) {}
    /// Throws std::out_of_range for a date or time of day that doesn't exist.
    explicit DateTime(const Fields& fields);

    /// The present time. Two calls never give the same one, even when a test has stopped the clock.
    static DateTime UtcNow();
    static DateTime Now(); // local time

    std::int64_t Ticks() const { return mTicks; }
    Fields Parts() const;
    double SecondsSince(DateTime earlier) const;
    auto operator<=>(const DateTime&) const = default;

    /// The time as a text like "3/7/2024 9:05:03 AM".
    std::string Text() const;
    /// The time for a file's name, like "20240307_090503".
    std::string FileText() const;

private:
    std::int64_t mTicks = 0;
};

} // namespace engine
