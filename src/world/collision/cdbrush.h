#pragma once

#include "engine/core/counted.h"
#include "world/geometry/aabb.h"
#include "world/geometry/halfspace.h"

#include <cstdint>
#include <span>
#include <vector>

struct BrushTraceInfo;

/// One side of a brush. A bevel is an extra side for boxes only. A box is traced as a point against sides that are
/// moved outwards, which makes a sharp edge grow a long tip; the bevel cuts that tip off.
struct CDSide
{
    HalfSpace Plane; // its normal points out of the brush
    bool Bevel = false;

    void Init(const HalfSpace& hs, bool bevel) { *this = {hs, bevel}; }
    void Init(const engine::vec3& normal, float dist, bool bevel) { Init({normal, dist}, bevel); }
    void Reset() { *this = {}; }
};

/// A convex volume that things collide with: the space behind all its sides.
class CDBrush : public engine::Counted
{
public:
    std::uint32_t Flags = 0; // the flags of its hull, see ConvexData
    std::vector<CDSide> LstSides;
    AABB BoundAABB;

    void Reset() { *this = CDBrush(); }
    void Clone(const CDBrush& src) { *this = src; }
    /// A new side. There is no pool of them, since sides are plain values.
    static CDSide GetCachedCDSide() { return {}; }
    const CDSide* GetSide(int i) const;
    /// A copy that the matrix has moved.
    engine::Ref<CDBrush> Moved(const engine::mat4& matrix) const;

    /// Whether the sweep hits this brush; the sweep then holds the hit.
    bool Trace(BrushTraceInfo& info);
    /// Whether a point lies inside, or less than the offset away.
    bool PointInBrush(const engine::vec3& p, float offset) const;

    static bool PointInBrush(const engine::vec3& p, float offset, std::span<const CDSide> lstSides);
    // A point that starts inside the brush passes out of it unhindered, and only StartSolid tells. A box that starts
    // inside is hit at once.
    static bool RayTraceBrush(BrushTraceInfo& info, std::span<const CDSide> lstSides);
    static bool ClipBrush(BrushTraceInfo& info, std::span<const CDSide> lstSides);

    void Describe(engine::Fields& f);
};
