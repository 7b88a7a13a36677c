/*
 * Checks how records are written to and read from their binary and text forms, mostly by comparing
 * bytes as hex text. Written collects what a save produces, and Reading feeds bytes to a load and
 * tells through Left how many were not consumed. A load is therefore judged twice, by the fields
 * it fills and by whether it stops exactly at the end. The parameterized tests run over each
 * record kind with filled fields, while the others spell out old versions, id lists, generators
 * and region events by hand. The version is passed in by the caller and is not taken from the
 * record's bytes.
 */
#include "records.h"

#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"
#include "foundation/sparepool.h"
#include "frame/zoengineroot.h"
#include "recordedlog.h"
#include "scene/data/events/cameraevents.h"
#include "scene/data/events/gameplayevents.h"
#include "scene/data/paths/zoscndatabeziereffect.h"
#include "scene/data/zodebugscndatamd5.h"
#include "scene/data/zoscnctrl.h"
#include "scene/data/zoscndataarea.h"
#include "scene/data/zoscndatacreature.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscndatamine.h"
#include "scene/data/zoscndatanpc.h"
#include "scene/data/zoscndataregion.h"

#include <gtest/gtest.h>

using engine::Hex;
using engine::Make;
using engine::Ref;
using namespace records;

namespace
{

// A save that fails is noted as a test failure, but the bytes written so far are still returned.
Bytes Saved(ZoScnData& record, bool forClient)
{
    return Written([&](ZoBinaryFile* file) { EXPECT_TRUE(forClient ? record.SaveClient(file) : record.Save(file)); });
}

// Indexed by the number of the record kind, so the order must follow ScnDataType. A new kind needs
// an entry here and a wider range in the instantiation below.
constexpr std::uint32_t NEWEST[] = {1, 7, 16, 5, 5, 5, 3, 15, 11, 11};

class EachKind : public testing::TestWithParam<int>
{
protected:
    Ref<ZoScnData> New() const { return ZoScnData::CreateScnDataByType(static_cast<ScnDataType>(GetParam())); }
    // Describe hands the record's fields to the filler, so the tests need no list of fields for
    // each kind.
    Ref<ZoScnData> Filled() const
    {
        const Ref<ZoScnData> record = New();
        Filler filler(ZoScnData::CONTENT, GetParam());
        record->Describe(filler);
        return record;
    }
};
INSTANTIATE_TEST_SUITE_P(Records, EachKind, testing::Range(0, 10));

TEST_P(EachKind, ComesBackEqualFromEachForm)
{
    const Ref<ZoScnData> record = Filled();
    for (const bool forClient : {false, true})
    {
        Reading file(Saved(*record, forClient));
        const Ref<ZoScnData> copy = New();
        const bool isRegion = copy->DatType == ScnDataType::SDT_REGION;
        // Regions take a version of their own in the client form, while the other kinds use the
        // same one in both.
        const std::uint32_t version = isRegion && forClient ? 23 : NEWEST[GetParam()];
        ASSERT_TRUE(forClient ? copy->LoadClient(&file.file, version) : copy->Load(&file.file, version));
        EXPECT_EQ(file.Left(), 0u);
        if (copy->ID == 0) // the record's own file holds none
            copy->ID = record->ID;
        // Saving the copy again and comparing bytes covers each field that is written, without
        // naming it.
        EXPECT_EQ(Hex(Saved(*copy, forClient)), Hex(file.bytes));
    }
    EXPECT_FALSE(record->Load(nullptr, 1));
    EXPECT_FALSE(record->Save(nullptr));
}

TEST_P(EachKind, IsEmptyAfterAReset)
{
    const Ref<ZoScnData> record = Filled();
    const Ref<ZoScnData> copy = New();
    copy->ID = 4;
    copy->CloneData(record);
    // Cloning brings over the content but leaves the copy its own id.
    EXPECT_EQ(copy->ID, 4u);
    EXPECT_EQ(copy->Name, record->Name);
    EXPECT_EQ(copy->DatSet, record->DatSet);
    record->Reset();
    EXPECT_EQ(record->ID, 0u);
    EXPECT_TRUE(record->DatSet.empty());
    // A record with no data sets belongs to none, not to set 0 by default.
    EXPECT_FALSE(record->IsDataSet(0));
}

TEST_P(EachKind, CutShortRaisesTheEndOfData)
{
    const Ref<ZoScnData> record = Filled();
    const Bytes bytes = Saved(*record, false);
    // Tries a cut one byte short of the end and then steps down by 97. The minimum makes the last
    // step land on 0, as an unsigned size would wrap around otherwise: 300 bytes are cut to 299,
    // 202, 105 and 8.
    for (std::size_t size = bytes.size() - 1; size > 0; size -= std::min<std::size_t>(size, 97))
    {
        Reading file(Bytes(bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(size)));
        EXPECT_THROW(New()->Load(&file.file, NEWEST[GetParam()]), std::runtime_error) << size;
    }
}

TEST(Record, HasItsDataSetsAsAMaskInOldFiles)
{
    // id 7, no name, the mask, placement and four floats of a creature before version 10, no model
    const std::string head = "07000000 00000000", rest = std::string(2 * 4 * 8, '0') + "00000000";
    // The mask bytes 01000080 are the number 0x80000001 with its lowest byte first, so bits 0 and
    // 31 are set and give the data sets 0 and 31.
    Reading old(FromHex(head + "01000080" + rest));
    ZoScnDataCreature creature;
    // Version 9 has no such field, so the load must leave the value it finds.
    creature.ShowRadius = 5;
    ASSERT_TRUE(creature.Load(&old.file, 9));
    EXPECT_EQ(old.Left(), 0u);
    EXPECT_EQ(creature.DatSet, (std::vector<std::uint32_t>{0, 31}));
    EXPECT_EQ(creature.ShowRadius, 5);
}

TEST(Record, CreatureStandsInItsFileByteForByte)
{
    ZoScnDataCreature creature;
    creature.ID = 5;
    creature.Name = "a";
    creature.DatSet = {0};
    creature.ModPath = "m";
    // A text is its length in bytes and then the bytes, here two for a single letter. The data
    // sets are a count of 1 and the set 0. The 80 zeros are 40 bytes, as a byte takes two digits.
    EXPECT_EQ(Hex(Saved(creature, true)), "05000000"
                                          "020000006100"
                                          "0100000000000000" +
                                              std::string(80, '0') + "020000006d00");
}

TEST(Record, RefusesNewerFormatsUnread)
{
    const RecordedLog log;
    const auto refuses = [](ScnDataType type, std::uint32_t version)
    {
        Reading file(Bytes(1000));
        // The load must say no before it has consumed a byte, so all 1000 are still left.
        return !ZoScnData::CreateScnDataByType(type)->Load(&file.file, version) && file.Left() == 1000;
    };
    EXPECT_TRUE(refuses(ScnDataType::SDT_DYNOBJ, 4));
    EXPECT_TRUE(refuses(ScnDataType::SDT_BEZIER, 8));
    EXPECT_TRUE(refuses(ScnDataType::SDT_MINE, 6));
    EXPECT_TRUE(refuses(ScnDataType::SDT_SERVNPC, 6));
    EXPECT_EQ(log.Count("error version > ZoScnDataVersion.DYNAMIC_DATA_VERSION"), 1);
    EXPECT_EQ(log.Count("bezier data was exported by a newer editor!"), 1);
    // Numbers outside the known kinds give no record, on either side of the range.
    EXPECT_FALSE(ZoScnData::CreateScnDataByType(ScnDataType::SDT_NUMBER));
    EXPECT_FALSE(ZoScnData::CreateScnDataByType(static_cast<ScnDataType>(-1)));
}

TEST(Record, ControllerKeepsItsFlags)
{
    ZoScnCtrl controller;
    // Only one of the two flags is set, so a load that mixed them up would be noticed.
    controller.StopTimeInvalid = true;
    Reading file(Saved(controller, false));
    // The parts add up to 212 bytes.
    EXPECT_EQ(file.bytes.size(), 8u + 128 + 5 * 4 + 12 * 4 + 8);
    ZoScnCtrl copy;
    ASSERT_TRUE(copy.Load(&file.file, 1));
    EXPECT_FALSE(copy.ActiveTimeInvalid);
    EXPECT_TRUE(copy.StopTimeInvalid);
}

/// The four bytes of each number.
template <class... N>
std::string Words(N... numbers)
{
    // Bytes are taken as they lie in memory, so the arguments must be four bytes wide: a float
    // needs its f, since a double would give eight. At least one argument is needed, because this
    // fold has no value for none.
    return (Hex(std::as_bytes(std::span(&numbers, 1))) + ...);
}

TEST(Record, OfOlderVersionsLackWhatCameLater)
{
    // Returns the record it was given, so that the checks can go on with it. Bytes left over mean
    // that the load skipped a field or expected another layout.
    const auto load = [](const auto& record, std::uint32_t version, const std::string& bytes)
    {
        Reading file(FromHex(bytes));
        EXPECT_TRUE(record->Load(&file.file, version)) << bytes;
        EXPECT_EQ(file.Left(), 0u) << bytes;
        return record;
    };
    // The header is id 7, an empty name and the mask 5, whose bits 0 and 2 give the data sets 0
    // and 2.
    const std::string header = Words(7, 0, 5), place = Words(1, 1.f, 2.f, 3.f, 0.f, 4.f, 6.f, -1.f, 9.f);

    const auto pond = load(Make<ZoScnDataArea>(), 11, header + Words(1) + place + Words(0));
    EXPECT_EQ(pond->DatSet, (std::vector<std::uint32_t>{0, 2}));
    EXPECT_TRUE(pond->IsPointIn(2.5f, 8, 5.5f));
    // The value is not among the bytes above, so it is the default that fills in for what the old
    // version lacks.
    EXPECT_EQ(engine::Cast<ZoSAEWater>(pond->CurEvent)->CoolOnStand, 0.6f);

    const auto mill = load(Make<ZoScnDataArea>(), 13,
                           header + Words(2) + place + Words(12, 0) + "026d00" + Words(0.5f) + "0100" + Words(3.f));
    const auto sound = engine::Cast<ZoSAEAudio>(mill->CurEvent);
    EXPECT_EQ(std::tie(sound->ActSpecialSoundId, sound->AudioPath, sound->Volume, sound->Loop, sound->LoopInterval),
              std::tuple(12, "m", 0.5f, true, 3.f));

    const auto gate =
        load(Make<ZoScnDataDynamicObj>(), 1, header + Words(0, 0, 8, 9, 1.f, 2.f, 3.f, 0.f, 0.f, 1.f, 4, 2.f));
    EXPECT_EQ(std::tie(gate->ConvexKey, gate->ControlKey, gate->Dir.z, gate->PositionType, gate->Scale),
              std::tuple(8u, 9, 1.f, 4, 2.f));

    const auto glow = load(Make<ZoScnDataBezierEffect>(), 10, header + Words(3) + "026500" + Words(10.f));
    EXPECT_EQ(std::tie(glow->BezierID, glow->EffectPath, glow->EffectInterval), std::tuple(3u, "e", 10.f));

    const std::string spot = Words(1.f, 2.f, 3.f, 0.f, 0.f, 1.f);
    // Neighbouring numbers differ, so a load that is off by one field gives a wrong value. The 2,
    // 70 and 71 are read past: the area id text stays "0", and Template still gets the 12 behind
    // them.
    const auto mine = load(Make<ZoScnDataMine>(), 2,
                           Words(4) + spot + Words(5.f, 6.f, 0, 7, 1, 8, 9, 10, 2, 70, 71, 11, 12, 13, 14, 0.5f));
    EXPECT_EQ(mine->Area.AttachAreaID.Text(), "0");
    EXPECT_EQ(std::tie(mine->Area.Exts.z, mine->Area.CtrlKey, mine->Area.ExportID, mine->AIGen.Template),
              std::tuple(6.f, 8, 10, 12));

    // Three generators by its word, but one in the file.
    const auto wolves = load(Make<ZoScnDataMonster>(), 1,
                             Words(1, 3) + spot + Words(4.f, 5.f, 6.f, 2, 20, 21, 22, 23, 24, 25, 26, 27, 1, 70) +
                                 Words(30, 31, 32, 33, 0.5f, 34, 35, 36, 37, 38, 39, 40, 41, 1));
    EXPECT_EQ(std::tie(wolves->Area.CtrlKey, wolves->Area.LifeTime, wolves->Area.ExportID), std::tuple(21, 22, 27));
    EXPECT_EQ(wolves->Area.AttachAreaID.Text(), "70");
    ASSERT_EQ(wolves->AIGen.size(), 1u);
    EXPECT_EQ(std::tie(wolves->AIGen[0]->TID, wolves->AIGen[0]->PathID, wolves->AIGen[0]->DeadTime),
              std::tuple(30u, 38, 41));

    Reading file(FromHex(Words(0, 8))); // no header, no clips, and nothing on dialogs or shadows
    const auto film = Make<ZoSRECameraAnimation>();
    EXPECT_TRUE(film->LoadForClient(&file.file, 3));
    EXPECT_EQ(film->RelateObjID, 8);
}

// Text

template <class Save>
std::string Text(Save&& save)
{
    // A fresh name for each call keeps tests that run side by side from writing to the same file.
    const std::string path = testing::TempDir() + "lines" + engine::NewGuid();
    ZoTextFile file;
    EXPECT_TRUE(file.OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE));
    save(&file);
    // Closed before it is read, so that what the writer still holds reaches the disk.
    file.Close();
    const std::string text = engine::File::ReadAll(path);
    engine::File::Delete(path);
    return engine::Replace(text, "\r\n", "\n").substr(3); // after the byte order mark
}

