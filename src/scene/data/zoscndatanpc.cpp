/*
 * Keeps the records of places where monsters and NPCs appear: one area and a list of generators
 * that say who appears. A record is read and written through Describe, area first, because NumGen
 * in the area tells the reader how many generators follow. Save therefore brings the area up to
 * date before it writes. Generators are counted objects, and cloning a record makes new ones, so
 * two records do not share them. The file also gives the names of the enumeration values.
 */
#include "scene/data/zoscndatanpc.h"

#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "foundation/sparepool.h"
#include "scene/data/recordlines.h"
#include "script/hook.h"

namespace
{

using engine::Enumeration;

// Runs at program start. The calls are chained with &&, so one that returned false would keep the
// later enumerations from being entered. The numbers must match the enum declarations in the
// header.
const bool enteredScnDataNpc =
    Enumeration::Enter<NpcGenAreaType>({{"Terrain", 0}, {"Box", 1}}) &&
    Enumeration::Enter<NPC_NUM_GEN_TYPE>({{"TYPE1", 1},
                                          {"TYPE2", 2},
                                          {"TYPE3", 3},
                                          {"TYPE4", 4},
                                          {"TYPE5", 5},
                                          {"TYPE6", 6},
                                          {"TYPE7", 7},
                                          {"TYPE8", 8}}) &&
    Enumeration::Enter<NPC_TYPE>(
        {{"MONSTER_NPC_PACK", 0}, {"NPC_MONSTER", 1}, {"NPC_SERVER", 2}, {"DYN_MONSTER_PACK", 3}}) &&
    Enumeration::Enter<NPC_GROUP_TYPE>({{"NORMAL_MOB", 0},
                                        {"GROUP_MOB", 1},
                                        {"BOSS_MOB", 2},
                                        {"GROUP_MOB2", 3},
                                        {"NORMAL_PACK", 4},
                                        {"GROUP_PACK", 5},
                                        {"GROUP_PACK2", 6}}) &&
    Enumeration::Enter<NPC_REFRESH_TYPE>({{"NPC_REFRESH_TYPE_NULL", 0}, {"NPC_REFRESH_TYPE_MERGE", 1}});

const auto registeredMonster = engine::Register<ZoScnDataMonster>("ZoScnDataMonster"); // for fixes

} // namespace

bool ZoScnNpcArea::IsCorrectType() const
{
    HOOK(this);
    // Relies on the order of the enumeration: values 0 to 3 are mobs, 4 to 6 are packs. A new
    // value must be put on the right side of GROUP_MOB2.
    const bool isPack = GroupType > NPC_GROUP_TYPE::GROUP_MOB2;
    if (NPCType == NPC_TYPE::NPC_MONSTER)
        return !isPack;
    // A MONSTER_NPC_PACK needs a pack, while NPC_SERVER and DYN_MONSTER_PACK go with every group.
    // So NPC_SERVER with GROUP_PACK is right, but MONSTER_NPC_PACK with NORMAL_MOB, the state of a
    // new area, is not.
    return NPCType != NPC_TYPE::MONSTER_NPC_PACK || isPack;
}

void ZoScnNpcArea::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnNpcArea();
}

void ZoScnNpcArea::CloneData(const ZoScnNpcArea& source)
{
    HOOK_VOID(this, source);
    // Everything is copied, then four fields get their old values back, among them AreaID, which
    // belongs to this area and not to the source. A field added later is copied unless it is
    // restored here too.
    const ZoScnNpcArea old = *this;
    *this = source;
    InitGen = old.InitGen;
    ValidOnce = old.ValidOnce;
    AreaID = old.AreaID;
    mServerDir = old.mServerDir;
}

bool ZoScnNpcArea::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnNpcArea::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnNpcArea::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  NpcArea----------------", *this);
}

void ZoScnNpcArea::Describe(engine::Fields& f)
{
    // The order and the version checks are the file layout. A version 3 record, for example, has
    // AreaID and IsExclusive but not NPCType, ActiveIndex or ActiveDelay, and this method leaves
    // those three as they were.
    if (f.Since(2))
        f("AreaID", AreaID);
    f("AreaType", AreaType);
    f("NumGen", NumGen);
    f("Pos", Pos);
    f("Dir", Dir);
    f("Exts", Exts);
    if (f.Since(4))
        f("NPCType", NPCType);
    f("GroupType", GroupType);
    f("AutoRevive", AutoRevive);
    f("CtrlKey", CtrlKey);
    if (f.Since(4))
    {
        f("ActiveIndex", ActiveIndex);
        f("ActiveDelay", ActiveDelay);
    }
    f("LifeTime", LifeTime);
    f("MaxNum", MaxNum);
    f("BufRegion", BufRegion);
    f("StandAction", StandAction);
    f("Patrol", Patrol);
    if (f.Since(2))
        f("IsExclusive", IsExclusive);
    f("ExportID", ExportID);
    AttachAreaID.Describe(f, "AttachAreaID");
}

std::string ZoScnNpcArea::LoadStringIDs(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(file, version);
    ZoScnIDList::Stored stored;
    LoadRecord(file, stored, version);
    return ZoScnIDList::Join(stored.ids);
}

