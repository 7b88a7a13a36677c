/*
 * Builds the model of an actor from its file and runs it. LoadModelData asks for the file,
 * OnModelDataLoaded makes a part for each record and loads the skeleton, and OnSkeletonLoaded
 * starts the other parts. These report to OnModelComponentLoaded, which merges the skins and calls
 * Complete when no awaited part is missing. LoadingState tells how far this has come. Calls to
 * parts and to the actor may replace the model, so ResetInfo raises mAssembly, and the loading
 * code compares it after such calls before it goes on.
 */
#include "model/zoentitymodel.h"

#include "action/data/zoactionmandata.h"
#include "action/zologicactionbarman.h"
#include "effects/zoentityeffectcomponent.h"
#include "entity/components/zotransformmove.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/data/zomodelaabbdata.h"
#include "model/data/zomodeldata.h"
#include "model/data/zoskindata.h"
#include "model/parts/zomodelanimationimplement.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/parts/zomodeldyncovimplement.h"
#include "model/parts/zomodelnodeimplement.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/parts/zomodelskinimplement.h"

namespace
{

/// The kinds of parts that a model waits for once its skeleton is there.
constexpr ZoMODEL_TYPE AWAITED_PARTS[] = {ZoMODEL_TYPE::SKIN, ZoMODEL_TYPE::ATTACH, ZoMODEL_TYPE::ANIMATION};

// Shared by all models: ResetInfo puts movers in, GetTransformMove takes them out.
FreeList spareNameMovers;

} // namespace

ZoEntityModel::ZoEntityModel() : ZoEntityComponent(ENTITY_COMP_TYPE::MODEL) {}

ZoEntityModel::~ZoEntityModel() // the editor drops components without OnDestroy
{
    UnbindModelData();
    if (mActionBarMan)
        mActionBarMan->Parent = nullptr;
    // All parts lose their way back to the model before the first one goes to the pool, so none
    // can call a half-destroyed object.
    for (const engine::Ref<ZoModelImplement>& part : mListImplement)
        part->ZoModel = nullptr;
    while (!mListImplement.empty())
        RemoveImplement(mListImplement.back());
}

ZoModelData* ZoEntityModel::ModelData() const
{
    return mData;
}

void ZoEntityModel::ModelData(ZoModelData* data)
{
    // The former data must forget this model before it is let go. Setting the same data again
    // keeps the binding.
    if (mData != data)
        UnbindModelData();
    mData = data;
}

ZoLogicActionBarMan* ZoEntityModel::ActionBarMan() const
{
    return mActionBarMan;
}

void ZoEntityModel::InitComp()
{
    HOOK_OVER_VOID(ZoEntityComponent::InitComp(), this);
    LoadingState = MODEL_LOAD_STATE::INIT;
    Visible = true;
    // The action bar lasts until OnDestroy, so a repeated call only resets the state.
    if (mActionBarMan)
        return;
    mActionBarMan = ZoDraxHelperUtil::GetLogicBarManClass();
    mActionBarMan->SetEntityModel(this);
}

void ZoEntityModel::LoadModelData(const std::string& name)
{
    HOOK_VOID(this, name);
    const engine::Ref<ZoActorEntity> actor = ActorEntity();
    if (!actor)
        return;
    // Keeps the model alive if an answer that comes at once makes the actor drop it.
    const engine::Ref<ZoEntityModel> held = this;
    // Set before the request, because the answer changes it: if it is still the same afterwards
    // and the file isn't waiting, no answer has come.
    LoadingState = MODEL_LOAD_STATE::LOADING_MODEL_DATA;
    mHasReportedFailure = false;
    mActionBarMan->ListenToActor();
    mModelName = name;
    mModelFile.Request(name, {this, &ZoEntityModel::OnModelDataLoaded}, actor->Priority, actor->StayType,
                       actor->AsyncType);
    if (LoadingState == MODEL_LOAD_STATE::LOADING_MODEL_DATA && !mModelFile.IsWaiting()) // nobody will answer
        OnModelDataLoaded(mModelName, nullptr);
}

