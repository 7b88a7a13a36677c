#pragma once

#include "world/geometry/halfspace.h"

#include <array>
#include <utility>
#include <vector>

class ConvexPolytope;
class Patch;

/// A corner of a patch, and the neighbouring patch across the edge that leads from this corner to the next.
struct VPNeighbor
{
    int Vid = 0;
    Patch* NeighborPatch = nullptr;
};

/// A face of a polytope: a plane, and the corners counter-clockwise around its normal. It knows how much the polytope
/// would grow without it, and it can take itself out, so that its neighbours meet where it was. Changing a copy does
/// not change the original.
class Patch : public HalfSpace
{
public:
    using Triple = std::array<int, 3>;
    /// For each new point, the positions of the neighbours that meet there. A position is an index into LstNeighbors.
    using PointSets = std::vector<std::vector<int>>;

    explicit Patch(ConvexPolytope& polytope, const HalfSpace& plane = {}, const std::vector<int>& vids = {});

    /// Takes away the corners and the link to the polytope.
    void Reset();
    using HalfSpace::Set;
    void Set(const Patch& other) { *this = other; }

    /// How far the polytope would stand out beyond this patch without it; -1 when the patch cannot be removed.
    float RemovedError() const { return mRemovedError; }
    const std::vector<VPNeighbor>& LstNeighbors() const { return mLstNeighbors; }

    int GetVNum() const { return static_cast<int>(mLstNeighbors.size()); }
    int GetNext(int position) const { return position + 1 < GetVNum() ? position + 1 : 0; }
    int GetPre(int position) const { return position > 0 ? position - 1 : GetVNum() - 1; }
    bool VInPatch(int vid) const;
    bool InNeighbors(const Patch* patch) const;
    // A position that does not exist gives the id -1 and a vertex at the origin.
    int GetVID(int position) const;
    int GetNextV(int position) const { return GetVID(GetNext(position)); }
    engine::vec3 GetVertex(int position) const;
    /// Both ends of the edge from the corner at this position to the next.
    std::pair<engine::vec3, engine::vec3> GetEdge(int position) const;

    /// Notes another patch as the neighbour across every edge that the two share.
    void Neighbor(Patch& other);
    /// Computes RemovedError anew, after a neighbour has changed.
    void UpdateRemovedError();
    /// Takes the patch out: the neighbours get new corners where they meet. False when they do not close the gap; some
    /// of them may have changed by then.
    bool Removed();
    /// Counts this patch in, or out, at each of its vertices.
    void IncreVDegree();
    void DecreVDegree();

    /// Finds the point where the neighbours at three positions meet. False when there is none.
    bool Solve3NPIntersection(const Triple& positions, engine::vec3& point) const;
    /// Whether these three neighbours belong to a larger set that was found to meet in one point.
    static bool Processed(const Triple& positions, const PointSets& sets);
    /// The earlier point whose neighbours all belong to this larger set, so that the two are the same point; -1 when
    /// there is none, or for a set of three.
    static int HasPIntersectVExist(const std::vector<int>& set, const PointSets& sets);
    static bool InArray(int item, const std::vector<int>& list);
    /// Whether two new points lie on one edge: they do when they share two neighbours.
    static bool IsVAdjacent(const std::vector<int>& a, const std::vector<int>& b);

private:
    const Patch& At(int position) const { return *mLstNeighbors[position].NeighborPatch; }
    std::vector<Triple> Triples() const;
    /// The points where the neighbours will meet once this patch is gone.
    std::vector<engine::vec3> NewPoints(PointSets& sets) const;
    bool Extend(int position, const PointSets& points, int firstVid);

    ConvexPolytope* mConvexPolytope;
    float mRemovedError = 0;
    std::vector<VPNeighbor> mLstNeighbors;
};

/// Gives, one after the other, all ways to choose some numbers out of 0, 1, 2 and so on. While Over is false,
/// GetNextComb gives the next one.
class CombGenerator
{
public:
    CombGenerator(int n, int m) { Set(n, m); }

    /// Starts anew: choose n of the numbers 0 to m - 1.
    void Set(int n, int m);
    bool Solvable() const { return !mLstData.empty(); }
    bool Over() const { return mOver; }
    std::vector<int> GetNextComb();

private:
    int mM = 0;
    bool mOver = true;
    std::vector<int> mLstData;
};
