#pragma once

#include "scene/data/events/zoscnareaevent.h"
#include "scene/data/zoscndata.h"
#include "world/debug/zodebugrender.h"

/// An area of the map in shadow, in water or with a sound.
class ZoScnDataArea : public ZoScnData
{
public:
    ZoScnDataArea() : ZoScnData(ScnDataType::SDT_AREA) {}

    AREA_TYPE RegionType = AREA_TYPE::TYPE_SHADOW;
    engine::Ref<ZoScnAreaEvent> CurEvent = ZoScnAreaEvent::CreateEvent(AREA_TYPE::TYPE_SHADOW);

    engine::Box GetAABB() const;
    bool IsPointIn(float x, float y, float z) const;
    /// The bit that stands for a kind of area: 1 for shadow, 2 for water, 4 for audio; 0 for any other.
    static std::uint32_t RegionType2Mask(AREA_TYPE type);

    /// Shows the outline of a shadow or water area in the running scene.
    void DebugRender(bool on);
    void ClearDebugRender();
    ZoDebugRender* GetDebugRender() const { return mDebugRender.Get(); }

    void Reset() override;
    /// Copies a record. From then on both share one event object.
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;

private:
    OwnDrawing<ZoDebugRender> mDebugRender;
};
