/*
 * Runs one pooled effect through its uses. Begin sets it up for a request, OnEntityLoaded fits it
 * to its node once that is there, and Reset strips it for the pool. Node and request may come in
 * either order, so the pose is kept in fields as well as on the node, and the setting is started
 * from both sides. PlayState decides who ends the effect: itself, through Release, or its keeper.
 * ForgetUse clears what belongs to one use, so that nothing reaches the next.
 */
#include "effects/zoeffect.h"

#include "diagnostics/zologman.h"
#include "effects/zoeffectsetting.h"
#include "engine/core/enumname.h"
#include "engine/physics/rigidbody.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "engine/widgets/tween/uitweener.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "entity/zorenderlayerdef.h"
#include "frame/zoengineroot.h"
#include "scene/zoscene.h"
#include "script/hook.h"

namespace
{

// Logged when code leaves the effect to end by itself but the asset won't: this text if it has a
// setting, the next one if it has none.
constexpr const char* DOES_NOT_END_ITSELF =
    "特效严重错误 该特效没有在prefab上设置为自动删除，但是逻辑上设置为自动删除特效，如果逻辑没有删除将导致特效泄露！: ";
constexpr const char* HAS_NO_SETTING =
    "特效严重错误 "
    "该特效没有在prefab上挂effectsetting脚本，但是逻辑上设置为自动删除特效，如果逻辑没有删除将导致特效泄露！: ";

/// Whether it has tweens that run once, or pieces that fall.
bool CanPlayOnlyOnce(const engine::Node& effect)
{
    return effect.GetBelow<engine::RigidBody>(true) ||
           std::ranges::count(effect.GetAllBelow<engine::UITweener>(true), engine::UITweener::Style::Once,
                              &engine::UITweener::style) > 0;
}

} // namespace

ZoEffect::ZoEffect() = default;
ZoEffect::~ZoEffect() = default;

ZoEffectSetting* ZoEffect::EffectSetting() const
{
    return mSetting;
}

void ZoEffect::EffectSetting(ZoEffectSetting* setting)
{
    mSetting = setting;
}

void ZoEffect::InitClass()
{
    HOOK_OVER_VOID(ZoEntity::InitClass(), this);
    ZoEntity::InitClass();
    Layer(ZoRenderLayerDef::RL_EFFECT);
}

void ZoEffect::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEntity::OnEntityLoaded(), this);
    TakeComponents(); // first, so that the owner's callback finds it complete
    ZoEntity::OnEntityLoaded();
    // The owner's callback may have given the effect back, which ForgetUse marks with IN_CACHE;
    // going on would set up an effect that is no longer in use.
    if (!IsLoaded() || PlayState == EFFECT_PLAY_STATE::IN_CACHE)
        return;

    SetSpecialParticleRender();
    // The asset's word settles a request that was made before loading. With TO_BE_SET_AUTODESTROY
    // and an asset that ends by itself, the state becomes AUTODESTROY and the next test returns;
    // otherwise the effect is released at once, as no life time would end it.
    if (mSetting && mSetting->AutoDestory)
        PlayState = EFFECT_PLAY_STATE::AUTODESTROY;
    if (PlayState != EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY)
        return;
    if (mSetting)
        ZoLogMan::LogError({DOES_NOT_END_ITSELF, PathName(), " entityguid: ", EntityGUID});
    else
        ZoLogMan::LogException({HAS_NO_SETTING, PathName(), " entityguid: ", EntityGUID});
    Release();
}

