#pragma once

#include "world/geometry/halfspace.h"

#include <array>
#include <utility>
#include <vector>

class ConvexPolytope;
class Patch;

/// A corner of a patch, and the patch across the edge from there to the next corner.
struct VPNeighbor
{
    int Vid = 0;
    Patch* NeighborPatch = nullptr;
};

/// A face of a polytope: a plane, and the corners counter-clockwise around its normal. It knows how much the polytope
/// would grow without it, and how to take itself out, so that its neighbours meet where it was. A copy stands on its
/// own.
class Patch : public HalfSpace
{
public:
    using Triple = std::array<int, 3>;
    /// For each new point, the positions of the neighbours that meet there.
    using PointSets = std::vector<std::vector<int>>;

    explicit Patch(ConvexPolytope& polytope, const HalfSpace& plane = {}, const std::vector<int>& vids = {});

    /// Without corners and without a polytope.
    void Reset();
    using HalfSpace::Set;
    void Set(const Patch& other) { *this = other; }

    /// How far the new corners would stand out of the plane; -1: it cannot be removed.
    float RemovedError() const { return mRemovedError; }
    const std::vector<VPNeighbor>& LstNeighbors() const { return mLstNeighbors; }

    int GetVNum() const { return static_cast<int>(mLstNeighbors.size()); }
    int GetNext(int position) const { return position + 1 < GetVNum() ? position + 1 : 0; }
    int GetPre(int position) const { return position > 0 ? position - 1 : GetVNum() - 1; }
    bool VInPatch(int vid) const;
    bool InNeighbors(const Patch* patch) const;
    // -1 and zero outside the loop.
    int GetVID(int position) const;
    int GetNextV(int position) const { return GetVID(GetNext(position)); }
    engine::vec3 GetVertex(int position) const;
    /// From that corner to the next.
    std::pair<engine::vec3, engine::vec3> GetEdge(int position) const;

    /// Takes another patch as the neighbour across every edge that they share.
    void Neighbor(Patch& other);
    void UpdateRemovedError();
    /// False when the neighbours do not close the gap; some of them may have changed then.
    bool Removed();
    void IncreVDegree();
    void DecreVDegree();

    /// Where the neighbours at three positions meet; false when they don't.
    bool Solve3NPIntersection(const Triple& positions, engine::vec3& point) const;
    /// The three are among more that were found to meet.
    static bool Processed(const Triple& positions, const PointSets& sets);
    /// The point that was found before from some of more than three neighbours; -1 for none.
    static int HasPIntersectVExist(const std::vector<int>& set, const PointSets& sets);
    static bool InArray(int item, const std::vector<int>& list);
    /// Two points lie on one edge when they share two neighbours.
    static bool IsVAdjacent(const std::vector<int>& a, const std::vector<int>& b);

private:
    const Patch& At(int position) const { return *mLstNeighbors[position].NeighborPatch; }
    std::vector<Triple> Triples() const;
    /// Where neighbours meet once this patch is gone.
    std::vector<engine::vec3> NewPoints(PointSets& sets) const;
    bool Extend(int position, const PointSets& points, int firstVid);

    ConvexPolytope* mConvexPolytope;
    float mRemovedError = 0;
    std::vector<VPNeighbor> mLstNeighbors;
};

/// All ways to take some of the numbers from 0 on, in order. While Over is false GetNextComb gives a new one.
class CombGenerator
{
public:
    CombGenerator(int n, int m) { Set(n, m); }

    /// n of the numbers 0 to m - 1.
    void Set(int n, int m);
    bool Solvable() const { return !mLstData.empty(); }
    bool Over() const { return mOver; }
    std::vector<int> GetNextComb();

private:
    int mM = 0;
    bool mOver = true;
    std::vector<int> mLstData;
};
