#pragma once

#include "engine/core/counted.h"
#include "world/geometry/aabb.h"
#include "world/geometry/halfspace.h"

#include <cstdint>
#include <span>
#include <vector>

struct BrushTraceInfo;

struct CDSide
{
    HalfSpace Plane;    // points out of the brush
    bool Bevel = false; // keeps boxes from sharp edges; points pass through it

    void Init(const HalfSpace& hs, bool bevel) { *this = {hs, bevel}; }
    void Init(const engine::vec3& normal, float dist, bool bevel) { Init({normal, dist}, bevel); }
    void Reset() { *this = {}; }
};

/// A convex volume that things collide with: the space behind all its sides.
class CDBrush : public engine::Counted
{
public:
    std::uint32_t Flags = 0; // those of the hull, see ConvexData
    std::vector<CDSide> LstSides;
    AABB BoundAABB;

    void Reset() { *this = CDBrush(); }
    void Clone(const CDBrush& src) { *this = src; }
    /// Sides are values, so a free one is a new one.
    static CDSide GetCachedCDSide() { return {}; }
    const CDSide* GetSide(int i) const;
    engine::Ref<CDBrush> Moved(const engine::mat4& matrix) const;

    bool Trace(BrushTraceInfo& info);
    /// Whether a point lies inside, or nearer than an offset.
    bool PointInBrush(const engine::vec3& p, float offset) const;

    static bool PointInBrush(const engine::vec3& p, float offset, std::span<const CDSide> lstSides);
    // A point that starts inside passes out unhindered, though StartSolid tells of it. A box that does is hit at once.
    static bool RayTraceBrush(BrushTraceInfo& info, std::span<const CDSide> lstSides);
    static bool ClipBrush(BrushTraceInfo& info, std::span<const CDSide> lstSides);

    void Describe(engine::Fields& f);
};