void ZoEntityModel::OnModelDataLoaded(const std::string& name, engine::Object* asset)
{
    HOOK_VOID(this, name, asset);
    if (!SetModelData(GetModelData(name, asset)))
        return Fail(MODEL_LOAD_STATE::LOADING_MODEL_DATA_ERROR);
    // Done before any part is loaded, so nothing is loaded only to be thrown away.
    SkipRemovableComponents();
    LoadSkeleton();
}

engine::Ref<ZoModelData> ZoEntityModel::GetModelData(const std::string& name, engine::Object* asset)
{
    HOOK(this, name, asset);
    if (!asset || name.empty() || name != mModelName)
    {
        ZoLogMan::LogError({"onLoadModData error data is null: ", name});
        return nullptr;
    }
    engine::Ref<ZoModelData> data = ZoModelData::LoadData(name, asset, ZoEngineRoot::IsEditor() ? this : nullptr);
    if (!data)
        ZoLogMan::LogError({"onLoadModData LoadDataFromBytes error data is null: ", name});
    return data;
}

bool ZoEntityModel::SetModelData(ZoModelData* data)
{
    HOOK(this, data);
    if (!data)
        return false;
    // Has to come before ResetInfo, which takes off the old skeleton. ResetInfo in turn has to
    // come before the new parts are made, since it removes every part in the list.
    if (const engine::Ref actor = ActorEntity())
        actor->KeepPose();
    ResetInfo();
    ModelData(data);
    for (std::size_t i = 0; i < data->ListComponent.size(); ++i)
        NewImplement(data->ListComponent[i]->ModelType(), data->ListComponent[i]);
    if (mActionBarMan)
        mActionBarMan->SetData(data->GetActionManData());
    return true;
}

ZoModelImplement* ZoEntityModel::NewImplement(ZoMODEL_TYPE type, ZoModelCompData* record)
{
    const engine::Ref<ZoModelImplement> part = ZoModelImplement::TakeFromPool(type, this);
    // Only a skin that comes from a record of the file counts as a default one. ResetInfo clears
    // the flag.
    HasDefaultSkin |= record && type == ZoMODEL_TYPE::SKIN;
    return AddModelImplement(part, record) ? part.Get() : nullptr;
}

bool ZoEntityModel::AddModelImplement(const engine::Ref<ZoModelImplement>& part, ZoModelCompData* record)
{
    HOOK(this, part, record);
    if (!part)
        return false;
    // The typed pointers set here are shortcuts to parts that mListImplement owns, and
    // RemoveImplement clears them again. With two parts of one kind the later one counts.
    switch (part->ModelType())
    {
    case ZoMODEL_TYPE::ATTACH:
        if (!ActorEntity() || !ActorEntity()->SkipAttach)
            break;
        // The part isn't in the list yet, so RemoveImplement would do nothing for it and it goes
        // back to the pool directly.
        part->ZoModel = nullptr;
        part->ReturnToPool();
        return false;
    case ZoMODEL_TYPE::SKELETON:
        mSkeleton = static_cast<ZoModelSkeleImplement*>(part.Get());
        mSkeleton->TryLoadRagdoll = TryLoadRagdoll;
        break;
    case ZoMODEL_TYPE::ANIMATION:
        mModelAnimation = static_cast<ZoModelAnimationImplement*>(part.Get());
        break;
    case ZoMODEL_TYPE::NODE:
        mNodeImplement = static_cast<ZoModelNodeImplement*>(part.Get());
        break;
    case ZoMODEL_TYPE::DYNCOV:
        mDynCovImplement = static_cast<ZoModelDynCovImplement*>(part.Get());
        break;
    default:
        break;
    }
    // Listed before it gets its data, so whatever SetData calls already finds it among the parts.
    mListImplement.push_back(part);
    part->SetData(record);
    return true;
}

