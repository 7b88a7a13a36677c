#pragma once

#include "engine/core/math.h"
#include "world/geometry/halfspace.h"

#include <cstdint>
#include <vector>

/// A triangle of point indices, counter-clockwise around its outward normal.
struct Face
{
    int v1 = 0, v2 = 0, v3 = 0;
    bool InPolygon = false; // a piece of a polygon with more corners

    bool Has(int v) const { return v == v1 || v == v2 || v == v3; }
    /// Whatever the order.
    bool operator==(const Face& other) const { return other.Has(v1) && other.Has(v2) && other.Has(v3); }
};

struct Edge
{
    int start = 0, end = 0;

    bool InFace(const Face& face) const { return face.Has(start) && face.Has(end); }
    /// In either direction.
    bool operator==(const Edge& other) const
    {
        return (start == other.start && end == other.end) || (start == other.end && end == other.start);
    }
};

enum class HULL_TYPE
{
    HULL_2D = 0, // all points lie in one plane
    HULL_3D = 1
};

/// Builds the convex hull of points by wrapping planes around them, edge by edge. It tries again with finer tolerances
/// until the result is sound.
class GiftWrap
{
public:
    using Points = std::vector<engine::vec3>;
    using Polygon = std::vector<int>;

    GiftWrap() = default;
    explicit GiftWrap(const Points& points) { SetVertexes(points); }
    virtual ~GiftWrap() = default;

    /// Centred, their mean is taken off all of them.
    void SetVertexes(const Points& points, bool centre = false);
    virtual void ComputeConvexHull();
    /// The result is not to be used.
    bool ExceptionOccur() const { return mExceptionOccur || !ValidConvexHull(); }

    ::HULL_TYPE HullType() const { return mHullType; }
    const engine::vec3& Centroid() const { return mCentroid; }
    const Points& LstVertex() const { return mLstVertex; }
    const std::vector<Face>& GetCHFaces() const { return mLstFaces; }
    /// The faces with more than three corners, and a flat hull's outline, each counter-clockwise around its normal.
    const std::vector<Polygon>& LstPlanes() const { return mLstPlanes; }
    bool IsExtreme(int vertex) const { return mLstExtremeVertex.at(vertex); }
    /// The outline of a flat hull; null for another.
    const Polygon* GetCHVertecies() const { return mLstPlanes.size() == 1 ? &mLstPlanes.front() : nullptr; }

    /// Half the thickness of a plane, at the first try.
    float HSDistThresh() const { return mHSDistThresh; }
    void HSDistThresh(float value) { mHSDistThresh = value; }

    // Step by step, to look at.
    void Start();
    void GoOneStep();
    bool IsOver() const { return mEdgeStack.empty(); }

protected:
    static constexpr float CH_FLT_EPSILON = 0.0000002f;
    static constexpr float CH_VALID_TOLERANCE = 0.03f;
    static constexpr float CH_IDENTICAL_POS_ERROR = 0.01f;

    void Reset();
    Edge SearchFirstEdge(const engine::vec3& direction);
    void DealEdge(const Edge& edge);
    bool ValidConvexHull() const;

    float mIdenticalPosErr = CH_IDENTICAL_POS_ERROR; // coordinates so near are equal
    float mThickness = 0.00001f;                     // half of what planes have now
    std::vector<Edge> mEdgeStack;                    // those with a face on one side only
    bool mExceptionOccur = false;

private:
    void Wrap();
    bool HoldsAllPoints() const;
    void Wrap(const engine::vec3& reference, float thickness);
    void DealCoPlanarV(const Edge& edge, Polygon candidates);
    bool CheckPush(const Edge& edge);
    void SelectivePushStack(const Edge& edge);
    bool IsEdgeInCH(const Edge& edge) const;
    bool IsFaceInCH(const Face& face) const;

    /// -1 inside, 0 on the plane, 1 outside.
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
    engine::vec3 mCentroid{0};
    Points mLstVertex;
    std::vector<bool> mLstVInvalid; // they take no further part
    std::vector<bool> mLstExtremeVertex;
    std::vector<Face> mLstFaces;
    std::vector<Polygon> mLstPlanes;
};

/// The outline of points seen from above.
class GiftWrap2D : public GiftWrap
{
public:
    void SetVertexes(const Points& points);
    void ComputeConvexHull() override;
};
