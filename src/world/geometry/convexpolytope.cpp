/*
 * Simplifies a convex hull by taking away one patch after another, the one with the least error
 * first, and lets callers move between the resulting levels of detail. Init copies the hull, links
 * its patches, and reduces it at once as far as it will go. Each removal leaves a record with the
 * patch and the other state of its neighbours. Goto then steps back and forth through these
 * records without computing any removal again. Export, sections and point tests work on whichever
 * level is current.
 */
#include "world/geometry/convexpolytope.h"

#include "world/geometry/convexdata.h"
#include "world/geometry/giftwrap.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::vec3;

bool ConvexPolytope::Init(const GiftWrap& hull, float error)
{
    // Has to be set before the hull is built, because the reduction divides by it. It must not be
    // zero, and it stays in force for later calls without an error.
    mErrorBase = error;
    return Init(hull);
}

bool ConvexPolytope::Init(const GiftWrap& hull)
{
    // A failed hull is refused before anything is reset, so the old contents stay. A flat one
    // without a usable outline is refused later, when they are already gone.
    if (hull.ExceptionOccur())
        return false;
    Reset();
    mCentroid = hull.Centroid();
    if (hull.HullType() == HULL_TYPE::HULL_3D)
        AddSolid(hull);
    else if (!AddSlab(hull))
        return false;

    mOriginPatchNum = GetPatchNum();
    mCurVNum = GetVertexNum();
    // Indexed by patch count, hence one more entry than patches: 10 patches need indices up to 10.
    // An entry of -1 has not been filled.
    mRemovedErrors.assign(mOriginPatchNum + 1, -1);
    for (const auto& patch : mLstPatches)
    {
        for (const auto& other : mLstPatches)
            if (other != patch)
                patch->Neighbor(*other);
        patch->IncreVDegree();
    }
    // A second pass, so that every patch has its neighbours and all vertex degrees are counted
    // before the first error is computed.
    for (const auto& patch : mLstPatches)
        patch->UpdateRemovedError();
    ReduceAll();
    return true;
}

void ConvexPolytope::Reset()
{
    mExceptionOccur = false;
    LstVertecies.clear();
    LstVertexInfo.clear();
    mCurVNum = 0;
    // This also drops the removal history. The error base is kept.
    LstPatches({});
}

// The records and the least error patch refer to patches of the old list, so they have to go with
// it. An operator of -1 means that no removal is in effect.
void ConvexPolytope::LstPatches(Patches value)
{
    mLstPatches = std::move(value);
    mLeastErrorPatch = nullptr;
    mRecords.clear();
    mCurOperator = -1;
}

void ConvexPolytope::AddV(const vec3& position, const VertexInfo& info)
{
    // Both lists share one index and must grow together.
    LstVertecies.push_back(position);
    LstVertexInfo.push_back(info);
}

void ConvexPolytope::AddDifferentV(std::vector<vec3>& points, const vec3& point)
{
    // The distance is squared, so points closer than 0.001 count as the same and the first one is
    // kept.
    if (std::ranges::none_of(points, [&](const vec3& p) { return glm::dot(p - point, p - point) < 0.000001f; }))
        points.push_back(point);
}

