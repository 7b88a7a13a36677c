/*
 * Turns a request into a running effect and keeps hold of it by id. The constructor settles the
 * path for the level. Each Add method goes through StartEffect, which borrows an effect from the
 * pool by way of LoadEffect and stores its id, and then sets it up in the scene, on a camera or on
 * an actor. Later calls look the effect up again by that id, and Destroy hands it back by path and
 * id. The debug type and the table of low paths are shared by all requests.
 */
#include "effects/zoeffectparam.h"

#include "diagnostics/zologman.h"
#include "effects/zoeffectpool.h"
#include "entity/zoactorentity.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

bool IsTurned(const engine::quat& rotation)
{
    // For unit quaternions the dot product is the cosine of half the angle between them, so the
    // limit ignores turns below about 0.16 degrees.
    return glm::dot(rotation, engine::IDENTITY) <= 0.999999f;
}

engine::Transform* EffectPoolRoot()
{
    const ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    return pool ? pool->RootTransform() : nullptr;
}

} // namespace

// The path is settled here once, so a later change of the debug type does not alter the name in an
// existing request.
ZoEffectParam::ZoEffectParam(const std::string& pathname, EffectLV effectLv)
    : mName(GetEffectPathName(pathname, effectLv)), mEffectLv(effectLv)
{
}

ZoEffectParam ZoEffectParam::Zero()
{
    ZoEffectParam zero;
    // A fresh request has defaults such as BindPoint "default" and Scale 1, which must be cleared
    // by hand. A new field whose default is not zero needs a line here too.
    zero.BindPoint.clear();
    zero.FollowBindPoint = zero.FollowScale = false;
    zero.Priority = {};
    zero.DisplayLevel = {};
    zero.RelativeModelType = {};
    zero.Rotation = zero.LocalRotation = {0, 0, 0, 0};
    zero.Scale = engine::vec3(0);
    return zero;
}

void ZoEffectParam::Reset()
{
    HOOK_VOID(this);
    *this = {};
}

bool ZoEffectParam::CopyParam(const ZoEffectParam& srcparam)
{
    HOOK(this, srcparam);
    // Working on a full copy means that a field added later is copied without further code. The
    // four values put back belong to this request; the path and the level come from the source.
    ZoEffectParam copy = srcparam;
    copy.FollowScale = FollowScale;
    copy.AsyncType = AsyncType;
    copy.EntityGUID = EntityGUID;
    copy.mEffectUseMask = mEffectUseMask;
    *this = std::move(copy);
    return true;
}

// The effect

std::uint32_t ZoEffectParam::GetEffectMask() const
{
    HOOK(this);
    return mEffectUseMask;
}

void ZoEffectParam::SetEffectMask(std::uint32_t id)
{
    HOOK_VOID(this, id);
    mEffectUseMask = id;
}

ZoEffect* ZoEffectParam::GetEffect() const
{
    HOOK(this);
    const ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    return pool ? dynamic_cast<ZoEffect*>(pool->GetEntityByEntityID(mEffectUseMask)) : nullptr;
}

bool ZoEffectParam::IsEffect(std::uint32_t id) const
{
    HOOK(this, id);
    // Without the test for 0, a request that has started nothing would match the id 0.
    return id != 0 && id == mEffectUseMask;
}

void ZoEffectParam::Destroy()
{
    HOOK_VOID(this);
    ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    if (!mEffectUseMask || !pool)
        return;
    // This must come before Reset, which clears both the name and the id. The request is reset
    // even if the pool does not take the effect back.
    pool->CacheEffect(mName, mEffectUseMask);
    Reset();
}

// Starting

ZoEffect* ZoEffectParam::LoadEffect() const
{
    HOOK(this);
    ZoEntityParam param(mName);
    param.Lv = mEffectLv;
    param.Priority = Priority;
    param.StayType = StayType;
    param.AsyncType = AsyncType;
    param.HangInPool = HangInPool;
    param.PlaceLater = true;
    param.PlayState = PlayState;
    param.Position = Position;
    ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    return pool ? pool->LoadEffect(std::move(param)).Get() : nullptr;
}

