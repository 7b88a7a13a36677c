#pragma once

#include "engine/core/math.h"
#include "foundation/zotracert.h"

/// A ray and the nearest thing that it has met. ZoScene.RayTrace follows it.
class ZoRayTrace : public engine::Counted
{
public:
    engine::Ray ray;
    float traceDist = 0; // the length of the ray in metres
    engine::Ref<ZoTraceRt> traceRt = engine::Make<ZoTraceRt>();

    void SetRayInfo(const engine::vec3& ori, const engine::vec3& dir);
    void SetRayInfoF(float orix, float oriy, float oriz, float dirx, float diry, float dirz);
    /// Notes an object that the ray meets. `hitentity` is a number of ESENT_TYPE.
    void SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist);
    void Reset();

    float HitDist();
    bool StartSolid();
    engine::vec3 HitPos();
    engine::vec3 HitNormal();
    // The same values as single numbers, for scripts that must not allocate.
    float HitPosX();
    float HitPosY();
    float HitPosZ();
    float HitNormalX();
    float HitNormalY();
    float HitNormalZ();
};
