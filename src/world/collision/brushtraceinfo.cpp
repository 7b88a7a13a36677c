#include "world/collision/brushtraceinfo.h"

using engine::vec3;

void BrushTraceInfo::Init(const vec3& start, const vec3& delta, const vec3& extents, std::uint32_t flags, bool ray)
{
    static_cast<BrushHit&>(*this) = {};
    HitObject = nullptr;
    HitFlags = 0;
    Start = start;
    Delta = delta;
    ChkFlags = flags;
    IsPoint = ray;
    Extents = ray ? vec3(0) : extents;
    if (ray)
        Epsilon = 0.00001f;
    const vec3 end = start + delta, reach = ray ? vec3(0) : glm::abs(extents) + Epsilon;
    Bound = AABB(glm::min(start, end) - reach, glm::max(start, end) + reach);
}

void BrushTraceInfo::GetPorjectPos(const vec3& pos, float& x, float& y, float& z) const
{
    const vec3 foot = ClipPlane ? ClipPlane->GetPorjectPos(pos) : vec3(0);
    x = foot.x, y = foot.y, z = foot.z;
}

void BrushTraceInfo::ClipPlaneNormal(float& x, float& y, float& z) const
{
    const vec3 normal = ClipPlane ? ClipPlane->Normal() : vec3(0);
    x = normal.x, y = normal.y, z = normal.z;
}

bool BrushTraceInfo::RayAABBCollision(const BrushTraceInfo& pInfo, const AABB& aabb)
{
    const vec3 end = pInfo.Start + pInfo.Delta;
    return glm::all(glm::lessThanEqual(glm::min(pInfo.Start, end), aabb.Maxs() + pInfo.Epsilon)) &&
           glm::all(glm::greaterThanEqual(glm::max(pInfo.Start, end), aabb.Mins() - pInfo.Epsilon));
}