// Takes the part by value, since callers pass an element of mListImplement itself: after the erase
// a reference would point to nothing, and the part is still needed for the pool.
void ZoEntityModel::RemoveImplement(engine::Ref<ZoModelImplement> part)
{
    if (!part || std::erase(mListImplement, part) == 0)
        return;
    // Sets each shortcut that points to this part to null and leaves the others.
    const auto forget = [&](auto*&... known) { ((known = known == part.Get() ? nullptr : known), ...); };
    forget(mSkeleton, mModelAnimation, mNodeImplement, mDynCovImplement);
    part->ReturnToPool();
}

void ZoEntityModel::SkipRemovableComponents()
{
    HOOK_VOID(this);
    if (!ActorEntity() || !ActorEntity()->SkipRemovableComponents)
        return;
    // Works on a reversed copy of the list, because RemoveImplement erases from the original.
    for (const engine::Ref<ZoModelImplement>& part : Parts(mListImplement.rbegin(), mListImplement.rend()))
        if (part->IsRemovable())
            RemoveImplement(part);
}

void ZoEntityModel::LoadSkeleton()
{
    HOOK_VOID(this);
    if (!mSkeleton)
    {
        const engine::Node* const node = ActorEntity() ? ActorEntity()->Stellet() : nullptr;
        ZoLogMan::LogError(
            {"SetSkeleton error mSkeleton == null pathname:", mModelName, " objname: ", node ? node->Name() : ""});
        return Fail(MODEL_LOAD_STATE::LOADING_SKELETON_ERROR);
    }
    LoadingState = MODEL_LOAD_STATE::LOADING_SKELETON;
    // The skeleton may load at once, and its listeners may put another model in place. A false
    // result then concerns the former model and must not fail the new one.
    const std::uint32_t assembly = mAssembly;
    if (!mSkeleton->LoadModelPart() && assembly == mAssembly)
        Fail(MODEL_LOAD_STATE::LOADING_SKELETON_ERROR);
}

void ZoEntityModel::OnSkeletonLoaded()
{
    HOOK_VOID(this);
    if (!mSkeleton || !mSkeleton->CompObject())
    {
        ZoLogMan::LogError({"load skeleton object error name: ", mSkeleton ? mSkeleton->PathName : "null"});
        return Fail(MODEL_LOAD_STATE::LOADING_SKELETON_ERROR);
    }
    const std::uint32_t assembly = mAssembly;
    SetupTransforms();
    if (ZoActorEntity* const actor = ActorEntity())
        actor->OnSkeletonLoaded(mSkeleton);
    // The actor may have changed the model in its callback; the skeleton used below would then be
    // another one.
    if (assembly != mAssembly)
        return;
    mSkeleton->OnSkeletonLoaded(mData ? mData->EyeMovementsParam.Get() : nullptr);
    DoBeginForSpecialHanger(); // an action may pose a second model before its last part has come

    // Set before the parts are started, because one that is there at once reports during
    // LoadOtherParts. If that completes the model, the state has changed and the test below
    // prevents a second completion.
    LoadingState = MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM;
    const bool hasStarted = HasSkeletonOnly() || LoadOtherParts();
    if (assembly != mAssembly || LoadingState != MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM)
        return;
    // Parts of other kinds aren't waited for, so a model of a skeleton and a node part gets no
    // report that would complete it. It is completed here.
    if (!hasStarted)
        Fail(MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM_ERROR);
    else if (std::ranges::none_of(AWAITED_PARTS, [this](ZoMODEL_TYPE type) { return HasImplement(type); }))
        Complete();
}

bool ZoEntityModel::HasSkeletonOnly() const
{
    HOOK(this);
    return mListImplement.size() == 1 && mSkeleton;
}

bool ZoEntityModel::LoadOtherParts()
{
    const std::uint32_t assembly = mAssembly;
    bool haveAllStarted = true;
    // Goes through a copy, since a part that reports at once may lead to others being removed.
    // Such a part no longer has this model as its ZoModel and is skipped.
    for (const engine::Ref<ZoModelImplement>& part : Parts(mListImplement))
        if (assembly == mAssembly && part->ZoModel == this && part->ModelType() != ZoMODEL_TYPE::SKELETON)
            haveAllStarted &= part->LoadModelPart();
    return haveAllStarted;
}

