#pragma once

#include <cstdint>

/// Counts the calls that are under way, however they end.
class ScopedCount
{
public:
    explicit ScopedCount(std::int32_t& count) : mCount(count) { ++mCount; }
    ScopedCount(const ScopedCount&) = delete;
    ~ScopedCount() { --mCount; }

private:
    std::int32_t& mCount;
};
