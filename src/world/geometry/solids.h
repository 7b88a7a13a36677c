#pragma once

#include "engine/core/math.h"

/// An upright cylinder with round ends.
struct CAPSULE
{
    engine::vec3 Center{0};
    float HalfLen = 0; // half the length of the straight part
    float Radius = 0;

    bool IsPointIn(const engine::vec3& pos) const;
};

struct CYLINDER
{
    engine::vec3 Center{0};
    engine::vec3 AxisX{0}, AxisY{0}, AxisZ{0}; // the cylinder stands along AxisY
    float HalfLen = 0;
    float Radius = 0;

    bool IsPointIn(const engine::vec3& pos) const;
};