TEST(RecordText, ShowsPeopleWhatARecordHolds)
{
    ZoScnDataMine mine;
    mine.ID = 5;
    mine.Name = "a";
    mine.DatSet = {0, 2};
    mine.Area.Pos = {1.5f, 0.1f, -3};
    // Numbers appear in their shortest form, so 0.1 is not printed with the digits of its float
    // value. The data sets end in a comma, and the middle extent is shown as a mark instead of a
    // number.
    EXPECT_EQ(Text([&](ZoTextFile* file) { mine.ExportToTxt(file); }),
              "ID:5\nName:a\nDatSet:0,2,\n"
              "  MineArea-------------------------\n"
              "  Pos:(1.5,0.1,-3)\n  Dir:(0,0,0)\n  Exts:(3,_,3)\n  InitGen:1\n  AutoRevive:0\n  ValidOnce:1\n"
              "  CtrlKey:0\n  MaxNum:1\n  ExportID:0\n  AttachAreaID:0\n"
              "  MineAIGen-------------------------\n"
              "  ResType:0\n  Template:0\n  Refresh:0\n  Number:1\n  HeiOff:0\n");

    ZoScnDataMonster monster;
    const std::string lines = Text([&](ZoTextFile* file) { monster.ExportToTxt(file); });
    EXPECT_NE(lines.find("  AreaType:Terrain\n  NumGen:TYPE1\n"), lines.npos);
    EXPECT_TRUE(lines.ends_with("  DeadTime:0\n  NPCType:NPC_MONSTER\n")) << lines;

    ZoScnCtrl controller;
    const std::string time = "  CtrlTime----------------------\n  Year:-1\n  Month:-1\n  Week:-1\n  Day:-1\n"
                             "  Hours:-1\n  Minutes:0\n";
    EXPECT_EQ(Text([&](ZoTextFile* file) { controller.Save(file); }),
              "  CtrlData--------------------------\n  Key:0\n  ControllerID:0\n  Name:\n  Actived:1\n  WaitTime:0\n"
              "  StopTime:0\n  ActiveTimeInvalid:False\n  StopTimeInvalid:False\n" +
                  time + time + "  ActiveTimeRange:0\n  RepeatActived:0\n");
}

