/*
 * Handles one face of a convex polytope: a plane with a loop of corners, each holding a vertex
 * index and the patch across the edge to the next corner. Neighbor must have linked every edge
 * before UpdateRemovedError can tell how far the body would grow without this face. Removed then
 * takes the face away: NewPoints intersects the planes of the neighbours, the polytope receives
 * the points as vertices, and Extend rewires the loop of each neighbour. Triples of neighbours
 * come from CombGenerator.
 */
#include "world/geometry/patch.h"

#include "world/geometry/convexpolytope.h"

#include <algorithm>
#include <numeric>

using engine::vec3;

namespace
{

int CountCommon(std::span<const int> a, const std::vector<int>& b)
{
    return static_cast<int>(std::ranges::count_if(a, [&](int item) { return Patch::InArray(item, b); }));
}

} // namespace

Patch::Patch(ConvexPolytope& polytope, const HalfSpace& plane, const std::vector<int>& vids)
    : HalfSpace(plane), mConvexPolytope(&polytope)
{
    for (int vid : vids)
        mLstNeighbors.push_back({vid});
}

void Patch::Reset()
{
    HalfSpace::Reset();
    mConvexPolytope = nullptr;
    mRemovedError = 0;
    mLstNeighbors.clear();
}

bool Patch::VInPatch(int vid) const
{
    return std::ranges::any_of(mLstNeighbors, [&](const VPNeighbor& corner) { return corner.Vid == vid; });
}

bool Patch::InNeighbors(const Patch* patch) const
{
    return std::ranges::find(mLstNeighbors, patch, &VPNeighbor::NeighborPatch) != mLstNeighbors.end();
}

int Patch::GetVID(int position) const
{
    return position >= 0 && position < GetVNum() ? mLstNeighbors[position].Vid : -1;
}

vec3 Patch::GetVertex(int position) const
{
    // An invalid position gives -1 here, so the polytope isn't touched for it.
    const int vid = GetVID(position);
    return vid >= 0 && vid < mConvexPolytope->GetVertexNum() ? mConvexPolytope->LstVertecies[vid] : vec3(0);
}

std::pair<vec3, vec3> Patch::GetEdge(int position) const
{
    return {GetVertex(position), GetVertex(GetNext(position))};
}

void Patch::Neighbor(Patch& other)
{
    // An edge is shared when both of its ends are corners of the other patch. Only this side is
    // linked; the other patch needs a call of its own.
    for (int i = 0; i < GetVNum(); ++i)
        if (other.VInPatch(GetVID(i)) && other.VInPatch(GetNextV(i)))
            mLstNeighbors[i].NeighborPatch = &other;
}

void Patch::IncreVDegree()
{
    for (const VPNeighbor& corner : mLstNeighbors)
        ++mConvexPolytope->LstVertexInfo.at(corner.Vid).Degree;
}

void Patch::DecreVDegree()
{
    for (const VPNeighbor& corner : mLstNeighbors)
        --mConvexPolytope->LstVertexInfo.at(corner.Vid).Degree;
}

std::vector<Patch::Triple> Patch::Triples() const
{
    std::vector<Triple> triples;
    // Four corners give 012, 013, 023 and 123.
    for (CombGenerator combinations(3, GetVNum()); !combinations.Over();)
    {
        const std::vector<int> next = combinations.GetNextComb();
        triples.push_back({next[0], next[1], next[2]});
    }
    return triples;
}

bool Patch::Solve3NPIntersection(const Triple& positions, vec3& point) const
{
    // Without a patch across the edge there is no plane to intersect.
    const auto hasNeighbor = [this](int i) { return GetVID(i) != -1 && mLstNeighbors[i].NeighborPatch; };
    return std::ranges::all_of(positions, hasNeighbor) &&
           CommonPoint(At(positions[0]), At(positions[1]), At(positions[2]), point);
}

