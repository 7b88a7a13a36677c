#pragma once

#include <atomic>
#include <thread>

namespace YELK::Common
{

/// A lock for what takes a few instructions but happens several times for every protocol. It needs one atomic step,
/// where std::mutex needs two.
class SpinLock
{
public:
    void lock()
    {
        while (mIsHeld.exchange(true, std::memory_order_acquire))
            [[unlikely]] std::this_thread::yield(); // its holder may be waiting for this very core
    }
    void unlock() { mIsHeld.store(false, std::memory_order_release); }

private:
    std::atomic<bool> mIsHeld = false;
};

} // namespace YELK::Common