// Generators

TEST(Generator, IdListsAreCountedTexts)
{
    const RecordedLog log;
    const auto save = [](const char* text, bool isGood)
    { return Hex(Written([&](ZoBinaryFile* file) { EXPECT_EQ(ZoScnNpcArea::SaveStringIDs(file, text), isGood); })); };
    // The first number is how many ids follow, so "2,5,7" is the count 2 and the ids 5 and 7.
    EXPECT_EQ(save("2,5,7", true), "020000000500000007000000");
    EXPECT_EQ(save("", true), "00000000");
    EXPECT_EQ(save(",", true), "00000000");
    // A refused list still writes a count of zero, so a reader finds a list in this place. Here
    // the count itself is zero, and in the next line three ids are promised but one is given.
    EXPECT_EQ(save("0", false), "00000000");
    EXPECT_EQ(save("3,5", false), "00000000");
    EXPECT_EQ(save("1,5,7", true), "0100000005000000"); // never more than the count says
    EXPECT_EQ(log.Count("id list"), 0);
    // Text that is no number is logged as well, unlike a count that does not fit, which only
    // fails.
    EXPECT_EQ(save("2,5,x", false), "00000000");
    EXPECT_EQ(save("x", false), "00000000");
    EXPECT_EQ(log.Count("id list"), 2);

    Reading file(FromHex("020000000500000007000000"));
    // The count is not part of the text that comes back.
    EXPECT_EQ(ZoScnNpcArea::LoadStringIDs(&file.file, 5), "5,7");
}

