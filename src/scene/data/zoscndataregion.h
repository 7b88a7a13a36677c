#pragma once

#include "engine/core/callback.h"
#include "scene/data/events/zoscnregionevent.h"
#include "scene/data/groundshape.h"
#include "scene/data/zoscndata.h"

enum class REGION_PKTYPE
{
    CAN_PK = 0,
    FREE_PK = 1,
    SANCTUARY = 2,
    STEALTH = 3
};

/// A region of the map, with rules for those inside and events for those who enter, leave and stay.
class ZoScnDataRegion : public ZoScnData, public GroundShape
{
public:
    using Events = std::vector<engine::Ref<ZoScnRegionEvent>>;
    /// A function that tells whether the conditions of a region are met. Scripts set it.
    using RegionEventReqCheck = engine::Callback<bool(const engine::Ref<ZoScnDataRegion>&)>;

    ZoScnDataRegion() : ZoScnData(ScnDataType::SDT_REGION), GroundShape(LevelEdges::FOLLOW) {}

    REGION_PKTYPE RegionPKType = REGION_PKTYPE::CAN_PK;
    engine::Ref<ZoScnRegionEventReq> EventRequire = engine::Make<ZoScnRegionEventReq>();
    Events LstEnterRegionEvent, LstLeaveRegionEvent, LstStayRegionEvent;
    std::int32_t MaxHoldPlayerNum = 0;
    std::uint32_t ControllerID = 0; // the controller that switches the region on and off; 0 for none
    bool InitValid = false;
    bool IsControlledBySequencer = false; // cut-scenes control it; nobody is found inside then

    bool IsPointIn(const engine::vec3& point) const;

    void Reset() override;
    /// Copies all but the events.
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    /// In the running game the scripts read the events from the file, since they carry them out. When they fail, the
    /// events are skipped.
    bool LoadClient(ZoBinaryFile* file, std::uint32_t version) override;
    bool SaveClient(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;

    /// Lets the scripts read the events of a region. False when they have no function for that, or when it failed.
    bool CallLuaLoadRegionEvent(std::uint32_t id, ZoBinaryFile* file, std::uint32_t version);
    /// The function that CallLuaLoadRegionEvent calls. The owner of the scripts sets it.
    static inline bool (*luaLoadRegionEvent)(std::uint32_t id, ZoBinaryFile* file, std::uint32_t version) = nullptr;

private:
    void DescribeRegion(engine::Fields& f);
    void DescribeEvents(engine::Fields& f);
    bool LoadForScripts(ZoBinaryFile& file, std::uint32_t version);
};
