#pragma once

#include "world/collision/cdbrush.h"
#include "world/geometry/aabb.h"
#include "world/geometry/halfspace.h"

#include <cstdint>
#include <optional>
#include <vector>

class QBrush;

/// Where a sweep ends.
struct BrushHit
{
    bool StartSolid = false;            // the sweep starts inside a brush
    bool AllSolid = false;              // the sweep ends there too
    std::optional<HalfSpace> ClipPlane; // the side that was hit
    std::int32_t ClipPlaneIdx = -1;     // its number among the sides of the brush
    float Fraction = 1;                 // how much of the movement is done at the hit, from 0 to 1
};

/// A point or an upright box that moves along a line against brushes, and what it hits.
struct BrushTraceInfo : engine::Counted, BrushHit
{
    engine::vec3 Start{0};      // a point, or the centre of a box
    engine::vec3 Delta{0};      // the whole movement
    engine::vec3 Extents{0};    // half the sizes of the box
    AABB Bound;                 // around the whole sweep
    std::uint32_t ChkFlags = 0; // brushes with one of these flags are passed over
    float Epsilon = 0.00001f;
    bool IsPoint = true;

    engine::Ref<CDBrush> HitObject; // the brush that was hit
    std::uint32_t HitFlags = 0;     // the flags of that brush

    /// Begins a sweep: to be called before each trace. Brushes that have one of the flags are passed over. With `ray` a
    /// point moves, and the extents are not used.
    void Init(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& extents, std::uint32_t flags,
              bool ray);

    bool HasClipPlane() const;
    // Where a position lies when it is moved straight onto the plane that was hit, and that plane's normal; zeros when
    // there is no such plane.
    void GetPorjectPos(const engine::vec3& pos, float& x, float& y, float& z) const;
    void ClipPlaneNormal(float& x, float& y, float& z) const;

    /// False when the line from start to end surely misses a box.
    static bool RayAABBCollision(const BrushTraceInfo& pInfo, const AABB& aabb);
};

/// A sweep against a list of brushes of its own. Whoever made the list keeps the brushes alive.
struct AABBBrushTraceInfo : BrushTraceInfo
{
    std::vector<const QBrush*> LstBrush;

    void Init(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& ext,
              const std::vector<const QBrush*>& lstBrush, std::uint32_t flags, bool ray);
};
