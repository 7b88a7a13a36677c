/*
 * Changes and hands out single values of a character's move for scripts; each method passes itself
 * and its arguments to HOOK_VOID before it touches the state.
 */
#include "world/collision/hostmovecd.h"

#include "script/hook.h"

using engine::vec3;

void HostMoveCD::ResetCDInfo()
{
    HOOK_VOID(this);
    // ClipVel and Center are left alone, so the character keeps its velocity and place.
    Blocked = OnSurface = CanStay = false;
    TPNormal = vec3(0);
}

void HostMoveCD::ClearClipVel()
{
    HOOK_VOID(this);
    ClipVel = vec3(0);
}

void HostMoveCD::SetClipVelY(float ClipVely)
{
    HOOK_VOID(this, ClipVely);
    // x and z stay, so a jump keeps the speed of the run.
    ClipVel.y = ClipVely;
}

void HostMoveCD::ClearClipVelXZ()
{
    HOOK_VOID(this);
    // y stays, so a fall goes on.
    ClipVel.x = ClipVel.z = 0;
}

void HostMoveCD::GetTPNormal(float& TPNormalx, float& TPNormaly, float& TPNormalz)
{
    HOOK_VOID(this, TPNormalx, TPNormaly, TPNormalz);
    TPNormalx = TPNormal.x, TPNormaly = TPNormal.y, TPNormalz = TPNormal.z;
}

void HostMoveCD::GetCenter(float& Centerx, float& Centery, float& Centerz)
{
    HOOK_VOID(this, Centerx, Centery, Centerz);
    Centerx = Center.x, Centery = Center.y, Centerz = Center.z;
}

void HostMoveCD::GetExtents(float& Extentsx, float& Extentsy, float& Extentsz)
{
    HOOK_VOID(this, Extentsx, Extentsy, Extentsz);
    Extentsx = Extents.x, Extentsy = Extents.y, Extentsz = Extents.z;
}

void HostMoveCD::GetClipVel(float& ClipVelx, float& ClipVely, float& ClipVelz)
{
    HOOK_VOID(this, ClipVelx, ClipVely, ClipVelz);
    ClipVelx = ClipVel.x, ClipVely = ClipVel.y, ClipVelz = ClipVel.z;
}
