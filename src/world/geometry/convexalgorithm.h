#pragma once

#include "engine/core/math.h"

#include <vector>

/// A triangle of point indices, counter-clockwise around its outward normal.
struct Face
{
    int v1 = 0, v2 = 0, v3 = 0;
    bool InPolygon = false; // part of a flat face with more than three corners

    bool Has(int v) const { return v == v1 || v == v2 || v == v3; }
    /// The order of the corners does not matter.
    bool operator==(const Face& other) const { return other.Has(v1) && other.Has(v2) && other.Has(v3); }
};

/// The base of everything that builds a convex hull: points go in, faces come out.
class ConvexAlgorithm
{
public:
    using Points = std::vector<engine::vec3>;
    using Polygon = std::vector<int>;

    virtual ~ConvexAlgorithm() = default;

    void SetVertexes(const Points& points);
    /// With `centre`, the mean of all points is moved to the origin, in the caller's list too. Centroid keeps that
    /// mean.
    void SetVertexes(Points& points, bool centre);
    /// Builds the hull of the points.
    virtual void ComputeConvexHull() { mLstFaces.clear(); }
    /// Forgets the hull and keeps the points.
    virtual void Reset();

    const engine::vec3& Centroid() const { return mCentroid; }
    const Points& LstVertex() const { return mLstVertex; }
    const std::vector<Face>& LstFaces() const { return mLstFaces; }
    /// The faces with more than three corners, or the outline of a flat hull; each runs counter-clockwise around its
    /// normal.
    const std::vector<Polygon>& LstPlanes() const { return mLstPlanes; }
    /// For each point, whether it is a corner of the hull.
    const std::vector<bool>& LstExtremeVertex() const { return mLstExtremeVertex; }
    bool IsExtreme(int vertex) const { return mLstExtremeVertex.at(vertex); }

protected:
    engine::vec3 mCentroid{0};
    Points mLstVertex;
    std::vector<bool> mLstVInvalid; // points that take no further part
    std::vector<bool> mLstExtremeVertex;
    std::vector<Face> mLstFaces;
    std::vector<Polygon> mLstPlanes;
};
