/*
 * Leads an actor through loading, use, return to its pool and destruction, and passes its shadow,
 * outline and visibility on to its model. A path with the model extension goes to LoadModel; the
 * model then reports through OnSkeletonLoaded, which swaps the node, and
 * OnEachTimeActorEntityLoaded, which completes the entity at first and later only refreshes it.
 * Other paths are loaded by ZoEntity. Reset clears what one use has set but keeps the components,
 * while OnDestroy lets them go too. Update settles the shadow, and LateUpdate checks whether the
 * action needs its animation again.
 */
#include "entity/zoactorentity.h"

#include "camera/zocamera.h"
#include "diagnostics/zologman.h"
#include "effects/material/zomaterialman.h"
#include "effects/zoentityeffectcomponent.h"
#include "engine/animation/animator.h"
#include "engine/animation/crowdplayer.h"
#include "engine/core/time.h"
#include "entity/actor/elementlook.h"
#include "entity/actor/ownmaterials.h"
#include "entity/animator/zoentityanimator.h"
#include "entity/components/zoentityragdoll.h"
#include "entity/pool/zoactorentitypool.h"
#include "foundation/contentlayout.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/data/zomodeldata.h"
#include "model/elementeffectinfo.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"
#include "scene/data/zomaterialproperty.h"
#include "scene/zoshadowmanager.h"
#include "script/hook.h"
#include "world/debug/zodebugaabb.h"

using engine::Ref;

ZoActorEntity::ZoActorEntity() = default;

ZoActorEntity::~ZoActorEntity()
{
    // The manager is counted by reference and may outlive the actor, so it is told that nobody
    // holds it any more.
    if (mMaterialMan)
        mMaterialMan->HeldBy(nullptr);
}

ZoEntityAnimator* ZoActorEntity::AnimatorComp() const
{
    return mAnimatorComp;
}

ZoEntityRagdoll* ZoActorEntity::RagdollComp() const
{
    return mRagdollComp;
}

ZoEntityModel* ZoActorEntity::Model() const
{
    return mModel;
}

float ZoActorEntity::ModelScale() const
{
    // The fallback of 1 leaves the product in GetEntityScale unchanged: a scale of 2 stays 2
    // without a model, and becomes 3 with a model scale of 1.5.
    return mModel && mModel->ModelData() ? mModel->ModelData()->Scale : 1;
}

void ZoActorEntity::InitClass()
{
    HOOK_OVER_VOID(ZoEntity::InitClass(), this);
    ZoEntity::InitClass();
    mMotionAilityFlags = 15;
    // Reset keeps both components, so an actor that is used again has them already. After
    // OnDestroy they are null and are made anew.
    if (!mAnimatorComp)
        mAnimatorComp = AddEntityComp<ZoEntityAnimator>(ENTITY_COMP_TYPE::ANIMATOR);
    if (!mRagdollComp)
        mRagdollComp = AddEntityComp<ZoEntityRagdoll>(ENTITY_COMP_TYPE::RAGDOLL);
}

int ZoActorEntity::GetMotionAilityFlags()
{
    HOOK(this);
    return mMotionAilityFlags;
}

// Loading

bool ZoActorEntity::Load()
{
    HOOK_OVER(ZoEntity::Load(), this);
    if (IsLoaded())
        return true;
    if (!CanLoad())
    {
        ZoLogMan::LogError({"Entity Load error! can find asset: ", PathName()});
        FailLoading();
        return false;
    }
    if (PathName().ends_with(ContentLayout::ModExt))
        return LoadModel(std::string(PathName()));
    return ZoEntity::Load();
}

bool ZoActorEntity::LoadModel(const std::string& name)
{
    HOOK(this, name);
    // A model component that is there already is used again. Only a new one has to be made known
    // to the animator component.
    mModel = GetComponent<ZoEntityModel>();
    if (!mModel)
    {
        mModel = AddEntityComp<ZoEntityModel>(ENTITY_COMP_TYPE::MODEL);
        if (mAnimatorComp)
            mAnimatorComp->Model = mModel;
    }
    // An actor that is LOADED keeps this state while it changes its model, and so OnSkeletonLoaded
    // binds the new node at once.
    if (LoadState != ZoENTITY_LOAD_STATE::LOADED)
        LoadState = ZoENTITY_LOAD_STATE::LOADING; // this one loads now, not that of the pool
    mModel->TryLoadRagdoll = TryLoadRagdoll;
    // The temporary Ref keeps the model alive through the call, even if something on the way
    // clears mModel.
    Ref(mModel)->LoadModelData(name);
    return true;
}