void ZoEntityModel::OnModelComponentLoaded(const ZoEntityMessageParam& param)
{
    HOOK_VOID(this, param);
    // SKIN stands for finished merging, while SKIN_LOAD, handled in CheckCombineSkin, says that a
    // skin is ready to be merged.
    if (param.LoadType == ZoMODEL_TYPE::SKIN)
        return OnSkinCombined();
    if (param.LoadType == ZoMODEL_TYPE::SKELETON)
        return OnSkeletonLoaded();
    // Merging waits for all skins, as it builds the mesh from all of them. Of three skins that
    // load one after the other, the first two reports end here and the third one leads to the
    // merge.
    if (!IsSkeletonLoaded() || !IsAllModelComponentLoaded(ZoMODEL_TYPE::SKIN))
        return;

    const std::uint32_t assembly = mAssembly;
    CheckCombineSkin(param);
    if (assembly == mAssembly &&
        std::ranges::all_of(AWAITED_PARTS, [this](ZoMODEL_TYPE type) { return IsAllModelComponentLoaded(type); }))
        Complete();
}

void ZoEntityModel::OnModelComponentFailed(const ZoModelImplement& part)
{
    HOOK_VOID(this, part);
    const auto listed = std::ranges::find(mListImplement, &part, &Parts::value_type::Get);
    const bool isAwaited = std::ranges::count(AWAITED_PARTS, part.ModelType()) > 0 && listed != mListImplement.end();
    // The model already stands, so a failed part keeps its former content or is taken off, and the
    // rest goes on. The actor isn't marked as failed.
    if (isAwaited && IsAssembled()) // only this request has failed, and the next must not wait for it
    {
        if (const engine::Ref<ZoModelImplement> failed = *listed; !failed->KeepWhatItHas())
            RemoveImplement(failed);
        return GoOnWithoutPart();
    }
    if (ZoActorEntity* const actor = ActorEntity())
        actor->LoadState = ZoENTITY_LOAD_STATE::LOADING_FAILED;
    // While the model is being built, the loss of an awaited part or of the skeleton ends the load
    // with a failure.
    if ((isAwaited || &part == mSkeleton) && !IsAssembled())
        NotifyEntityLoaded();
}

void ZoEntityModel::Complete()
{
    // Set first, because NotifyEntityLoaded reads from it whether loading went well.
    LoadingState = MODEL_LOAD_STATE::LOADING_SUCCED;
    if (const engine::Ref<ZoActorEntity> actor = ActorEntity())
        actor->OnEachTimeActorEntityLoaded();
    DoBeginForSpecialHanger(); // for a second model that had no size yet: the actor doesn't complete again
}

/// Goes on after a part was taken off or has failed: it may have been the last that the others waited for.
void ZoEntityModel::GoOnWithoutPart()
{
    // Before the skeleton is there nothing waits for the part, and after a failure there is
    // nothing to complete.
    if (LoadingState != MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM && !IsAssembled())
        return;
    // Looks like the report of a loaded skin, so that the usual path merges what is left and
    // checks for completion. If several skins need merging, the last one gives the slot.
    ZoEntityMessageParam bound(ZoMODEL_TYPE::SKIN_LOAD);
    for (const engine::Ref<ZoModelSkinImplement>& skin : Skins())
        if (skin->NeedCombine())
            bound.SkinType = skin->SkinType;
    // The temporary reference holds the model until the call has returned.
    engine::Ref(this)->OnModelComponentLoaded(bound);
}

void ZoEntityModel::Fail(MODEL_LOAD_STATE state)
{
    LoadingState = state;
    NotifyEntityLoaded();
}

