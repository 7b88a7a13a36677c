#include "world/geometry/patch.h"

#include "world/geometry/convexpolytope.h"

#include <algorithm>
#include <numeric>

using engine::vec3;

namespace
{

bool Has(const std::vector<int>& list, int item)
{
    return std::ranges::find(list, item) != list.end();
}

int CountCommon(const std::vector<int>& a, const std::vector<int>& b)
{
    return static_cast<int>(std::ranges::count_if(a, [&](int item) { return Has(b, item); }));
}

} // namespace

Patch::Patch(ConvexPolytope& polytope, const HalfSpace& plane, const std::vector<int>& vids)
    : HalfSpace(plane), mConvexPolytope(&polytope)
{
    for (int vid : vids)
        mLstNeighbors.push_back({vid});
}

bool Patch::VInPatch(int vid) const
{
    return std::ranges::any_of(mLstNeighbors, [&](const VPNeighbor& corner) { return corner.Vid == vid; });
}

void Patch::Neighbor(Patch& other)
{
    for (int i = 0; i < GetVNum(); ++i)
        if (other.VInPatch(mLstNeighbors[i].Vid) && other.VInPatch(mLstNeighbors[GetNext(i)].Vid))
            mLstNeighbors[i].NeighborPatch = &other;
}

void Patch::IncreVDegree()
{
    for (const VPNeighbor& corner : mLstNeighbors)
        ++mConvexPolytope->Vertex(corner.Vid).Degree;
}

void Patch::DecreVDegree()
{
    for (const VPNeighbor& corner : mLstNeighbors)
        --mConvexPolytope->Vertex(corner.Vid).Degree;
}

std::vector<Patch::Triple> Patch::Triples() const
{
    std::vector<Triple> triples;
    for (CombGenerator combinations(3, GetVNum()); !combinations.Over();)
    {
        const std::vector<int> next = combinations.GetNextComb();
        triples.push_back({next[0], next[1], next[2]});
    }
    return triples;
}

bool Patch::Solve3NPIntersection(const Triple& positions, vec3& point) const
{
    return CommonPoint(At(positions[0]), At(positions[1]), At(positions[2]), point);
}

void Patch::UpdateRemovedError()
{
    mRemovedError = -1;
    if (std::ranges::any_of(mLstNeighbors, [](const VPNeighbor& corner) { return !corner.NeighborPatch; }))
        return;
    float error = -1;
    std::vector<bool> used(GetVNum());
    for (const Triple& triple : Triples())
    {
        vec3 point;
        if (!Solve3NPIntersection(triple, point) || Inside(point))
            continue;
        bool isCorner = true;
        for (int i = 0; i < GetVNum() && isCorner; ++i)
            isCorner = std::ranges::find(triple, i) != triple.end() || !At(i).Outside(point);
        if (!isCorner)
            continue;
        error = std::max(error, OnPlane(point) ? 0 : Dist2Plane(point));
        for (int position : triple)
            used[position] = true;
    }
    if (std::ranges::find(used, false) == used.end())
        mRemovedError = error;
}

std::vector<Patch::NewPoint> Patch::NewPoints() const
{
    std::vector<NewPoint> points;
    for (const Triple& triple : Triples())
    {
        const std::vector<int> three(triple.begin(), triple.end());
        vec3 position;
        if (std::ranges::any_of(points, [&](const NewPoint& p)
                                { return p.patches.size() != 3 && CountCommon(three, p.patches) == 3; }) ||
            !Solve3NPIntersection(triple, position) || Inside(position))
            continue;
        std::vector<int> patches;
        bool isCorner = true;
        for (int i = 0; i < GetVNum() && isCorner; ++i)
            if (!Has(three, i))
            {
                isCorner = !At(i).Outside(position);
                if (At(i).OnPlane(position))
                    patches.push_back(i);
            }
        if (!isCorner)
            continue;
        patches.insert(patches.end(), three.begin(), three.end());
        // With more than three patches it may have been found before from fewer.
        const auto found = std::ranges::find_if(
            points, [&](const NewPoint& p)
            { return patches.size() > 3 && CountCommon(p.patches, patches) == static_cast<int>(p.patches.size()); });
        if (found == points.end())
            points.push_back({position, patches});
        else
            found->patches = patches;
    }
    return points;
}

