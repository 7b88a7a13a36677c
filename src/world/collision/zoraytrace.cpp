/*
 * Keeps a ray beside a shared result record: the setters fill one or the other, and the getters
 * read the record anew at each call. The record must not be null, since every access to it goes
 * through traceRt unchecked.
 */
#include "world/collision/zoraytrace.h"

#include "script/hook.h"

using engine::vec3;

// Replaces only the ray. traceDist and the last result stay, so Reset is needed before the object
// is used for another trace.
void ZoRayTrace::SetRayInfo(const vec3& ori, const vec3& dir)
{
    HOOK_VOID(this, ori, dir);
    ray = {ori, dir};
}

void ZoRayTrace::SetRayInfoF(float orix, float oriy, float oriz, float dirx, float diry, float dirz)
{
    HOOK_VOID(this, orix, oriy, oriz, dirx, diry, dirz);
    ray = {{orix, oriy, oriz}, {dirx, diry, dirz}};
}

void ZoRayTrace::SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist)
{
    HOOK_VOID(this, objectid, hitentity, hitdist);
    traceRt->SetTraceRTInfo(objectid, hitentity, hitdist);
}

// Hands over to the record and leaves the ray and traceDist as they are.
void ZoRayTrace::Reset()
{
    HOOK_VOID(this);
    traceRt->Reset();
}

float ZoRayTrace::HitDist()
{
    HOOK(this);
    return traceRt->hitDist;
}

bool ZoRayTrace::StartSolid()
{
    HOOK(this);
    return traceRt->StartSolid;
}

vec3 ZoRayTrace::HitPos()
{
    HOOK(this);
    return traceRt->hitPos;
}

vec3 ZoRayTrace::HitNormal()
{
    HOOK(this);
    return traceRt->hitNormal;
}

float ZoRayTrace::HitPosX()
{
    HOOK(this);
    return traceRt->hitPos.x;
}

float ZoRayTrace::HitPosY()
{
    HOOK(this);
    return traceRt->hitPos.y;
}

float ZoRayTrace::HitPosZ()
{
    HOOK(this);
    return traceRt->hitPos.z;
}

float ZoRayTrace::HitNormalX()
{
    HOOK(this);
    return traceRt->hitNormal.x;
}

float ZoRayTrace::HitNormalY()
{
    HOOK(this);
    return traceRt->hitNormal.y;
}

float ZoRayTrace::HitNormalZ()
{
    HOOK(this);
    return traceRt->hitNormal.z;
}
