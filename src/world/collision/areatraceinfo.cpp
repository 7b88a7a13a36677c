/*
 * Clears and reads the record of an area around a point. Kinds are tested as bits in RegionTypes,
 * while the water questions all go through Water(), which is null unless the current event is a
 * water event, and then fall back to empty, 0 or false.
 */
#include "world/collision/areatraceinfo.h"

#include "scene/data/zoscndataarea.h"
#include "script/hook.h"

void AreaTraceInfo::Init(const engine::vec3& point)
{
    HOOK_VOID(this, point);
    Point = point;
    Init();
}

void AreaTraceInfo::Init()
{
    HOOK_VOID(this);
    RegionTypes = 0;
    WaterHeight = 0;
    IsIn = false;
}

bool AreaTraceInfo::IsInArea(std::int32_t type) const
{
    HOOK(this, type);
    return RegionTypes & ZoScnDataArea::RegionType2Mask(static_cast<AREA_TYPE>(type));
}

const ZoSAEWater* AreaTraceInfo::Water() const
{
    return dynamic_cast<const ZoSAEWater*>(CurEvent.Get());
}

std::string AreaTraceInfo::EffectPath() const
{
    HOOK(this);
    return Water() ? Water()->EffectPath : "";
}

bool AreaTraceInfo::PlayOnStand() const
{
    HOOK(this);
    return Water() && Water()->PlayOnStand;
}

float AreaTraceInfo::CoolOnStand() const
{
    HOOK(this);
    return Water() ? Water()->CoolOnStand : 0;
}

float AreaTraceInfo::CoolOnMove() const
{
    HOOK(this);
    return Water() ? Water()->CoolOnMove : 0;
}

bool AreaTraceInfo::UsePersonHeight() const
{
    HOOK(this);
    return Water() && Water()->UsePersonHeight;
}

void AreaTraceInfoSet::Reset()
{
    HOOK_VOID(this);
    Audios.clear();
    // The event outlives this, so the water questions are still answered from it afterwards.
    ShadowOrWater.Init();
}
