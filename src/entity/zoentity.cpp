/*
 * Loads the asset of an entity, gives the entity a copy of its node and tells the owner how it
 * ended. Load sends the request, OnAssetLoaded takes the answer, and from there OnEntityLoaded or
 * FailLoading leads to the message for the owner. Reset parks a used entity with its node, Begin
 * lends it again, and OnDestroy strips it for a fresh start. Callbacks may end the entity in the
 * middle of a step, so such steps compare mLife before and after them.
 */
#include "entity/zoentity.h"

#include "diagnostics/zologman.h"
#include "effects/art/phantomcreator.h"
#include "effects/zoentityeffectcomponent.h"
#include "engine/core/enumname.h"
#include "entity/components/zoentityshakecomponent.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

/// Makes a copy that is hidden, so that its components start only when it is shown. By then it stands in its place.
Ref<engine::Node> HiddenCopy(engine::Node& original)
{
    // The original is the loaded asset itself, so it gets its own state back once the copy is
    // made.
    const bool isActive = original.IsActiveItself();
    original.Activate(false);
    Ref<engine::Node> copy = ZoStelletUtil::Instantiate(Ref(&original));
    original.Activate(isActive);
    return copy;
}

} // namespace

ZoEntity::ZoEntity() = default;
ZoEntity::~ZoEntity() = default;

// Loading

void ZoEntity::PathName(const std::string& path)
{
    HOOK_VOID(this, path);
    // Setting the same path again keeps the status, so what has loaded or is on its way is not
    // requested twice.
    if (path != mPathName)
        ResStatus = ResStatus::NONE;
    mPathName = path;
}

bool ZoEntity::CanLoad()
{
    HOOK(this);
    // The manager may not exist, so it is checked before it is asked for the asset.
    return !mPathName.empty() && ZoEngineRoot::ResMgr() && ZoEngineRoot::ResMgr()->HasAsset(mPathName);
}

bool ZoEntity::Load()
{
    HOOK(this);
    LoadState = ZoENTITY_LOAD_STATE::LOADING;
    if (!CanLoad())
    {
        ZoLogMan::LogException({"Load asset error: asset not exist, mPathName == ", mPathName});
        FailLoading();
        return false;
    }
    // False here does not mean a failure: a request is under way or was answered before. PathName
    // with another path or DestroyObject makes a new request possible.
    if (ResStatus != ResStatus::NONE)
        return false;
    // Set before the request, because the answer can come within the call. Set afterwards, it
    // would overwrite the result.
    ResStatus = ResStatus::WAIT;
    // A request that is refused is answered too, with null.
    return mAsset.Request(mPathName, {this, &ZoEntity::OnAssetLoaded}, Priority, ASSET_STAY_TYPE::USE_LIFE, AsyncType);
}

void ZoEntity::OnAssetLoaded(const std::string& path, const Ref<engine::Object>& object)
{
    HOOK_VOID(this, path, object);
    // The node of the former path stays in use until this answer comes, and goes even if the
    // answer is a failure.
    DestroyStellet();
    const Ref<engine::Node> original = engine::Cast<engine::Node>(object);
    mObject = original;
    if (original)
    {
        // If the entity is destroyed during SetStellet, OnDestroy raises mLife, say from 3 to 4.
        // It must then not be marked as loaded.
        const std::uint32_t life = mLife;
        SetStellet(HiddenCopy(*original));
        if (life == mLife)
            OnEntityLoaded();
        return;
    }

    if (object)
        ZoLogMan::LogException({"Load Asset Error : mObject is not a Stellet, name == ", path});
    else
    {
        ResStatus = ResStatus::ERROR;
        ZoLogMan::LogError({"Load Asset Error : mObject is null, name == ", path});
    }
    // Released before the owner is told, since the owner's callback may start another load, which
    // a later release would drop.
    mAsset.Release();
    FailLoading();
}

void ZoEntity::SetStellet(engine::Node* node)
{
    HOOK_VOID(this, node);
    // Null does not remove the node; DestroyStellet does that.
    if (!node || mStellet == node)
        return;
    if (mShakeComp) // it holds the node before
        mShakeComp->ClearShake();
    mStellet = node;
    InitStellet();
}

void ZoEntity::OnEntityLoaded()
{
    HOOK_VOID(this);
    // Set before the components are told, so that IsLoaded already holds when they look for
    // something on the node.
    ResStatus = ResStatus::OK;
    LoadState = ZoENTITY_LOAD_STATE::LOADED;
    UpdateHeadName = true;
    const std::uint32_t life = mLife;
    ForEachComponent(
        [](ZoBaseComponent& component)
        {
            if (auto* ofEntity = dynamic_cast<ZoEntityComponent*>(&component))
                ofEntity->OnEntityLoaded();
        });
    // If a component has ended the entity, OnDestroy has set this to null. The extra reference
    // keeps the effect list alive during its own call.
    if (mEffectMan) // once more, for what later components have added
        Ref(mEffectMan)->OnEntityLoaded();
    if (life == mLife)
        NotifyEntityLoaded(true);
}

