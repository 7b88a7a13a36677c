#pragma once

#include "engine/core/math.h"

/// Upright, with round ends.
struct CAPSULE
{
    engine::vec3 Center{0};
    float HalfLen = 0; // of the straight part
    float Radius = 0;

    bool IsPointIn(const engine::vec3& pos) const;
};

struct CYLINDER
{
    engine::vec3 Center{0};
    engine::vec3 AxisX{0}, AxisY{0}, AxisZ{0}; // it stands along AxisY
    float HalfLen = 0;
    float Radius = 0;

    bool IsPointIn(const engine::vec3& pos) const;
};
