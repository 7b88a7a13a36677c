/*
 * Sets up the sweep of a point or box against brushes and reads back its result. Init must run
 * before each sweep, as it clears the last hit; the plane getters give zeros when there is no
 * plane.
 */
#include "world/collision/brushtraceinfo.h"

#include "script/hook.h"

using engine::vec3;

void BrushTraceInfo::Init(const vec3& start, const vec3& delta, const vec3& extents, std::uint32_t flags, bool ray)
{
    HOOK_VOID(this, start, delta, extents, flags, ray);
    // Assigning through the base type resets only the hit part and leaves the fields of this class
    // to the lines below.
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
    // Delta may be negative, hence min and max. A sweep from x 0 to 10 with extent 1 gives a Bound
    // from -1 to 11, widened by Epsilon.
    const vec3 end = start + delta, reach = ray ? vec3(0) : glm::abs(extents) + Epsilon;
    Bound = AABB(glm::min(start, end) - reach, glm::max(start, end) + reach);
}

bool BrushTraceInfo::HasClipPlane() const
{
    HOOK(this);
    return ClipPlane.has_value();
}

void BrushTraceInfo::GetPorjectPos(const vec3& pos, float& x, float& y, float& z) const
{
    HOOK_VOID(this, pos, x, y, z);
    const vec3 foot = ClipPlane ? ClipPlane->GetPorjectPos(pos) : vec3(0);
    x = foot.x, y = foot.y, z = foot.z;
}

void BrushTraceInfo::ClipPlaneNormal(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    const vec3 normal = ClipPlane ? ClipPlane->Normal() : vec3(0);
    x = normal.x, y = normal.y, z = normal.z;
}

bool BrushTraceInfo::RayAABBCollision(const BrushTraceInfo& pInfo, const AABB& aabb)
{
    HOOK(pInfo, aabb);
    const vec3 end = pInfo.Start + pInfo.Delta;
    // Compares the box around the whole path, so true only means a possible touch: a diagonal from
    // (0,0) to (10,10) also passes for a small box at (9,1).
    return glm::all(glm::lessThanEqual(glm::min(pInfo.Start, end), aabb.Maxs() + pInfo.Epsilon)) &&
           glm::all(glm::greaterThanEqual(glm::max(pInfo.Start, end), aabb.Mins() - pInfo.Epsilon));
}

void AABBBrushTraceInfo::Init(const vec3& start, const vec3& delta, const vec3& ext,
                              const std::vector<const QBrush*>& lstBrush, std::uint32_t flags, bool ray)
{
    HOOK_OVER_VOID(BrushTraceInfo::Init(start, delta, ext, flags, ray), this, start, delta, ext, lstBrush, flags, ray);
    BrushTraceInfo::Init(start, delta, ext, flags, ray);
    LstBrush = lstBrush;
}