void ZoEntity::FailLoading()
{
    LoadState = ZoENTITY_LOAD_STATE::LOADING_FAILED;
    NotifyOwner();
}

bool ZoEntity::IsLoaded() const
{
    HOOK(this);
    return ResStatus == ResStatus::OK;
}

bool ZoEntity::LoadingFailed() const
{
    HOOK(this);
    return LoadState == ZoENTITY_LOAD_STATE::LOADING_FAILED;
}

// Notifications

void ZoEntity::NotifyOwner()
{
    // A flag and not a queue: several results before the next Update reach the owner as one
    // message, with the state of that moment.
    mIsNotifyEntityLoadedNextFrame = AsyncType != LOAD_ASYNC::SYNC;
    if (!mIsNotifyEntityLoadedNextFrame)
        NotifyEntityLoaded(IsLoaded());
}

void ZoEntity::NotifyEntityLoaded(bool success)
{
    HOOK_VOID(this, success);
    if (!success && LoadState == ZoENTITY_LOAD_STATE::LOADING)
        LoadState = ZoENTITY_LOAD_STATE::LOADING_FAILED;
    ZoEntityMessageParam param(ZoMODEL_TYPE::ENTITY);
    param.Path = mPathName;
    param.LoadSuccess = success;
    param.SkinType = SkinModelType::Body;
    param.Async = AsyncType;
    NotifyModelLoaded(std::move(param), nullptr);
}

void ZoEntity::NotifyModelLoaded(ZoEntityMessageParam param, const EntityLoadCallback& internalCallback)
{
    HOOK_VOID(this, param, internalCallback);
    // The parameter is a copy, so filling in the entity does not change the caller's.
    param.OutEntity = this;
    InvokeModelLoadedCallback(param, internalCallback);
}

void ZoEntity::InvokeModelLoadedCallback(const ZoEntityMessageParam& param, const EntityLoadCallback& internalCallback)
{
    HOOK_VOID(this, param, internalCallback);
    using enum ZoMODEL_TYPE;
    const std::uint32_t life = mLife;
    if (param.LoadType == SKIN || param.LoadType == ATTACH || param.LoadType == ENTITY)
        OnLoadResource.Raise(param);
    if (life == mLife) // else the model that waits for this may be another entity's by now
        internalCallback(param);
}

// In and out of its pool

bool ZoEntity::CanReuse(const ZoEntityParam& param)
{
    HOOK(this, param);
    if (LoadState == ZoENTITY_LOAD_STATE::NONE || LoadState == ZoENTITY_LOAD_STATE::LOADING)
    {
        ZoLogMan::LogMsg({"Entity CanReuse error loadtype: ", engine::EnumName(LoadState), " entity: ", mPathName});
        return false;
    }
    // Begin does not add or remove these parts, so the entity must have been loaded with the same
    // choices.
    if (param.SkipAttach != SkipAttach || param.SkipRemovableComponents != SkipRemovableComponents)
        return false;
    // Without ragdoll data either wish is fine. With data the present state must match: an entity
    // that is no ragdoll is refused when TryLoadRagdoll is true.
    return !HaveRagdollData() || param.TryLoadRagdoll == IsRagdoll();
}

bool ZoEntity::Begin(const ZoEntityParam& param)
{
    HOOK(this, param);
    InUse = true;
    IsPlaced = !param.PlaceLater;
    AsyncType = param.AsyncType; // also for what its model loads again
    if (param.OnLoadResource)
    {
        OnLoadResource.Clear();
        OnLoadResource += param.OnLoadResource;
    }
    if (LoadState == ZoENTITY_LOAD_STATE::DELETE)
        LoadState = ZoENTITY_LOAD_STATE::LOADED;
    const std::uint32_t life = mLife;
    SetLayer(param.Layer);
    Visible(true);
    InitStellet();
    ForEachComponent([](ZoBaseComponent& component) { component.OnBegin(); });
    // OnBegin may have destroyed the entity, which changes mLife, or parked it, which clears
    // InUse. In both cases the message would reach the wrong user.
    if (life == mLife && InUse)
        NotifyOwner();
    return true;
}

void ZoEntity::Reset(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    // The callbacks go first, so that nothing in the rest of the reset reaches the former owner. A
    // message that is still due is dropped with them.
    OnLoadResource.Clear();
    OnNameCallBack = nullptr;
    mIsNotifyEntityLoadedNextFrame = false;
    mScale = vec3(1);
    OnReset();
    if (mStellet)
        PhantomCreator::RemoveAdded(*mStellet);
    // SetParent applies the local pose that was set last, so the pose of the former user has to be
    // forgotten before it.
    ForgetPose();
    SetParent(parent);
    EntityType = ENTITY_TYPE::NONE;
    UpdateHeadName = IsLoaded();
    InUse = false;
    ++mTimesParked;
}

