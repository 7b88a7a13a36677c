#pragma once

#include "scene/data/events/zoscnareaevent.h"

#include <cstdint>
#include <string>
#include <vector>

class ZoSAEWater;

/// An area that a point lies in.
struct AreaTraceInfo
{
    engine::vec3 Point{0};
    std::uint32_t RegionTypes = 0; // the kind of the area as a bit, see ZoScnDataArea::RegionType2Mask
    float WaterHeight = 0;         // world height of the surface; 0 outside water
    bool IsIn = false;
    engine::Ref<ZoScnAreaEvent> CurEvent; // what the area does

    void Init(const engine::vec3& point);
    /// Forgets the area's kind and water height; the point and the event stay.
    void Init();
    /// Whether the area is of this kind, a number of AREA_TYPE.
    bool IsInArea(std::int32_t type) const;

    // What the event of a water area says: the effect at the feet, and how often it plays. Empty, 0 or false in any
    // other area.
    std::string EffectPath() const;
    bool PlayOnStand() const;
    float CoolOnStand() const;
    float CoolOnMove() const;
    bool UsePersonHeight() const;

private:
    const ZoSAEWater* Water() const;
};

/// All areas that a point lies in. Sound areas are listed; of all others only the last one is kept.
struct AreaTraceInfoSet
{
    AreaTraceInfo ShadowOrWater;
    std::vector<AreaTraceInfo> Audios;

    void Reset();
};
