/*
 * Makes action records by their type, links them to the action that owns them, and resets, copies
 * and stores them. One Describe per kind serves reading and writing alike: the kinds call the base
 * version first, so the shared fields lead in each stored form. What a file's version lacks is
 * passed over, and the field keeps the value it had.
 */
#include "action/data/zoactiondata.h"

#include "action/data/attachrecords.h"
#include "action/data/bodyrecords.h"
#include "action/data/camerarecords.h"
#include "action/data/effectrecords.h"
#include "action/data/shakerecords.h"
#include "action/data/zoactionanimationdata.h"
#include "action/data/zoactionattackactiondata.h"
#include "action/data/zoactionmaterialeffectdata.h"
#include "action/data/zoactionsoundcompdata.h"
#include "foundation/recordfields.h"
#include "foundation/recordtext.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

namespace
{

// Compares the type with the TYPE of one kind after another. The fold stops at the first match, so
// at most one record is made.
template <class... Kinds>
engine::Ref<ZoActionData> MakeRecordAmong(ZoActionDataType type)
{
    engine::Ref<ZoActionData> record;
    ((Kinds::TYPE == type && (record = engine::Make<Kinds>())) || ...);
    return record;
}

} // namespace

engine::Ref<ZoActionData> ZoActionData::CreateActionData(ZoActionDataType type)
{
    HOOK(type);
    return MakeRecordAmong<ZoActionSceneEffectData, ZoActionRoleEffectData, ZoActionSoundCompData,
                           ZoActionAnimationData, ZoActionStartOprationData, ZoActionCameraShakeData,
                           ZoActionCameraAnimationData, ZoActionMaterialEffectData, ZoActionHideData,
                           ZoActionAttachSurroundData, ZoActionAttachHomingData, ZoActionEntityShakeData,
                           ZoActionEntityAttachActionData, ZoActionPostProcessColorGradingData, ZoActionDynBoneData,
                           ZoActionEyeMovementsData, ZoActionAttackActionData, ZoActionChestShakeData>(type);
}

void ZoActionData::InitClass(ZoEntityActionData* owner)
{
    mEntityActionData = owner; // no hook: the owner's destructor calls it
}

// Clear assigns a fresh record of the kind, but the base's assignment does nothing. The base
// fields must therefore be reset here by hand. ActionType is const and survives the reset.
void ZoActionData::OnResetClass()
{
    HOOK_VOID(this);
    TriggerTime = 0;
    CanPlayIgnoreAll = false;
    mEntityActionData = nullptr;
    Clear();
}

bool ZoActionData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, BYTES);
}

bool ZoActionData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, BYTES);
}

bool ZoActionData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    return SaveRecordText(file, *this, LINES);
}

bool ZoActionData::PreLoadData(LOAD_ASYNC loadType)
{
    HOOK(this, loadType);
    return true;
}

bool ZoActionData::CloneData(const ZoActionData* source)
{
    HOOK(this, source);
    if (!source)
        return false;
    TriggerTime = source->TriggerTime;
    CanPlayIgnoreAll = source->CanPlayIgnoreAll;
    // Copy casts the source to this record's kind without a check of its own, so this test has to
    // come first.
    if (source->ActionType != ActionType)
        return false;
    Copy(*source);
    return true;
}

void ZoActionData::Describe(engine::Fields& f)
{
    DescribeNumber(f, "TriggerTime", TriggerTime);
    if (f.Since(32))
        f.Byte("CanPlayIgnoreAll", CanPlayIgnoreAll);
}

bool ZoActionData::IsFixedPoint(const engine::Fields& f)
{
    return f.Since(11) && !f.Since(12);
}

void ZoActionData::DescribeNumber(engine::Fields& f, const char* name, float& value)
{
    if (IsFixedPoint(f))
        f.Fixed4(name, value);
    else
        f(name, value);
}

void DescribeHashedName(engine::Fields& f, const char* key, std::string& name, const char* hashKey, std::uint32_t& hash)
{
    f(key, name);
    // The name has just been read, so the hash fits it in the written form and in files up to
    // version 26. From version 27 on the stored hash replaces it.
    hash = ZoEngineUtil::GetStringHashCode(name);
    if (f.Form(ZoActionData::WRITTEN))
        return;
    // Version 26 has a 32-bit value here that nobody keeps. It must still be consumed, or the
    // fields behind it would be read from the wrong place.
    if (f.Since(27))
        f(hashKey, hash);
    else if (f.Since(26))
        f.Dropped<std::int32_t>();
}