int ConvexPolytope::FindInArray(int id, const std::vector<int>& ids)
{
    const auto found = std::ranges::find(ids, id);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

std::vector<vec3> ConvexPolytope::Corners() const
{
    std::vector<vec3> corners;
    // Vertices from mCurVNum on belong to removals that are undone at the moment. A degree of 2 or
    // less means too few patches meet there to form a corner.
    for (int vid = 0; vid < mCurVNum; ++vid)
        if (LstVertexInfo.at(vid).Degree > 2)
            corners.push_back(LstVertecies.at(vid));
    return corners;
}

void ConvexPolytope::AddPatch(const HalfSpace& plane, const std::vector<int>& vids)
{
    // Each patch has its own allocation, so its address holds while the list grows or shrinks.
    // Neighbours and records rely on that.
    mLstPatches.push_back(std::make_unique<Patch>(*this, plane, vids));
}

void ConvexPolytope::AddSolid(const GiftWrap& hull)
{
    const std::vector<vec3>& points = hull.LstVertex();
    // Maps the old point numbers to new ones. If only the second of four points is not extreme,
    // the map is 0, -1, 1, 2.
    std::vector<int> vids(points.size(), -1);
    for (std::size_t i = 0; i < points.size(); ++i)
        if (hull.IsExtreme(static_cast<int>(i)))
        {
            vids[i] = GetVertexNum();
            AddV(points[i]);
        }
    for (const Face& face : hull.GetCHFaces())
        if (!face.InPolygon)
            AddPatch({points[face.v1], points[face.v2], points[face.v3]},
                     {vids[face.v1], vids[face.v2], vids[face.v3]});
    for (const std::vector<int>& polygon : hull.LstPlanes())
    {
        std::vector<int> corners;
        for (int point : polygon)
            corners.push_back(vids[point]);
        AddPatch({points[polygon[0]], points[polygon[1]], points[polygon[2]]}, corners);
    }
}

// Gives a flat outline some thickness, so that it can be reduced like a solid: two copies of the
// outline, one on each side, and a quad for every edge.
bool ConvexPolytope::AddSlab(const GiftWrap& hull)
{
    const std::vector<int>* outline = hull.GetCHVertecies();
    if (!outline || outline->size() < 3)
        return false;
    const auto point = [&](int i) -> const vec3& { return hull.LstVertex()[(*outline)[i]]; };
    const HalfSpace base(point(0), point(1), point(2));
    HalfSpace top = base, bottom = base;
    // Turned around before the move, so that the same distance takes the two planes apart.
    bottom.Inverse();
    top.Translate(sHull2DHalfThickness);
    bottom.Translate(sHull2DHalfThickness);

    const int count = static_cast<int>(outline->size());
    std::vector<int> upper, lower;
    for (int i = 0; i < count; ++i) // upper and lower vertices take turns
    {
        AddV(top.GetPorjectPos(point(i)));
        AddV(bottom.GetPorjectPos(point(i)));
        upper.push_back(2 * i);
        // The lower ring runs backwards because it is seen from the other side. Four points give
        // 0, 2, 4, 6 above and 7, 5, 3, 1 below.
        lower.push_back(2 * (count - 1 - i) + 1);
    }
    AddPatch(top, upper);
    AddPatch(bottom, lower);
    for (int i = 0; i < count; ++i)
    {
        const int next = (i + 1) % count;
        // For the first edge the ring is 0, 1, 3, 2: down, along the lower side, and up again.
        AddPatch({LstVertecies[2 * next], LstVertecies[2 * i], LstVertecies[2 * i + 1]},
                 {2 * i, 2 * i + 1, 2 * next + 1, 2 * next});
    }
    return true;
}

void ConvexPolytope::SearchLeastErrorPatch()
{
    mLeastErrorPatch = nullptr;
    // With six patches or fewer nothing is picked, which ends the reduction.
    if (GetPatchNum() < 7)
        return;
    constexpr float MAX_ERROR = 100000000;
    // An error of -1 takes a patch out of the choice. Among equal errors the patch that comes
    // first in the list wins.
    for (const auto& patch : mLstPatches)
        if (patch->RemovedError() != -1 && patch->RemovedError() < MAX_ERROR &&
            (!mLeastErrorPatch || patch->RemovedError() < mLeastErrorPatch->RemovedError()))
            mLeastErrorPatch = patch.get();
}

void ConvexPolytope::ReduceAll()
{
    do
    {
        SearchLeastErrorPatch();
        // The entry at n is the relative error of going from n patches to n - 1. It is written
        // before the removal, while the count is still n.
        mRemovedErrors[GetPatchNum()] = GetCurLeastError() / mErrorBase;
    } while (mLeastErrorPatch && RemovePatch(*mLeastErrorPatch));
    mMinPatchNum = GetPatchNum();
    // Fewer than four planes cannot enclose a volume. A failure noted earlier is kept.
    mExceptionOccur |= mMinPatchNum <= 3;
}

bool ConvexPolytope::RemovePatch(Patch& patch)
{
    RemoveOperatorRecord record{};
    // The neighbours are copied before the removal changes them. Each goes in once, even if it
    // touches several corners: with two entries, swapping would lose one of the two states and a
    // redo would bring back the wrong one.
    for (const VPNeighbor& corner : patch.LstNeighbors())
        if (std::ranges::none_of(record.Neighbors, [&](const auto& n) { return n.first == corner.NeighborPatch; }))
            record.Neighbors.emplace_back(corner.NeighborPatch, *corner.NeighborPatch);
    if (!patch.Removed())
    {
        record.SwapNeighbors(); // as if nothing had happened
        // Cuts off the vertices that the failed attempt had appended.
        LstVertecies.resize(mCurVNum);
        LstVertexInfo.resize(mCurVNum);
        mExceptionOccur = true;
        return false;
    }
    const auto place = std::ranges::find_if(mLstPatches, [&](const auto& each) { return each.get() == &patch; });
    // The record now owns the patch, so it can be put back later and pointers to it still hold.
    record.Removed = std::move(*place);
    mLstPatches.erase(place);
    // Kept so that undo and redo can move the vertex count without touching the lists.
    record.VNumAdded = GetVertexNum() - mCurVNum;
    mCurVNum = GetVertexNum();
    mRecords.push_back(std::move(record));
    ++mCurOperator;
    return true;
}

// The record holds the state that is not in use, so the same swap serves both undo and redo.
void ConvexPolytope::RemoveOperatorRecord::SwapNeighbors()
{
    for (auto& [patch, state] : Neighbors)
        std::swap(*patch, state);
}

void ConvexPolytope::UndoRemove()
{
    if (UndoAll())
        return;
    RemoveOperatorRecord& record = mRecords[mCurOperator--];
    // The patch that comes back is the one that was cheapest at this level, so no search is
    // needed.
    mLeastErrorPatch = record.Removed.get();
    mLstPatches.push_back(std::move(record.Removed));
    mLeastErrorPatch->IncreVDegree();
    // Only the count goes down; the vertices stay stored for a redo.
    mCurVNum -= record.VNumAdded;
    record.SwapNeighbors();
}

void ConvexPolytope::RedoRemove()
{
    if (RedoAll())
        return;
    RemoveOperatorRecord& record = mRecords[++mCurOperator];
    // Undone patches pile up at the end of the list, the latest last, and redo takes them off in
    // the reverse order. Anything that reorders the list in between would break this.
    record.Removed = std::move(mLstPatches.back()); // where the undo had put it
    mLstPatches.pop_back();
    record.Removed->DecreVDegree();
    mCurVNum += record.VNumAdded;
    record.SwapNeighbors();
    SearchLeastErrorPatch();
}

bool ConvexPolytope::Goto(int patchNum)
{
    if (patchNum < mMinPatchNum || patchNum > mOriginPatchNum)
        return false;
    // Each step changes the count by one, and only one of the two loops does any work. From 6 to 9
    // patches takes three undos.
    while (GetPatchNum() < patchNum && !UndoAll())
        UndoRemove();
    while (GetPatchNum() > patchNum && !RedoAll())
        RedoRemove();
    return true;
}

void ConvexPolytope::Goto(float error)
{
    // A negative error leaves the level as it is.
    if (error >= 0)
        Goto(GetLPNByError(error));
}

// Walks down while the next removal costs less than the given error. With 0.2 stored at 10
// patches, 0.5 at 9 and 1.1 at 8, an error of 0.6 gives 8. It stops at the first step that costs
// too much, even if a later one is cheaper.
int ConvexPolytope::GetLPNByError(float error) const
{
    int patchNum = mOriginPatchNum;
    while (patchNum > mMinPatchNum && error > mRemovedErrors.at(patchNum))
        --patchNum;
    return patchNum;
}

void ConvexPolytope::ExportCHData(ConvexData& hull) const
{
    // The position in this list is the vertex's number in the new hull: vertices 7, 2, 9 become 0,
    // 1, 2. The hull must therefore have no vertices when it comes in.
    std::vector<int> exported;
    for (const auto& patch : mLstPatches)
    {
        std::vector<int> vids;
        for (const VPNeighbor& corner : patch->LstNeighbors())
        {
            if (FindInArray(corner.Vid, exported) == -1)
            {
                exported.push_back(corner.Vid);
                hull.AddVertex(LstVertecies[corner.Vid]);
            }
            vids.push_back(FindInArray(corner.Vid, exported));
        }
        hull.AddFace(*patch, vids);
    }
    // Left to the end, when all faces have their corners and edge planes.
    hull.ComputeFaceExtraHS();
}

namespace
{

/// Turns the second plane around when they face each other.
bool AreParallel(std::vector<HalfSpace>& planes)
{
    if (planes.size() != 2)
        return false;
    // Opposite normals add up to nearly zero. The caller's own plane is turned, and the section
    // code relies on both looking the same way.
    if (const vec3 sum = planes[0].Normal() + planes[1].Normal(); glm::dot(sum, sum) < 1e-10f)
        planes[1].Inverse();
    const vec3 difference = planes[0].Normal() - planes[1].Normal();
    return glm::dot(difference, difference) < 1e-10f;
}

/// Collects points as seen from above, each only once.
class Plan
{
public:
    // The height is dropped before comparing, so points above each other become one.
    void Add(const vec3& point) { ConvexPolytope::AddDifferentV(mPoints, {point.x, 0, point.z}); }
    /// Adds the points where a line meets a plane.
    void AddSection(const HalfSpace& plane, const vec3& start, const vec3& end)
    {
        vec3 crossing;
        const int where = plane.IntersectLineSeg(start, end, crossing);
        // The result tells what lies on the plane: 1 the start, 2 the end, 3 both, 4 a point
        // between them.
        if (where == 1 || where == 3)
            Add(start);
        if (where == 2 || where == 3)
            Add(end);
        if (where == 4)
            Add(crossing);
    }
    const std::vector<vec3>& Points() const { return mPoints; }

private:
    std::vector<vec3> mPoints;
};

} // namespace

bool ConvexPolytope::IntersectPlanesProj2XOZ(std::vector<HalfSpace>& planes, GiftWrap2D& outline,
                                             bool b2ParallelPlanes) const
{
    // For unit normals this refuses planes tilted more than 60 degrees from level, whose sections
    // would look too narrow from above.
    if (std::ranges::any_of(planes, [](const HalfSpace& plane) { return std::abs(plane.Normal().y) < 0.5f; }) ||
        (b2ParallelPlanes && !AreParallel(planes)))
        return false;

    Plan plan;
    for (const auto& patch : mLstPatches)
        for (int i = 0; i < patch->GetVNum(); ++i)
            for (const auto [start, end] = patch->GetEdge(i); const HalfSpace& plane : planes)
                plan.AddSection(plane, start, end);
    // The part between two parallel planes can bulge out beyond both sections, so its corners
    // count too. With planes at heights 1 and 3 facing up, a corner at 2 is outside the first and
    // inside the second.
    if (b2ParallelPlanes)
        for (const vec3& corner : Corners())
            if ((planes[0].Outside(corner) && planes[1].Inside(corner)) ||
                (planes[0].Inside(corner) && planes[1].Outside(corner)))
                plan.Add(corner);
    // Fewer than three different points span no area. The outline is not touched then.
    if (plan.Points().size() < 3)
        return false;
    outline.SetVertexes(plan.Points());
    outline.ComputeConvexHull();
    return true;
}

AABB ConvexPolytope::GetAABB() const
{
    AABB box;
    for (const vec3& corner : Corners())
        box.AddVertex(corner);
    box.CompleteCenterExts();
    return box;
}

// The radius moves each plane outward. Only the distance to the plane is tested, so a point beyond
// the patch's border can match as well. The first match is returned and stays owned by this
// polytope.
const Patch* ConvexPolytope::IsVertexOnPatch(const vec3& point, float inflateRadius) const
{
    const auto found =
        std::ranges::find_if(mLstPatches, [&](const auto& patch)
                             { return std::abs(patch->Dist2Plane(point) - inflateRadius) <= HalfSpace::DistThresh(); });
    return found == mLstPatches.end() ? nullptr : found->get();
}

bool ConvexPolytope::IsVertexOutside(const vec3& point, float inflateRadius) const
{
    return std::ranges::any_of(mLstPatches, [&](const auto& patch)
                               { return patch->Dist2Plane(point) - inflateRadius > HalfSpace::DistThresh(); });
}

// Not the opposite of IsVertexOutside: a point within the threshold of an inflated plane, and
// outside none, is neither. Without patches every point counts as inside.
bool ConvexPolytope::IsVertexInside(const vec3& point, float inflateRadius) const
{
    return std::ranges::all_of(mLstPatches, [&](const auto& patch)
                               { return patch->Dist2Plane(point) - inflateRadius < -HalfSpace::DistThresh(); });
}
