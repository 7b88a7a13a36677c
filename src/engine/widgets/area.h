#pragma once

#include "engine/core/math.h"

#include <array>
#include <cmath>

/// Widgets keep an upright area as a vec4 of left, bottom, right and top.
namespace engine
{

/// The corners in the order bottom left, top left, top right, bottom right.
using Corners = std::array<vec3, 4>;

inline vec2 LowOf(const vec4& area)
{
    return {area.x, area.y};
}
inline vec2 HighOf(const vec4& area)
{
    return {area.z, area.w};
}
inline vec4 AreaOf(const Rect& rect)
{
    return {rect.x, rect.y, rect.Right(), rect.Top()};
}
inline vec4 AreaAround(const vec2& centre, const vec2& size)
{
    return {centre - size * 0.5f, centre + size * 0.5f};
}
inline bool Contains(const vec4& area, const vec2& point)
{
    return point.x >= area.x && point.x <= area.z && point.y >= area.y && point.y <= area.w;
}
inline bool Overlap(const vec4& a, const vec4& b)
{
    return a.x <= b.z && a.z >= b.x && a.y <= b.w && a.w >= b.y;
}

inline Corners CornersOf(const vec4& area)
{
    return {vec3(area.x, area.y, 0), vec3(area.x, area.w, 0), vec3(area.z, area.w, 0), vec3(area.z, area.y, 0)};
}
inline Corners Transformed(const mat4& matrix, Corners corners)
{
    for (vec3& corner : corners)
        corner = TransformPoint(matrix, corner);
    return corners;
}
/// The smallest area around these corners. Their z doesn't count.
inline vec4 AreaOf(const Corners& corners)
{
    const vec2 low = glm::min(glm::min(corners[0], corners[1]), glm::min(corners[2], corners[3]));
    const vec2 high = glm::max(glm::max(corners[0], corners[1]), glm::max(corners[2], corners[3]));
    return {low, high};
}

/// The nearest whole number, or of two the even one. NaN gives 0, and a number that is too large gives a billion.
inline int Rounded(float value)
{
    return std::isnan(value) ? 0 : static_cast<int>(std::nearbyint(glm::clamp(value, -1e9f, 1e9f)));
}
inline int RaisedToEven(int value)
{
    return value + (value & 1);
}
/// The value, kept within 0 to 1. NaN gives 0.
inline float Fraction(float value)
{
    return value > 0 ? (value < 1 ? value : 1) : 0;
}

} // namespace engine