void Patch::UpdateRemovedError()
{
    // -1 stays as the result whenever the neighbours can't close the gap. On the top of a cube
    // each triple of side planes contains a parallel pair, so no point is found.
    mRemovedError = -1;
    if (std::ranges::any_of(mLstNeighbors, [](const VPNeighbor& corner) { return !corner.NeighborPatch; }))
        return;
    float error = -1;
    std::vector<bool> used(GetVNum());
    for (const Triple& triple : Triples())
    {
        vec3 point;
        // Planes that meet inside this patch don't meet in the space that its removal opens.
        if (!Solve3NPIntersection(triple, point) || Inside(point))
            continue;
        bool isCorner = true;
        // A point outside another neighbour's plane is cut off by it and is no corner of the new
        // body.
        for (int i = 0; i < GetVNum() && isCorner; ++i)
            isCorner = std::ranges::find(triple, i) != triple.end() || !At(i).Outside(point);
        if (!isCorner)
            continue;
        error = std::max(error, OnPlane(point) ? 0 : Dist2Plane(point));
        for (int position : triple)
            used[position] = true;
    }
    // Each neighbour must touch at least one new corner, otherwise the error stays -1.
    if (std::ranges::find(used, false) == used.end())
        mRemovedError = error;
}

bool Patch::InArray(int item, const std::vector<int>& list)
{
    return std::ranges::find(list, item) != list.end();
}

bool Patch::IsVAdjacent(const std::vector<int>& a, const std::vector<int>& b)
{
    return CountCommon(a, b) >= 2;
}

bool Patch::Processed(const Triple& positions, const PointSets& sets)
{
    // A set with more than three members stands for a point that several triples share, so a
    // triple within it would only find that point again. Sets of three are skipped because each
    // triple comes up only once.
    return std::ranges::any_of(sets,
                               [&](const auto& set) { return set.size() != 3 && CountCommon(positions, set) == 3; });
}

int Patch::HasPIntersectVExist(const std::vector<int>& set, const PointSets& sets)
{
    // Looks for an earlier set that lies wholly in the new one. Since OnPlane has a tolerance, {0,
    // 1, 2} may be stored first and {2, 0, 1, 3} found later for the same point.
    const auto found = std::ranges::find_if(sets, [&](const auto& earlier)
                                            { return CountCommon(earlier, set) == std::ssize(earlier); });
    return set.size() == 3 || found == sets.end() ? -1 : static_cast<int>(found - sets.begin());
}

std::vector<vec3> Patch::NewPoints(PointSets& sets) const
{
    std::vector<vec3> points;
    for (const Triple& triple : Triples())
    {
        vec3 point;
        if (Processed(triple, sets) || !Solve3NPIntersection(triple, point) || Inside(point))
            continue;
        std::vector<int> set;
        bool isCorner = true;
        for (int i = 0; i < GetVNum() && isCorner; ++i)
            if (std::ranges::find(triple, i) == triple.end())
            {
                isCorner = !At(i).Outside(point);
                // Further planes through the point join its set, so that one vertex stands for all
                // of them.
                if (At(i).OnPlane(point))
                    set.push_back(i);
            }
        if (!isCorner)
            continue;
        set.insert(set.end(), triple.begin(), triple.end());
        // The larger set replaces the earlier one while the first point stays, which keeps points
        // and sets in step: sets[i] belongs to points[i].
        if (const int earlier = HasPIntersectVExist(set, sets); earlier != -1)
            sets[earlier] = set;
        else
        {
            points.push_back(point);
            sets.push_back(set);
        }
    }
    return points;
}

bool Patch::Removed()
{
    PointSets sets;
    const std::vector<vec3> points = NewPoints(sets);
    bool closed = !points.empty();
    // Read before the new vertices are added, so that point i becomes vertex firstVid + i.
    const int firstVid = closed ? mConvexPolytope->GetVertexNum() : 0;
    for (std::size_t i = 0; i < points.size(); ++i)
        mConvexPolytope->AddV(points[i], {.Degree = static_cast<int>(sets[i].size())});
    for (int i = 0; i < GetVNum() && closed; ++i)
        closed = Extend(i, sets, firstVid);
    if (closed)
        DecreVDegree();
    else
        mRemovedError = -1;
    return closed;
}

