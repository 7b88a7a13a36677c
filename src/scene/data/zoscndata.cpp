/*
 * Holds what the kinds of scene records share: making a record by kind, copying, resetting, and
 * reading or writing through Describe. Load and Save of this base class handle just the common
 * header, while LoadForm and SaveForm run the virtual Describe and so cover the whole record of a
 * derived kind. The pools of spare parts are static and thus shared by all records.
 */
#include "scene/data/zoscndata.h"

#include "engine/core/type.h"
#include "foundation/files/zotextfile.h"
#include "foundation/recordfields.h"
#include "foundation/sparepool.h"
#include "scene/data/paths/zobezierseg.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "scene/data/paths/zoscndatabeziereffect.h"
#include "scene/data/zoscnctrl.h"
#include "scene/data/zoscndataarea.h"
#include "scene/data/zoscndatacreature.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscndatamine.h"
#include "scene/data/zoscndatanpc.h"
#include "scene/data/zoscndataregion.h"
#include "script/hook.h"

// The GetCached methods below take from these pools and Destroy empties them.
SparePool<ZoScnNpcAIGen> ZoScnData::CachedLstAIGen;
SparePool<ZoBezierPoint> ZoScnData::CachedLstPoint;
SparePool<ZoBezierSeg> ZoScnData::CachedLstSeg;
SparePool<ZoBezierSample> ZoScnData::CachedLstPathMoveSamples;

namespace
{

// The constant serves to run its initializer, which enters the names of the kinds at startup. A
// new kind needs an entry here, in ScnDataType and in CreateScnDataByType, with SDT_NUMBER moved
// up.
const bool enteredScnData = engine::Enumeration::Enter<ScnDataType>({{"SDT_CONTROL", 0},
                                                                     {"SDT_BEZIER", 1},
                                                                     {"SDT_REGION", 2},
                                                                     {"SDT_MONSTER", 3},
                                                                     {"SDT_SERVNPC", 4},
                                                                     {"SDT_MINE", 5},
                                                                     {"SDT_DYNOBJ", 6},
                                                                     {"SDT_AREA", 7},
                                                                     {"SDT_CREATURE", 8},
                                                                     {"SDT_BEZIEREFFECT", 9},
                                                                     {"SDT_NUMBER", 10}});

std::vector<std::uint32_t> SetsOf(std::uint32_t mask)
{
    std::vector<std::uint32_t> sets;
    // Bit n stands for set n: mask 5, binary 101, gives {0, 2}. The limit of 32 equals the width
    // of the mask, so the shift stays in range.
    for (std::uint32_t set = 0; set < ZoScnData::MAX_LAST_DATASET_COUNT; ++set)
        if (mask >> set & 1)
            sets.push_back(set);
    return sets;
}

/// What all kinds of records have.
struct ScnDataHeader
{
    ZoScnData& record;

    // The qualified call bypasses virtual dispatch. Without it, Load and Save of the base class
    // would run the Describe of the derived kind and handle more than the header.
    void Describe(engine::Fields& f) { record.ZoScnData::Describe(f); }
};

} // namespace

ZoScnData& ZoScnData::operator=(const ZoScnData& source)
{
    // The default assignment of a derived kind, as used in ZoScnCtrl::CloneData, runs through here
    // too, so the id of the target survives there as well.
    Name = source.Name;
    DatSet = source.DatSet;
    return *this;
}

engine::Ref<ZoScnData> ZoScnData::CreateScnDataByType(ScnDataType type)
{
    HOOK(type);
    switch (type)
    {
    case ScnDataType::SDT_CONTROL:
        return engine::Make<ZoScnCtrl>();
    case ScnDataType::SDT_BEZIER:
        return engine::Make<ZoScnDataBezier>();
    case ScnDataType::SDT_REGION:
        return engine::Make<ZoScnDataRegion>();
    case ScnDataType::SDT_MONSTER:
        return engine::Make<ZoScnDataMonster>();
    case ScnDataType::SDT_SERVNPC:
        return engine::Make<ZoScnDataNpc>();
    case ScnDataType::SDT_MINE:
        return engine::Make<ZoScnDataMine>();
    case ScnDataType::SDT_DYNOBJ:
        return engine::Make<ZoScnDataDynamicObj>();
    case ScnDataType::SDT_AREA:
        return engine::Make<ZoScnDataArea>();
    case ScnDataType::SDT_CREATURE:
        return engine::Make<ZoScnDataCreature>();
    case ScnDataType::SDT_BEZIEREFFECT:
        return engine::Make<ZoScnDataBezierEffect>();
    // SDT_NUMBER is a count and not a kind, so it ends here too.
    default:
        return nullptr;
    }
}

