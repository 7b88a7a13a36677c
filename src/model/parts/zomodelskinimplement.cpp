/*
 * Loads a skin, matches its bones by name to the model's skeleton and fills the ZoSkinCombineData
 * from which skins are merged. SetData stores the wanted path, Load derives the path to fetch, and
 * OnLoadModelAsset swaps the skin in through ChangeTo and BindToSkeleton. Until the new skin has
 * proved to fit, the old one stays in use; the mBound fields describe it, and KeepWhatItHas
 * returns to them. A skin that fits also brings its attachments and role effects. A dye is kept in
 * DyeingInfo and applied at once if the materials are ready.
 */
#include "model/parts/zomodelskinimplement.h"

#include "effects/zoeffectparam.h"
#include "engine/services/text.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "model/assets/zomodelskinconfig.h"
#include "model/data/zoskindata.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"
#include "platform/platforminternal.h"
#include "resources/zoresourceman.h"

ZoModelSkinImplement::ZoModelSkinImplement() : ZoModelImplement(ZoMODEL_TYPE::SKIN)
{
    mSkinCombineData->ModelSkin = this;
}

ZoModelSkinImplement::~ZoModelSkinImplement()
{
    // The combine data points back to this part. Clearing the pointer keeps another holder of the
    // data from reaching a destroyed part.
    mSkinCombineData->ModelSkin = nullptr;
}

void ZoModelSkinImplement::SkinPathName(const std::string& path)
{
    if (path == mSkinPathName)
        return;
    // Only while loaded is DyeingInfo the dye of the skin shown. Say A is shown in red and B, dyed
    // blue, is loading when C is asked for: red was saved on the change to B, and blue must not
    // replace it.
    if (IsLoaded())
        mBoundDyeingInfo = DyeingInfo;
    DyeingInfo = nullptr;
    mSkinPathName = path;
}

std::string ZoModelSkinImplement::GetSkinPathName(const std::string& path) const
{
    HOOK(this, path);
    const std::string& plain = path.empty() ? mSkinPathName : path;
    // The variant is looked for only outside the editor and with LoadNewPbrSkin on.
    if (ZoEngineRoot::IsEditor() || !PlatformInternal::LoadNewPbrSkin)
        return plain;
    // For example, "x_MengPi" becomes "x_NewPBR_MengPi", which is used only if such an asset
    // exists. A path without "_MengPi" comes out unchanged.
    const std::string variant = engine::Replace(plain, "_MengPi", "_NewPBR_MengPi");
    return ZoEngineRoot::ResMgr()->HasAsset(variant) ? variant : plain;
}

bool ZoModelSkinImplement::IsSkinType(SkinModelType type) const
{
    HOOK(this, type);
    return SkinType == type;
}

bool ZoModelSkinImplement::IsSkinChanged(const ZoSkinData* record) const
{
    HOOK(this, record);
    // Compares with the path asked for, not with the variant loaded or the skin still shown. A
    // null record counts as no change.
    return record && record->SkinPath() != mSkinPathName;
}

void ZoModelSkinImplement::SetData(ZoModelCompData* record)
{
    HOOK_OVER_VOID(ZoModelImplement::SetData(record), this, record);
    ZoModelImplement::SetData(record);
    // A record of another kind leaves path and type as they are.
    if (const auto* const skin = GetData<ZoSkinData>())
    {
        SkinPathName(skin->SkinPath());
        SkinType = skin->GetSkinType();
    }
}

bool ZoModelSkinImplement::Load()
{
    HOOK_OVER(ZoModelImplement::Load(), this);
    // An empty path is an error only outside the editor.
    if (mSkinPathName.empty() && !ZoEngineRoot::IsEditor())
    {
        ZoLogMan::LogError({"skin LoadModelPart error name: ", mSkinPathName, ActorText()});
        Fail(ZoMODEL_TYPE::SKIN_LOAD);
        return false;
    }
    // The variant goes into PathName alone. mSkinPathName keeps the plain path, or the comparisons
    // in SkinPathName and IsSkinChanged would see a change where there is none.
    PathName = GetSkinPathName(mSkinPathName);
    if (ZoEngineRoot::IsEditor())
        ClearInstanceMaterial();
    return ZoModelImplement::Load();
}