TEST(Generator, AListThatBeginsWithNoNumberFailsTheSave)
{
    const RecordedLog log;
    const auto mine = Make<ZoScnDataMine>();
    mine->Area.AttachAreaID.Text("x,5");
    const auto npcs = Make<ZoSREExclusiveNpc>();
    npcs->NpcKeys.Text("x,5");
    const auto region = Make<ZoScnDataRegion>();
    region->LstStayRegionEvent = {npcs};
    // Both saves must fail for this to pass. The region is tried only after the mine has returned
    // false, and its failure comes from an event nested inside it.
    Written([&](ZoBinaryFile* file) { EXPECT_FALSE(mine->Save(file) || region->SaveClient(file)); });
}

TEST(Generator, MonstersAreSavedWithAsManyGeneratorsAsTheyHave)
{
    ZoScnDataMonster monster;
    monster.ID = 77;
    // A new monster already has one generator, so this makes two.
    monster.AIGen.push_back(Make<ZoScnNpcAIGen>());
    monster.Area.AttachAreaID.Text("1,3");
    Reading file(Saved(monster, false));
    ZoScnDataMonster copy;
    ASSERT_TRUE(copy.Load(&file.file, 5));
    EXPECT_EQ(file.Left(), 0u);
    // The copy also began with one generator, and two after the load show that the list is
    // replaced and not added to.
    EXPECT_EQ(copy.AIGen.size(), 2u);
    // The type follows from the number of generators, as it was never set on the original.
    EXPECT_EQ(copy.Area.NumGen, NPC_NUM_GEN_TYPE::TYPE2);
    // The id went into the file as that of the area, and the copy's own ID stays 0 until someone
    // sets it.
    EXPECT_EQ(copy.Area.AreaID, 77u);
    EXPECT_EQ(copy.ID, 0u);
    EXPECT_EQ(copy.Area.AttachAreaID.Text(), "3");

    // The spare generators are shared by all records, so they are emptied first. The two counted
    // after the reset are then the copy's own, and the first to be handed out again is the one
    // that stood at the front.
    ZoScnData::Destroy();
    const ZoScnNpcAIGen* const generator = copy.AIGen.front();
    copy.Reset();
    EXPECT_EQ(ZoScnData::CachedLstAIGen.Count(), 2u);
    EXPECT_EQ(ZoScnData::GetCachedAIGen(), generator);
}