bool ZoScnData::IsDataSet(std::uint32_t set) const
{
    HOOK(this, set);
    return std::find(DatSet.begin(), DatSet.end(), set) != DatSet.end();
}

void ZoScnData::Update(float seconds)
{
    HOOK_VOID(this, seconds);
}

void ZoScnData::UnLoad()
{
    HOOK_VOID(this);
}

void ZoScnData::Reset()
{
    HOOK_VOID(this);
    // DatType stays, since the object keeps its class when it is used again.
    ID = 0;
    Name.clear();
    DatSet.clear();
}

void ZoScnData::CloneData(const ZoScnData* source)
{
    HOOK_VOID(this, source);
    if (source)
        ZoScnData::operator=(*source);
}

bool ZoScnData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    ScnDataHeader header{*this};
    return LoadRecord(file, header, version);
}

bool ZoScnData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    ScnDataHeader header{*this};
    return SaveRecord(file, header);
}

bool ZoScnData::LoadClient(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    // A virtual call, so a kind that overrides only Load gets the same form for the client.
    return Load(file, version);
}

bool ZoScnData::SaveClient(ZoBinaryFile* file)
{
    HOOK(this, file);
    return Save(file);
}

void ZoScnData::ExportToTxt(ZoTextFile* file)
{
    HOOK_VOID(this, file);
    if (!file || !file->Writer())
        return;
    std::string sets;
    // Each number is followed by a comma, also the last: {0, 2} gives "DatSet:0,2,".
    for (const std::uint32_t set : DatSet)
        sets += std::to_string(set) + ",";
    file->WriteLine("ID:" + std::to_string(ID));
    file->WriteLine("Name:" + Name);
    file->WriteLine("DatSet:" + sets);
}

bool ZoScnData::LoadForm(Form form, ZoBinaryFile* file, std::uint32_t version)
{
    try
    {
        return LoadRecord(file, *this, version, form);
    }
    catch (const UnknownKind&)
    {
        // Only an unknown kind is turned into false here; other exceptions go on to the caller.
        return false;
    }
}

bool ZoScnData::SaveForm(Form form, ZoBinaryFile* file)
{
    try
    {
        return SaveRecord(file, *this, form);
    }
    catch (const UnknownKind&)
    {
        return false;
    }
}

void ZoScnData::Describe(engine::Fields& f)
{
    f(KEY_ID, ID);
    f(KEY_NAME, Name);
    if (f.IsReading())
        f.Dropped<std::uint32_t>();
    else
        f(KEY_DATSET, DatSet);
}

void ZoScnData::DescribeHeader(engine::Fields& f, std::uint32_t listSince)
{
    f(KEY_ID, ID);
    f(KEY_NAME, Name);
    // From this version on, the list is stored as it is, and the mask below is skipped.
    if (f.Since(listSince))
        return f(KEY_DATSET, DatSet);
    // Older data hold one mask in place of the list. This branch suits reading alone, since the
    // mask starts at 0 and DatSet is then replaced by the sets found in it.
    std::uint32_t mask = 0;
    f(nullptr, mask);
    DatSet = SetsOf(mask);
}

engine::Ref<ZoScnNpcAIGen> ZoScnData::GetCachedAIGen()
{
    HOOK();
    return CachedLstAIGen.Take();
}

engine::Ref<ZoBezierPoint> ZoScnData::GetCachedBezierPoint()
{
    HOOK();
    return CachedLstPoint.Take();
}

engine::Ref<ZoBezierSeg> ZoScnData::GetCachedBezierSeg()
{
    HOOK();
    return CachedLstSeg.Take();
}

engine::Ref<ZoBezierSample> ZoScnData::GetCachedBezierSample()
{
    HOOK();
    return CachedLstPathMoveSamples.Take();
}

void ZoScnData::Destroy()
{
    HOOK_VOID();
    CachedLstAIGen.Clear();
    CachedLstPoint.Clear();
    CachedLstSeg.Clear();
    CachedLstPathMoveSamples.Clear();
}