bool ZoActorEntity::LoadResourceInEditor()
{
    HOOK(this);
    // This Ref still holds the model after DelComponent has taken it off the entity, so that
    // OnDestroy can be called on it.
    if (const Ref<ZoEntityModel> model = mModel)
    {
        model->OnReset();
        DelComponent(model);
        model->OnDestroy(); // takes its nodes out of the scene
        mModel = nullptr;
        LoadState = ZoENTITY_LOAD_STATE::DELETE;
        ResStatus = ResStatus::NONE;
    }
    ResetEntityAnimator();
    return Load();
}

void ZoActorEntity::OnSkeletonLoaded(ZoModelImplement* skeleton)
{
    HOOK_VOID(this, skeleton);
    engine::Node* const node = skeleton ? skeleton->CompObject() : nullptr;
    if (!node || node == Stellet())
        return;
    // A second model brings another node.
    if (mRagdollComp)
        mRagdollComp->ClearEntityRagdollData();
    ResetEntityAnimator();
    mGPUPlayer = nullptr;
    mElementLook = nullptr;
    for (const Ref<ElementEffectInfo>& info : ElementInfoLst)
        info->Dirty = true;
    // Own materials exist only for a plain node tree, so if there were some, the old node has to
    // be destroyed here; otherwise it is left alone. It is remembered before SetStellet replaces
    // it, and destroyed only when the entity stands on the new node.
    const Ref<engine::Node> plain = std::exchange(mMaterials, nullptr) ? Stellet() : nullptr; // which no part owns
    SetStellet(node);
    ZoStelletUtil::Destroy(plain);
    // During the first loading this is skipped, because OnEntityLoaded binds the node later.
    if (IsLoaded() || LoadState == ZoENTITY_LOAD_STATE::LOADED)
        BindToNode();
    if (ZoActorEntityPool* pool = ZoEngineRoot::ActorEntityPool())
        pool->CountRagdoll(*this);
}

void ZoActorEntity::OnEachTimeActorEntityLoaded()
{
    HOOK_VOID(this);
    // These three run each time, since a change of parts brings renderers that do not have the
    // outlines yet and that the box does not include.
    UpdateBlockOutline();
    UpdateOutline();
    UpdateModelAABB();
    if (IsLoaded()) // also when a part has failed since: completing it again would stop its animations
    {
        LoadState = ZoENTITY_LOAD_STATE::LOADED;
        if (const Ref<ZoEntityEffectComponent> effects = EffectMan())
            effects->ReturnToStellet();
        ApplyElementInfo(); // one may have waited for its weapon
    }
    else if (LoadState != ZoENTITY_LOAD_STATE::LOADED)
        OnEntityLoaded();
}

void ZoActorEntity::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEntity::OnEntityLoaded(), this);
    if (!mModel)
    {
        mMaterials = std::make_unique<OwnMaterials>();
        // The qualified name goes past the override in this class to the renderers that the base
        // finds.
        for (engine::Renderer* const renderer : ZoEntity::GetActiveRenderer(true, true))
            mMaterials->Copy(*renderer);
    }
    BindToNode();
    ApplyElementInfo();
    // The base comes last, so that materials, ragdoll, animator and elements are in place when it
    // completes the loading.
    ZoEntity::OnEntityLoaded();
}

void ZoActorEntity::BindToNode()
{
    if (mRagdollComp)
        mRagdollComp->InitRagdoll();
    SetAnimator();
}

// In and out of its pool

bool ZoActorEntity::Begin(const ZoEntityParam& param)
{
    HOOK_OVER(ZoEntity::Begin(param), this, param);
    EnableVelluxRenderer(true);
    return ZoEntity::Begin(param);
}

