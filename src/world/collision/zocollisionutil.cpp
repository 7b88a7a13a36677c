/*
 * Tests movements, spheres and boxes against one another and against convex hulls, without keeping
 * any state between calls. A hull test walks the faces, drops those whose plane the sphere does
 * not cross, then computes the exact fraction and checks the edges of the face. Rays against hulls
 * are spheres of radius 0 on the same path. Small tolerances let grazing contacts count. Results
 * come back through reference parameters, which in several tests are written before the last
 * check, so they mean something only after true.
 */
#include "world/collision/zocollisionutil.h"

#include "script/hook.h"
#include "world/geometry/aabb.h"
#include "world/geometry/convexdata.h"

#include <algorithm>
#include <cmath>

using engine::vec3;

namespace
{

// Slack for a hit point beside the face of a box, so that rounding does not lose a hit on an edge.
constexpr float EPSILON_COLLISION = 0.0001f;
constexpr float EPSILON = 0.00001f;
constexpr float PULL_BACK = 0.001f; // what a hit on a triangle keeps away from it

// Finds the entry into a box by taking, for each axis on which the start lies outside, the
// distance to the nearer plane. The line is inside only once the last of these planes is passed.
// With x from 0 to 1, start -2 and delta 4, x gives (0 + 2) / 4 = 0.5. Fraction and normal are
// written only on a hit from outside, so the caller must set them first.
bool HitBox(const vec3& start, const vec3& delta, const vec3& mins, const vec3& maxs, vec3& point, float& fraction,
            vec3& normal)
{
    // An axis keeps -1 if the start is within its range or if nothing moves along it, so it cannot
    // win against a plane that lies ahead.
    vec3 distance(-1), side(0);
    point = start;
    for (int i = 0; i < 3; ++i)
    {
        if (start[i] < mins[i])
            point[i] = mins[i], side[i] = 1;
        else if (start[i] > maxs[i])
            point[i] = maxs[i], side[i] = -1;
        else
            continue;
        if (delta[i] != 0)
            distance[i] = (point[i] - start[i]) / delta[i];
    }
    if (side == vec3(0))
        return true;

    int last = distance.x < distance.y ? 1 : 0; // the plane that is reached last
    if (distance.z > distance[last])
        last = 2;
    // Even the greatest distance is negative: the box lies behind, or the movement does not change
    // an axis that is outside.
    if (distance[last] < 0)
        return false;
    for (int i = 0; i < 3; ++i)
    {
        if (i == last)
            continue;
        point[i] = start[i] + delta[i] * distance[last];
        if (point[i] < mins[i] - EPSILON_COLLISION || point[i] > maxs[i] + EPSILON_COLLISION)
            return false;
    }
    // Not limited to 1: a delta of 1 in the example above gives 2, a hit beyond the end of the
    // movement.
    fraction = distance[last];
    normal[last] = -side[last];
    return true;
}

} // namespace

bool ZoCollisionUtil::RayToAABB3(const vec3& start, const vec3& delta, const vec3& mins, const vec3& maxs, vec3& point,
                                 float& fraction, vec3& normal)
{
    HOOK(start, delta, mins, maxs, point, fraction, normal);
    fraction = 0;
    normal = vec3(0);
    const bool hit = HitBox(start, delta, mins, maxs, point, fraction, normal);
    // HitBox may already have moved single coordinates onto planes of the box.
    if (!hit)
        point = start;
    return hit;
}

// Solves for the two edge weights and the distance together. The weights stay multiplied by the
// determinant and are compared with its size, which saves a division for rays that miss.
bool ZoCollisionUtil::RayToTriangle(const vec3& start, const vec3& delta, const vec3& v0, const vec3& v1,
                                    const vec3& v2, vec3& point, bool b2Sides, float& fraction)
{
    HOOK(start, delta, v0, v1, v2, point, b2Sides, fraction);
    point = vec3(0);
    fraction = 0;
    const float length = glm::length(delta);
    const vec3 direction = engine::Normalised(delta), edge1 = v1 - v0, edge2 = v2 - v0;
    const vec3 p = glm::cross(direction, edge2);
    const float determinant = glm::dot(edge1, p); // positive towards the front
    // Near zero the ray runs along the plane, and the division below would blow up. Without
    // b2Sides a negative value, the back, fails here too.
    if ((b2Sides ? std::abs(determinant) : determinant) < EPSILON)
        return false;

    const float sign = determinant < 0 ? -1.0f : 1.0f, limit = std::abs(determinant) + EPSILON;
    const vec3 fromCorner = start - v0, q = glm::cross(fromCorner, edge1);
    const float u = sign * glm::dot(fromCorner, p), v = sign * glm::dot(direction, q);
    if (u < -EPSILON || u > limit || v < -EPSILON || u + v > limit)
        return false;

    const float distance = glm::dot(edge2, q) / determinant;
    // The direction has length 1, so this distance is in units of length, not a fraction. A start
    // up to 0.001 past the triangle still hits.
    if (distance < -PULL_BACK || distance > length)
        return false;
    // With length 5 and distance 2 this gives 1.999 / 5 = 0.3998; the maximum keeps it from
    // falling below 0.
    fraction = (std::max(distance, PULL_BACK) - PULL_BACK) / length;
    point = start + delta * fraction;
    return true;
}

