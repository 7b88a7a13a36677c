#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <vector>

namespace engine
{
class Fields;
}

enum class REGION_SHAPE
{
    SHAPE_CIRCLE = 0,
    SHAPE_RECT = 1,
    SHAPE_POLYGON = 2
};

/// A piece of ground: a circle, an upright rectangle or a polygon, with or without a least and greatest height. Without
/// them (both 0) it is two-dimensional, but for a circle, which is always a ball.
class GroundShape
{
public:
    /// How to test a polygon when the point lies level with one of its edges and with the corner after it.
    enum class LevelEdges
    {
        COUNT_NOTHING, // that corner is never counted as a crossing
        FOLLOW         // it is counted if the outline really crosses there, seen from before the edge
    };
    explicit GroundShape(LevelEdges levelEdges) : mLevelEdges(levelEdges) {}
    GroundShape(const GroundShape&) = default;
    GroundShape& operator=(const GroundShape&) = default;
    virtual ~GroundShape() = default; // virtual, so that hot fixes can name the classes that derive from it

    REGION_SHAPE RegionShape = REGION_SHAPE::SHAPE_CIRCLE;

    const engine::vec3& Position() const { return mPosition; }
    float Radius() const { return mRadius; }
    float Length() const { return mLength; } // the size of a rectangle along x
    float Width() const { return mWidth; }   // the size of a rectangle along z
    float MinHeight() const { return mMinHeight; }
    float MaxHeight() const { return mMaxHeight; }
    /// The corners of a polygon, as x and z.
    const std::vector<engine::vec2>& LstPoints() const { return mLstPoints; }
    // Each of these also rebuilds the box around the shape.
    void Position(const engine::vec3& value);
    void Radius(float value);
    void Length(float value);
    void Width(float value);
    void MinHeight(float value);
    void MaxHeight(float value);
    void LstPoints(const std::vector<engine::vec2>& value);

    /// Sets the size of a rectangle (x and z) and, around its position, the heights (y). A two-dimensional shape stays
    /// two-dimensional.
    void SetScaleValue(const engine::vec3& scale);

    bool Is2DRegion() const;
    /// The box around the shape; empty for a two-dimensional one.
    engine::Box GetAABB() const;
    void BuildBound();

    /// Whether a point lies inside. The edges of a rectangle count as inside at its least x and z, and as outside at
    /// its greatest. A circle is tested as a ball.
    bool Contains(const engine::vec3& point) const;
    /// Whether a ray from the point towards +x crosses the polygon's edge.
    bool IsCrossLine(float x, float z, int edge) const;

protected:
    void DescribeSize(engine::Fields& f);
    void DescribePoints(engine::Fields& f);

private:
    LevelEdges mLevelEdges;
    bool mIs2D = true;
    engine::vec3 mPosition{0};
    float mRadius = 2, mLength = 0, mWidth = 0;
    float mMinHeight = 0, mMaxHeight = 0;
    std::vector<engine::vec2> mLstPoints;
    engine::vec2 mLeastCorner{0}, mMostCorner{0}; // around the polygon
    engine::Box mAABB;
};
