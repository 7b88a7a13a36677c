/*
 * Turns plain arguments into effect parameters and sends them to an entity, the scene, the camera
 * or the effect pool. The integers are cast to their enums without a range check, so callers must
 * pass valid values. Pool calls do nothing when there is no pool. Other functions set static
 * switches that need neither a pool nor a camera.
 */
#include "camera/zocamera.h"
#include "effects/art/zoreflectionobj.h"
#include "effects/material/zomaterialman.h"
#include "effects/zoeffectpool.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "scene/zoscene.h"
#include "script/hook.h"

namespace
{

// Shared by the requests below, so that the release flag leads to the same play state whichever
// way an effect is added.
EFFECT_PLAY_STATE PlayStateFor(bool canRelease)
{
    return canRelease ? EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY : EFFECT_PLAY_STATE::IN_USE;
}

} // namespace

std::uint32_t ZoEngineUtil::AddEntityEffect(ZoActorEntity* entity, const std::string& pathname, int staytype,
                                            engine::Transform* bindtrans, bool followbindpoint, bool canrelease,
                                            int effectlv, int relativemodeltype, const engine::vec3& localPosition,
                                            const engine::vec3& scale, const std::string& bindpoint,
                                            const std::string& subattacher, bool hanginpool)
{
    // Without an entity there is nothing to attach to, and 0 is returned in place of the entity's
    // own result.
    if (!entity)
        return 0;
    ZoEffectParam param(pathname, static_cast<EffectLV>(effectlv));
    param.StayType = static_cast<ASSET_STAY_TYPE>(staytype);
    param.BindTransform = bindtrans;
    param.FollowBindPoint = followbindpoint;
    param.BindPoint = bindpoint;
    param.LocalPosition = localPosition;
    param.Scale = scale;
    param.RelativeModelType = static_cast<ZoMODEL_TYPE>(relativemodeltype);
    param.SubRelativeAttacher = subattacher;
    param.HangInPool = hanginpool;
    param.PlayState = PlayStateFor(canrelease);
    return entity->AddEffect(std::move(param));
}

ZoEffect* ZoEngineUtil::AddSceneEffect(const std::string& pathname, int staytype, const engine::vec3& position,
                                       const engine::quat& rotation, bool canrelease, bool hanginpool)
{
    HOOK(pathname, staytype, position, rotation, canrelease, hanginpool);
    // Scene effects take no level from the caller and are requested as NORMAL, unlike entity
    // effects.
    ZoEffectParam param(pathname, EffectLV::NORMAL);
    param.StayType = static_cast<ASSET_STAY_TYPE>(staytype);
    param.Position = position;
    param.Rotation = rotation;
    param.HangInPool = hanginpool;
    param.PlayState = PlayStateFor(canrelease);
    return ZoScene::AddSceneEffect(std::move(param));
}

ZoEffect* ZoEngineUtil::AddCameraEffect(const std::string& pathname, int staytype, const engine::vec3& scale)
{
    HOOK(pathname, staytype, scale);
    ZoEffectParam param(pathname, EffectLV::NORMAL);
    param.StayType = static_cast<ASSET_STAY_TYPE>(staytype);
    param.Scale = scale;
    // Camera effects are requested as releasable in every case, so the caller has no flag for it.
    param.PlayState = PlayStateFor(true);
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    // The request is made even without a camera; the parent transform is then null.
    return ZoCamera::AddCameraEffect(param, camera ? camera->GetMainCameraTransform() : nullptr);
}

// Asks the pool for an effect and gives it the wanted play state. The result is null when there is
// no pool, when the pool returns nothing, or when the effect does not accept the state. A caller
// therefore has to check it before use.
ZoEffect* ZoEngineUtil::LoadEffect(const std::string& pathName, int stayType, bool canRelease, bool hangInPool,
                                   const engine::Callback<void(const ZoEntityMessageParam&)>& callback, int asyncType)
{
    HOOK(pathName, stayType, canRelease, hangInPool, callback, asyncType);
    ZoEntityParam param(pathName);
    param.StayType = static_cast<ASSET_STAY_TYPE>(stayType);
    param.HangInPool = hangInPool;
    // The callback travels inside the parameter, so it has to be set before the pool is asked.
    param.OnLoadResource = callback;
    param.AsyncType = static_cast<LOAD_ASYNC>(asyncType);
    param.PlayState = PlayStateFor(canRelease);
    ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    const engine::Ref<ZoEffect> effect = pool ? pool->LoadEffect(param) : nullptr;
    // Two cases leave here: a null effect is returned as null, and an effect that accepts the
    // state is returned for use. Only an effect whose SetPlayState answers false goes on to the
    // lines below.
    if (!effect || effect->SetPlayState(param.PlayState)) // a used one does not have it from the request
        return effect.Get();
    // The refused effect is handed to the pool's cache instead of being dropped, and the caller
    // gets null, so it cannot go on using an effect it does not hold.
    CacheEffect(effect);
    return nullptr;
}

void ZoEngineUtil::CacheEffect(ZoEntity* effect)
{
    HOOK_VOID(effect);
    // The pool finds the effect by path name and GUID, so both are read from the effect itself. A
    // null effect is ignored.
    if (ZoEffectPool* pool = ZoEngineRoot::EffectPool(); pool && effect)
        pool->CacheEffect(effect->PathName(), effect->GUID());
}

void ZoEngineUtil::ReleaseEffectPool()
{
    HOOK_VOID();
    if (ZoEffectPool* pool = ZoEngineRoot::EffectPool())
        pool->ReleaseInfo();
}

void ZoEngineUtil::SetEffectLvBySetting(int type, int lv)
{
    HOOK_VOID(type, lv);
    // Monsters have no reduced level: LESS is turned into NO_PLAY for them, which switches their
    // effects off. For every other type LESS is passed on as it is, and monsters keep the
    // remaining levels unchanged.
    if (type == static_cast<int>(ENTITY_TYPE::MONSTER) && lv == static_cast<int>(EffectLV::LESS))
        lv = static_cast<int>(EffectLV::NO_PLAY);
    if (ZoEffectPool* pool = ZoEngineRoot::EffectPool())
        pool->SetEffectAndSoundLv(type, lv);
}

void ZoEngineUtil::EnableMaterial(bool enable)
{
    HOOK_VOID(enable);
    ZoMaterialMan::Enable = enable;
}

void ZoEngineUtil::CloseEffect()
{
    HOOK_VOID();
    // Each call flips the flag, so a second call undoes the first. Callers cannot ask for a
    // certain state without knowing the present one.
    IS_CLOSE_EFFECT = !IS_CLOSE_EFFECT;
}

void ZoEngineUtil::SetDebugEffectType(int debugEffectType)
{
    HOOK_VOID(debugEffectType);
    ZoEffectParam::SetDebugEffectType(static_cast<DEBUG_EFFECT_TYPE>(debugEffectType));
}

void ZoEngineUtil::SetReflectObjActive(bool isActive)
{
    HOOK_VOID(isActive);
    ZoReflectionObj::isActive = isActive;
}

void ZoEngineUtil::SaveEffect()
{
    HOOK_VOID();
    if (ZoEffectPool* pool = ZoEngineRoot::EffectPool())
        pool->SavePool();
}
