#pragma once

#include "engine/core/math.h"
#include "foundation/zotracert.h"

/// A ray for the scene to follow, and what it met.
class ZoRayTrace : public engine::Counted
{
public:
    engine::Ray ray;
    float traceDist = 0;
    engine::Ref<ZoTraceRt> traceRt = engine::Make<ZoTraceRt>();

    void SetRayInfo(const engine::vec3& ori, const engine::vec3& dir);
    void SetRayInfoF(float orix, float oriy, float oriz, float dirx, float diry, float dirz);
    void SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist);
    void Reset();

    float HitDist();
    bool StartSolid();
    engine::vec3 HitPos();
    engine::vec3 HitNormal();
    // One number each, for scripts that must not allocate.
    float HitPosX();
    float HitPosY();
    float HitPosZ();
    float HitNormalX();
    float HitNormalY();
    float HitNormalZ();
};