bool ZoModelSkinImplement::OnLoadModelAsset(const std::string& name, engine::Object* asset)
{
    HOOK_OVER(ZoModelImplement::OnLoadModelAsset(name, asset), this, name, asset);
    // An asset that is no longer awaited, because another was asked for meanwhile, ends here and
    // leaves the skin shown untouched.
    if (!IsAwaited(name))
        return false;
    auto* const skin = dynamic_cast<engine::Node*>(asset);
    if (!skin)
    {
        ZoLogMan::LogException({"Load skin error : ", name, " entity: ", ModelPath()});
        Fail(ZoMODEL_TYPE::SKIN_LOAD);
        return false;
    }
    // On failure ChangeTo has already put the former skin back, so Fail runs with that one bound.
    if (!ChangeTo(*skin))
    {
        Fail(ZoMODEL_TYPE::SKIN_LOAD);
        return false;
    }
    // Done only once the new skin fits. After a failure the former skin is still in use, and since
    // mCompObj is the asset itself, that asset is still needed.
    KeepArrivedAsset();
    // From here on the fallback is this skin. mBoundDyeingInfo needs no update, since Dyeing takes
    // DyeingInfo while the part is loaded.
    mBoundPathName = mSkinPathName;
    mIsBoundNewPBR = UseNewPBR;
    // Set before the attachments and effects are loaded, so that a change of state during those
    // calls is seen by the check below and not overwritten.
    State = MODEL_PART_LOAD_STATE::LOADING_SKIN_SUCCEED;
    InitSkinAttachData();
    LoadSkinAttach();
    LoadSkinAttachRoleEffectData();
    if (State == MODEL_PART_LOAD_STATE::LOADING_SKIN_SUCCEED) // else a listener has changed the skin, or given it back
        NotifyTypeLoaded(ZoMODEL_TYPE::SKIN_LOAD);
    return true;
}

bool ZoModelSkinImplement::ChangeTo(engine::Node& skin)
{
    // The local Ref holds the former skin, so it can be put back if the new one does not fit.
    const engine::Ref<engine::Node> before = std::exchange(mCompObj, &skin);
    skin.Activate(false);
    mSkinCombineData->Clear();
    if (IsCompMatchSkeleton() && BindToSkeleton())
        return true;
    // A failed binding may have stored part of its data, for instance when the first renderer had
    // a mesh and the second had none.
    mSkinCombineData->Clear();
    mCompObj = before;
    // Clear has emptied the data of the former skin too, so it is built again from its asset.
    // Without a former skin the data stays empty and IsBound is false.
    if (before)
        BindToSkeleton();
    return false;
}

bool ZoModelSkinImplement::KeepWhatItHas()
{
    HOOK_OVER(ZoModelImplement::KeepWhatItHas(), this);
    if (!IsBound())
        return false;
    // If the paths differ, DyeingInfo was meant for the skin now given up, and the dye of the one
    // shown comes back. If they are equal, DyeingInfo already belongs to it and stays.
    if (std::exchange(mSkinPathName, mBoundPathName) != mBoundPathName)
        DyeingInfo = mBoundDyeingInfo;
    UseNewPBR = mIsBoundNewPBR;
    PathName = HeldPath();
    // Without ready materials the state is the one for which NeedCombine asks for a merge.
    State = mSkinCombineData->IsMaterialReady ? MODEL_PART_LOAD_STATE::LOADING_SUCCEED
                                              : MODEL_PART_LOAD_STATE::LOADING_SKIN_SUCCEED;
    return true;
}

