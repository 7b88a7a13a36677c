/*
 * Turns a box into one continuous line that the base class draws. The box is kept by pointer, and
 * Update reads it again before the points go to the renderer. Only centre and half sizes are read,
 * so corners changed on their own don't show until CompleteCenterExts has run.
 */
#include "world/debug/zodebugaabb.h"

#include "script/hook.h"
#include "world/geometry/aabb.h"

using engine::vec3;

void ZoDebugAABB::BeginDebug(const AABB& aabb)
{
    HOOK_VOID(this, aabb);
    mDebugAABB = &aabb;
    SetPointinfo();
    CreateLineRender();
}

void ZoDebugAABB::SetAABB(const AABB& aabb)
{
    HOOK_VOID(this, aabb);
    if (mDebugAABB == &aabb || aabb.Extents() == vec3(0))
        return;
    mDebugAABB = &aabb;
    SetPointinfo();
}

void ZoDebugAABB::SetPointinfo()
{
    HOOK_VOID(this);
    PosList.clear();
    if (mDebugAABB && mDebugAABB->Extents() != vec3(0))
        PosList = Outline(*mDebugAABB);
}

void ZoDebugAABB::Update()
{
    HOOK_OVER_VOID(ZoDebugRender::Update(), this);
    SetPointinfo();
    ZoDebugRender::Update();
}

std::vector<vec3> ZoDebugAABB::Outline(const AABB& aabb)
{
    HOOK(aabb);
    constexpr unsigned X = 4, Y = 2, Z = 1; // the upper side of an axis
    std::vector<vec3> points;
    // These 18 points cover all twelve edges; on the way the line crosses three side faces
    // diagonally, as from Y to X.
    for (unsigned corner :
         {0u, X, X | Z, Z, 0u, 0u, Y, X, X | Y, X | Z, X | Y | Z, Z, Y | Z, X | Y | Z, Y | Z, Y, X | Y, X | Y | Z})
        points.push_back(aabb.Center() +
                         aabb.Extents() * vec3(corner & X ? 1 : -1, corner & Y ? 1 : -1, corner & Z ? 1 : -1));
    return points;
}
