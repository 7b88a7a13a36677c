#pragma once

#include "engine/core/math.h"
#include "scene/data/zoscndata.h"
#include "scene/data/zoscnidlist.h"

/// Where resources grow, and when.
struct ZoScnMineArea
{
    std::int32_t NumRes = 1;
    engine::vec3 Pos{0}, Dir{0};
    engine::vec3 Exts{3, 0, 3}; // y is not stored
    bool InitGen = true;
    std::int32_t AutoRevive = 0;
    bool ValidOnce = true;
    std::int32_t GenID = 0; // not stored
    std::int32_t CtrlKey = 0, MaxNum = 1, ExportID = 0;
    std::int32_t AttachNum = 0; // not stored
    ZoScnIDList AttachAreaID{"0"};

    void Reset();
    void CloneData(const ZoScnMineArea& source);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool Save(ZoTextFile* file);
    /// Reads a list of ids and drops it: the ids in old files no longer mean anything.
    bool LoadAttachAreaID(ZoBinaryFile* file, std::uint32_t version);
    bool SaveAttachAreaID(ZoBinaryFile* file);
    void Describe(engine::Fields& f);
};

/// What grows in such an area.
struct ZoScnMineAIGen
{
    std::int32_t ResType = 0, Template = 0, Refresh = 0, Number = 1;
    float HeiOff = 0;

    void Reset();
    void CloneData(const ZoScnMineAIGen& source);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool Save(ZoTextFile* file);
    void Describe(engine::Fields& f);
};

class ZoScnDataMine : public ZoScnData
{
public:
    ZoScnDataMine() : ZoScnData(ScnDataType::SDT_MINE) {}

    ZoScnMineArea Area;
    ZoScnMineAIGen AIGen;

    void Reset() override;
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    /// Writes the record, after putting its id into the ExportID of the area.
    bool Save(ZoBinaryFile* file) override;
    void ExportToTxt(ZoTextFile* file) override;
    void Describe(engine::Fields& f) override;
};
