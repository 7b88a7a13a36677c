#pragma once

#include "engine/core/math.h"

#include <span>

/// Fits a plane to points with the least squares: a x + b y + c z + d = 0.
class BestFit
{
public:
    /// Every point counts once without weights. False without points or with another number of weights.
    static bool ComputeBestFitPlane(std::span<const engine::vec3> points, std::span<const float> weights,
                                    engine::vec4& plane);
};
