#pragma once

#include "engine/core/math.h"

#include <algorithm>

namespace engine
{

/// Whether something that has come this way in a step was put to its new place, such as by a portal, rather than moved.
/// What it leaves behind then has a gap. Even the fastest things move less, also when frames are long.
inline bool IsLeap(const vec3& way, float seconds)
{
    constexpr float SHORTEST = 10, SLOWEST = 100; // metres, and metres a second
    return glm::length(way) > std::max(SHORTEST, SLOWEST * seconds);
}

} // namespace engine