bool Patch::Removed()
{
    const std::vector<NewPoint> points = GetVNum() > 2 ? NewPoints() : std::vector<NewPoint>();
    bool closed = !points.empty();
    const int firstVid = mConvexPolytope->GetVertexNum();
    for (const NewPoint& point : points)
        mConvexPolytope->AddV(point.position, static_cast<int>(point.patches.size()));
    for (int i = 0; i < GetVNum() && closed; ++i)
        closed = Extend(i, points, firstVid);
    if (closed)
        DecreVDegree();
    else
        mRemovedError = -1;
    return closed;
}

/// Puts the new points into the loop of the neighbour at a position, in place of the edge that it shares with this
/// patch.
bool Patch::Extend(int position, const std::vector<NewPoint>& points, int firstVid)
{
    const int before = GetPre(position), after = GetNext(position);
    std::vector<int> own; // the points on the neighbour
    for (int i = 0; i < static_cast<int>(points.size()); ++i)
        if (Has(points[i].patches, position))
            own.push_back(i);

    // In a row: from the next neighbour's side to the previous one's.
    const auto first = std::ranges::find_if(own, [&](int i) { return Has(points[i].patches, after); });
    if (first == own.end())
        return false;
    std::vector<int> chain{*first};
    while (chain.size() < own.size())
    {
        const std::vector<int>& last = points[chain.back()].patches;
        const auto next = std::ranges::find_if(own, [&](int i)
                                               { return !Has(chain, i) && CountCommon(points[i].patches, last) >= 2; });
        if (next == own.end())
            return false;
        chain.push_back(*next);
    }
    if (!Has(points[chain.back()].patches, before))
        return false;

    Patch& neighbour = *mLstNeighbors[position].NeighborPatch;
    std::vector<VPNeighbor>& loop = neighbour.mLstNeighbors;
    const int a = mLstNeighbors[position].Vid, b = mLstNeighbors[after].Vid; // it runs from b to a
    const auto atB = std::ranges::find_if(loop, [&](const VPNeighbor& corner) { return corner.Vid == b; });
    if (atB == loop.end())
        return false;
    std::ranges::rotate(loop, atB);
    if (loop.size() < 2 || loop[1].Vid != a)
        return false;

    std::vector<VPNeighbor> changed;
    if (mConvexPolytope->Vertex(b).Degree != 3) // other patches still meet there
        changed.push_back({b, mLstNeighbors[after].NeighborPatch});
    for (std::size_t i = 0; i < chain.size(); ++i)
    {
        Patch* across = mLstNeighbors[before].NeighborPatch;
        if (i + 1 < chain.size())
        {
            across = nullptr;
            for (int other = 0; other < GetVNum(); ++other)
                if (other != position && Has(points[chain[i]].patches, other) &&
                    Has(points[chain[i + 1]].patches, other))
                    across = mLstNeighbors[other].NeighborPatch;
            if (!across)
                return false;
        }
        changed.push_back({firstVid + chain[i], across});
    }
    const bool keepsA = mConvexPolytope->Vertex(a).Degree != 3;
    changed.insert(changed.end(), loop.begin() + (keepsA ? 1 : 2), loop.end());
    loop = std::move(changed);
    neighbour.UpdateRemovedError();
    return true;
}

void CombGenerator::Set(int n, int m)
{
    mM = m;
    mLstData.clear();
    if (n >= 1 && m >= n)
        mLstData.resize(n);
    std::iota(mLstData.begin(), mLstData.end(), 0);
    mOver = mLstData.empty();
}

std::vector<int> CombGenerator::GetNextComb()
{
    const std::vector<int> current = mLstData;
    const int n = static_cast<int>(mLstData.size());
    for (int i = n - 1; i >= 0; --i)
        if (mLstData[i] != mM - n + i)
        {
            std::iota(mLstData.begin() + i, mLstData.end(), mLstData[i] + 1);
            return current;
        }
    mOver = true;
    return current;
}