void ZoActorEntity::Reset(engine::Transform* parent)
{
    HOOK_OVER_VOID(ZoEntity::Reset(parent), this, parent);
    // The mark counts for one use only; cleared here, it lets the pool count the actor again in
    // the next one.
    mIsCountedAsRagdoll = false;
    // The carrier lets go while the material manager still exists, because effects that came from
    // the carrier have to end at that moment.
    if (Carrier)
        Carrier->DetachEntity();
    if (mRagdollComp && mRagdollComp->IsActive)
        mRagdollComp->ResetEntityRagdollData();
    // A pause must not carry over to the next one who borrows the actor.
    if (mAnimatorComp && mAnimatorComp->IsPause())
        Pause(false);
    ReleaseMaterialMan(); // before the model changes, so that no look puts an outfit back that is gone
    ZoEntity::Reset(parent);
    RemoveElementInfo();
    mElementLook = nullptr;
    ReleaseDebugAABB();
    ResetAnimation();
    ForgetSettings();
    if (mMaterials)
        mMaterials->Reset();
    if (mModel)
        Ref(mModel)->OnReset();
    // ForgetSettings has set both flags to false by now, so these calls switch the outlines off on
    // the model.
    UpdateBlockOutline(); // on materials that are as in their assets by now
    UpdateOutline();
}

// Writes the fields without their setters, so the model learns nothing of it. Reset therefore
// updates the outlines afterwards; in OnDestroy the model is gone already.
void ZoActorEntity::ForgetSettings()
{
    HasShadow = mHasOutline = mHasBlockOutline = IsDissolving = false;
    HighLightIntensity = 1;
    mSkinSetType = ZoModelSkinSetType::Default;
    mSelfShadow = nullptr;
    mAnimatorCullingMode.reset();
    mLastFrameIsActiveInHierarchyAndVisible = false;
    mSqrDistForShadow = NO_CASTER;
}

void ZoActorEntity::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntity::OnDestroy(), this);
    if (Carrier)
        Carrier->DetachEntity();
    if (mRagdollComp)
        mRagdollComp->ClearEntityRagdollData();
    ZoEntity::OnDestroy();
    ReleaseMaterialMan();
    mMaterials = nullptr;
    ElementInfoLst.clear();
    mElementLook = nullptr;
    ReleaseDebugAABB();
    mAABB = mAABBInWorld = AABB();
    mRagdollComp = nullptr;
    mAnimatorComp = nullptr;
    mInnerAnimator = nullptr;
    mGPUPlayer = nullptr;
    mEnableVellux = mIsCountedAsRagdoll = false;
    mModel = nullptr;
    mMotionAilityFlags = 0;
    ForgetSettings();
}

// Each frame

void ZoActorEntity::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoEntity::Update(deltaTime), this, deltaTime);
    // InUse alone would miss an actor that was given back and lent again within the base call; a
    // changed mLife reveals that.
    const std::uint32_t life = mLife;
    ZoEntity::Update(engine::Time::Frame());
    if (life != mLife || !InUse) // its owner has given it back meanwhile
        return;
    // If it is shown again before LateUpdate, TickCheckAction would otherwise see no change and
    // would not give the action its animation back.
    if (!IsActiveInHierarchyAndVisible()) // its animations have just stopped, and it may be seen again in this frame
        mLastFrameIsActiveInHierarchyAndVisible = false;
    // The copied reference keeps the manager alive, should its own update lead to its release.
    if (const auto materials = mMaterialMan)
        materials->Update(engine::Time::Frame());
    UpdateDebugAABB();
    UpdateShadow();
}

void ZoActorEntity::UpdateShadow()
{
    ZoShadowManager& shadows = ZoShadowManager::GetInstance();
    const bool mayCast = HasShadow && Visible() && shadows.IsShowShadow();
    // In a cut-scene those nearest to its camera cast, however far that is.
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    const bool isCutScene = mayCast && camera && camera->IsSequenserCamera();
    if (isCutScene)
    {
        const vec3 way = camera->GetPositionIncludeSeq() - Position();
        // Distances stay squared, which is enough to compare them: a way of (3, 0, 4) gives 25,
        // not 5.
        mSqrDistForShadow = glm::dot(way, way);
    }
    else
        mSqrDistForShadow = mayCast ? shadows.GetShadowDistanceSrq(Position()) : NO_CASTER;
    // The limit itself is outside: with a squared radius of 100, a value of 99 is near and 100 is
    // not. In a cut-scene the radius is not asked, but mayCast still has to hold.
    const bool isNear = isCutScene || (mayCast && mSqrDistForShadow < shadows.ShowShadowRadiusSqr());
    // The manager is asked only for an actor that is near. One that it refuses loses its shadow
    // just like one that is too far away.
    if (!isNear || !shadows.AddShadowCaster(this)) // one that is taken is switched on by the manager
        DoCastShadow(false);
}