/// Gives the neighbour at a position its new edge. Seen from outside, with this patch P, the neighbour N and the
/// neighbours A at the next position and B at the previous one:
///
///     +---------------+        +---------------+
///     | \     N     / |        | \     N     / |
///     |   b-------a   |        |   \       /   |
///     | A |   P   | B |   ->   | A   p---q   B |
///     |   +-------+   |        |   /       \   |
///     | /           \ |        | /           \ |
///     +---------------+        +---------------+
///
/// The corners of N ran from b to a and now run from p to q. A corner where further patches meet stays, too. `points`
/// has the positions of the neighbours at each new point; the first of them is the vertex firstVid. False when the new
/// points on N make no line from A to B.
bool Patch::Extend(int position, const PointSets& points, int firstVid)
{
    const int before = GetPre(position), after = GetNext(position);
    std::vector<int> own; // the new points on N
    for (int i = 0; i < static_cast<int>(points.size()); ++i)
        if (InArray(position, points[i]))
            own.push_back(i);

    // Put them in a row, from A to B.
    const auto first = std::ranges::find_if(own, [&](int i) { return InArray(after, points[i]); });
    if (first == own.end())
        return false;
    // Starts with the point that A shares. Each next one must have two neighbours in common with
    // the last: N itself and the patch across the edge between them.
    std::vector<int> chain{*first};
    while (chain.size() < own.size())
    {
        const std::vector<int>& last = points[chain.back()];
        const auto next =
            std::ranges::find_if(own, [&](int i) { return !InArray(i, chain) && IsVAdjacent(points[i], last); });
        if (next == own.end())
            return false;
        chain.push_back(*next);
    }
    if (!InArray(before, points[chain.back()]))
        return false;

    Patch& neighbour = *mLstNeighbors[position].NeighborPatch;
    std::vector<VPNeighbor>& loop = neighbour.mLstNeighbors;
    const int a = mLstNeighbors[position].Vid, b = mLstNeighbors[after].Vid;
    const auto atB = std::ranges::find_if(loop, [&](const VPNeighbor& corner) { return corner.Vid == b; });
    if (atB == loop.end())
        return false;
    // Both loops turn the same way seen from outside, so the shared edge runs from a to b here and
    // from b to a in N. After the rotation b is first and a must be second.
    std::ranges::rotate(loop, atB);
    if (loop.size() < 2 || loop[1].Vid != a)
        return false;

    std::vector<VPNeighbor> changed;
    // A degree of 3 means that only this patch, N and A meet at b, so the corner vanishes from N.
    // Otherwise it stays, and its edge to the first new point borders A.
    if (mConvexPolytope->LstVertexInfo.at(b).Degree != 3) // other patches still meet at b
        changed.push_back({b, mLstNeighbors[after].NeighborPatch});
    for (std::size_t i = 0; i < chain.size(); ++i)
    {
        // Right for the last point, whose edge borders B. Between two new points it is the other
        // neighbour that both have in common.
        Patch* across = mLstNeighbors[before].NeighborPatch;
        if (i + 1 < chain.size())
        {
            across = nullptr;
            for (int other = 0; other < GetVNum(); ++other)
                if (other != position && InArray(other, points[chain[i]]) && InArray(other, points[chain[i + 1]]))
                    across = mLstNeighbors[other].NeighborPatch;
            if (!across)
                return false;
        }
        changed.push_back({firstVid + chain[i], across});
    }
    // The old entry of b is always dropped, as it was added anew above if needed; that of a goes
    // too when no further patch meets there.
    const bool keepsA = mConvexPolytope->LstVertexInfo.at(a).Degree != 3;
    changed.insert(changed.end(), loop.begin() + (keepsA ? 1 : 2), loop.end());
    loop = std::move(changed);
    // The new loop has other neighbours, so the earlier error no longer applies.
    neighbour.UpdateRemovedError();
    return true;
}

void CombGenerator::Set(int n, int m)
{
    mM = m;
    mLstData.clear();
    // With n below 1 or above m there are no combinations, and the generator is over at once.
    if (n >= 1 && m >= n)
        mLstData.resize(n);
    std::iota(mLstData.begin(), mLstData.end(), 0);
    mOver = mLstData.empty();
}

std::vector<int> CombGenerator::GetNextComb()
{
    const std::vector<int> current = mLstData;
    const int n = static_cast<int>(mLstData.size());
    // Finds the last item that can still grow; place i ends at mM - n + i. For three of five, 0 3
    // 4 has its last two at their limits, so the first grows and the rest follow on: 1 2 3.
    for (int i = n - 1; i >= 0; --i)
        if (mLstData[i] != mM - n + i)
        {
            std::iota(mLstData.begin() + i, mLstData.end(), mLstData[i] + 1);
            return current;
        }
    mOver = true;
    return current;
}
