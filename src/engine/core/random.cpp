/*
 * Draws numbers from one generator with a random seed at the start. Float and Int build on Bits,
 * so a fixed seed or scripted draws decide their results too.
 */
#include "engine/core/random.h"

#include <random>

namespace engine
{

namespace
{

std::mt19937 generator{std::random_device{}()};

} // namespace

void Random::Seed(std::uint32_t seed)
{
    generator.seed(seed);
}

std::uint32_t Random::Bits()
{
    if (scripted.empty())
        return static_cast<std::uint32_t>(generator());
    const std::uint32_t bits = scripted.front();
    scripted.pop_front();
    return bits;
}

float Random::Float(float a, float b)
{
    return static_cast<float>(a + (static_cast<double>(b) - a) * (Bits() / 4294967295.0));
}

std::int32_t Random::Int(std::int32_t low, std::int32_t high)
{
    if (high <= low)
        return low;
    // In 64 bits, since the distance may exceed 32. For Int(1, 4) the range is 3, and the bits
    // 2147483648 give 1 + 1 = 2.
    const std::uint64_t range = static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low);
    return static_cast<std::int32_t>(low + static_cast<std::int64_t>(Bits() * range >> 32));
}

} // namespace engine
