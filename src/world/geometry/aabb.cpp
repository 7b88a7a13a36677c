/*
 * Converts a box between its two descriptions, grows it and tests what lies inside. Growing takes
 * minimum and maximum of the corners, starting from inverted ones that the first point replaces.
 * IsPointIn reads the corners but IsAABBIn the centre and half sizes, so the description a test
 * reads must be up to date.
 */
#include "world/geometry/aabb.h"

#include "engine/core/fields.h"
#include "world/geometry/obb.h"

using engine::vec3;

AABB::AABB(const vec3& mins, const vec3& maxs) : mMins(mins), mMaxs(maxs)
{
    CompleteCenterExts();
}

void AABB::CompleteMinsMaxs()
{
    mMins = mCenter - mExtents;
    mMaxs = mCenter + mExtents;
}

void AABB::CompleteCenterExts()
{
    // Corners 1 and 5 on an axis give centre 3 and half size 2.
    mCenter = (mMins + mMaxs) * 0.5f;
    mExtents = mMaxs - mCenter;
}

void AABB::Clear()
{
    mMins = vec3(EMPTY);
    mMaxs = vec3(-EMPTY);
}

void AABB::Extend(float ext)
{
    // Starts from the corners, so a centre set by itself beforehand is overwritten.
    mMins -= ext;
    mMaxs += ext;
    CompleteCenterExts();
}

void AABB::AddVertex(const vec3& v)
{
    mMins = glm::min(mMins, v);
    mMaxs = glm::max(mMaxs, v);
}

void AABB::Merge(const vec3& mins, const vec3& maxs)
{
    mMins = glm::min(mMins, mins);
    mMaxs = glm::max(mMaxs, maxs);
    CompleteCenterExts();
}

void AABB::Build(std::span<const vec3> points)
{
    Clear();
    for (const vec3& point : points)
        AddVertex(point);
    // Without points the corners stay inverted and the half sizes come out as -999999.
    CompleteCenterExts();
}

void AABB::Build(const OBB& box)
{
    Build(box.Corners());
}

bool AABB::IsPointIn(const vec3& v, float offset) const
{
    return glm::all(glm::greaterThanEqual(v, mMins - offset)) && glm::all(glm::lessThanEqual(v, mMaxs + offset));
}

bool AABB::IsAABBIn(const AABB* other) const
{
    // On one axis, a half size of 1 at distance 2 just fits into a half size of 3, since 2 + 1 =
    // 3.
    return other && glm::all(glm::lessThanEqual(glm::abs(other->mCenter - mCenter) + other->mExtents, mExtents));
}

void AABB::GetVertices(std::vector<vec3>* vertices, std::vector<std::int16_t>* indices, bool wire) const
{
    OBB box;
    box.Build(*this);
    box.GetVertices(vertices, indices, wire);
}

void AABB::ExpandAABB(vec3& mins, vec3& maxs, const AABB& sub)
{
    mins = glm::min(mins, sub.mMins);
    maxs = glm::max(maxs, sub.mMaxs);
}

void AABB::ExpandAABB(vec3& mins, vec3& maxs, const OBB& sub)
{
    AABB box;
    box.Build(sub);
    ExpandAABB(mins, maxs, box);
}

void AABB::Describe(engine::Fields& f)
{
    f("Center", mCenter);
    f("Extents", mExtents);
    if (f.IsReading())
        CompleteMinsMaxs();
}