bool ZoCollisionUtil::AABBSphereOverlap(const AABB& aabb, const vec3& vCenter, float radius)
{
    HOOK(aabb, vCenter, radius);
    // How far the centre lies outside the box on each axis, 0 where it is within. Squares are
    // compared to avoid a root.
    const vec3 beyond = glm::max(glm::abs(vCenter - aabb.Center()) - aabb.Extents(), vec3(0));
    return glm::dot(beyond, beyond) <= radius * radius;
}

bool ZoCollisionUtil::AABBAABBOverlap(const vec3& vCenter1, const vec3& vExt1, const vec3& vCenter2, const vec3& vExt2)
{
    HOOK(vCenter1, vExt1, vCenter2, vExt2);
    return glm::all(glm::greaterThanEqual(vExt1 + vExt2, glm::abs(vCenter1 - vCenter2)));
}

bool ZoCollisionUtil::AABBAABBOverlap(const AABB& aabb1, const AABB& aabb2)
{
    HOOK(aabb1, aabb2);
    return glm::all(glm::lessThanEqual(aabb1.Mins(), aabb2.Maxs())) &&
           glm::all(glm::lessThanEqual(aabb2.Mins(), aabb1.Maxs()));
}

bool ZoCollisionUtil::AABBAABBOverlap(const engine::Box& aabb1, const engine::Box& aabb2)
{
    HOOK(aabb1, aabb2);
    return glm::all(glm::lessThanEqual(aabb1.Minimum(), aabb2.Maximum())) &&
           glm::all(glm::lessThanEqual(aabb2.Minimum(), aabb1.Maximum()));
}

// One face plane with the whole sphere in front proves it outside. False proves no contact: near
// an edge or corner a sphere can be clear of the hull while no single plane shows it.
bool ZoCollisionUtil::IsSphereOutsideCH(const vec3& centroid, float radius, const ConvexData& ch)
{
    HOOK(centroid, radius, ch);
    const float reach = radius + HalfSpace::DistThresh();
    return std::ranges::any_of(ch.Faces(), [&](const CovFace& face) { return face.Dist2Plane(centroid) > reach; });
}

bool ZoCollisionUtil::IsVertexOutsideCH(const vec3& v, const ConvexData& ch)
{
    HOOK(v, ch);
    return IsSphereOutsideCH(v, 0, ch);
}

bool ZoCollisionUtil::SphereCollideWithCH(const vec3& start, const vec3& delta, float radius, const ConvexData& ch,
                                          const CovFace*& hitFace, vec3& hitPos, float& fraction)
{
    HOOK(start, delta, radius, ch, hitFace, hitPos, fraction);
    for (const CovFace& face : ch.Faces())
        if (SphereIntersectFacePreTest(start, delta, radius, face) &&
            SphereIntersectFaceExactTest(start, delta, radius, face, hitPos, fraction))
        {
            hitFace = &face;
            return true;
        }
    return false;
}

bool ZoCollisionUtil::RayIntersectWithCH(const vec3& start, const vec3& delta, const ConvexData& ch,
                                         const CovFace*& hitFace, vec3& hitPos, float& fraction)
{
    HOOK(start, delta, ch, hitFace, hitPos, fraction);
    return SphereCollideWithCH(start, delta, 0, ch, hitFace, hitPos, fraction);
}

// Cheap filter: the centre must start in front of the plane shifted outwards by the radius and end
// behind it. With radius 0.5, distances 2 and then 0 pass.
bool ZoCollisionUtil::SphereIntersectFacePreTest(const vec3& start, const vec3& delta, float radius,
                                                 const CovFace& face)
{
    HOOK(start, delta, radius, face);
    return face.Dist2Plane(start) > radius - EPSILON && face.Dist2Plane(start + delta) < radius + EPSILON;
}

bool ZoCollisionUtil::SphereIntersectFaceExactTest(const vec3& start, const vec3& delta, float radius,
                                                   const CovFace& face, vec3& hitPos, float& fraction)
{
    HOOK(start, delta, radius, face, hitPos, fraction);
    const float approach = glm::dot(delta, face.Normal());
    if (std::abs(approach) < EPSILON)
        return false;
    // Where the distance to the plane equals the radius: from 2, with radius 0.5 and approach -2,
    // it is -1.5 / -2 = 0.75. The position found is the centre of the sphere, not the point of
    // contact.
    fraction = (radius - face.Dist2Plane(start)) / approach;
    if (fraction < 0 || fraction > 1)
        return false;
    hitPos = start + delta * fraction;
    return face.IsWithinEdges(hitPos, radius);
}

// Unlike the exact test, it refuses movement along the normal, and a sphere that already touches
// the plane hits at fraction 0 if it is within the edges.
bool ZoCollisionUtil::SphereIntersectPolygonTest(const vec3& start, const vec3& delta, float radius,
                                                 const CovFace& face, vec3& hitpos, float& fraction)
{
    HOOK(start, delta, radius, face, hitpos, fraction);
    const float touching = radius + EPSILON, before = face.Dist2Plane(start), after = face.Dist2Plane(start + delta);
    if (glm::dot(delta, face.Normal()) > 0)
        return false;
    if (std::abs(before) < touching)
    {
        if (!face.IsWithinEdges(start, radius))
            return false;
        fraction = 0;
        hitpos = start;
        return true;
    }
    if (std::abs(before - after) < EPSILON || before <= touching || after >= touching)
        return false;
    fraction = (before - radius) / (before - after);
    hitpos = start + delta * fraction;
    // The centre is moved back onto the plane, so the point of contact itself must be within the
    // edges, without a margin.
    return face.IsWithinEdges(hitpos - face.Normal() * radius, 0);
}
