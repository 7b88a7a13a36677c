#pragma once

#include <cstdint>

/// Counts the calls that are running: it raises `count` for as long as it lives, however the call ends.
class ScopedCount
{
public:
    explicit ScopedCount(std::int32_t& count) : mCount(count) { ++mCount; }
    ScopedCount(const ScopedCount&) = delete;
    ScopedCount& operator=(const ScopedCount&) = delete;
    ~ScopedCount() { --mCount; }

private:
    std::int32_t& mCount;
};
