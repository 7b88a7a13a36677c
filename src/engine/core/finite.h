#pragma once

#include "engine/core/math.h"

namespace engine
{

/// Whether every part of the vector is a number and not infinite.
template <glm::length_t N>
bool IsFinite(const glm::vec<N, float>& v)
{
    return !glm::any(glm::isnan(v)) && !glm::any(glm::isinf(v));
}

} // namespace engine
