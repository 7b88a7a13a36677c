#pragma once

#include <cstdint>

namespace YELK::Common
{

/// The network's clock, in whole seconds since 1970. It reads the device's clock once and then counts by itself, so
/// that changing the device's clock stops or ends nothing. Any thread may use it. An object of this class is a timer.
class WatchDog
{
public:
    class Observer
    {
    public:
        virtual ~Observer() = default;
        /// Called once a second, on the network's worker.
        virtual void Update() = 0;
    };

    /// Adds an observer for the rest of the run.
    static void Attach(Observer& observer);
    /// Moves the clock on to the present second. With `tick`, the first call in a new second calls the observers.
    static void Update(bool tick);
    static std::int64_t GetTime();
    /// The milliseconds until the next second begins.
    static int UntilNext();

    // These make a timer.
    WatchDog() { Reset(); }
    void Reset() { mSince = GetTime(); }
    std::int64_t Elapse() const { return GetTime() - mSince; }

private:
    std::int64_t mSince;
};

} // namespace YELK::Common