void ZoEntityModel::NotifyEntityLoaded()
{
    HOOK_VOID(this);
    const engine::Ref<ZoActorEntity> actor = ActorEntity();
    const bool success = LoadingState == MODEL_LOAD_STATE::LOADING_SUCCED;
    // Several parts may fail in one load, but the actor hears of it once; LoadModelData allows the
    // next report. A success is never held back by this flag.
    if (!actor || (!success && std::exchange(mHasReportedFailure, true)))
        return;
    if (!success)
        actor->LoadState = ZoENTITY_LOAD_STATE::LOADING_FAILED;
    actor->NotifyEntityLoaded(success);
}

bool ZoEntityModel::IsResLoaded(ZoMODEL_TYPE type) const
{
    HOOK(this, type);
    if (type == ZoMODEL_TYPE::SKELETON || type == ZoMODEL_TYPE::ENTITY)
        return IsSkeletonLoaded();
    if (type == ZoMODEL_TYPE::ANIMATION)
        return mModelAnimation && mModelAnimation->IsLoaded();
    // HasImplement is needed because the second test is also true when there is no part of this
    // kind.
    return HasImplement(type) && IsAllModelComponentLoaded(type);
}

bool ZoEntityModel::IsAllModelComponentLoaded(ZoMODEL_TYPE type) const
{
    HOOK(this, type);
    // True for a kind without parts, so a model without attachments doesn't wait for them.
    return std::ranges::all_of(mListImplement,
                               [type](const auto& part) { return part->ModelType() != type || part->IsLoaded(); });
}

// True while a usable model stands, even if the file of the next one is on its way. This relies on
// the order of MODEL_LOAD_STATE: the values up to LOADING_MODEL_DATA_ERROR must be those in which
// the old parts are still in place.
bool ZoEntityModel::IsAssembled() const
{
    if (LoadingState == MODEL_LOAD_STATE::LOADING_SUCCED)
        return true;
    // A loaded actor keeps its model until the file of the next one is there, and for good when that is missing.
    return LoadingState <= MODEL_LOAD_STATE::LOADING_MODEL_DATA_ERROR && ActorEntity() && ActorEntity()->IsLoaded();
}

bool ZoEntityModel::IsSkeletonLoaded() const
{
    return mSkeleton && mSkeleton->IsLoaded();
}

bool ZoEntityModel::HasImplement(ZoMODEL_TYPE type) const
{
    return std::ranges::count(mListImplement, type, &ZoModelImplement::ModelType) > 0;
}

ZoModelImplement* ZoEntityModel::FindImplement(const std::type_info& type) const
{
    // Compares the exact class, so a part of a class derived from the wanted one isn't found.
    for (ZoModelImplement* const part : mListImplement)
        if (typeid(*part) == type)
            return part;
    return nullptr;
}

ZoModelCompData* ZoEntityModel::FindRecord(const std::type_info& type) const
{
    return mData ? mData->FindRecord(type) : nullptr;
}

void ZoEntityModel::CheckCombineSkin(const ZoEntityMessageParam& param)
{
    HOOK_VOID(this, param);
    if (param.LoadType == ZoMODEL_TYPE::SKIN_LOAD && NeedCombineSkin())
        CombineSkins(param.SkinType);
}

bool ZoEntityModel::NeedCombineSkin() const
{
    HOOK(this);
    return ZoModelSkinImplement::COMBINE && std::ranges::any_of(Skins(), &ZoModelSkinImplement::NeedCombine);
}