bool ZoModelSkinImplement::BindToSkeleton()
{
    HOOK_OVER(ZoModelImplement::BindToSkeleton(), this);
    if (!COMBINE)
        return true;
    // Belongs to the asset bound before, so it is cleared ahead of the checks that may return
    // early.
    mIsSimpleMeshRender = false;
    if (!ZoModel || !ZoModel->Skeleton() || !mCompObj)
        return false;
    const Renderers renderers = mCompObj->GetAllBelow<engine::SkinnedMeshRenderer>(true);
    // An asset without skinned renderers is accepted if it has a plain mesh renderer. The combine
    // data then stays empty, and NeedCombine keeps the part out of the merge.
    if (renderers.empty())
    {
        mIsSimpleMeshRender = mCompObj->GetBelow<engine::MeshRenderer>(true) != nullptr;
        if (!mIsSimpleMeshRender)
            ZoLogMan::LogError({"skin not found: ", mCompObj->Name(), " entity: ", ModelPath()});
        return mIsSimpleMeshRender;
    }
    // Materials and bones of all renderers are checked before anything is written to the combine
    // data.
    if (!HasAllMaterials(renderers))
        return false;
    std::vector<Bones> boneLists;
    if (!BuildSkinBoneList(renderers, boneLists))
    {
        ZoLogMan::LogError({"BuildSkinBoneList error: ", PathName, " entity: ", ModelPath()});
        return false;
    }

    // A skin for the whole body is passed on as one renderer with its bones. Only the first
    // renderer is used, though the checks above cover all of them.
    if (SkinType == SkinModelType::All)
    {
        std::ranges::for_each(renderers.front()->SharedMaterials(), ZoSkinCombineData::RemoveNormalMap);
        mSkinCombineData->SetCombineInfo(renderers.front(), boneLists.front(), SkinType);
        return true;
    }
    bool isBound = true;
    // The operator does not stop at the first failure, so the remaining renderers are still
    // stored; ChangeTo clears them all when the result is false.
    for (std::size_t i = 0; i < renderers.size(); ++i)
        isBound &= SetSkinData(*renderers[i], boneLists[i]);
    return isBound;
}

bool ZoModelSkinImplement::HasAllMaterials(const Renderers& renderers) const
{
    for (const engine::SkinnedMeshRenderer* const renderer : renderers)
        for (std::size_t i = 0; i < renderer->SharedMaterials().size(); ++i)
            if (!renderer->SharedMaterials()[i])
            {
                ZoLogMan::LogError({"material not found: ", mCompObj->Name(), " entity: ", ModelPath(),
                                    " skinned renderer: ", renderer->Name(), " index: ", i});
                return false;
            }
    return true;
}

bool ZoModelSkinImplement::BuildSkinBoneList(const Renderers& renderers, std::vector<Bones>& boneLists) const
{
    const auto* const config = mCompObj->GetBelow<ZoModelSkinConfig>(true);
    if (!config)
    {
        ZoLogMan::LogMsg({"BuildSkinBoneList get  ZoModelSkinConfig error! path : ", ModelPath()});
        return false;
    }
    for (const engine::SkinnedMeshRenderer* const renderer : renderers)
    {
        // The config is keyed by the renderer's name, so renaming a renderer in the asset without
        // its config entry makes the binding fail.
        const ZoSkinBone* const names = config->GetBoneInfo(renderer->Name());
        if (!names)
        {
            ZoLogMan::LogError({"bone not match to skin boneconfig is null in skin: ", mCompObj->Name()});
            return false;
        }
        Bones& bones = boneLists.emplace_back();
        // The order of the names is kept, and a missing bone fails the whole skin instead of being
        // skipped: vertices refer to bones by index, and a gap would shift all that follow.
        for (const std::string& name : names->BoneList)
            if (!bones.emplace_back(ZoModel->GetSkeletonTransform(name)))
            {
                ZoLogMan::LogError({"bone not found in skeleton : ", name, " entity: ", ModelPath()});
                return false;
            }
    }
    return true;
}

bool ZoModelSkinImplement::SetSkinData(engine::SkinnedMeshRenderer& renderer, const Bones& bones)
{
    engine::Mesh* const mesh = renderer.Mesh();
    if (!mesh)
        return false;
    ZoSkinCombineData::Materials materials = renderer.SharedMaterials();
    std::ranges::for_each(materials, ZoSkinCombineData::RemoveNormalMap);
    // Gives one entry for each submesh. With three submeshes, a fourth material is dropped, and a
    // list of two gets an empty third entry.
    materials.resize(mesh->SubMeshCount());
    mSkinCombineData->SetMaterials(materials, SkinType);
    // Each submesh becomes an entry of its own, and all share the bones of their renderer.
    for (int subMesh = 0; subMesh < mesh->SubMeshCount(); ++subMesh)
        mSkinCombineData->SetCombineInfo({mesh, subMesh}, bones);
    return true;
}

