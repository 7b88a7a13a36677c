// An actor's box: for picking, and drawn for developers.

#include "diagnostics/zologman.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"
#include "world/collision/zocollisionutil.h"
#include "world/collision/zoraytrace.h"
#include "world/debug/zodebugaabb.h"

void ZoActorEntity::UpdateModelAABB()
{
    HOOK_VOID(this);
    // Without Stellet() the box of the last update stays in place.
    if (!Stellet())
        return;
    mAABB = AABB();
    ZoStelletUtil::GetStelletAABB(Stellet(), mAABB); // hidden renderers have their boxes too
    if (mModel)
        mModel->GetModelAABB(mAABB); // the file's own goes before them
    // Has to come last, since it reshapes whatever the two sources above left in mAABB.
    SetAABB();
}

void ZoActorEntity::SetAABB()
{
    HOOK_VOID(this);
    const vec3 extents = mAABB.Extents();
    // The larger horizontal extent serves for both x and z. Extents of (0.4, 0.9, 0.6) become
    // (0.6, 0.9, 0.6) with the centre at (0, 0.9, 0), so the box stands on the actor's origin.
    const float radius = std::max(extents.x, extents.z);
    mAABB.Extents({radius, extents.y, radius});
    mAABB.Center({0, extents.y, 0});
    mAABB.CompleteMinsMaxs();
}

AABB& ZoActorEntity::GetAABBInWorld()
{
    HOOK_REF(this);
    const float entityScale = GetEntityScale().x;
    // The x scale stands for all three axes, and 0 or less counts as 1, so the box can't collapse
    // or turn inside out.
    const float scale = entityScale > 0 ? entityScale : 1;
    vec3 centre = mAABB.Center() * scale;
    if (mModel)
    {
        const vec3 rootBone = mModel->GetCenterPos();
        // A zero from GetCenterPos counts as no answer; the scaled centre, moved to the actor's
        // position, then takes its place.
        centre = rootBone == vec3(0) ? centre + Position() : rootBone;
    }
    mAABBInWorld.Center(centre);
    mAABBInWorld.Extents(mAABB.Extents() * scale);
    mAABBInWorld.CompleteMinsMaxs();
    // The reference is to a member that the next call overwrites.
    return mAABBInWorld;
}

bool ZoActorEntity::IntersectRay(const ZoRayTrace& traceInfo, float& hitDist)
{
    HOOK(this, traceInfo, hitDist);
    constexpr float MISS = 2147483648.0f;
    const AABB& box = GetAABBInWorld();
    vec3 point, normal;
    float fraction = 0;
    // The direction is multiplied by traceDist, so fraction is a share of the trace: 0.25 of 40
    // gives a hitDist of 10. Above 1 the box lies past the trace's end.
    const bool meetsLine =
        ZoCollisionUtil::RayToAABB3(traceInfo.ray.Origin(), traceInfo.ray.Direction() * traceInfo.traceDist, box.Mins(),
                                    box.Maxs(), point, fraction, normal);
    const bool hits = meetsLine && fraction <= 1;
    hitDist = hits ? traceInfo.traceDist * fraction : MISS;
    return hits;
}

void ZoActorEntity::UpdateDebugAABB()
{
    HOOK_VOID(this);
    // mIsDebug holds the state of the last pass, so one more pass gets through after the switch
    // goes off and releases the drawer.
    if (!ZoEngineRoot::DebugAABBBox && !mIsDebug)
        return;
    mIsDebug = ZoEngineRoot::DebugAABBBox;
    DebugShowAABBBox(mIsDebug);
}

void ZoActorEntity::DebugShowAABBBox(bool showLine)
{
    HOOK_VOID(this, showLine);
    if (!showLine)
        return ReleaseDebugAABB();
    const AABB& box = GetAABBInWorld();
    if (!mDebugAABB)
    {
        mDebugAABB = engine::Make<ZoDebugAABB>();
        mDebugAABB->BeginDebug(box);
        ZoLogMan::LogMsg({"first set DebugShowAABBBox center:", engine::ToText(box.Center()),
                          " extent: ", engine::ToText(box.Extents()), "name:", PathName(), " guid:", GUID()});
    }
    mDebugAABB->SetAABB(box);
    mDebugAABB->Update();
}

void ZoActorEntity::ReleaseDebugAABB()
{
    HOOK_VOID(this);
    // Clears the member before Destroy, while the local Ref keeps the drawer alive until that is
    // done.
    if (const engine::Ref<ZoDebugAABB> drawer = std::exchange(mDebugAABB, nullptr))
        drawer->Destroy();
}