bool ZoEffect::Begin(const ZoEntityParam& param)
{
    HOOK_OVER(ZoEntity::Begin(param), this, param);
    ZoBaseComponent::InitClass(); // only a new id: those of earlier uses must find nothing
    IsPlaced = !param.PlaceLater;
    AsyncType = param.AsyncType;
    SetStayType(param.StayType);
    EffectLv = param.Lv;
    PlayState = EFFECT_PLAY_STATE::IN_USE;
    Scale(FollowScale ? Scale() : mOriScale);
    if (Layer() != param.Layer)
        Layer(param.Layer);
    // INVALID_POSITION marks a request without a place; it must not reach the node as a
    // coordinate.
    Position(param.Position == INVALID_POSITION ? DEFAULT_POSITION : param.Position);
    SetVisibleImmediately(true);
    InitSetting();
    if (param.OnLoadResource)
    {
        // Added after layer, pose and setting are done, so a callback that runs at once finds the
        // effect ready. Reset has cleared those of earlier uses.
        OnLoadResource += param.OnLoadResource;
        NotifyOwner();
    }
    return true;
}

void ZoEffect::Reset(engine::Transform* parent)
{
    HOOK_OVER_VOID(ZoEntity::Reset(parent), this, parent);
    SetVisibleImmediately(false);
    OnLoadResource.Clear();
    OnReset(); // each use begins without a shake
    ForgetUse();
    Parent(parent);
    Scale(vec3(1));
    FollowBindPoint = FollowScale = false;
    if (mSetting)
        mSetting->Reset();
    // Puts back the points that each line had when the node was loaded, since an effect may have
    // moved them.
    for (const auto& [line, points] : mCachedLR)
        if (line)
            line->Points(points);
    ClearTrails();
    Rotation(engine::IDENTITY);
    LocalPosition(vec3(0));
    LocalRotation(engine::IDENTITY);
    FixedRotation = engine::IDENTITY;
    if (Stellet() && CanPlayOnlyOnce(*Stellet()))
        DestroyStellet(); // so its pool drops it
}

void ZoEffect::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntity::OnDestroy(), this);
    ZoEntity::OnDestroy();
    // The field is emptied before OnRelease, so whatever that calls back finds no setting here.
    if (const auto setting = std::exchange(mSetting, nullptr); setting.Identity())
        setting->OnRelease();
    ForgetUse();
    mCachedLR.clear();
    mCachedTR.clear();
    EffectLv = EffectLV::NONE;
    FollowBindPoint = FollowScale = false;
    FixedRotation = engine::IDENTITY;
}

void ZoEffect::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoEntity::Update(deltaTime), this, deltaTime);
    ZoEntity::Update(deltaTime);
    // The normal end comes from the setting through OnDestroyEffect. This covers effects left to
    // themselves that have none because loading failed or the node is gone; one in the state
    // IN_USE waits for its keeper.
    if (!mSetting && IsLeftToItself() && (LoadingFailed() || (IsLoaded() && !Stellet())))
        Release(); // without a node no life time runs out
}

void ZoEffect::LateUpdate()
{
    HOOK_OVER_VOID(ZoEntity::LateUpdate(), this);
    ZoEntity::LateUpdate();
    if (mSetting && mSetting->IsFixedRotation) // its parent has turned by now
        Rotation(FixedRotation);
}

bool ZoEffect::SetPlayState(EFFECT_PLAY_STATE state)
{
    HOOK_OVER(ZoEntity::SetPlayState(state), this, state);
    PlayState = mSetting && mSetting->AutoDestory ? EFFECT_PLAY_STATE::AUTODESTROY : state;
    // Before loading the asset's setting isn't known, so the request is accepted and
    // OnEntityLoaded judges it. After loading the answer is final, but the effect isn't released
    // here.
    if (PlayState != EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY || !IsLoaded())
        return true;
    if (mSetting)
        ZoLogMan::LogError({DOES_NOT_END_ITSELF, PathName()});
    else
        ZoLogMan::LogException({HAS_NO_SETTING, PathName(), " entityguid: ", EntityGUID});
    return false;
}

// Called from Begin for a node that is already there and from TakeComponents for one that has just
// loaded; before loading it does nothing.
void ZoEffect::InitSetting()
{
    HOOK_VOID(this);
    if (mSetting)
        mSetting->Init(EffectLv);
}

void ZoEffect::OnDestroyEffect()
{
    HOOK_VOID(this);
    if (PlayState == EFFECT_PLAY_STATE::AUTODESTROY)
        Release();
    else
        SetVisibleImmediately(false);
}