bool ZoModelSkinImplement::IsLoaded() const
{
    HOOK_OVER(ZoModelImplement::IsLoaded(), this);
    // Counts as loaded both with its materials ready and while the merge is still due.
    return State == MODEL_PART_LOAD_STATE::LOADING_SUCCEED || State == MODEL_PART_LOAD_STATE::LOADING_SKIN_SUCCEED;
}

ZoEntityMessageParam ZoModelSkinImplement::CreateMessageParam(ZoMODEL_TYPE type) const
{
    HOOK_OVER(ZoModelImplement::CreateMessageParam(type), this, type);
    ZoEntityMessageParam message = ZoModelImplement::CreateMessageParam(type);
    message.SkinType = SkinType;
    return message;
}

void ZoModelSkinImplement::OnBegin()
{
    HOOK_OVER_VOID(ZoModelImplement::OnBegin(), this);
    // The effects may be there since the load; they are removed before being added again, so none
    // is doubled.
    LoadSkinAttachRoleEffectData();
}

void ZoModelSkinImplement::OnReset()
{
    HOOK_OVER_VOID(ZoModelImplement::OnReset(), this);
    // Both dyes go, so that neither the skin shown nor one on its way gets an old colour back. The
    // skin itself stays bound.
    DyeingInfo = mBoundDyeingInfo = nullptr;
    mSkinCombineData->ResetInstanceMaterials();
}

void ZoModelSkinImplement::SetVisible(bool visible)
{
    HOOK_OVER_VOID(ZoModelImplement::SetVisible(visible), this, visible);
    // Runs over a copy, whose Refs keep the attachments alive even if a call changes the list.
    for (const engine::Ref<ZoModelAttachImplement>& attachment : std::vector(mLstAttachImplement))
        attachment->SetVisible(visible);
}

void ZoModelSkinImplement::DestoryObject()
{
    HOOK_OVER_VOID(ZoModelImplement::DestoryObject(), this);
    DestroyLstAttachImplement();
    RemoveRoleEffects();
    mSkinCombineData->OnDestroy();
    mCompObj = nullptr; // it is the asset itself
    // Comes after mCompObj is cleared, so that the part does not point to an asset it no longer
    // holds.
    ReleaseHeldAsset();
}

void ZoModelSkinImplement::OnResetClass()
{
    HOOK_OVER_VOID(ZoModelImplement::OnResetClass(), this);
    ZoModelImplement::OnResetClass();
    // Cleared directly, because the setter would save the dye of a loaded skin as the bound one.
    mSkinPathName.clear();
    mBoundPathName.clear();
    SkinType = SkinModelType::All;
    DyeingInfo = mBoundDyeingInfo = nullptr;
    mIsSimpleMeshRender = UseNewPBR = mIsBoundNewPBR = false;
}

bool ZoModelSkinImplement::NeedCombine() const
{
    HOOK(this);
    return !mIsSimpleMeshRender && State == MODEL_PART_LOAD_STATE::LOADING_SKIN_SUCCEED;
}

void ZoModelSkinImplement::ClearInstanceMaterial()
{
    HOOK_VOID(this);
    mSkinCombineData->ClearInstanceMaterial();
}

bool ZoModelSkinImplement::IsMaterialReady() const
{
    HOOK(this);
    return IsLoaded() && mSkinCombineData->IsMaterialReady;
}

bool ZoModelSkinImplement::FashionDyeing(FashionDyeingInfo* info)
{
    HOOK(this, info);
    if (!info)
        return false;
    // Stores a copy of the caller's dye and keeps the former one for its second colour. If that
    // had Count 2 with blue as Color2 and red now comes with Count 1, the result is red and blue
    // with Count 2.
    const auto before = std::exchange(DyeingInfo, engine::Make<FashionDyeingInfo>(*info));
    if (before && info->Count < 2) // the second colour stays, also after the next merge
    {
        DyeingInfo->Count = before->Count;
        DyeingInfo->Color2 = before->Color2;
    }
    // True here means that the dye is stored; the colour shows after the next merge.
    if (!IsMaterialReady())
        return true;
    // Null makes Dyeing use the stored dye. Passing info would overwrite it and lose the second
    // colour carried over above.
    const bool isDyed = Dyeing(nullptr);
    if (ZoActorEntity* const actor = Actor())
        actor->ResetMaterial(); // looks show copies of these materials
    return isDyed;
}

