#pragma once

#include <atomic>
#include <thread>

namespace YELK::Common
{

/// For what is held for a few instructions, but several times for every protocol: it takes one atomic step, where
/// std::mutex takes two.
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
