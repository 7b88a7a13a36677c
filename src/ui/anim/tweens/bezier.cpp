/*
 * Points on quadratic and cubic Bezier curves, from the first point at `t` = 0 to the last at 1.
 */
#include "ui/anim/tweens/bezier.h"

#include "engine/widgets/area.h"
#include "script/hook.h"

engine::vec3 Bezier::GetPoint(const vec3& p0, const vec3& p1, const vec3& p2, float t)
{
    HOOK(p0, p1, p2, t);
    t = engine::Fraction(t);
    const float u = 1 - t;
    // The weights add up to 1: at 0.5 they are 0.25, 0.5 and 0.25.
    return u * u * p0 + 2 * u * t * p1 + t * t * p2;
}

engine::vec3 Bezier::GetPoint(const vec3& p0, const vec3& p1, const vec3& p2, const vec3& p3, float t)
{
    HOOK(p0, p1, p2, p3, t);
    t = engine::Fraction(t);
    const float u = 1 - t;
    // At 0.5 the weights are 0.125, 0.375, 0.375 and 0.125.
    return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}
