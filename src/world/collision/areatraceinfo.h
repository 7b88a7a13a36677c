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
    std::uint32_t RegionTypes = 0; // see ZoScnDataArea::RegionType2Mask
    float WaterHeight = 0;
    bool IsIn = false;
    engine::Ref<ZoScnAreaEvent> CurEvent;

    void Init(const engine::vec3& point);
    /// Point and event stay.
    void Init();
    bool IsInArea(std::int32_t type) const;

    // Of the water; plain values for another area.
    std::string EffectPath() const;
    bool PlayOnStand() const;
    float CoolOnStand() const;
    float CoolOnMove() const;
    bool UsePersonHeight() const;

private:
    const ZoSAEWater* Water() const;
};

/// All areas around a point. Of those in shadow or water only the last one counts.
struct AreaTraceInfoSet
{
    AreaTraceInfo ShadowOrWater;
    std::vector<AreaTraceInfo> Audios;

    void Reset();
};
