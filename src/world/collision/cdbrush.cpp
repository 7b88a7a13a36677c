/*
 * Clips the path of a point or an upright box against convex brushes. Trace first drops a brush by
 * its flags and its bounding box, then RayTraceBrush or ClipBrush measures how far start and end
 * are from the sides and feeds a Span. The Span narrows down the part of the path that is behind
 * all sides, and its Hits writes the result into the BrushTraceInfo. A new hit overwrites the old
 * one there without a comparison, so finding the nearest of several brushes is up to the caller.
 */
#include "world/collision/cdbrush.h"

#include "world/collision/brushtraceinfo.h"
#include "world/collision/checkedlist.h"
#include "world/collision/zocollisionutil.h"
#include "world/geometry/convexdata.h"

#include <algorithm>
#include <cmath>

using engine::vec3;

namespace
{

/// A box less deep inside only touches. Floats round by more than a sweep keeps off a plane, and by the more the
/// further a place is from the middle of the world.
constexpr float TOUCH = 0.001f;

/// The part of a sweep that is behind all sides looked at so far.
struct Span
{
    float enter = -1, leave = 1;
    int side = -1;
    bool startsOut = false, endsOut = false;

    /// The distances to side i at the start and at the end, one of them in front of it.
    void Cut(int i, float atStart, float atEnd, float epsilon)
    {
        if (atStart > atEnd)
        {
            // A start 2 in front and an end 2 behind give 2 / 4 = 0.5, less a little for epsilon,
            // so that the sweep stops short of the plane. A start nearer than epsilon gives 0, not
            // a step back. Neither caller passes equal distances, so the divisor is not zero in
            // either branch.
            const float fraction = std::max((atStart - epsilon) / (atStart - atEnd), 0.0f);
            if (fraction > enter)
                enter = fraction, side = i;
        }
        else
            leave = std::min(leave, (atStart + epsilon) / (atStart - atEnd));
    }

    bool Hits(BrushTraceInfo& info, std::span<const CDSide> sides) const
    {
        info.ClipPlaneIdx = side;
        if (!startsOut)
        {
            info.StartSolid = true;
            info.AllSolid = info.AllSolid || !endsOut;
            info.Fraction = 0;
            return !info.IsPoint;
        }
        // The path misses when it leaves through one side before it enters through another: with
        // enter 0.6 and leave 0.4 nothing lies between.
        if (enter >= 1 || enter >= leave || side < 0)
            return false;
        info.ClipPlane = sides[side].Plane;
        info.Fraction = enter;
        return true;
    }
};

} // namespace

const CDSide* CDBrush::GetSide(int i) const
{
    return i >= 0 && i < static_cast<int>(LstSides.size()) ? &LstSides[i] : nullptr;
}

engine::Ref<CDBrush> CDBrush::Moved(const engine::mat4& matrix) const
{
    auto moved = engine::Make<CDBrush>(*this);
    for (CDSide& side : moved->LstSides)
        side.Plane.Transform(matrix);
    const engine::Box box = engine::Box{BoundAABB.Center(), BoundAABB.Extents()}.Transformed(matrix);
    moved->BoundAABB = {box.Minimum(), box.Maximum()};
    return moved;
}

bool CDBrush::Trace(BrushTraceInfo& info)
{
    if (Flags & info.ChkFlags)
        return false;
    if (info.IsPoint)
    {
        vec3 point, normal;
        float fraction;
        if (!ZoCollisionUtil::RayToAABB3(info.Start, info.Delta, BoundAABB.Mins(), BoundAABB.Maxs(), point, fraction,
                                         normal) ||
            !RayTraceBrush(info, LstSides))
            return false;
    }
    else if (!ZoCollisionUtil::AABBAABBOverlap(BoundAABB.Center(), BoundAABB.Extents(), info.Bound.Center(),
                                               info.Bound.Extents()) ||
             !ClipBrush(info, LstSides))
        return false;
    info.HitObject = this;
    info.HitFlags = Flags;
    return true;
}

bool CDBrush::PointInBrush(const vec3& p, float offset) const
{
    return !(Flags & ConvexData::CHFLAG_SKIP_MOVETRACE) && BoundAABB.IsPointIn(p, offset) &&
           PointInBrush(p, offset, LstSides);
}

bool CDBrush::PointInBrush(const vec3& p, float offset, std::span<const CDSide> lstSides)
{
    // none_of is true for an empty list, so that case is ruled out first.
    return !lstSides.empty() && std::ranges::none_of(lstSides, [&](const CDSide& side)
                                                     { return !side.Bevel && side.Plane.Dist2Plane(p) > offset; });
}

bool CDBrush::RayTraceBrush(BrushTraceInfo& info, std::span<const CDSide> lstSides)
{
    if (lstSides.empty() || !info.IsPoint)
        return false;
    Span span;
    const vec3 end = info.Start + info.Delta;
    for (int i = 0; i < static_cast<int>(lstSides.size()); ++i)
    {
        if (lstSides[i].Bevel)
            continue;
        const float atStart = lstSides[i].Plane.Dist2Plane(info.Start), atEnd = lstSides[i].Plane.Dist2Plane(end);
        // A point that comes no nearer, or ends at least 0.1 in front, misses the whole brush. One
        // that ends closer goes on to Cut, since epsilon may still stop it.
        if (atStart > 0 && atEnd >= std::min(atStart, 0.1f))
            return false;
        span.startsOut |= atStart > 0;
        span.endsOut |= atEnd > 0;
        if (atStart > 0 || atEnd > 0)
            span.Cut(i, atStart, atEnd, info.Epsilon);
    }
    return span.Hits(info, lstSides);
}

bool CDBrush::ClipBrush(BrushTraceInfo& info, std::span<const CDSide> lstSides)
{
    if (lstSides.empty() || info.IsPoint)
        return false;
    Span span;
    const vec3 end = info.Start + info.Delta;
    for (int i = 0; i < static_cast<int>(lstSides.size()); ++i)
    {
        // The plane, moved out by how far the box's deepest corner reaches.
        const HalfSpace& plane = lstSides[i].Plane;
        // A normal of (0.6, 0.8, 0) and extents of (0.5, 1, 0.5) give 0.3 + 0.8 = 1.1. With the
        // absolute values this holds for a normal in any direction.
        const float reach = glm::dot(glm::abs(plane.Normal()), info.Extents);
        float atStart = plane.Dist2Plane(info.Start) - reach, atEnd = plane.Dist2Plane(end) - reach;
        // Both distances shift by the same amount, so the movement keeps its length: -0.0004 and
        // -0.5 become 0 and -0.4996. A box that rests on a floor and moves level ends at 0 as well
        // and is let go below, instead of being stuck.
        if (atStart < 0 && atStart > -TOUCH)
            atEnd -= atStart, atStart = 0;
        if (atStart >= 0 && atEnd >= std::min(atStart, 0.1f))
            return false;
        if (atStart < 0 && atEnd < 0)
            continue;
        if (atStart >= 0 && atEnd >= 0 && std::abs(atStart - atEnd) < info.Epsilon)
            return false; // slides along the outside
        span.startsOut |= atStart >= 0;
        span.endsOut |= atEnd >= 0;
        span.Cut(i, atStart, atEnd, info.Epsilon);
    }
    return span.Hits(info, lstSides);
}

void CDBrush::Describe(engine::Fields& f)
{
    BoundAABB.Describe(f);
    f("Flags", Flags);
    CheckedList(f, "SideNum", LstSides,
                [&](CDSide& side)
                {
                    side.Plane.Describe(f);
                    f("Bevel", side.Bevel);
                });
}
