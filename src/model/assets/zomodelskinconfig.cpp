/*
 * Converts between the plain entries stored with a skin and the record objects used elsewhere. The
 * Get methods build new records from the entries, and the Set methods throw the old entries away
 * and rebuild them from records. Both directions share the copy templates above the classes, so a
 * field missing there is lost on the way. Bone lists are not converted; they are looked up by the
 * name of their renderer.
 */
#include "model/assets/zomodelskinconfig.h"

#include "model/data/zoskindata.h"
#include "script/hook.h"

namespace
{

const auto skinConfigRegistered = engine::Register<ZoModelSkinConfig>("ZoModelSkinConfig");
const auto skinAttachConfigRegistered = engine::Register<ZoModelSkinAttachConfig>("ZoModelSkinAttachConfig");
const auto skinEffectConfigRegistered =
    engine::Register<ZoModelSkinAttachRoleEffectConfig>("ZoModelSkinAttachRoleEffectConfig");

/// Entries and records have these under the same names.
template <class From, class To>
void CopyHanging(const From& from, To& to)
{
    // The name is left to the callers, because a record offers it through methods and an entry as
    // a plain field.
    to.HangerName = from.HangerName;
    to.ParentHangPoint = from.ParentHangPoint;
    to.ChildHangPoint = from.ChildHangPoint;
    to.IsRemovable = from.IsRemovable;
}

// Serves both directions, from entry to record and back. The Euler angles and the three relative
// texts are not among the copied fields.
template <class From, class To>
void CopyRoleEffect(const From& from, To& to)
{
    to.EffectName = from.EffectName;
    to.BindPoint = from.BindPoint;
    to.BindAttachHangerName = from.BindAttachHangerName;
    to.FollowScale = from.FollowScale;
    to.PosRotDesc = from.PosRotDesc;
    to.LocalPosition = from.LocalPosition;
    // A rotation of four zeros becomes the identity here, so neither side receives a quaternion
    // without length from this copy.
    to.LocalRotation = engine::OrIdentity(from.LocalRotation);
}

} // namespace

void ZoSkinBone::Describe(engine::Fields& f)
{
    f("RenderName", RenderName);
    f("BoneList", BoneList);
}

const ZoSkinBone* ZoModelSkinConfig::GetBoneInfo(const std::string& renderName) const
{
    HOOK(this, renderName);
    // The result points into the list. Adding bones or clearing the list can make it invalid, so
    // it should not be kept across such calls.
    const auto found = std::ranges::find(BoneNameList, renderName, &ZoSkinBone::RenderName);
    return found == BoneNameList.end() ? nullptr : &*found;
}

void ZoModelSkinConfig::CreateSkinBones(const std::string& renderName, const std::vector<std::string>& boneNames)
{
    HOOK_VOID(this, renderName, boneNames);
    // Names are not compared with those already there. A second entry for the same renderer stays
    // hidden behind the first in GetBoneInfo.
    BoneNameList.push_back({renderName, boneNames});
}

void ZoModelSkinConfig::Clear()
{
    HOOK_VOID(this);
    BoneNameList.clear();
}

void ZoModelSkinConfig::Describe(engine::Fields& f)
{
    f("BoneNameList", BoneNameList);
}

void ZoSkinAttachInfo::Describe(engine::Fields& f)
{
    f("Name", Name);
    f("HangerName", HangerName);
    f("ParentHangPoint", ParentHangPoint);
    f("ChildHangPoint", ChildHangPoint);
    f("IsRemovable", IsRemovable);
}

// The records are new at each call. Changing one does not change the stored entry until the list
// is handed to SetSkinAttachInfo.
std::vector<engine::Ref<ZoAttachData>> ZoModelSkinAttachConfig::GetLstSkinAttachInfo() const
{
    HOOK(this);
    std::vector<engine::Ref<ZoAttachData>> records;
    for (const ZoSkinAttachInfo& entry : ListAttachData)
    {
        ZoAttachData& record = *records.emplace_back(engine::Make<ZoAttachData>());
        record.Name(entry.Name);
        CopyHanging(entry, record);
    }
    return records;
}

// Replaces the whole list, so an empty argument leaves it empty. No record may be null, since each
// is read without a test.
void ZoModelSkinAttachConfig::SetSkinAttachInfo(const std::vector<engine::Ref<ZoAttachData>>& records)
{
    HOOK_VOID(this, records);
    Clear();
    for (const engine::Ref<ZoAttachData>& record : records)
    {
        ZoSkinAttachInfo& entry = ListAttachData.emplace_back();
        entry.Name = record->Name();
        CopyHanging(*record, entry);
    }
}

void ZoModelSkinAttachConfig::Clear()
{
    HOOK_VOID(this);
    ListAttachData.clear();
}

void ZoModelSkinAttachConfig::Describe(engine::Fields& f)
{
    f("ListAttachData", ListAttachData);
}

void ZoSkinAttachRoleEffectInfo::Describe(engine::Fields& f)
{
    f("EffectName", EffectName);
    f("BindPoint", BindPoint);
    f("BindAttachHangerName", BindAttachHangerName);
    f("FollowScale", FollowScale);
    f("PosRotDesc", PosRotDesc);
    f("LocalPosition", LocalPosition);
    f("LocalRotationEuler", LocalRotationEuler);
    f("LocalRotation", LocalRotation);
    // Entries rebuilt from records have these three empty, since CopyRoleEffect does not carry
    // them.
    f("RelativeModelDesc", RelativeModelDesc);
    f("RelativeModelType", RelativeModelType);
    f("SubRelativeAttacher", SubRelativeAttacher);
}

std::vector<engine::Ref<ZoSkinAttachRoleEffectData>> ZoModelSkinAttachRoleEffectConfig::GetLstSkinAttachRoleEffectInfo()
    const
{
    HOOK(this);
    std::vector<engine::Ref<ZoSkinAttachRoleEffectData>> records;
    // The Euler angles stay behind here, and the records get the turn from LocalRotation alone.
    for (const ZoSkinAttachRoleEffectInfo& entry : ListAttachRoleEffectData)
        CopyRoleEffect(entry, *records.emplace_back(engine::Make<ZoSkinAttachRoleEffectData>()));
    return records;
}

// As with the attachments, the old entries go first and the records must not be null.
void ZoModelSkinAttachRoleEffectConfig::SetSkinAttachRoleEffectInfo(
    const std::vector<engine::Ref<ZoSkinAttachRoleEffectData>>& records)
{
    HOOK_VOID(this, records);
    Clear();
    for (const engine::Ref<ZoSkinAttachRoleEffectData>& record : records)
    {
        ZoSkinAttachRoleEffectInfo& entry = ListAttachRoleEffectData.emplace_back();
        CopyRoleEffect(*record, entry);
        // Taken over in this direction only, so that the stored angles belong to the same record
        // as the rotation.
        entry.LocalRotationEuler = record->LocalRotationEuler();
    }
}

void ZoModelSkinAttachRoleEffectConfig::Clear()
{
    HOOK_VOID(this);
    ListAttachRoleEffectData.clear();
}

void ZoModelSkinAttachRoleEffectConfig::Describe(engine::Fields& f)
{
    f("ListAttachRoleEffectData", ListAttachRoleEffectData);
}
