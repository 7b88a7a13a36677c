#pragma once

#include "world/geometry/convexalgorithm.h"
#include "world/geometry/halfspace.h"

#include <span>
#include <string>

class Obstruct2D;

struct Edge
{
    int start = 0, end = 0;

    bool InFace(const Face& face) const { return face.Has(start) && face.Has(end); }
    /// The direction does not matter.
    bool operator==(const Edge& other) const
    {
        return (start == other.start && end == other.end) || (start == other.end && end == other.start);
    }
};

/// The edges that still have a face on one side only. The last one pushed is popped first.
class EdgeStack
{
public:
    void Push(const Edge& edge) { mEdgeStack.push_back(edge); }
    /// Takes the last edge off. Throws when there is none.
    Edge Pop();
    /// Pushes an edge, unless it waits here already: then it has its second face now, is taken out, and the answer is
    /// false.
    bool CheckPush(const Edge& edge);
    void Clear() { mEdgeStack.clear(); }
    bool IsEmpty() const { return mEdgeStack.empty(); }
    int Count() const { return static_cast<int>(mEdgeStack.size()); }

private:
    std::vector<Edge> mEdgeStack;
};

enum class HULL_TYPE
{
    HULL_2D = 0, // all points lie in one plane
    HULL_3D = 1
};

/// Builds the convex hull of points by wrapping planes around them, edge by edge. It tries again with finer tolerances
/// until the result is sound.
class GiftWrap : public ConvexAlgorithm
{
public:
    GiftWrap() = default;
    explicit GiftWrap(const Points& points) { SetVertexes(points); }

    void ComputeConvexHull() override;
    void Reset() override;
    /// True when no sound hull was found: the result must not be used then.
    bool ExceptionOccur() const { return mExceptionOccur || !ValidConvexHull(); }
    /// Whether the polygons of the hull are flat and all points lie inside.
    bool ValidConvexHull() const;

    ::HULL_TYPE HullType() const { return mHullType; }
    void HullType(::HULL_TYPE value) { mHullType = value; }
    const std::vector<Face>& GetCHFaces() const { return mLstFaces; }
    /// The outline of a flat hull; null for a solid one.
    const Polygon* GetCHVertecies() const { return mLstPlanes.size() == 1 ? &mLstPlanes.front() : nullptr; }

    /// How far a point may lie off a plane and still count as on it, at the first try.
    float HSDistThresh() const { return mHSDistThresh; }
    void HSDistThresh(float value) { mHSDistThresh = value; }

    // Build the hull step by step, so that tools can show it.
    void Start();
    void GoOneStep();
    bool IsOver() const { return mEdgeStack.IsEmpty(); }

    /// Whether one face or polygon has both ends of the edge.
    bool IsEdgeInCH(const Edge& edge) const;
    /// Whether one polygon has all corners of the face.
    bool IsFaceInCH(const Face& face) const;
    static bool IsVInVSets(int vertex, const Polygon& vertices);
    /// Where a vertex lies on the line of an edge: -1 it is the start, -2 the end, 1 before the start, 2 beyond the
    /// end, 3 between them; 0 it is not on the line.
    int EVRelation(const Edge& edge, int vertex) const;
    bool IsTriVsCoLinear(int i, int j, int k) const;
    /// Writes nothing: there is no such file.
    bool SaveVerticesToFile(const std::string&) const { return true; }

protected:
    static constexpr float CH_FLT_EPSILON = 0.0000002f;
    static constexpr float CH_VALID_TOLERANCE = 0.03f;
    static constexpr float CH_IDENTICAL_POS_ERROR = 0.01f;

    Edge SearchFirstEdge(const engine::vec3& direction);
    void DealEdge(const Edge& edge);

    float mIdenticalPosErr = CH_IDENTICAL_POS_ERROR; // coordinates that differ by less count as equal
    float mThickness = 0.00001f;                     // HSDistThresh, as the current try has it
    EdgeStack mEdgeStack;
    bool mExceptionOccur = false;

private:
    void Wrap();
    bool HoldsAllPoints() const;
    void Wrap(const engine::vec3& reference, float thickness);
    void DealCoPlanarV(const Edge& edge, Polygon candidates);
    void SelectivePushStack(const Edge& edge);
    void StartFrom(const Edge& first);

    /// On which side of a plane a vertex lies: -1 inside, 0 on the plane, 1 outside.
    int Side(const HalfSpace& plane, int vertex) const;
    template <class PlaneThrough>
    Polygon Outermost(const Polygon& candidates, PlaneThrough planeThrough) const;
    Polygon OutermostAround(int vertex, const engine::vec3& direction, const Polygon& candidates) const;
    Polygon LowestBand(const Polygon& vertices, int axis) const;
    int Farthest(int from, const Polygon& vertices) const;
    int EndOfLine(int from, const Polygon& line);
    bool ValidateCHPlane(const Edge& edge, const engine::vec3& direction) const;

    ::HULL_TYPE mHullType = ::HULL_TYPE::HULL_3D;
    float mHSDistThresh = 0.01f;
};

/// The outline of points seen from above.
class GiftWrap2D : public GiftWrap
{
public:
    void SetVertexes(const Points& points);
    /// Takes the x and z of each point from two lists. When one list is longer, its rest is ignored.
    void SetVertexes(std::span<const float> xs, std::span<const float> zs);
    void ComputeConvexHull() override;
    /// Always throws: no form is defined for such an obstacle.
    void Export2DObstruct(Obstruct2D& obstruct) const;
};
