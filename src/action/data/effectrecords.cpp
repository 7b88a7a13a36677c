/*
 * Loads effect assets ahead of use and describes the two kinds of effect records. Both share the
 * asset name and the preloading of their base, but each describes EffectName itself, after the
 * common fields. Fields that came with later versions sit behind version checks, and an older
 * record leaves those members as they are.
 */
#include "action/data/effectrecords.h"

#include "engine/core/enumname.h"
#include "engine/core/fields.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

bool ActionEffectData::PreLoadData(LOAD_ASYNC loadType)
{
    HOOK_OVER(ZoActionData::PreLoadData(loadType), this, loadType);
    ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    // Without a resource manager or a name the result is false and nothing is requested.
    return resources && !EffectName.empty() &&
           resources->GetAsset(EffectName, {}, LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE, loadType);
}

std::string ZoActionRoleEffectData::RelativeModelType() const
{
    return engine::EnumName(mRelativeModelType);
}

bool ZoActionRoleEffectData::RelativeModelType(std::string_view name)
{
    // Takes a member's name or its number; the result tells whether the text was understood.
    return engine::SetByNameOrNumber(mRelativeModelType, name);
}

engine::vec3 ZoActionRoleEffectData::LocalRotationEuler() const
{
    // Only the quaternion is kept, so the angles read back may differ from those set, though they
    // mean the same rotation.
    return engine::ToEuler(LocalRotation);
}

void ZoActionRoleEffectData::LocalRotationEuler(const engine::vec3& degrees)
{
    LocalRotation = engine::FromEuler(degrees);
}

void ZoActionRoleEffectData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("EffectName", EffectName);
    f("BindPoint", BindPoint);
    if (f.Since(22))
        f("BindAttachHangerName", BindAttachHangerName);
    f.Byte("DestroyByAction", DestroyByAction);
    f.Byte("AttachToActor", AttachToActor);
    if (f.Since(19))
    {
        f("LocalPosition", LocalPosition);
        f("LocalRotation", LocalRotation);
    }
    // The scale has two places but is visited at most once: here in the LINES form, whatever the
    // version, and at the very end in other forms since version 43. A version 42 record in another
    // form has no scale at all.
    if (f.Form(LINES))
        f("LocalScale", LocalScale);
    if (f.Since(20))
    {
        f("mRelativeModelType", mRelativeModelType);
        f("SubRelativeAttacher", SubRelativeAttacher);
    }
    if (f.Since(29))
        f.Byte("CanPlayWithInactive", CanPlayWithInactive);
    if (f.Since(31))
        f.Byte("FollowScale", FollowScale);
    if (f.Since(43) && !f.Form(LINES))
        f("LocalScale", LocalScale);
}

void ZoActionSceneEffectData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("EffectName", EffectName);
    f("Offset", Offset);
    f("Rot", Rot);
    f.Byte("OffsetFollow", OffsetFollow);
    f.Byte("RotFollow", RotFollow);
    // For example, a version 7 record has SetToGround but not UsingBeginCastPos, which needs
    // version 9.
    if (f.Since(5))
        f.Byte("SetToGround", SetToGround);
    if (f.Since(9))
        f.Byte("UsingBeginCastPos", UsingBeginCastPos);
}
