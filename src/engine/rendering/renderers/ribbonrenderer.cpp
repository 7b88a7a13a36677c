/*
 * Turns a row of points into a band of triangles, built in Prepare for the camera at hand because
 * its sides depend on the eye. Append fills the vertex, colour, coordinate and index lists. A line
 * gets its points from its setters or from stored fields, while a trail collects them in
 * AfterLate, newest first, with mTimes kept in step with mPoints. mIsInWorld decides which space
 * the points are in, and Placement and ShapeBounds have to agree on it.
 */
#include "engine/rendering/renderers/ribbonrenderer.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/leap.h"
#include "engine/rendering/viewmeshes.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registeredRibbonRenderer = Register<RibbonRenderer>("RibbonRenderer").Base<Renderer>();
const auto registeredLine = Register<LineRenderer>("LineRenderer").Base<RibbonRenderer>();
const auto registeredTrail = Register<TrailRenderer>("TrailRenderer").Base<RibbonRenderer>();

} // namespace

const mat4& RibbonRenderer::Placement() const
{
    return mIsInWorld ? IN_WORLD : GetTransform().LocalToWorld();
}

Box RibbonRenderer::ShapeBounds() const
{
    // Without points the box shrinks to the node's place, given in whichever space Placement
    // expects.
    if (mPoints.empty())
        return {mIsInWorld ? GetTransform().Position() : vec3(0), vec3(0)};
    vec3 low = mPoints.front(), high = low;
    for (const vec3& point : mPoints)
    {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    // The band can turn any way, so half the greater width is added along each axis: widths 1 and
    // 3 add 1.5.
    const vec3 side(std::max(startWidth, endWidth) / 2);
    return Box::FromCorners(low - side, high + side);
}

MeshStretch RibbonRenderer::Prepare(ViewMeshes& meshes)
{
    // A single point gives no direction for a band.
    if (mPoints.size() < 2)
        return {};
    return meshes.AddTriangles([&](MeshLists& lists) { Append(lists, meshes); });
}

/// Adds two vertices for each point, to either side of the band as the camera sees it.
void RibbonRenderer::Append(MeshLists& lists, const ViewMeshes& meshes) const
{
    // The whole length is needed first, because colour, width and texture depend on the share of
    // it that is passed.
    const std::size_t count = mPoints.size();
    float length = 0;
    for (std::size_t i = 1; i < count; ++i)
        length += glm::distance(mPoints[i - 1], mPoints[i]);

    const ViewMeshes::Eye& eye = meshes.GetEye();
    const mat4& placement = Placement();
    // The width is measured in the world and then brought back into the space of the points, so
    // the node's scale doesn't change it. With an even scale of 2 and width 1, the offset of 0.5
    // becomes 0.25 here and is drawn as 0.5 again.
    const glm::mat3 turn(placement), back(mIsInWorld ? IN_WORLD : glm::inverse(placement));
    float passed = 0;
    for (std::size_t i = 0; i < count; ++i)
    {
        const vec3& point = mPoints[i];
        // The first point is its own predecessor, so it adds no length, and its direction runs to
        // the next point. Inner points use the direction from one neighbour to the other.
        const vec3& last = mPoints[i ? i - 1 : 0];
        passed += glm::distance(last, point);
        const float t = length > 0 ? passed / length : 0;
        const vec3 along = turn * (mPoints[std::min(i + 1, count - 1)] - last);
        const vec3 view = eye.isOrthographic ? eye.forward : turn * point + vec3(placement[3]) - eye.position;
        const vec3 across = glm::cross(view, along);
        const float size = glm::length(across), width = glm::mix(startWidth, endWidth, t);
        // If the band runs straight along the view or its neighbouring points coincide, there is
        // no sideways direction. Both vertices then fall on the point, which avoids dividing by
        // almost zero.
        const vec3 offset = size > 1e-5f ? back * across * (width / 2 / size) : vec3(0);
        const Color color = Mix(startColor, endColor, t);
        const auto corner = static_cast<std::uint32_t>(lists.vertices.size());
        for (const float side : {0.0f, 1.0f})
        {
            lists.vertices.push_back(point + offset * (2 * side - 1));
            lists.colors.push_back(color);
            lists.coordinates[0].emplace_back(t, side);
        }
        // Each point after the first joins its two vertices to the previous two. With corner 2 the
        // triangles are 0, 1, 3 and 0, 3, 2.
        if (i > 0)
            for (const std::uint32_t index : {corner - 2, corner - 1, corner + 1, corner - 2, corner + 1, corner})
                lists.indices.push_back(index);
    }
}

void RibbonRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("startWidth", startWidth);
    f("endWidth", endWidth);
    f("startColor", startColor);
    f("endColor", endColor);
}

void LineRenderer::PointCount(int count)
{
    // A negative count gives an empty line, and added points start at zero.
    mPoints.resize(static_cast<std::size_t>(std::max(count, 0)), vec3(0));
}

void LineRenderer::Points(const std::vector<vec3>& points)
{
    mPoints = points;
}

vec3 LineRenderer::Point(int index) const
{
    return index >= 0 && index < PointCount() ? mPoints[index] : vec3(0);
}

void LineRenderer::Point(int index, const vec3& point)
{
    if (index < 0 || index >= PointCount())
        return;
    mPoints[index] = point;
}

void LineRenderer::IsInWorld(bool on)
{
    mIsInWorld = on;
}

void LineRenderer::Describe(Fields& f)
{
    RibbonRenderer::Describe(f);
    f("points", mPoints);
    f("inWorld", mIsInWorld);
}

void TrailRenderer::Clear()
{
    mPoints.clear();
    mTimes.clear();
}

void TrailRenderer::AfterLate()
{
    const double now = Time::Game();
    // The oldest points are at the back. With a time of 5, a point left at 10 goes at 15.
    while (!mTimes.empty() && mTimes.back() + time <= now)
    {
        mTimes.pop_back();
        mPoints.pop_back();
    }
    if (isEmitting)
    {
        const vec3 here = GetTransform().Position();
        // After a leap the trail starts afresh, or the band would stretch across the gap.
        if (!mPoints.empty() && IsLeap(here - mPoints.front(), Time::Frame()))
            Clear();
        // The front point is the moving head, and the one behind it is the last fixed point. With
        // a least distance of 0.1, a fixed point at 0 and the head at 0.08, a move to 0.12 leaves
        // 0.08 behind as fixed and inserts a new head.
        if (mPoints.size() < 2 || glm::distance(mPoints[1], here) >= leastDistance)
        {
            mPoints.insert(mPoints.begin(), here);
            mTimes.insert(mTimes.begin(), now);
        }
        // The fresh time keeps the head from expiring while the trail is emitting.
        mPoints.front() = here;
        mTimes.front() = now;
    }
}

void TrailRenderer::Describe(Fields& f)
{
    RibbonRenderer::Describe(f);
    f("time", time);
    f("leastDistance", leastDistance);
    f("emitting", isEmitting);
}

} // namespace engine
