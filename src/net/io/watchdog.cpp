/*
 * Derives the network's second from the engine's millisecond count and keeps the highest one seen
 * in a shared atomic. Observers sit in a list of their own, under a lock.
 */
#include "net/io/watchdog.h"

#include "engine/core/time.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace YELK::Common
{

namespace
{

std::atomic<std::int64_t> now = 0;

struct Observers
{
    std::mutex lock;
    std::vector<WatchDog::Observer*> all;
};
Observers& Attached()
{
    static Observers& observers = *new Observers; // the worker may outlive the statics
    return observers;
}

std::int64_t CurrentMillisecond()
{
    // If the first call sees 5000 s and a count of 250 ms, this is 4999750, and a later count of
    // 1250 gives 5001000.
    static const std::int64_t atZero = engine::Time::UtcSeconds() * 1000 - engine::Time::Milliseconds();
    return atZero + engine::Time::Milliseconds();
}

} // namespace

void WatchDog::Attach(Observer& observer)
{
    const std::lock_guard lock(Attached().lock);
    Attached().all.push_back(&observer);
}

void WatchDog::Update(bool tick)
{
    const std::int64_t second = CurrentMillisecond() / 1000;
    std::int64_t before = now;
    // A failed exchange reloads `before`, so the loop ends once some thread has stored this second
    // or a later one, and `now` never goes back.
    while (before < second && !now.compare_exchange_weak(before, second))
    {
    }
    if (!tick || before >= second)
        return;
    // The observers run from a copy, without the lock, so that one may call Attach in its Update.
    std::vector<Observer*> observers;
    {
        const std::lock_guard lock(Attached().lock);
        observers = Attached().all;
    }
    for (Observer* observer : observers)
        observer->Update();
}

std::int64_t WatchDog::GetTime()
{
    Update(false);
    return now;
}

int WatchDog::UntilNext()
{
    if (engine::Time::IsByHand())
        return 1; // nobody tells when it moves
    return 1000 - static_cast<int>(CurrentMillisecond() % 1000);
}

} // namespace YELK::Common
