/*
 * Supplies real time, the time of day and game time. The first two come from the system's clocks
 * or, by hand, from stored values; game time grows in Begin by the length of each frame.
 */
#include "engine/core/time.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>

namespace engine
{

namespace
{

using Clock = std::chrono::steady_clock;

const Clock::time_point start = Clock::now();
std::atomic<bool> byHand = false;
std::atomic<double> handReal = 0; // seconds since the start
std::atomic<double> handUtc = 0;  // seconds since 1970

double Utc()
{
    if (byHand)
        return handUtc;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

} // namespace

double Time::Real()
{
    return byHand ? handReal.load() : std::chrono::duration<double>(Clock::now() - start).count();
}

void Time::Scale(float scale)
{
    // Clamp would let NaN through, and game time, being a sum, would stay NaN for good.
    if (!std::isnan(scale))
        sScale = std::clamp(scale, 0.0f, 100.0f);
}

std::int64_t Time::UtcTicks()
{
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10000000>>;
    const std::int64_t since1970 =
        byHand ? static_cast<std::int64_t>(handUtc * 1e7)
               : std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
    return TICKS_TO_1970 + since1970;
}

std::int64_t Time::UtcSeconds()
{
    return static_cast<std::int64_t>(Utc());
}

std::tm Time::Local()
{
    const std::time_t now = UtcSeconds();
    std::tm local{};
    // The variant that fills the caller's buffer, since localtime shares one between threads.
    localtime_r(&now, &local);
    return local;
}

std::int64_t Time::Milliseconds()
{
    return static_cast<std::int64_t>(Real() * 1000);
}

void Time::ByHand(bool on)
{
    if (on)
    {
        // Read before the switch is set, so the stored values go on from the present time without
        // a jump.
        handReal = Real();
        handUtc = Utc();
    }
    byHand = on;
}

bool Time::IsByHand()
{
    return byHand;
}

void Time::SetUtcSeconds(double seconds)
{
    handUtc = seconds;
}

void Time::Advance(double seconds)
{
    if (!byHand)
        return;
    handReal = handReal + seconds;
    handUtc = handUtc + seconds;
}

void Time::Begin(double seconds)
{
    // The first frame has no predecessor to measure from, so its length counts as 0.
    if (sFrameNumber++ == 0)
        seconds = 0;
    // Capped first and scaled afterwards: 0.5 seconds at a scale of 2 become 0.333 and then 0.666.
    // A negative length counts as 0.
    sUnscaledFrame = static_cast<float>(std::clamp(seconds, 0.0, static_cast<double>(sLargestFrame)));
    sFrame = sUnscaledFrame * sScale;
    sGame += static_cast<double>(sFrame);
}

} // namespace engine