void ZoEntity::Destroy()
{
    HOOK_VOID(this);
    const Ref<ZoEntity> self = this; // a callback that is dropped may have been the last to hold it
    SetParent(nullptr);
    OnNameCallBack = nullptr;
    OnLoadResource.Clear();
    OnDestroy();
}

void ZoEntity::DestroyStellet()
{
    // The member is null before the node is destroyed, so code that runs meanwhile finds no node
    // instead of a dying one.
    ZoStelletUtil::Destroy(std::exchange(mStellet, nullptr));
}

void ZoEntity::DestroyObject()
{
    HOOK_VOID(this);
    // The copy goes before the asset, because it may still use what the asset holds.
    DestroyStellet();
    mObject = nullptr;
    ResStatus = ResStatus::NONE;
    mAsset.Release();
}

void ZoEntity::OnDestroy()
{
    HOOK_OVER_VOID(ZoComponentOperation::OnDestroy(), this);
    // Raised before anything is taken down, so that a step interrupted by this call can notice it.
    // It is not set back below, and neither is mTimesParked, or an earlier use could be mistaken
    // for the next.
    ++mLife;
    // The components end first, while the node and the asset are still there.
    ZoComponentOperation::OnDestroy();
    DestroyObject();

    mPathName.clear();
    Priority = LOADPRIORITY::NORMAL;
    AsyncType = LOAD_ASYNC::ASYNC;
    StayType = ASSET_STAY_TYPE::USE_LIFE;
    LoadType = ZoENTITY_LOAD_TYPE::WAITING;
    LoadState = ZoENTITY_LOAD_STATE::NONE;
    EntityType = ENTITY_TYPE::NONE;
    mEffectMan = nullptr;
    mShakeComp = nullptr;
    ForgetPose();
    mScale = vec3(1);
    mDirection = {0, 0, 1};
    mLayer = 0;
    Visible(true);
    UpdateHeadName = InUse = IsPlaced = true;
    mIsDebug = IsDissolving = mIsNotifyEntityLoadedNextFrame = false;
}

// Each frame

void ZoEntity::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoComponentOperation::Update(deltaTime), this, deltaTime);
    ZoComponentOperation::Update(deltaTime);
    // The flag is cleared before the call, so a load or Begin started by the owner's callback can
    // set it again for the next Update.
    if (std::exchange(mIsNotifyEntityLoadedNextFrame, false))
        NotifyEntityLoaded(IsLoaded());
}

void ZoEntity::LateUpdate()
{
    HOOK_OVER_VOID(ZoComponentOperation::LateUpdate(), this);
    ZoComponentOperation::LateUpdate();
    // Comes after the components, so that a change of visibility they make in this frame still
    // reaches the node.
    ApplyStelletVisible();
}

// Shaking

ZoEntityShakeComponent* ZoEntity::ShakeComp() const
{
    return mShakeComp;
}

void ZoEntity::ShakeEntity(const ZoShakeParam& param)
{
    HOOK_VOID(this, param);
    if (!mShakeComp)
        mShakeComp = AddEntityComp<ZoEntityShakeComponent>(ENTITY_COMP_TYPE::SHAKE_COMP);
    mShakeComp->BeginShake(param);
}

void ZoEntity::TwistEntity(const engine::Counted* by, float degrees)
{
    HOOK_VOID(this, by, degrees);
    // Without a shake component there is no twist to undo, so 0 makes none. A new one starts
    // disabled because no shake is running, and Update and LateUpdate pass over disabled
    // components.
    if (!mShakeComp && degrees != 0)
    {
        mShakeComp = AddEntityComp<ZoEntityShakeComponent>(ENTITY_COMP_TYPE::SHAKE_COMP);
        mShakeComp->Enable(false);
    }
    if (mShakeComp)
        mShakeComp->Twist(by, degrees);
}

// For derived classes and scripts

bool ZoEntity::SetPlayState(EFFECT_PLAY_STATE state)
{
    HOOK(this, state);
    return true;
}

bool ZoEntity::IsRagdoll()
{
    HOOK(this);
    return false;
}

bool ZoEntity::HaveRagdollData()
{
    HOOK(this);
    // As long as this is false, CanReuse ignores the ragdoll wish. A derived class that returns
    // true must also answer IsRagdoll correctly.
    return false;
}

void ZoEntity::CreateSelfShadow()
{
    HOOK_VOID(this);
}

void ZoEntity::DeleteSelfShadow()
{
    HOOK_VOID(this);
}
