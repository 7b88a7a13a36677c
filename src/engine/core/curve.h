#pragma once

#include <vector>

namespace engine
{

/// A value over time: smooth between its keys, constant before the first and after the last.
struct Curve
{
    struct Key
    {
        float time = 0, value = 0, inSlope = 0, outSlope = 0;
    };
    std::vector<Key> keys; // by time

    float At(float time) const;
};

} // namespace engine