Ref<ZoEffect> ZoEffectParam::StartEffect()
{
    const Ref<ZoEffect> effect = LoadEffect();
    // The id is stored before the play state is set, because Destroy needs it to return the effect
    // if that fails. Destroy then resets the whole request, so its path is gone as well and it
    // cannot simply be started again.
    mEffectUseMask = effect ? effect->GUID() : 0;
    if (!effect)
        return nullptr;
    if (!effect->SetPlayState(PlayState))
    {
        Destroy();
        return nullptr;
    }
    effect->EntityGUID = EntityGUID;
    return effect;
}

ZoEffect* ZoEffectParam::AddSceneEffect()
{
    HOOK(this);
    const Ref<ZoEffect> effect = StartEffect();
    if (!effect)
        return nullptr;
    // A scene effect stands by itself, whatever FollowBindPoint says in the request.
    effect->FollowBindPoint = false;
    effect->Position(Position);
    effect->FollowScale = FollowScale;
    if (FollowScale)
        effect->ScaleOnce(Scale);
    // The rotation is also kept in FixedRotation; without a noticeable turn neither of the two is
    // touched.
    if (IsTurned(Rotation))
        effect->Rotation(effect->FixedRotation = Rotation);
    effect->IsPlaced = true;
    effect->SetVisibleImmediately(true);
    SetEffectParentToEffectPool(effect);
    effect->InitSetting();
    return effect;
}

std::uint32_t ZoEffectParam::AddSceneEffectReturnID()
{
    HOOK(this);
    AddSceneEffect();
    // A failed start leaves 0 here, since StartEffect stores 0 or resets the request.
    return mEffectUseMask;
}

ZoEffect* ZoEffectParam::AddCameraEffect(engine::Transform* cameraTr)
{
    HOOK(this, cameraTr);
    // Without a camera StartEffect is not run, so an id from an earlier start has to be cleared
    // here.
    mEffectUseMask = 0;
    const Ref<ZoEffect> effect = cameraTr ? StartEffect() : nullptr;
    if (!effect)
        return nullptr;
    effect->FollowBindPoint = true;
    effect->Position(Position);
    effect->Scale(Scale);
    if (IsTurned(Rotation))
        effect->Rotation(Rotation);
    // The parent must be read before the effect moves to the camera. If the node it hung on was
    // inactive, the effect starts hidden.
    const engine::Transform* const pool = effect->Stellet() ? effect->Parent() : nullptr;
    const bool isPoolHidden = pool && !pool->GetNode()->IsActive();
    effect->Parent(cameraTr);
    if (engine::Transform* transform = effect->Transform())
    {
        // Below the camera the effect gets no offset and no turn, which replaces the world
        // position and rotation set above.
        effect->LocalPosition(engine::vec3(0));
        transform->LocalRotation(engine::IDENTITY);
        effect->InitSetting();
    }
    effect->IsPlaced = true;
    effect->SetVisibleImmediately(!isPoolHidden);
    return effect;
}

std::uint32_t ZoEffectParam::AddEntityEffect(ZoActorEntity* entity, bool needload)
{
    HOOK(this, entity, needload);
    const Ref<ZoEffect> effect = StartEffect();
    if (!effect)
        return 0;
    if (needload)
        ApplyEffectInfo(entity, effect);
    effect->SetVisibleImmediately(true);
    effect->RelativeEntity = entity;
    effect->DisplayLevel = DisplayLevel;
    effect->RelativeModelType = RelativeModelType;
    effect->SubRelativeAttacher = SubRelativeAttacher;
    effect->RelativeBindPoint = BindPoint;
    // This comes after the owner's fields are filled in. An effect that is still loading is
    // skipped here.
    if (effect->IsLoaded())
        effect->SetSpecialParticleRender();
    return mEffectUseMask;
}

// Placing

engine::Transform* ZoEffectParam::PlaceOn(ZoActorEntity& entity) const
{
    // BindTransform wins over the named bind point, and the entity's own node is the last resort.
    // The answer can still be null, which ApplyEffectInfo checks.
    engine::Transform* const point =
        BindTransform ? BindTransform.Get() : entity.GetBindPoint(BindPoint, AttachHangerName, IsInAttach);
    return point ? point : entity.Transform();
}

