#include "engine/rendering/renderers/ribbonrenderer.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/rendering/camera.h"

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
    if (mPoints.empty())
        return {mIsInWorld ? GetTransform().Position() : vec3(0), vec3(0)};
    vec3 low = mPoints.front(), high = low;
    for (const vec3& point : mPoints)
    {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    const vec3 side(std::max(startWidth, endWidth) / 2);
    return Box::FromCorners(low - side, high + side);
}

void RibbonRenderer::Prepare(const Camera& camera)
{
    const std::size_t count = mPoints.size();
    if (count < 2)
        return;
    float length = 0;
    for (std::size_t i = 1; i < count; ++i)
        length += glm::distance(mPoints[i - 1], mPoints[i]);

    const mat4& placement = Placement();
    const mat4 back = mIsInWorld ? IN_WORLD : glm::inverse(placement);
    const vec3 eye = camera.GetTransform().Position(), ahead = camera.GetTransform().Forward();
    mMesh->Rewrite(
        [&](MeshLists& lists)
        {
            float passed = 0;
            for (std::size_t i = 0; i < count; ++i)
            {
                const vec3& point = mPoints[i];
                const vec3& last = mPoints[i ? i - 1 : 0];
                passed += glm::distance(last, point);
                const float t = length > 0 ? passed / length : 0;
                const vec3 along = TransformDirection(placement, mPoints[std::min(i + 1, count - 1)] - last);
                const vec3 view = camera.isOrthographic ? ahead : TransformPoint(placement, point) - eye;
                const vec3 side = Normalised(glm::cross(view, along)) * (glm::mix(startWidth, endWidth, t) / 2);
                const vec3 offset = TransformDirection(back, side);
                lists.vertices.insert(lists.vertices.end(), {point - offset, point + offset});
                lists.colors.insert(lists.colors.end(), 2, Mix(startColor, endColor, t));
                lists.coordinates[0].insert(lists.coordinates[0].end(), {{t, 0}, {t, 1}});
                const auto corner = static_cast<std::uint32_t>(2 * i);
                if (i > 0)
                    lists.indices.insert(lists.indices.end(),
                                         {corner - 2, corner - 1, corner + 1, corner - 2, corner + 1, corner});
            }
        },
        ShapeBounds());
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
    mPoints.resize(static_cast<std::size_t>(std::max(count, 0)), vec3(0));
}

void LineRenderer::Points(std::vector<vec3> points)
{
    mPoints = std::move(points);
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
    while (!mTimes.empty() && mTimes.back() + time <= now)
    {
        mTimes.pop_back();
        mPoints.pop_back();
    }
    if (isEmitting)
    {
        const vec3 here = GetTransform().Position();
        if (mPoints.size() < 2 || glm::distance(mPoints[1], here) >= leastDistance)
        {
            mPoints.insert(mPoints.begin(), here);
            mTimes.insert(mTimes.begin(), now);
        }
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