bool ZoModelSkinImplement::Dyeing(FashionDyeingInfo* info)
{
    HOOK_OVER(ZoModelImplement::Dyeing(info), this, info);
    if (info)
        DyeingInfo = engine::Make<FashionDyeingInfo>(*info);
    // While another skin loads, DyeingInfo belongs to that one, so the materials still shown get
    // the bound dye. When the same path loads again, DyeingInfo fits both.
    const bool isAnotherOnItsWay = !IsLoaded() && mSkinPathName != mBoundPathName;
    const engine::Ref<FashionDyeingInfo> shown = isAnotherOnItsWay ? mBoundDyeingInfo : DyeingInfo;
    return shown && mSkinCombineData->FashionDyeing(*shown);
}

void ZoModelSkinImplement::InitSkinAttachData()
{
    HOOK_VOID(this);
    // Done before the config is looked for, so the old attachments go even if the new skin has
    // none.
    DestroyLstAttachImplement();
    const auto* const config = mCompObj ? mCompObj->GetBelow<ZoModelSkinAttachConfig>(true) : nullptr;
    if (!config)
        return;
    for (const engine::Ref<ZoAttachData>& record : config->GetLstSkinAttachInfo())
    {
        const auto attachment = engine::Cast<ZoModelAttachImplement>(TakeFromPool(ZoMODEL_TYPE::ATTACH, ZoModel));
        attachment->SetData(record);
        if (ZoModel && !ZoModel->IsRendererVisible()) // what came with a skin is hidden with the body
            attachment->SetVisible(false);
        mLstAttachImplement.push_back(attachment);
    }
}

void ZoModelSkinImplement::LoadSkinAttach()
{
    HOOK_VOID(this);
    if (ZoModel && !mLstAttachImplement.empty())
        ZoModel->LoadSkinAttach(mLstAttachImplement);
}

void ZoModelSkinImplement::DestroyLstAttachImplement()
{
    HOOK_VOID(this);
    // The list is emptied first, so code that runs during the return to the pool does not meet
    // attachments already given back.
    for (const engine::Ref<ZoModelAttachImplement>& attachment : std::exchange(mLstAttachImplement, {}))
    {
        attachment->ZoModel = nullptr; // the elements on the actor and its weapons stay
        attachment->ReturnToPool();
    }
}

void ZoModelSkinImplement::LoadSkinAttachRoleEffectData()
{
    HOOK_VOID(this);
    const engine::Ref<ZoActorEntity> actor = Actor();
    if (!actor || !mCompObj)
        return;
    // Stands before the config check, so a skin without effects still ends those of the skin
    // before it.
    RemoveRoleEffects();
    const auto* const config = mCompObj->GetBelow<ZoModelSkinAttachRoleEffectConfig>(true);
    if (!config)
        return;
    for (const engine::Ref<ZoSkinAttachRoleEffectData>& record : config->GetLstSkinAttachRoleEffectInfo())
    {
        if (record->EffectName.empty())
            continue;
        ZoEffectParam effect(record->EffectName, EffectLV::NORMAL);
        effect.LocalPosition = record->LocalPosition;
        effect.LocalRotation = record->LocalRotation;
        effect.RelativeModelType = record->RelativeModelTypeEnum();
        // The record's bind point counts only when the effect is not placed relative to a part of
        // the model.
        effect.BindPoint = effect.RelativeModelType == ZoMODEL_TYPE::NONE ? record->BindPoint : "";
        effect.AttachHangerName = record->BindAttachHangerName;
        effect.FollowScale = record->FollowScale;
        // The id is the only handle by which RemoveRoleEffects can end the effect later.
        mLstAttachRoleEffectID.push_back(actor->AddEffect(effect));
    }
}

void ZoModelSkinImplement::RemoveRoleEffects()
{
    // The ids are forgotten even without an actor. The actor is asked for again before each
    // removal, so one that goes away in between is not used.
    for (const std::uint32_t id : std::exchange(mLstAttachRoleEffectID, {}))
        if (ZoActorEntity* const actor = Actor())
            actor->RemoveEffect(id);
}
