#include "engine/services/datetime.h"

#include "engine/core/time.h"

#include <chrono>
#include <cstdio>
#include <ctime>
#include <mutex>
#include <stdexcept>

namespace engine
{

namespace
{

using std::chrono::days;

constexpr std::chrono::sys_days FIRST_DAY{std::chrono::year{1} / 1 / 1};
constexpr std::int64_t SECONDS_PER_DAY = 86400;

std::int64_t LocalOffset(std::int64_t utcTicks)
{
    const std::time_t seconds = (utcTicks - Time::TICKS_TO_1970) / DateTime::TICKS_PER_SECOND;
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * DateTime::TICKS_PER_SECOND;
}

} // namespace

DateTime::DateTime(const Fields& f)
{
    const std::chrono::year_month_day date{std::chrono::year{f.year},
                                           std::chrono::month(static_cast<unsigned>(f.month)),
                                           std::chrono::day(static_cast<unsigned>(f.day))};
    const auto isBelow = [](int value, int end) { return value >= 0 && value < end; };
    if (f.year < 1 || f.year > 9999 || !isBelow(f.month, 13) || !isBelow(f.day, 32) || !date.ok() ||
        !isBelow(f.hour, 24) || !isBelow(f.minute, 60) || !isBelow(f.second, 60))
        throw std::out_of_range("no such date or time");
    const std::int64_t day = (std::chrono::sys_days(date) - FIRST_DAY).count();
    mTicks = (day * SECONDS_PER_DAY + f.hour * 3600 + f.minute * 60 + f.second) * TICKS_PER_SECOND;
}

DateTime DateTime::UtcNow()
{
    static std::mutex lock;
    static std::int64_t last = 0, steps = 0;
    const std::int64_t now = Time::UtcTicks();
    const std::lock_guard guard(lock);
    steps = now == last ? steps + 1 : 0;
    last = now;
    return DateTime(now + steps);
}

DateTime DateTime::Now()
{
    const std::int64_t utc = UtcNow().mTicks;
    return DateTime(utc + LocalOffset(utc));
}

DateTime::Fields DateTime::Parts() const
{
    const std::int64_t seconds = mTicks / TICKS_PER_SECOND;
    const std::chrono::year_month_day date{FIRST_DAY + days(seconds / SECONDS_PER_DAY)};
    const int time = static_cast<int>(seconds % SECONDS_PER_DAY);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            time / 3600,
            time / 60 % 60,
            time % 60};
}

double DateTime::SecondsSince(DateTime earlier) const
{
    return static_cast<double>(mTicks - earlier.mTicks) / static_cast<double>(TICKS_PER_SECOND);
}

std::string DateTime::Text() const
{
    const Fields f = Parts();
    char text[64];
    const int size = std::snprintf(text, sizeof text, "%d/%d/%d %d:%02d:%02d %s", f.month, f.day, f.year,
                                   f.hour % 12 ? f.hour % 12 : 12, f.minute, f.second, f.hour < 12 ? "AM" : "PM");
    return {text, static_cast<std::size_t>(size)};
}

std::string DateTime::FileText() const
{
    const Fields f = Parts();
    char text[64];
    const int size = std::snprintf(text, sizeof text, "%04d%02d%02d_%02d%02d%02d", f.year, f.month, f.day, f.hour,
                                   f.minute, f.second);
    return {text, static_cast<std::size_t>(size)};
}

} // namespace engine
