#pragma once

#include "scene/data/zoscndata.h"

/// A moment by the calendar; -1 stands for any.
struct ZoScnCtrlTime
{
    std::int32_t Year = -1, Month = -1, Week = -1, Day = -1, Hours = -1, Minutes = 0;

    void Reset();
    void CloneData(const ZoScnCtrlTime& source);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool Save(ZoTextFile* file);
    void Describe(engine::Fields& f);
    bool operator==(const ZoScnCtrlTime&) const = default;
};

/// A switch in the map, which regions and region events name by its ControllerID. The client only stores it. Unlike
/// other records it has no id, name or data sets in its file.
class ZoScnCtrl : public ZoScnData
{
public:
    ZoScnCtrl() : ZoScnData(ScnDataType::SDT_CONTROL) {}

    std::int32_t Key = 0, ControllerID = 0;
    std::int32_t Actived = 1;
    std::int32_t WaitTime = 0, StopTime = 0;
    bool ActiveTimeInvalid = false, StopTimeInvalid = false; // the times below do not count
    ZoScnCtrlTime ActiveTime, CStopTime;
    std::int32_t ActiveTimeRange = 0, RepeatActived = 0;

    void Clear();
    using ZoScnData::CloneData;
    /// Copies all but the key, the id and the data sets.
    void CloneData(const ZoScnCtrl* source);
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    bool Save(ZoTextFile* file);

    void Describe(engine::Fields& f) override;
};
