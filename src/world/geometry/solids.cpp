/*
 * Tests whether a point lies in an upright capsule or a freely turned cylinder, from its offset to
 * the centre; a point exactly on the surface counts as inside.
 */
#include "world/geometry/solids.h"

#include <algorithm>
#include <cmath>

using engine::vec3;

bool CAPSULE::IsPointIn(const vec3& pos) const
{
    vec3 offset = pos - Center;
    offset.y -= std::clamp(offset.y, -HalfLen, HalfLen); // from the nearest point of the middle line
    return glm::dot(offset, offset) <= Radius * Radius;
}

bool CYLINDER::IsPointIn(const vec3& pos) const
{
    const vec3 offset = pos - Center;
    // These products are distances only while the three axes have unit length.
    const float a = glm::dot(offset, AxisX), b = glm::dot(offset, AxisZ);
    return a * a + b * b <= Radius * Radius && std::abs(glm::dot(offset, AxisY)) <= HalfLen;
}
