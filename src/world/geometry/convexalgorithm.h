#pragma once

#include "engine/core/math.h"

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

/// What every way to build a convex hull starts from and ends with.
class ConvexAlgorithm
{
public:
    using Points = std::vector<engine::vec3>;
    using Polygon = std::vector<int>;

    virtual ~ConvexAlgorithm() = default;

    void SetVertexes(const Points& points);
    /// Centred, their mean is taken off all of them, the caller's too.
    void SetVertexes(Points& points, bool centre);
    virtual void ComputeConvexHull() { mLstFaces.clear(); }
    /// Forgets the hull and keeps the points.
    virtual void Reset();

    const engine::vec3& Centroid() const { return mCentroid; }
    const Points& LstVertex() const { return mLstVertex; }
    const std::vector<Face>& LstFaces() const { return mLstFaces; }
    /// The faces with more than three corners, and a flat hull's outline, each counter-clockwise around its normal.
    const std::vector<Polygon>& LstPlanes() const { return mLstPlanes; }
    /// For each point, whether it is a corner of the hull.
    const std::vector<bool>& LstExtremeVertex() const { return mLstExtremeVertex; }
    bool IsExtreme(int vertex) const { return mLstExtremeVertex.at(vertex); }

protected:
    engine::vec3 mCentroid{0};
    Points mLstVertex;
    std::vector<bool> mLstVInvalid; // they take no further part
    std::vector<bool> mLstExtremeVertex;
    std::vector<Face> mLstFaces;
    std::vector<Polygon> mLstPlanes;
};