// Merges all bound skins anew onto the renderer of the skeleton; the type names the slot whose
// arrival is reported afterwards. The skeleton must exist, which OnModelComponentLoaded checks
// before it gets here.
void ZoEntityModel::CombineSkins(SkinModelType type)
{
    HOOK_VOID(this, type);
    mSkeleton->SetSkinRenderer();
    const engine::Ref<engine::SkinnedMeshRenderer> renderer = mSkeleton->SkeletonRender;
    if (!renderer)
        return ZoLogMan::LogError("Combine Skin error of Skeleton.SkeletonRender is Null");

    ZoSkinCombineData& combiner = *ZoSkinCombineData::Instance();
    // The combiner is shared by all models and adds to its lists, so anything left in it would end
    // up in this mesh.
    DestroyRenderMesh();
    engine::Ref<ZoModelSkinImplement> arrived;
    engine::Box bounds;
    for (const engine::Ref<ZoModelSkinImplement>& skin : Skins())
    {
        if (!skin->IsBound())
            continue;
        // The merge then makes new copies from the asset's materials. This is why the dye has to
        // be put on again below.
        skin->ClearInstanceMaterial();
        combiner.AddCombineData(skin->SkinCombineData());
        bounds.Enclose(ZoStelletUtil::GetStelletBounds(skin->CompObject()));
        if (!skin->IsLoaded()) // it shows what it has while another is on its way
            continue;
        // Marks each loaded skin as merged, not just the one that has arrived, since all of them
        // are in the new mesh.
        skin->State = MODEL_PART_LOAD_STATE::LOADING_SUCCEED;
        if (skin->SkinType == type)
            arrived = skin;
    }
    combiner.SetSkinRender(mSkeleton);
    // The renderer has what it needs by now, so the combiner lets go of skins, meshes and
    // materials.
    DestroyRenderMesh();
    // Bounds given in the model file win over the box around all bound skins.
    renderer->LocalBounds(mData && mData->AABBInfo->OverrideBounds() ? mData->AABBInfo->RenderBounds() : bounds);
    Dyeing();
    // Without a skin that has arrived, as after one was taken off, no part can report, so the end
    // of the merge is handled directly.
    if (arrived)
        arrived->NotifyTypeLoaded();
    else
        OnSkinCombined();
}

void ZoEntityModel::OnSkinCombined()
{
    HOOK_VOID(this);
    if (ZoActorEntity* const actor = ActorEntity())
        actor->ResetMaterial();
    ApplyUpdateWhenOffscreen();
}

void ZoEntityModel::DestroyRenderMesh()
{
    HOOK_VOID(this);
    ZoSkinCombineData::Instance()->OnDestroy();
}

void ZoEntityModel::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoEntityComponent::Update(deltaTime), this, deltaTime);
    ForEachImplement([](ZoModelImplement& part) { part.Update(); });
    if (const engine::Ref<ZoLogicActionBarMan> actions = mActionBarMan)
        actions->Update(deltaTime);
    // Parts and actions go on while the model is invisible; only the moving of nodes and of the
    // name is saved.
    if (!Visible)
        return;
    UpdateNodeTransform();
    UpdateSpecialHanger();
}

void ZoEntityModel::LateUpdate()
{
    HOOK_OVER_VOID(ZoEntityComponent::LateUpdate(), this);
    ForEachImplement([](ZoModelImplement& part) { part.LateUpdate(); });
}

void ZoEntityModel::UpdateNodeTransform()
{
    HOOK_VOID(this);
    if (!mNodeImplement || !ActorEntity())
        return;
    mNodeImplement->Begin();
    mNodeImplement->TickMove();
}

void ZoEntityModel::UpdateSpecialHanger()
{
    HOOK_VOID(this);
    if (mNameMove && IsAssembled() && ActorEntity() && ActorEntity()->UpdateHeadName)
        mNameMove->TickMove();
}

void ZoEntityModel::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnEntityLoaded(), this);
    ForEachImplement([](ZoModelImplement& part) { part.OnEntityLoaded(); });
    DoBeginForSpecialHanger();
}

void ZoEntityModel::DoBeginForSpecialHanger()
{
    HOOK_VOID(this);
    if (!IsSkeletonLoaded() || !ActorEntity())
        return;
    // This runs several times in one load, after the skeleton, on completion and in
    // OnEntityLoaded. The mover is made once and then only begun again.
    if (!mNameMove)
        mNameMove = GetTransformMove();
    mNameMove->Begin();
}

engine::Ref<ZoTransformMove> ZoEntityModel::GetTransformMove()
{
    HOOK(this);
    engine::Ref<ZoTransformMove> mover = spareNameMovers.TakeOrMake<ZoTransformMove>();
    mover->SetParent(this);
    return mover;
}

