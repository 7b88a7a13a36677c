/*
 * Gathers the brushes of static colliders into a tree and passes ray, brush and point queries on
 * to it. The tree knows only what the last ResetCollisionMap found, so it has to be built again
 * when colliders change. RayTrace works in the shared mBrushTrace, while BrushTrace uses the
 * caller's own.
 */
#include "world/zocollisioinman.h"

#include "script/hook.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoraytrace.h"
#include "world/geometry/convexdata.h"

using engine::vec3;

void ZoCollisioinMan::ResetCollisionMap()
{
    HOOK_VOID(this);
    ZoCollisionTree::Brushes brushes;
    for (TERRAINDATA_TYPE kind : {TERRAINDATA_TYPE::CONVEX_HULL, TERRAINDATA_TYPE::DYN_CONVEX_DATA})
        for (const auto& [id, data] : mData[static_cast<std::size_t>(kind)])
            if (const auto collide = engine::Cast<ZoCollide>(data); collide && !collide->Info->IsDynamic)
                brushes.insert(brushes.end(), collide->LstBrush().begin(), collide->LstBrush().end());
    mTree.Build(brushes);
}

void ZoCollisioinMan::UnLoad()
{
    HOOK_VOID(this);
    mTree.Release();
    if (mDebug)
        mDebug->Destroy();
    mDebug = nullptr;
}

void ZoCollisioinMan::Destroy()
{
    HOOK_VOID(this);
    mTree.Destroy();
    // Lets go of the object that the last ray hit.
    mBrushTrace.HitObject = nullptr;
}

void ZoCollisioinMan::Update()
{
    HOOK_VOID(this);
    if (mDebug)
        mDebug->Update();
}

bool ZoCollisioinMan::RayTrace(const vec3& start, const vec3& delta, ZoRayTrace& trace)
{
    HOOK(this, start, delta, trace);
    mBrushTrace.Init(start, delta, vec3(0), ConvexData::CHFLAG_SKIP_RAYTRACE, true);
    if (!mTree.BrushTrace(mBrushTrace))
        return false;
    const vec3 way = delta * mBrushTrace.Fraction;
    ZoTraceRt& result = *trace.traceRt;
    // Takes the hit only when it is nearer than the stored one, as RayTraceTerrain does, so one
    // trace can pass through both and keep the nearest.
    if (const float distance = glm::length(way); distance < result.hitDist)
    {
        result.hitPos = start + way;
        result.hitDist = distance;
        result.StartSolid = false;
        result.hitNormal = mBrushTrace.ClipPlane->Normal();
    }
    return true;
}

bool ZoCollisioinMan::BrushTrace(BrushTraceInfo& info)
{
    HOOK(this, info);
    return mTree.BrushTrace(info);
}

bool ZoCollisioinMan::PointInBrush(const vec3& p, float offset)
{
    HOOK(this, p, offset);
    return mTree.PointInBrush(p, offset);
}
