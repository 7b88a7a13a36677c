#pragma once

#include "engine/core/math.h"

namespace engine
{

/// No part is infinite or not a number.
template <glm::length_t N>
bool IsFinite(const glm::vec<N, float>& v)
{
    return !glm::any(glm::isnan(v)) && !glm::any(glm::isinf(v));
}

} // namespace engine