bool ZoEffect::IsEffectSettingUnEnable() const
{
    HOOK(this);
    return mSetting && !mSetting->IsEnabled();
}

// It works in one direction only: neither Reset nor ForgetUse takes the stay type back.
void ZoEffect::SetStayType(ASSET_STAY_TYPE staytype)
{
    HOOK_VOID(this, staytype);
    if (staytype == ASSET_STAY_TYPE::GAME_LIFE)
        StayType = staytype;
}

void ZoEffect::SetReleaseState(bool canrelease)
{
    HOOK_VOID(this, canrelease);
    AutoDestroy = canrelease;
}

void ZoEffect::SetParent(engine::Transform* parent)
{
    HOOK_OVER_VOID(ZoEntity::SetParent(parent), this, parent);
    // Null detaches only an effect that follows. One that stays in the world keeps its old parent,
    // and only its pose is written again.
    if (FollowBindPoint || parent)
    {
        mParent = parent;
        if (Transform())
            Transform()->Parent(parent);
    }
    if (FollowBindPoint)
        TakeLocalPose();
    else
        KeepWorldPose();
    // Read after the pose has settled, as LateUpdate writes this rotation back while the flag is
    // on.
    FixedRotation = Rotation();
}

void ZoEffect::SetScale(const vec3& scale)
{
    HOOK_OVER_VOID(ZoEntity::SetScale(scale), this, scale);
    if (Transform())
        Transform()->LocalScale(scale);
    mScale = scale;
}

void ZoEffect::ScaleOnce(const vec3& factor)
{
    // With a scale of 2 and a factor of 1.5 the first call gives 3, and a second call leaves it at
    // 3. ForgetUse clears the flag.
    if (!std::exchange(mIsScaled, true))
        Scale(mScale * factor);
}

void ZoEffect::SetEffectParentToEffectPool(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    const bool isOnItsWay = !Stellet() && FollowBindPoint && mParent; // to a place that it leaves before it is there
    // Without a node the world place has to be worked out from the parent, before mParent is
    // replaced below. An unturned, unscaled parent at (10, 0, 0) and a local position of (0, 2, 0)
    // give (10, 2, 0).
    const vec3 position = isOnItsWay ? mParent->ToWorld(mLocalPosition) : Position();
    const quat rotation = isOnItsWay ? mParent->Rotation() * mLocalRotation : Rotation();
    // The parent's scale is multiplied in, as the effect is about to lose that parent: 2 times 1.5
    // becomes 3.
    if (isOnItsWay && FollowScale)
        Scale(mParent->Scale() * mScale);
    if (parent)
        mParent = parent;
    if (parent && Stellet())
    {
        if (!Stellet()->IsActive())
            Visible(false);
        Transform()->Parent(parent);
    }
    else if (parent)
        FollowBindPoint = false; // or the node would come to the pool's origin
    Position(position);
    Rotation(rotation);
}

// Takes no new rotation: once on, LateUpdate turns the effect to the stored FixedRotation, not to
// the one it has at this moment.
void ZoEffect::SetFixedRotationFlag(bool flag)
{
    HOOK_VOID(this, flag);
    if (mSetting)
        mSetting->IsFixedRotation = flag;
}

bool ZoEffect::GetFixedRotationFlag() const
{
    HOOK(this);
    return mSetting && mSetting->IsFixedRotation;
}

bool ZoEffect::IsSpecialParticle() const
{
    HOOK(this);
    using enum ZoMODEL_TYPE;
    const ZoMODEL_TYPE part = RelativeModelType;
    return part == SKELETON || part == SKIN || part == ATTACH || part == ENTITY;
}

// The actor must be loaded to have a renderer to offer, and an effect with a named bind point is
// left out.
bool ZoEffect::CanSetSpecialRender() const
{
    HOOK(this);
    return DisplayLevel != EFFECT_DISPLAY_LEVEL::DISPLAY_NONE && RelativeModelType != ZoMODEL_TYPE::NONE &&
           RelativeEntity && RelativeEntity->IsLoaded() && RelativeBindPoint.empty();
}

