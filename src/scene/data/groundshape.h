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

/// A piece of ground: a circle, an upright rectangle or a polygon, perhaps with a height band. Without a band it is
/// two-dimensional.
class GroundShape
{
public:
    /// What to do with a polygon's corner that lies level with the point, after an edge that does so too.
    enum class LevelEdges
    {
        COUNT_NOTHING, // such a corner never counts
        FOLLOW         // look past the edge for where the outline came from
    };
    explicit GroundShape(LevelEdges levelEdges) : mLevelEdges(levelEdges) {}
    GroundShape(const GroundShape&) = default;
    GroundShape& operator=(const GroundShape&) = default;
    virtual ~GroundShape() = default; // so that fixes can be named for its heirs

    REGION_SHAPE RegionShape = REGION_SHAPE::SHAPE_CIRCLE;

    const engine::vec3& Position() const { return mPosition; }
    float Radius() const { return mRadius; }
    float Length() const { return mLength; } // of a rectangle along x
    float Width() const { return mWidth; }   // and along z
    float MinHeight() const { return mMinHeight; }
    float MaxHeight() const { return mMaxHeight; }
    /// A polygon's corners, x and z.
    const std::vector<engine::vec2>& LstPoints() const { return mLstPoints; }
    // Each rebuilds the bounds.
    void Position(const engine::vec3& value);
    void Radius(float value);
    void Length(float value);
    void Width(float value);
    void MinHeight(float value);
    void MaxHeight(float value);
    void LstPoints(const std::vector<engine::vec2>& value);

    /// The rectangle's size and, around the position, the height band. A two-dimensional shape stays so.
    void SetScaleValue(const engine::vec3& scale);

    bool Is2DRegion() const;
    /// Empty for a two-dimensional shape.
    engine::Box GetAABB() const;
    void BuildBound();

    /// Rectangles have their lower edges inside and their upper ones outside; a circle is a ball.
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
    engine::vec2 mLeastCorner{0}, mMostCorner{0}; // around a polygon
    engine::Box mAABB;
};