void ZoEntityModel::OnBegin()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnBegin(), this);
    ForEachImplement([](ZoModelImplement& part) { part.OnBegin(); });
    CheckImplementReload();
    SetVisible(true);
    SetRendererVisible(true);
}

void ZoEntityModel::CheckImplementReload()
{
    HOOK_VOID(this);
    if (!mData || !IsSkeletonLoaded())
        return;
    // Holds the records, since loading a part may put other data in place of mData while the loop
    // still uses them.
    const engine::Ref<ZoModelData> data = mData;
    const std::uint32_t assembly = mAssembly;
    // Counts the records of each slot seen so far. For the records Body, Head, Body the numbers
    // passed on are 0, 0 and 1, so the third record belongs to the second body skin.
    std::map<SkinModelType, int> skinsOfSlot;
    // The model and the actor are checked again in each round, because the load in the round
    // before may have changed either.
    for (std::size_t i = 0; i < data->ListComponent.size() && assembly == mAssembly && ActorEntity(); ++i)
    {
        ZoModelCompData* const record = data->ListComponent[i];
        if (record->IsRemovable && ActorEntity()->SkipRemovableComponents)
            continue;
        if (auto* const skin = dynamic_cast<ZoSkinData*>(record))
            ReloadDefaultSkin(*skin, skinsOfSlot[skin->GetSkinType()]++);
        else if (const auto* const attachment = dynamic_cast<ZoAttachData*>(record))
            EquipDefault(*attachment);
    }
}

void ZoEntityModel::ReloadDefaultSkin(ZoSkinData& record, int earlierOfItsSlot)
{
    for (const engine::Ref<ZoModelSkinImplement>& skin : Skins())
    {
        // The count goes down only for skins of the right slot, since the second test isn't
        // reached for others. With 1 the first such skin is passed over and the second one is
        // taken.
        if (!skin->IsSkinType(record.GetSkinType()) || earlierOfItsSlot-- > 0)
            continue;
        // A skin that still shows its default and is merged needs no new load.
        if (skin->IsSkinChanged(&record) || skin->NeedCombine())
        {
            skin->SetData(&record);
            skin->LoadModelPart();
        }
        return;
    }
    // The slot has fewer skins than the file names, so the missing one is made again.
    NewImplement(ZoMODEL_TYPE::SKIN, &record)->LoadModelPart();
}

void ZoEntityModel::OnReset()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnReset(), this);
    if (const engine::Ref<ZoLogicActionBarMan> actions = mActionBarMan)
        actions->OnReset();
    // Done while all attachments are still parts, as TakeOffAdditions may remove some of them.
    for (const engine::Ref<ZoModelAttachImplement>& attachment : GetAllAttachImplement())
        attachment->FreeHandedEntity();
    TakeOffAdditions();
    SetUpdateWhenOffscreen(false);
    mMaterialValues.Clear();
    ForEachImplement([](ZoModelImplement& part) { part.OnReset(); }); // materials too
    // The flag is cleared as it is read, so the bones are removed once.
    if (std::exchange(mSwingBoneAdded, false))
        RemoveSwingBone();
    if (mNameMove)
        mNameMove->PutBack();
    if (!ZoEngineRoot::IsEditor())
        return;
    mNameMove = nullptr;
    if (ZoActorEntity* const actor = ActorEntity())
        actor->ResetEntityAnimator();
}