bool ZoScnNpcArea::SaveStringIDs(ZoBinaryFile* file, const std::string& text)
{
    HOOK(file, text);
    // Without a file open for writing, the answer is false before the text is parsed.
    if (!file || !file->Writer())
        return false;
    ZoScnIDList::Stored stored = ZoScnIDList::Parse(text);
    // SaveRecord stands first so that a record is written even for a bad text. "3,5,7" promises
    // three ids and has two: the list is written without ids and the answer is false.
    return SaveRecord(file, stored) && stored.isGood;
}

void ZoScnNpcAIGen::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnNpcAIGen();
}

void ZoScnNpcAIGen::CloneData(const ZoScnNpcAIGen& source)
{
    HOOK_VOID(this, source);
    *this = source;
}

bool ZoScnNpcAIGen::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnNpcAIGen::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnNpcAIGen::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  NpcAIGen----------------", *this);
}

void ZoScnNpcAIGen::Describe(engine::Fields& f)
{
    f("TID", TID);
    f("Num", Num);
    f("Refresh", Refresh);
    f("Aggressive", Aggressive);
    f("OffsetTrn", OffsetTrn);
    f("FacHelper", FacHelper);
    f("FacAccept", FacAccept);
    f("DefFacHelper", DefFacHelper);
    f("DefFacAccept", DefFacAccept);
    f("PathID", PathID);
    f("LoopType", LoopType);
    f("SpeedFlag", SpeedFlag);
    f("DeadTime", DeadTime);
    f("NPCType", NPCType);
    // The four refresh fields came with version 5 and are left out of the text. A field that
    // belongs in the text must go above this line.
    if (!f.Since(5) || f.Form(ZoScnData::LINES))
        return;
    f("RefreshType", RefreshType);
    f("RefreshDelayHour", RefreshDelayHour);
    f("RefreshPeriodHour", RefreshPeriodHour);
    f("RefreshRatio", RefreshRatio);
}

bool ZoScnNpcHeader::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    // The layout follows the version passed in, not the Version field, which is itself one of the
    // values read.
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnNpcHeader::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnNpcHeader::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  NpcHeader----------------", *this);
}

void ZoScnNpcHeader::Describe(engine::Fields& f)
{
    f("Version", Version);
    f("NumMonster", NumMonster);
    f("NumNpc", NumNpc);
    f("NumResArea", NumResArea);
    f("NumDynObj", NumDynObj);
    f("NumCtrl", NumCtrl);
}

void ZoScnDataNpc::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    Area.Reset();
    // The generators are handed to CachedLstAIGen, not reset one by one.
    CachedLstAIGen.Give(AIGen);
}

void ZoScnDataNpc::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    // The types must match exactly: a monster record does not take the area and generators of an
    // NPC record, nor the other way round, though one class derives from the other. This also
    // makes the static_cast below valid.
    if (!source || typeid(*source) != typeid(*this))
        return;
    const auto& other = static_cast<const ZoScnDataNpc&>(*source);
    Area.CloneData(other.Area);
    std::vector<engine::Ref<ZoScnNpcAIGen>> copies;
    // Walking over a copy of the list keeps the loop valid and the generators alive if the list
    // changes meanwhile. The clones are collected apart, so AIGen stays whole until all are done,
    // even when a record is cloned from itself.
    for (const auto& generator : std::vector(other.AIGen))
        copies.emplace_back(engine::Make<ZoScnNpcAIGen>())->CloneData(*generator);
    AIGen = std::move(copies);
}

bool ZoScnDataNpc::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return version <= ZoScnDataVersion::MULTI_DATA_VERSION && LoadForm(SERVER, file, version);
}

bool ZoScnDataNpc::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    // These three fields must be set before SaveForm, which writes the area as it stands. With two
    // generators NumGen becomes TYPE2, and the reader then expects two.
    Area.AreaID = ID;
    Area.ExportID = static_cast<std::int32_t>(ID);
    Area.NumGen = static_cast<NPC_NUM_GEN_TYPE>(AIGen.size()); // by which the reader counts
    return SaveForm(SERVER, file);
}

void ZoScnDataNpc::ExportToTxt(ZoTextFile* file)
{
    HOOK_OVER_VOID(ZoScnData::ExportToTxt(file), this, file);
    ZoScnData::ExportToTxt(file);
    Area.Save(file);
    for (const auto& generator : std::vector(AIGen))
        generator->Save(file);
}

void ZoScnDataNpc::Describe(engine::Fields& f)
{
    if (f.Form(CONTENT))
        f("ID", ID);
    // The area has to come first: when reading, its NumGen is needed below.
    DescribePart(f, "Area", Area);
    const auto describe = [&f](engine::Ref<ZoScnNpcAIGen>& generator)
    {
        if (f.IsReading())
            generator = GetCachedAIGen();
        // The temporary Ref keeps the generator alive until its fields are done, even if the list
        // lets go of it.
        DescribePart(f, nullptr, *engine::Ref(generator));
    };
    if (f.Form(CONTENT))
        f.List("AIGen", AIGen, describe);
    else
        f.Items(AIGen, f.Since(4) ? static_cast<int>(Area.NumGen) : 1, describe);
}
