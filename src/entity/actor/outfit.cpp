// What an actor wears and carries. Its model does the work, and is held meanwhile: a load may end in a script that
// gives the actor back.

#include "engine/rendering/assets/material.h"
#include "entity/zoactorentity.h"
#include "model/parts/zomodelskinimplement.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/hook.h"

namespace
{

// A short name for the lookup that turns bone ids into the names by which the model knows its
// hangers. Methods below translate at this border, so the model gets no ids from them.
constexpr auto BoneName = &ZoModelBoneDef::GetBoneNameByID;

}

bool ZoActorEntity::IsResLoaded(ZoMODEL_TYPE type) const
{
    HOOK(this, type);
    // Without a model there are no parts to ask about, so the answer for the whole actor stands
    // for any type.
    return mModel ? mModel->IsResLoaded(type) : IsLoaded();
}

// Skins

bool ZoActorEntity::HasDefaultSkinInModel() const
{
    HOOK(this);
    return mModel && mModel->HasDefaultSkin;
}

ZoModelSkinSetType ZoActorEntity::GetSkinSet() const
{
    HOOK(this);
    return mSkinSetType;
}

void ZoActorEntity::SetSkinSet(ZoModelSkinSetType skinSetType)
{
    HOOK_VOID(this, skinSetType);
    // Just remembered on the actor, so it works without a model. This call loads and changes no
    // skin.
    mSkinSetType = skinSetType;
}

bool ZoActorEntity::SetModelSkin(const std::string& name, SkinModelType type)
{
    HOOK(this, name, type);
    // The temporary reference lives until the end of the statement and so holds the model through
    // the call, even if mModel is replaced meanwhile. The other changing calls below do the same.
    return mModel && engine::Ref(mModel)->SetModelSkin(name, type);
}

std::string ZoActorEntity::GetCurModelSkin(SkinModelType type) const
{
    HOOK(this, type);
    // An actor without a model gives an empty name.
    return mModel ? mModel->GetCurModelSkin(type) : "";
}

bool ZoActorEntity::RemoveSkin(SkinModelType type)
{
    HOOK(this, type);
    return mModel && engine::Ref(mModel)->RemoveSkin(type);
}

bool ZoActorEntity::FashionDyeing(FashionDyeingInfo* info)
{
    HOOK(this, info);
    // A null info is refused here and does not reach the model.
    return mModel && info && mModel->FashionDyeing(info);
}

std::optional<std::vector<engine::Ref<engine::Material>>> ZoActorEntity::GetSkinInstanceMaterials(
    SkinModelType type) const
{
    HOOK(this, type);
    ZoModelSkinImplement* const skin = mModel ? mModel->GetSkinImplementByType(type) : nullptr;
    // Without a model or a skin part of this type the result is nullopt, which a caller can tell
    // from a skin whose list of materials is empty.
    if (!skin)
        return {};
    return skin->GetInstanceMaterials();
}

// Attachments

bool ZoActorEntity::SetDefaultAttacher()
{
    HOOK(this);
    return mModel && engine::Ref(mModel)->SetDefaultAttacher();
}

void ZoActorEntity::RemoveDefaultAttacher()
{
    HOOK_VOID(this);
    if (mModel)
        engine::Ref(mModel)->RemoveDefaultAttacher();
}

bool ZoActorEntity::EquipAttacher(BONE_DEFINE_ID hangerid, const std::string& file, BONE_DEFINE_ID hhid,
                                  BONE_DEFINE_ID ccid)
{
    HOOK(this, hangerid, file, hhid, ccid);
    // False also when there is no model. Nothing is remembered for later in that case, so the
    // caller has to ask again once a model exists.
    return mModel && engine::Ref(mModel)->EquipAttacher(BoneName(hangerid), file, BoneName(hhid), BoneName(ccid));
}

bool ZoActorEntity::AddEntityAttacher(BONE_DEFINE_ID hangerid, ZoActorEntity* entity, BONE_DEFINE_ID hhid,
                                      BONE_DEFINE_ID ccid)
{
    HOOK(this, hangerid, entity, hhid, ccid);
    // The entity is passed on as it is, null included, so what null means is up to the model.
    return mModel && engine::Ref(mModel)->AddEntityAttacher(BoneName(hangerid), entity, BoneName(hhid), BoneName(ccid));
}

void ZoActorEntity::ChangeAttacherHangPoint(BONE_DEFINE_ID hangerid, BONE_DEFINE_ID newhhid, BONE_DEFINE_ID newccid)
{
    HOOK_VOID(this, hangerid, newhhid, newccid);
    // The hanger stays the same and both of its points change. The follow type is fixed to NONE,
    // as callers here have no say in it.
    if (mModel)
        engine::Ref(mModel)->ChangeAttacherHangPoint(BoneName(hangerid), BoneName(newhhid), BoneName(newccid),
                                                     ATTACH_FOLLOW_TYPE::NONE);
}

engine::Node* ZoActorEntity::GetModelAttacher(BONE_DEFINE_ID hangerid) const
{
    HOOK(this, hangerid);
    // Null stands for a missing model as well as for whatever the model reports as null. The
    // pointer gives the caller no hold on the node.
    return mModel ? mModel->GetModelAttacher(BoneName(hangerid)) : nullptr;
}

ZoActorEntity* ZoActorEntity::GetModelAttacherEntity(BONE_DEFINE_ID hangerid) const
{
    HOOK(this, hangerid);
    return mModel ? mModel->GetModelAttacherEntity(BoneName(hangerid)) : nullptr;
}

void ZoActorEntity::RemoveAttacher(BONE_DEFINE_ID hangerid)
{
    HOOK_VOID(this, hangerid);
    // Gives no answer, unlike DettachEntityHanger, and does nothing without a model.
    if (mModel)
        engine::Ref(mModel)->RemoveAttacher(BoneName(hangerid));
}

bool ZoActorEntity::DettachEntityHanger(BONE_DEFINE_ID hangerid)
{
    HOOK(this, hangerid);
    return mModel && engine::Ref(mModel)->DettachEntityHanger(BoneName(hangerid));
}
