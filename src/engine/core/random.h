#pragma once

#include <cstdint>
#include <deque>

namespace engine
{

/// The random numbers of the main thread. Keys and other secrets need SecretBytes instead.
class Random
{
public:
    static void Seed(std::uint32_t seed);
    /// A number from a to b, both included. a may be the larger one.
    static float Float(float a = 0, float b = 1);
    /// A number from `low` up to but not including `high`. An empty range gives `low`.
    static std::int32_t Int(std::int32_t low, std::int32_t high);
    static std::uint32_t Bits();

    /// Draws that come before all others, in order. For tests.
    static inline std::deque<std::uint32_t> scripted;
};

} // namespace engine
