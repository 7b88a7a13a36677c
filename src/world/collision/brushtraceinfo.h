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
    bool StartSolid = false; // it starts inside a brush
    bool AllSolid = false;   // it ends there too
    std::optional<HalfSpace> ClipPlane;
    std::int32_t ClipPlaneIdx = -1; // among the sides of the brush
    float Fraction = 1;             // of the movement, up to the hit
};

/// A point or an upright box that moves along a line against brushes, and what it hits.
struct BrushTraceInfo : engine::Counted, BrushHit
{
    engine::vec3 Start{0}; // the centre of a box
    engine::vec3 Delta{0};
    engine::vec3 Extents{0};
    AABB Bound; // around the whole sweep
    std::uint32_t ChkFlags = 0;
    float Epsilon = 0.00001f;
    bool IsPoint = true;

    engine::Ref<CDBrush> HitObject;
    std::uint32_t HitFlags = 0;

    /// Begins a sweep. Brushes with one of the flags are passed over; `ray` moves a point.
    void Init(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& extents, std::uint32_t flags,
              bool ray);

    bool HasClipPlane() const;
    // Zeros without a clip plane.
    void GetPorjectPos(const engine::vec3& pos, float& x, float& y, float& z) const;
    void ClipPlaneNormal(float& x, float& y, float& z) const;

    /// False when the line from start to end surely misses a box.
    static bool RayAABBCollision(const BrushTraceInfo& pInfo, const AABB& aabb);
};

/// A sweep with the brushes that it is meant for, which its maker keeps.
struct AABBBrushTraceInfo : BrushTraceInfo
{
    std::vector<const QBrush*> LstBrush;

    void Init(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& ext,
              const std::vector<const QBrush*>& lstBrush, std::uint32_t flags, bool ray);
};