TEST(Generator, GroupsSuitTypes)
{
    ZoScnNpcArea area;
    // Sets both fields on each call, so no result depends on the one before.
    const auto suits = [&](NPC_TYPE type, NPC_GROUP_TYPE group)
    {
        area.NPCType = type;
        area.GroupType = group;
        return area.IsCorrectType();
    };
    EXPECT_TRUE(suits(NPC_TYPE::NPC_MONSTER, NPC_GROUP_TYPE::BOSS_MOB));
    EXPECT_FALSE(suits(NPC_TYPE::NPC_MONSTER, NPC_GROUP_TYPE::NORMAL_PACK));
    EXPECT_TRUE(suits(NPC_TYPE::MONSTER_NPC_PACK, NPC_GROUP_TYPE::GROUP_PACK));
    EXPECT_FALSE(suits(NPC_TYPE::MONSTER_NPC_PACK, NPC_GROUP_TYPE::NORMAL_MOB));
    EXPECT_TRUE(suits(NPC_TYPE::NPC_SERVER, NPC_GROUP_TYPE::NORMAL_MOB));
}

// Region events

std::string ForServer(ZoScnRegionEvent& event)
{
    return Hex(Written([&](ZoBinaryFile* file) { EXPECT_TRUE(event.SaveForServer(file)); }));
}

