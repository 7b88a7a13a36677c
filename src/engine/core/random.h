#pragma once

#include <cstdint>
#include <deque>

namespace engine
{

/// The main thread's one generator. Secret bytes come from elsewhere.
class Random
{
public:
    static void Seed(std::uint32_t seed);
    /// In [a, b], both ends included; a may be the larger.
    static float Float(float a = 0, float b = 1);
    /// In [low, high), high excluded; an empty range gives low.
    static std::int32_t Int(std::int32_t low, std::int32_t high);
    static std::uint32_t Bits();

    /// For tests: these 32-bit draws come first, in order.
    static inline std::deque<std::uint32_t> scripted;
};

} // namespace engine