void ZoActorEntity::LateUpdate()
{
    HOOK_OVER_VOID(ZoEntity::LateUpdate(), this);
    ZoEntity::LateUpdate();
    if (mModel)
        Ref(mModel)->LateUpdate();
    TickCheckAction();
}

// How it is seen

bool ZoActorEntity::IsActiveInHierarchyAndVisible() const
{
    HOOK(this);
    return Stellet() && Stellet()->IsActive() && Visible();
}

void ZoActorEntity::TickCheckAction()
{
    HOOK_VOID(this);
    const bool isSeen = IsActiveInHierarchyAndVisible();
    // The new state is stored at once, so a change counts only in the first call that sees it, be
    // it from LateUpdate or from OnVisibleChanged.
    const bool wasSeen = std::exchange(mLastFrameIsActiveInHierarchyAndVisible, isSeen);
    if (isSeen && mModel && (!wasSeen || (mAnimatorComp && mAnimatorComp->StopForgotten())))
        Ref(mModel)->CheckAction();
}

void ZoActorEntity::Visible(bool visible)
{
    HOOK_OVER_VOID(ZoEntity::Visible(visible), this, visible);
    // Has to be found out before the base call, after which Visible() may give the new value.
    const bool isNew = visible && !Visible();
    ZoEntity::Visible(visible);
    if (isNew && mModel)
        Ref(mModel)->ShowBody();
}

void ZoActorEntity::OnVisibleChanged()
{
    HOOK_OVER_VOID(ZoEntity::OnVisibleChanged(), this);
    ZoEntity::OnVisibleChanged();
    TickCheckAction();
}

void ZoActorEntity::SetVisibleImmediately(bool visible)
{
    HOOK_OVER_VOID(ZoEntity::SetVisibleImmediately(visible), this, visible);
    ZoEntity::SetVisibleImmediately(visible);
    if (!visible || !mModel)
        return;
    // One Ref serves all three calls, so the model lives until the last has returned, whatever
    // becomes of mModel.
    const Ref<ZoEntityModel> model = mModel;
    model->SetVisible(true);
    model->ShowBody();
    model->CheckAction(); // one that hides the weapons does so again
}

engine::vec3 ZoActorEntity::GetEntityScale()
{
    HOOK_OVER(ZoEntity::GetEntityScale(), this);
    return Scale() * ModelScale();
}

void ZoActorEntity::DoCastShadow(bool cast)
{
    HOOK_VOID(this, cast);
    // HasShadow has the last word: a request to cast still switches the shadow off when the
    // setting is false.
    if (mModel)
        mModel->SetCastShadow(cast && HasShadow);
}

void ZoActorEntity::HasOutline(bool on)
{
    HOOK_VOID(this, on);
    // The exchange gives the old value, so the model is touched only on a real change. Code that
    // has to apply an unchanged setting to new parts calls UpdateOutline directly.
    if (std::exchange(mHasOutline, on) != on)
        UpdateOutline();
}

void ZoActorEntity::UpdateOutline()
{
    HOOK_VOID(this);
    if (mModel)
        mModel->SetOutline(mHasOutline);
}

void ZoActorEntity::HasBlockOutline(bool on)
{
    HOOK_VOID(this, on);
    if (std::exchange(mHasBlockOutline, on) != on)
        UpdateBlockOutline();
}

void ZoActorEntity::UpdateBlockOutline()
{
    // Without a model only the flag is kept; OnEachTimeActorEntityLoaded applies it when the parts
    // of a model are there.
    HOOK_VOID(this);
    if (mModel)
        mModel->SetBlockOutline(mHasBlockOutline);
}