void ZoEffect::SetSpecialParticleRender()
{
    HOOK_VOID(this);
    if (!mSetting || !CanSetSpecialRender())
        return;
    // A part of NONE has already returned quietly above; any other part outside the four is logged
    // as a wrong request.
    if (!IsSpecialParticle())
        return ZoLogMan::LogError({"zoeffect SetSpecialParticleRender error relativeModelType! RelativeModelType: ",
                                   engine::EnumName(RelativeModelType), " SubRelativeAttacher: ", SubRelativeAttacher,
                                   " entity: ", RelativeEntity->GUID(), "effectname: ", PathName(),
                                   " effectguid: ", GUID()});
    if (engine::Renderer* renderer = RelativeEntity->GetSpecialRender(RelativeModelType, SubRelativeAttacher))
        mSetting->SetSpecialParticleRender(renderer);
    else // the weapon may be another actor's by now
        mSetting->ForgetSpecialParticleRender();
}

void ZoEffect::TakeComponents()
{
    const engine::Node* node = Stellet();
    if (!node)
        return;
    const auto trails = node->GetAllBelow<engine::TrailRenderer>(true);
    mCachedLR.clear();
    // The points are copied now, while they are still the asset's own, for Reset to restore.
    for (engine::LineRenderer* const line : node->GetAllBelow<engine::LineRenderer>(true))
        mCachedLR.emplace_back(line, line->Points());
    mCachedTR.assign(trails.begin(), trails.end());
    ClearTrails();
    mOriScale = mScale;
    mSetting = node->Get<ZoEffectSetting>();
    if (mSetting)
        mSetting->OnDestroyHandler = {this, &ZoEffect::OnDestroyEffect};
    InitSetting();
}

// A trail remembers where it has been; uncleared, it would draw a streak from the last place to
// the new one.
void ZoEffect::ClearTrails()
{
    for (const engine::Ref<engine::TrailRenderer>& trail : mCachedTR)
        if (trail)
            trail->Clear();
}

// The local pose leads and the world pose is read back from the node, so that later readers of
// mPosition and mRotation agree with it. Without a node the stored local pose simply waits.
void ZoEffect::TakeLocalPose()
{
    engine::Transform* transform = Transform();
    if (!transform)
        return;
    LocalPosition(mLocalPosition);
    LocalRotation(mLocalRotation);
    if (FollowScale)
        ResetEntityScale();
    mPosition = transform->Position();
    mRotation = transform->Rotation();
}

// The reverse of TakeLocalPose: the stored world pose is written again, because a new parent would
// otherwise carry the node along.
void ZoEffect::KeepWorldPose()
{
    if (FollowScale)
        ResetEntityScale();
    else
        Scale(mScale);
    Position(mPosition);
    Rotation(mRotation);
}

// The owner is looked up by id, as it may be gone. If it is, or no longer lists this effect, the
// scene removes it. The effect may be reset on return, so each caller makes this its last step.
void ZoEffect::Release()
{
    const ZoActorEntityPool* actors = ZoEngineRoot::ActorEntityPool();
    ZoEntity* owner = actors ? actors->GetEntityByEntityID(EntityGUID) : nullptr;
    if (!owner || !owner->RemoveEffect(GUID()))
        ZoScene::RemoveSceneEffect(this);
}

// Shared by Reset and OnDestroy. Dropping RelativeEntity also ends this effect's hold on the
// actor, which an idle effect in the pool would otherwise keep alive.
void ZoEffect::ForgetUse()
{
    PlayState = EFFECT_PLAY_STATE::IN_CACHE;
    EntityGUID = 0;
    AutoDestroy = mIsScaled = false;
    mOriScale = vec3(1);
    RelativeEntity = nullptr;
    DisplayLevel = EFFECT_DISPLAY_LEVEL::DISPLAY_NONE;
    RelativeModelType = ZoMODEL_TYPE::NONE;
    SubRelativeAttacher.clear();
    RelativeBindPoint.clear();
}