void ZoEffectParam::ApplyEffectInfo(ZoActorEntity* entity, ZoEffect* effect) const
{
    HOOK_VOID(this, entity, effect);
    if (!entity || !effect)
        return ZoLogMan::LogError({"ApplyEffectInfo get effect error: ", mName,
                                   " entity: ", entity ? "ZoActorEntity" : "", " effect: ", effect ? "ZoEffect" : ""});

    engine::Transform* const target = PlaceOn(*entity);
    effect->Position(target ? target->Position() : entity->Position());
    effect->FollowBindPoint = FollowBindPoint;
    effect->FollowScale = FollowScale;
    if (FollowScale)
        effect->ScaleOnce(Scale);
    if (FollowBindPoint)
    {
        effect->LocalPosition(LocalPosition);
        effect->LocalRotation(LocalRotation);
        effect->Parent(target);
    }
    else
    {
        // An effect that does not follow goes below the pool's root whatever HangInPool says, and
        // stays at the target's position taken above.
        if (engine::Transform* root = EffectPoolRoot())
            effect->Parent(root);
        // The comparison is exact, unlike IsTurned, so even a tiny turn is applied.
        if (Rotation != engine::IDENTITY)
            effect->Rotation(effect->FixedRotation = Rotation);
    }
    effect->IsPlaced = true;
    effect->ApplyStelletVisible();
    effect->InitSetting();
}

void ZoEffectParam::OnLoadStellet(ZoActorEntity* entity) const
{
    HOOK_VOID(this, entity);
    // If the effect has gone back to the pool in the meantime, its id finds nothing and the call
    // does nothing.
    if (const Ref<ZoEffect> effect = GetEffect(); effect && entity)
        ApplyEffectInfo(entity, effect);
}

void ZoEffectParam::SetSpecialParticleRender() const
{
    HOOK_VOID(this);
    if (ZoEffect* effect = GetEffect(); effect && effect->IsLoaded())
        effect->SetSpecialParticleRender();
}

void ZoEffectParam::SetEffectParentToEffectPool(ZoEffect* effect) const
{
    HOOK_VOID(this, effect);
    if (effect && HangInPool)
        effect->SetEffectParentToEffectPool(EffectPoolRoot());
}

// Paths

const std::string& ZoEffectParam::GetEffectPathName(const std::string& pathName, EffectLV lv)
{
    HOOK_REF(pathName, lv);
    // The low path is computed and needs storage that outlives the call. The next forced call
    // overwrites it, so a reference to it must not be kept.
    static std::string forced;
    if (msDebugEffectType == DEBUG_EFFECT_TYPE::DEBUG_EFFECT_FORCE_LOW)
        return forced = GetLowEffectPathName(pathName);
    // Both debug modes ignore the level: even a level that would give an empty path gets one here.
    if (msDebugEffectType == DEBUG_EFFECT_TYPE::DEBUG_EFFECT_LOW_FIRST)
        return TryGetLowEffectPathName(pathName);
    return GetEffectPathNameWithLevel(pathName, lv);
}

const std::string& ZoEffectParam::GetEffectPathNameWithLevel(const std::string& pathName, EffectLV lv)
{
    HOOK_REF(pathName, lv);
    static const std::string NONE;
    if (lv == EffectLV::LESS)
        return TryGetLowEffectPathName(pathName);
    // LESS was handled above and NORMAL keeps the path, so any other level, such as NONE, ends
    // with the empty string.
    return lv == EffectLV::NORMAL ? pathName : NONE;
}

std::string ZoEffectParam::GetLowEffectPathName(const std::string& pathName)
{
    HOOK(pathName);
    return ZoEngineFileUtil::GetLowPathName(pathName);
}

const std::string& ZoEffectParam::TryGetLowEffectPathName(const std::string& pathName)
{
    HOOK_REF(pathName);
    if (const auto known = msCachedLowEffectPathName.find(pathName); known != msCachedLowEffectPathName.end())
        return known->second;
    const ZoResourceMan* resources = ZoEngineRoot::ResMgr();
    // This answer is not stored, so the question is asked again once there is a resource manager.
    if (!resources)
        return pathName;
    const std::string low = GetLowEffectPathName(pathName);
    // A missing variant is stored too, as the path itself, so HasAsset is asked once for each
    // path. References to values in an unordered_map stay valid when it grows.
    return msCachedLowEffectPathName[pathName] = resources->HasAsset(low) ? low : pathName;
}

void ZoEffectParam::SetDebugEffectType(DEBUG_EFFECT_TYPE debugEffectType)
{
    HOOK_VOID(debugEffectType);
    // The low modes act when a path is resolved, so they affect later requests.
    // DEBUG_EFFECT_NO_EFFECT is tested by the pool at each load.
    msDebugEffectType = debugEffectType;
}
