#pragma once

#include "engine/core/math.h"
#include "scene/data/zoscndata.h"
#include "scene/data/zoscnidlist.h"

enum class NpcGenAreaType
{
    Terrain = 0,
    Box = 1
};

/// How many generators (AIGen) an area has.
enum class NPC_NUM_GEN_TYPE
{
    TYPE1 = 1,
    TYPE2 = 2,
    TYPE3 = 3,
    TYPE4 = 4,
    TYPE5 = 5,
    TYPE6 = 6,
    TYPE7 = 7,
    TYPE8 = 8
};

enum class NPC_TYPE
{
    MONSTER_NPC_PACK = 0,
    NPC_MONSTER = 1,
    NPC_SERVER = 2,
    DYN_MONSTER_PACK = 3
};

enum class NPC_GROUP_TYPE
{
    NORMAL_MOB = 0,
    GROUP_MOB = 1,
    BOSS_MOB = 2,
    GROUP_MOB2 = 3,
    NORMAL_PACK = 4,
    GROUP_PACK = 5,
    GROUP_PACK2 = 6
};

enum class NPC_REFRESH_TYPE
{
    NPC_REFRESH_TYPE_NULL = 0,
    NPC_REFRESH_TYPE_MERGE = 1
};

/// Where monsters or NPCs appear, and when.
struct ZoScnNpcArea
{
    NpcGenAreaType AreaType = NpcGenAreaType::Terrain;
    NPC_NUM_GEN_TYPE NumGen = NPC_NUM_GEN_TYPE::TYPE1;
    engine::vec3 Pos{0}, Dir{0}, Exts{0};
    NPC_TYPE NPCType = NPC_TYPE::MONSTER_NPC_PACK;
    NPC_GROUP_TYPE GroupType = NPC_GROUP_TYPE::NORMAL_MOB;
    bool InitGen = true; // not stored
    std::int32_t AutoRevive = 0;
    bool ValidOnce = true;  // not stored
    std::int32_t GenID = 0; // not stored
    std::int32_t CtrlKey = 0, ActiveIndex = 0, ActiveDelay = 0;
    std::int32_t LifeTime = 0, MaxNum = 1, ExportID = 0;
    std::int32_t AttachNum = 0; // not stored
    std::int32_t BufRegion = 0, StandAction = 0, Patrol = 0;
    bool IsExclusive = false;
    ZoScnIDList AttachAreaID{"0"};
    std::uint32_t AreaID = 0;
    engine::vec3 mServerDir{0}; // not stored

    /// Whether GroupType is one that NPCType can have.
    bool IsCorrectType() const;
    void Reset();
    void CloneData(const ZoScnNpcArea& source);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool Save(ZoTextFile* file);
    void Describe(engine::Fields& f);

    /// Reads a number and that many ids, and gives the ids as text: "5,7".
    static std::string LoadStringIDs(ZoBinaryFile* file, std::uint32_t version);
    /// Writes a list of ids. The text begins with their number: "2,5,7". When that number is wrong, no ids are written
    /// and the answer is false.
    static bool SaveStringIDs(ZoBinaryFile* file, const std::string& text);
};

/// Who appears in such an area.
class ZoScnNpcAIGen : public engine::Counted
{
public:
    explicit ZoScnNpcAIGen(NPC_TYPE type = NPC_TYPE::NPC_MONSTER) : NPCType(type) {}

    std::uint32_t TID = 1;
    std::int32_t Num = 1, Refresh = 0, Aggressive = 0;
    float OffsetTrn = 0;
    std::int32_t FacHelper = 0, FacAccept = 0, DefFacHelper = 0, DefFacAccept = 0;
    std::int32_t PathID = 0, LoopType = 0, SpeedFlag = 0, DeadTime = 0;
    NPC_TYPE NPCType;
    NPC_REFRESH_TYPE RefreshType = NPC_REFRESH_TYPE::NPC_REFRESH_TYPE_NULL;
    std::int32_t RefreshDelayHour = 0, RefreshPeriodHour = 0;
    float RefreshRatio = 1;

    void Reset();
    void CloneData(const ZoScnNpcAIGen& source);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool Save(ZoTextFile* file);
    void Describe(engine::Fields& f);
};

/// The header of a file of generators.
struct ZoScnNpcHeader
{
    std::int32_t Version = 0, NumMonster = 0, NumNpc = 0, NumResArea = 0, NumDynObj = 0, NumCtrl = 0;

    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool Save(ZoTextFile* file);
    void Describe(engine::Fields& f);
};

class ZoScnDataNpc : public ZoScnData
{
public:
    ZoScnDataNpc() : ZoScnDataNpc(ScnDataType::SDT_SERVNPC, NPC_TYPE::NPC_SERVER) {}

    ZoScnNpcArea Area;
    std::vector<engine::Ref<ZoScnNpcAIGen>> AIGen;

    void Reset() override;
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    /// Writes the record, after putting its id and the number of generators into the area.
    bool Save(ZoBinaryFile* file) override;
    void ExportToTxt(ZoTextFile* file) override;
    void Describe(engine::Fields& f) override;

protected:
    ZoScnDataNpc(ScnDataType type, NPC_TYPE npc) : ZoScnData(type), AIGen{engine::Make<ZoScnNpcAIGen>(npc)} {}
};

class ZoScnDataMonster : public ZoScnDataNpc
{
public:
    ZoScnDataMonster() : ZoScnDataNpc(ScnDataType::SDT_MONSTER, NPC_TYPE::NPC_MONSTER) {}
};