// Tells whether a part may stay on a reset. A skin is compared by slot and an attachment by
// hanger, not by what they show: if the file names only a body, another body skin stays, and
// CheckImplementReload can put the default back, while a head is taken off. Parts of other kinds
// stay.
bool ZoEntityModel::IsOfModelFile(const ZoModelImplement& part) const
{
    const auto* const skin = dynamic_cast<const ZoModelSkinImplement*>(&part);
    const auto* const attachment = dynamic_cast<const ZoModelAttachImplement*>(&part);
    const auto names = [&](ZoModelCompData* record)
    {
        const auto* const ofSkin = dynamic_cast<ZoSkinData*>(record);
        const auto* const ofAttachment = dynamic_cast<ZoAttachData*>(record);
        // A record that the actor leaves out doesn't count, so a part in its place is an addition.
        const bool isLeftOut = record->IsRemovable && ActorEntity() && ActorEntity()->SkipRemovableComponents;
        return !isLeftOut && ((skin && ofSkin && skin->IsSkinType(ofSkin->GetSkinType())) ||
                              (attachment && ofAttachment && attachment->HangerName == ofAttachment->HangerName));
    };
    if (attachment && attachment->ChildEntity) // its own pool makes it as good as new
        return false;
    return (!skin && !attachment) || (mData && std::ranges::any_of(mData->ListComponent, names));
}

void ZoEntityModel::TakeOffAdditions()
{
    // The copy of the list also keeps each part alive after its removal, so the pointer to the
    // skin can still be tested below.
    for (const engine::Ref<ZoModelImplement>& part : Parts(mListImplement))
    {
        if (IsOfModelFile(*part))
            continue;
        const auto* const skin = dynamic_cast<ZoModelSkinImplement*>(part.Get());
        // Read before the removal, since the part may be reset on its way to the pool.
        const SkinModelType slot = skin ? skin->SkinType : SkinModelType::All;
        RemoveImplement(part);
        if (skin)
            CombineRemainingSkins(slot);
    }
}

void ZoEntityModel::ResetInfo()
{
    HOOK_VOID(this);
    // Raised before anything is taken down, so code further up the call stack can see on return
    // that its model is gone.
    ++mAssembly;
    mDictSkeletonTransforms.Clear();
    mListBJHangPointTransforms.clear();
    mSpinTrans = nullptr;
    mSwingBoneAdded = false;
    if (const engine::Ref<ZoLogicActionBarMan> actions = mActionBarMan)
        actions->Destroy();
    // After the actions, which leave some of their effects where they are.
    if (const engine::Ref effects = ActorEntity() ? ActorEntity()->EffectMan() : nullptr)
        effects->LeaveStellet(ActorEntity()->Stellet());
    // Ends because each call erases the last part; null never enters the list.
    while (!mListImplement.empty())
        RemoveImplement(mListImplement.back());
    HasDefaultSkin = false;
    mBodyHiders = 0;
    mRenderers.clear();
    // The field is emptied before the mover goes to the spares, so this model can't move one that
    // another has taken.
    if (const engine::Ref<ZoTransformMove> mover = std::exchange(mNameMove, nullptr))
        spareNameMovers.GiveBack(*mover, &ZoTransformMove::Reset);
}

void ZoEntityModel::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDestroy(), this);
    // Comes first because it still needs the action bar, which is released next.
    ResetInfo();
    if (const engine::Ref<ZoLogicActionBarMan> actions = std::exchange(mActionBarMan, nullptr))
    {
        ZoDraxHelperUtil::ReleaseLogicBarManClass(actions);
        actions->Parent = nullptr;
    }
    LoadingState = MODEL_LOAD_STATE::INIT;
    Visible = TryLoadRagdoll = mUpdateWhenOffscreen = false;
    mMaterialValues.Clear();
    // Goes through the setter, so that the data forgets this model before it is let go.
    ModelData(nullptr);
    mModelFile.Release();
    mEditerFile.Release();
    mModelName.clear();
    ZoEntityComponent::OnDestroy();
}

void ZoEntityModel::UnbindModelData()
{
    // Data that has been bound to another model since then is left alone.
    if (mData && mData->ModelImplement == this)
        mData->InitClass(nullptr);
}

// Drops spares that belong to no single model, which is why OnDestroy doesn't touch them.
void ZoEntityModel::ReleaseShared()
{
    ZoModelAttachImplement::ReleaseAttachHelper();
    ZoAnimationData::ReleaseSpares();
    ZoActionManData::ReleaseSpares();
    spareNameMovers.Clear();
}