TEST(RegionEvent, CameraLockTellsTheServerItsPlace)
{
    ZoSRECameraLock lock;
    lock.CameraPos = {1, 2, 3};
    // The 16 zeros are the eight bytes of id and trigger. Six floats follow, 0, 0, 1 and then the
    // position 1, 2, 3, where 1 is written 0000803f with its lowest byte first.
    EXPECT_EQ(ForServer(lock), std::string(16, '0') + "00000000000000000000803f0000803f0000004000004040");
}

TEST(RegionEvent, ExclusiveNpcsComeBackFromTheirText)
{
    // Event id 9, trigger 1, a count of 3, and the keys 7, 12 and 30 as 07, 0c and 1e.
    const std::string bytes = "090000000100000003000000070000000c0000001e000000";
    Reading file(FromHex(bytes));
    ZoSREExclusiveNpc npcs;
    ASSERT_TRUE(npcs.LoadForServer(&file.file, 16));
    EXPECT_EQ(npcs.EventID, 9u);
    EXPECT_EQ(npcs.EventTriggerType, REGION_EVENT_TRIGGER_TYPE::WORLD_ONCE);
    EXPECT_EQ(npcs.NpcKeys.Text(), "7,12,30");
    EXPECT_EQ(ForServer(npcs), bytes);

    ZoSREExclusiveNpc copy;
    copy.CloneData(&npcs);
    EXPECT_EQ(copy.EventID, 0u);
    // The first 16 digits are left out because they include the event id, which a clone does not
    // take over.
    EXPECT_EQ(ForServer(copy).substr(16), bytes.substr(16));
    // A text set by hand begins with its count, so this is one key, 7, unlike the text read from a
    // file above.
    copy.NpcKeys.Text("1,7");
    EXPECT_EQ(ForServer(copy).substr(16), "0100000007000000");
}

TEST(RegionEvent, BuildingsShareNoProperties)
{
    ZoSREDynamicBuildingEvent event, copy;
    event.Propertys.push_back(Make<ZoMaterialProperty>("_Color", 1, engine::vec4(1)));
    copy.CloneData(&event);
    ASSERT_EQ(copy.Propertys.size(), 1u);
    // The clone gets property objects of its own, so a change to one event cannot show in the
    // other.
    EXPECT_NE(copy.Propertys[0], event.Propertys[0]);
    EXPECT_EQ(copy.Propertys[0]->propertyID, engine::PropertyId("_Color"));
    ZoSRECameraShake other;
    other.CloneData(&event);
    // Cloning from an event of another type leaves the fields at their defaults.
    EXPECT_EQ(other.MaxTime, 400);
}

TEST(RegionEvent, RequirementIsTheSameInEveryVersion)
{
    const std::string bytes = "1e000000050000000200000000000000010000000100000000000000";
    // The lowest and the highest version used in these tests must read the same 28 bytes, starting
    // with level 30 as 1e.
    for (const std::uint32_t version : {1, 23})
    {
        Reading file(FromHex(bytes));
        ZoScnRegionEventReq require;
        ASSERT_TRUE(require.Load(&file.file, version));
        EXPECT_EQ(require.PlayerLevel, 30);
        EXPECT_TRUE(require.NoRepeatReq);
        EXPECT_EQ(Hex(Written([&](ZoBinaryFile* out) { require.Save(out); })), bytes);
    }
}

TEST(DataMd5, NotesEachFile)
{
    ZoDebugScnDataMd5 digests;
    EXPECT_FALSE(digests.HasInfo());
    // Gives a span that is empty but still points somewhere. That is digested as a file without
    // content, giving the MD5 of no bytes, while the span without a pointer below leaves only its
    // name in the list.
    const std::byte nothing[1]{};
    digests.SetScnDataMd5(std::span(nothing, 0), "a");
    digests.SetScnDataMd5({}, "b");
    EXPECT_EQ(digests.GetScnDataMd5(), "a md5: \nd41d8cd98f00b204e9800998ecf8427e\nb");
}

} // namespace
