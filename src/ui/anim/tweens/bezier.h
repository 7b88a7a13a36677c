#pragma once

#include "engine/core/math.h"

/// Points of curves from p0 to the last point; t is kept within 0 to 1.
class Bezier
{
public:
    using vec3 = engine::vec3;

    static vec3 GetPoint(const vec3& p0, const vec3& p1, const vec3& p2, float t);
    static vec3 GetPoint(const vec3& p0, const vec3& p1, const vec3& p2, const vec3& p3, float t);
};
