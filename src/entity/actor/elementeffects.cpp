/*
 * Keeps the element looks of an actor in ElementInfoLst, where model type, hanger name and the
 * mesh emission flag together identify an entry. A setter fills or replaces an entry, marks it
 * dirty, starts its effect and then tries to show its shader values. Entries of type ENTITY go
 * through mElementLook to the actor's own node, the others to the model. What cannot be shown yet
 * stays dirty in the list until ApplyElementInfo runs again.
 */
#include "effects/zoentityeffectcomponent.h"
#include "entity/actor/elementlook.h"
#include "entity/zoactorentity.h"
#include "model/elementeffectinfo.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

// Keeps the id of the started effect in the info and so overwrites an earlier id. Callers
// therefore deal with the effect of an earlier entry before they come here.
void PlayElementEffect(ZoActorEntity& entity, ElementEffectInfo& info)
{
    if (!info.CanAdd())
        return;
    ZoEffectParam param(info.EffectPathName, EffectLV::NORMAL);
    param.BindPoint = info.EffectBindPoint;
    param.AttachHangerName = param.SubRelativeAttacher = info.HangerName;
    param.IsInAttach = true;
    param.RelativeModelType = info.Type;
    info.EffectID = entity.AddEffect(std::move(param));
}

} // namespace

Ref<ElementEffectInfo> ZoActorEntity::FindElementInfo(ZoMODEL_TYPE type, const std::string& hanger,
                                                      bool isMeshEmission) const
{
    // Walks a copy of the list, whose references keep the entries alive. The first match wins, and
    // null means that there is none.
    for (const Ref<ElementEffectInfo>& info : std::vector(ElementInfoLst))
        if (info->IsElementType(type, hanger, isMeshEmission))
            return info;
    return nullptr;
}

void ZoActorEntity::SetElementEffectInfo(ZoMODEL_TYPE modeltype, BONE_DEFINE_ID hangerid, bool ismeshemission,
                                         const std::string& effectbindpoint, const std::string& effectpathname,
                                         const std::string& texturepathname, const std::string& textureNbpathname,
                                         float rimwidth, std::int32_t lerptype, const engine::Color& rimcolor,
                                         float illuminate, float specilluminate, float specilluminatefactor,
                                         const engine::Color& tintColor1, const engine::Color& tintColor2)
{
    HOOK_VOID(this, modeltype, hangerid, ismeshemission, effectbindpoint, effectpathname, texturepathname,
              textureNbpathname, rimwidth, lerptype, rimcolor, illuminate, specilluminate, specilluminatefactor,
              tintColor1, tintColor2);
    if (!InUse) // an actor in its pool takes none
        return;
    // Entries are compared by bone name, so the id is translated before the search.
    const std::string hanger = ZoModelBoneDef::GetBoneNameByID(hangerid);
    Ref<ElementEffectInfo> info = FindElementInfo(modeltype, hanger, ismeshemission);
    // A matching entry is reused in place. Its last effect is dealt with while the info still has
    // the old path and effect id, which the lines below overwrite.
    if (info)
        info->RemoveLastEffect(this, effectpathname);
    else
        info = ElementInfoLst.emplace_back(engine::Make<ElementEffectInfo>());

    info->Type = modeltype;
    info->HangerName = hanger;
    info->IsMeshEmissionEffect = ismeshemission;
    info->EffectPathName = effectpathname;
    info->EffectBindPoint = effectbindpoint;
    info->TexturePathName = texturepathname;
    info->TextureNBPathName = textureNbpathname;
    info->TintColor1 = tintColor1;
    info->TintColor2 = tintColor2;
    info->ShaderRimWidth = rimwidth;
    info->ShaderLerpType = lerptype;
    info->ShaderRimColor = rimcolor;
    info->ShaderIlluminate = illuminate;
    info->ShaderSpecIlluminate = specilluminate;
    info->ShaderSpecIlluminateFactor = specilluminatefactor;
    // Without this, a reused entry that was applied before would be skipped by
    // SetElementInfoToRender, and its new values would not show.
    info->Dirty = true;

    PlayElementEffect(*this, *info);
    if (IsLoaded())
        ApplyElementInfo();
}

void ZoActorEntity::SetElementInfo(ElementEffectInfo* srcinfo)
{
    HOOK_VOID(this, srcinfo);
    if (!srcinfo || !InUse)
        return;
    // The entity gets an entry of its own, so the source may go on belonging to another entity's
    // list.
    const auto info = engine::Make<ElementEffectInfo>();
    info->Copy(*srcinfo);
    info->Dirty = true; // whether the source has applied it says nothing of this entity
    if (const auto replaced = FindElementInfo(info->Type, info->HangerName, info->IsMeshEmissionEffect))
    {
        // Taken off the list before its effect is removed, so that code reached from there no
        // longer finds it. The local reference keeps it alive until then.
        std::erase(ElementInfoLst, replaced);
        replaced->RemoveEffect(this);
    }
    ElementInfoLst.push_back(info);

    PlayElementEffect(*this, *info);
    // An entry for a part of the model goes straight to the model without asking IsLoaded. An
    // ENTITY entry, or any entry while there is no model, takes the other way through the whole
    // list.
    if (mModel && info->Type != ZoMODEL_TYPE::ENTITY)
        mModel->ApplyElementInfo(info);
    else if (IsLoaded())
        ApplyElementInfo();
}

void ZoActorEntity::ApplyElementInfo()
{
    HOOK_VOID(this);
    // A failed write leaves the entry dirty for the next call. For example, an entry for a model
    // part yields false while mModel is null.
    for (const Ref<ElementEffectInfo>& info : std::vector(ElementInfoLst))
        if (info->Type == ZoMODEL_TYPE::ENTITY ? SetElementInfoToRender(info)
                                               : mModel && mModel->ApplyElementInfo(info))
            info->Dirty = false;
}

bool ZoActorEntity::SetElementInfoToRender(ElementEffectInfo* info)
{
    HOOK(this, info);
    // False also stands for an entry that is already applied, which then simply stays clean.
    if (!info || !info->Dirty || !Stellet())
        return false;
    if (!mElementLook)
        mElementLook = std::make_unique<ElementLook>();
    return mElementLook->Apply(*Stellet(), *info);
}

void ZoActorEntity::RemoveElementInfo()
{
    HOOK_VOID(this);
    // The list is emptied first, so a call that comes back during the removal sees no entries. The
    // swapped-out list keeps them alive for the loop.
    for (const Ref<ElementEffectInfo>& info : std::exchange(ElementInfoLst, {}))
        info->RemoveEffect(this);
}

void ZoActorEntity::CopyEntityModelAndEffect(ZoActorEntity* srcentity, bool isModel)
{
    HOOK_VOID(this, srcentity, isModel);
    const Ref<ZoActorEntity> source = srcentity;
    if (!source)
        return;
    if (isModel && mModel)
        Ref(mModel)->CopyModel(source->Model());
    CopyEntityEffect(source);
    // The copy of the list matters if the source is this very actor, since SetElementInfo changes
    // the list while the loop runs.
    for (const Ref<ElementEffectInfo>& info : std::vector(source->ElementInfoLst))
        SetElementInfo(info);
}

void ZoActorEntity::SetSpecialParticleRender()
{
    HOOK_VOID(this);
    if (const Ref<ZoEntityEffectComponent> effects = EffectMan())
        effects->SetSpecialParticleRender();
}
