/*
 * Keeps a circle, rectangle or polygon on the ground and answers whether a point lies in it. The
 * setters store a value and call BuildBound, which derives the two-dimensional flag, the
 * surrounding box and the polygon's least and greatest corners. Contains relies on these: it
 * rejects by the box first, then tests the exact shape, for a polygon by counting the edges that a
 * ray crosses. RegionShape is a plain field, so BuildBound has to run after it changes.
 */
#include "scene/data/groundshape.h"

#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "foundation/zomathutil.h"
#include "script/hook.h"

using engine::vec2;
using engine::vec3;

namespace
{

const bool enteredGroundShape =
    engine::Enumeration::Enter<REGION_SHAPE>({{"SHAPE_CIRCLE", 0}, {"SHAPE_RECT", 1}, {"SHAPE_POLYGON", 2}});

} // namespace

void GroundShape::Position(const vec3& value)
{
    HOOK_VOID(this, value);
    // Heights are absolute y values and a polygon's corners absolute x and z, so neither moves
    // along with the position.
    mPosition = value;
    BuildBound();
}

void GroundShape::Radius(float value)
{
    HOOK_VOID(this, value);
    mRadius = value;
    BuildBound();
}

void GroundShape::Length(float value)
{
    HOOK_VOID(this, value);
    mLength = value;
    BuildBound();
}

void GroundShape::Width(float value)
{
    HOOK_VOID(this, value);
    mWidth = value;
    BuildBound();
}

void GroundShape::MinHeight(float value)
{
    HOOK_VOID(this, value);
    mMinHeight = value;
    BuildBound();
}

void GroundShape::MaxHeight(float value)
{
    HOOK_VOID(this, value);
    mMaxHeight = value;
    BuildBound();
}

void GroundShape::LstPoints(const std::vector<vec2>& value)
{
    HOOK_VOID(this, value);
    mLstPoints = value;
    BuildBound();
}

bool GroundShape::Is2DRegion() const
{
    HOOK(this);
    return mIs2D;
}

engine::Box GroundShape::GetAABB() const
{
    HOOK(this);
    return mAABB;
}

void GroundShape::SetScaleValue(const vec3& scale)
{
    HOOK_VOID(this, scale);
    mLength = scale.x;
    mWidth = scale.z;
    if (Is2DRegion())
        return;
    // Centred on the position: at y = 10 a scale of 4 gives the heights 8 and 12.
    mMinHeight = mPosition.y - scale.y / 2;
    mMaxHeight = mPosition.y + scale.y / 2;
    BuildBound();
}

void GroundShape::BuildBound()
{
    HOOK_VOID(this);
    mLeastCorner = mMostCorner = mLstPoints.empty() ? vec2(0) : mLstPoints.front();
    for (const vec2& corner : mLstPoints)
    {
        mLeastCorner = glm::min(mLeastCorner, corner);
        mMostCorner = glm::max(mMostCorner, corner);
    }
    mAABB = {};
    // Has to be set before Is2DRegion is asked below. The box is already emptied, so a shape whose
    // heights went back to 0 does not keep its old one.
    mIs2D = ZoMathUtil::FloatEqual(mMinHeight, 0) && ZoMathUtil::FloatEqual(mMaxHeight, 0);
    if (Is2DRegion())
        return;
    const auto around = [this](float x, float z)
    {
        return engine::Box::FromCorners({mPosition.x - x, mMinHeight, mPosition.z - z},
                                        {mPosition.x + x, mMaxHeight, mPosition.z + z});
    };
    if (RegionShape == REGION_SHAPE::SHAPE_CIRCLE)
        mAABB = around(mRadius, mRadius);
    else if (RegionShape == REGION_SHAPE::SHAPE_RECT)
        mAABB = around(mLength / 2, mWidth / 2);
    else if (RegionShape == REGION_SHAPE::SHAPE_POLYGON && !mLstPoints.empty())
        mAABB = engine::Box::FromCorners({mLeastCorner.x, std::min(mMinHeight, mMaxHeight), mLeastCorner.y},
                                         {mMostCorner.x, std::max(mMinHeight, mMaxHeight), mMostCorner.y});
}

bool GroundShape::Contains(const vec3& point) const
{
    if (!Is2DRegion() && !mAABB.Contains(point))
        return false;
    switch (RegionShape)
    {
    case REGION_SHAPE::SHAPE_CIRCLE:
        return glm::distance(mPosition, point) <= mRadius;
    case REGION_SHAPE::SHAPE_RECT:
    {
        // With position x = 10 and length 4, x is accepted from 8 up to but not including 12, so
        // two rectangles side by side do not both claim their common edge.
        const float left = mPosition.x - mLength / 2, front = mPosition.z - mWidth / 2;
        return left <= point.x && point.x < left + mLength && front <= point.z && point.z < front + mWidth;
    }
    case REGION_SHAPE::SHAPE_POLYGON:
    {
        if (point.z < mLeastCorner.y || point.z > mMostCorner.y || point.x < mLeastCorner.x || point.x > mMostCorner.x)
            return false;
        bool inside = false;
        for (int edge = 0; edge < static_cast<int>(mLstPoints.size()); ++edge)
            inside ^= IsCrossLine(point.x, point.z, edge);
        return inside;
    }
    }
    return false;
}

bool GroundShape::IsCrossLine(float x, float z, int edge) const
{
    HOOK(this, x, z, edge);
    const int count = static_cast<int>(mLstPoints.size());
    if (count <= 1 || edge < 0 || edge >= count)
        return false;
    const auto corner = [&](int index) { return mLstPoints[static_cast<std::size_t>(index)]; };
    const vec2 a = corner(edge), b = corner(edge + 1 < count ? edge + 1 : 0); // y holds z
    // Level edges never count, nor do edges wholly behind the point, above the ray or below it.
    // Past this line a.y and b.y differ, so the slope at the end never divides by zero.
    if (a.y == b.y || (a.x < x && b.x < x) || (a.y < z && b.y < z) || (a.y > z && b.y > z))
        return false;

    if (a.y == z) // the ray passes through the corner: the edge that ends here may have counted it
    {
        // FOLLOW walks back over a level run to the corner before it; the other mode looks one
        // corner back. After count - 1 steps the walk is at b at the latest.
        int steps = mLevelEdges == LevelEdges::FOLLOW ? count - 1 : 1;
        int before = edge;
        do
            before = before > 0 ? before - 1 : count - 1;
        while (--steps > 0 && corner(before).y == z);
        const float from = corner(before).y;
        // When the outline passes to the other side, the edge that ended at this corner has
        // already counted the crossing. For corners (2,0), (4,2), (2,4), (0,2) and the point
        // (1,2), edge 0 counts at x = 4, and edge 1 stops here because 0 and 4 lie on either side
        // of 2. That leaves one crossing: inside.
        if (from == z || (b.y > z) != (from > z))
            return false;
    }
    return a.x + (z - a.y) * ((b.x - a.x) / (b.y - a.y)) > x;
}

void GroundShape::DescribeSize(engine::Fields& f)
{
    f("Position", mPosition);
    f("Radius", mRadius);
    f("Length", mLength);
    f("Width", mWidth);
    f("MinHeight", mMinHeight);
    f("MaxHeight", mMaxHeight);
}

void GroundShape::DescribePoints(engine::Fields& f)
{
    f("LstPoints", mLstPoints);
    // Reading fills the fields without the setters, so the derived values are rebuilt here. The
    // shape and the sizes must have been read by then.
    if (f.IsReading())
        BuildBound();
}
