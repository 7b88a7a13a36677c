#pragma once

#include <limits>
#include <vector>

namespace engine
{

/// A value over time. It meets every key, and before the first it is the first key's value.
///
/// In content: a list of keys [time, value] or [time, value, inSlope, outSlope], or {"keys": [...], "repeats": true}.
struct Curve
{
    /// A slope that means a straight line to the neighbouring key.
    static constexpr float STRAIGHT = std::numeric_limits<float>::infinity();

    struct Key
    {
        float time = 0, value = 0, inSlope = STRAIGHT, outSlope = STRAIGHT;
        bool operator==(const Key&) const = default;
    };
    std::vector<Key> keys; // in the order of their times
    bool repeats = false;  // after the last key the curve starts again; otherwise it keeps the last value

    /// Inserts a key at its place in time.
    void Add(const Key& key);
    float At(float time) const;
    bool operator==(const Curve&) const = default;
};

} // namespace engine
