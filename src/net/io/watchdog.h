#pragma once

#include <cstdint>

namespace YELK::Common
{

/// The network's clock in whole seconds since 1970. It reads the device's clock once and then counts on by itself, so
/// that setting the device's clock neither stops nor ends anything. Any thread.
class WatchDog
{
public:
    class Observer
    {
    public:
        virtual ~Observer() = default;
        /// A new second, on the network's worker.
        virtual void Update() = 0;
    };

    /// For the rest of the run.
    static void Attach(Observer& observer);
    /// Goes on to the current second. Observers tick when this call is the first to see it, and only if asked for.
    static void Update(bool tick);
    static std::int64_t GetTime();
    /// Milliseconds until the next second begins.
    static int UntilNext();

    // As an object: a timer.
    WatchDog() { Reset(); }
    void Reset() { mSince = GetTime(); }
    std::int64_t Elapse() const { return GetTime() - mSince; }

private:
    std::int64_t mSince;
};

} // namespace YELK::Common
