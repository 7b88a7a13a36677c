#pragma once

#include "engine/core/math.h"

class AABB;
class ConvexData;
class CovFace;

/// Intersection tests. A movement goes from `start` to `start + delta`; a fraction tells how much of it is done, from 0
/// to 1.
class ZoCollisionUtil
{
public:
    /// Where a line meets a box. The fraction is above 1 when the movement ends before the box. From inside the box the
    /// fraction is 0 and there is no normal.
    static bool RayToAABB3(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& mins,
                           const engine::vec3& maxs, engine::vec3& point, float& fraction, engine::vec3& normal);
    /// Where a movement meets a triangle. The point found lies 0.001 before the triangle, but never before the start.
    /// Seen from the front, the corners run counter-clockwise; `b2Sides` lets the back be hit too.
    static bool RayToTriangle(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& v0,
                              const engine::vec3& v1, const engine::vec3& v2, engine::vec3& point, bool b2Sides,
                              float& fraction);

    // Touching counts as overlap.
    static bool AABBSphereOverlap(const AABB& aabb, const engine::vec3& vCenter, float radius);
    static bool AABBAABBOverlap(const engine::vec3& vCenter1, const engine::vec3& vExt1, const engine::vec3& vCenter2,
                                const engine::vec3& vExt2);
    static bool AABBAABBOverlap(const AABB& aabb1, const AABB& aabb2);
    static bool AABBAABBOverlap(const engine::Box& aabb1, const engine::Box& aabb2);

    static bool IsSphereOutsideCH(const engine::vec3& centroid, float radius, const ConvexData& ch);
    static bool IsVertexOutsideCH(const engine::vec3& v, const ConvexData& ch);

    // These find a face of the hull that is hit: the first in its list, which need not be the nearest.
    static bool SphereCollideWithCH(const engine::vec3& start, const engine::vec3& delta, float radius,
                                    const ConvexData& ch, const CovFace*& hitFace, engine::vec3& hitPos,
                                    float& fraction);
    static bool RayIntersectWithCH(const engine::vec3& start, const engine::vec3& delta, const ConvexData& ch,
                                   const CovFace*& hitFace, engine::vec3& hitPos, float& fraction);

    static bool SphereIntersectFacePreTest(const engine::vec3& start, const engine::vec3& delta, float radius,
                                           const CovFace& face);
    static bool SphereIntersectFaceExactTest(const engine::vec3& start, const engine::vec3& delta, float radius,
                                             const CovFace& face, engine::vec3& hitPos, float& fraction);
    static bool SphereIntersectPolygonTest(const engine::vec3& start, const engine::vec3& delta, float radius,
                                           const CovFace& face, engine::vec3& hitpos, float& fraction);
};
