#pragma once

#include "scene/data/zoscnareaevent.h"
#include "scene/data/zoscndata.h"

/// An area of the map in shadow, in water or with a sound.
class ZoScnDataArea : public ZoScnData
{
public:
    ZoScnDataArea() : ZoScnData(ScnDataType::SDT_AREA) {}

    AREA_TYPE RegionType = AREA_TYPE::TYPE_SHADOW;
    engine::Ref<ZoScnAreaEvent> CurEvent = ZoScnAreaEvent::CreateEvent(AREA_TYPE::TYPE_SHADOW);

    const engine::Box& GetAABB() const { return CurEvent->GetAABB(); }
    bool IsPointIn(float x, float y, float z) const;
    /// 1 for shadow, 2 for water, 4 for audio, else 0.
    static std::uint32_t RegionType2Mask(AREA_TYPE type);

    void Reset() override;
    /// From then on both records share the source's event.
    void CloneData(const ZoScnData* source) override;
    void Describe(engine::Fields& f) override;
};
