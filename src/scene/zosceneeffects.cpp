/*
 * Starts scene effects from their parameters and hands them back to the engine's effect pool,
 * without touching any state of the scene.
 */
#include "diagnostics/zologman.h"
#include "effects/zoeffectpool.h"
#include "frame/zoengineroot.h"
#include "scene/zoscene.h"
#include "script/hook.h"

ZoEffect* ZoScene::AddSceneEffect(ZoEffectParam param)
{
    HOOK(param);
    return param.AddSceneEffect();
}

std::uint32_t ZoScene::AddSceneEffectReturnID(ZoEffectParam param)
{
    HOOK(param);
    return param.AddSceneEffectReturnID();
}

void ZoScene::RemoveSceneEffect(ZoEffect* effect)
{
    HOOK_VOID(effect);
    // The pool finds the effect by path name and GUID. A missing pool or effect is logged and
    // otherwise ignored.
    if (ZoEffectPool* pool = ZoEngineRoot::EffectPool(); pool && effect)
        pool->CacheEffect(effect->PathName(), effect->GUID());
    else
        ZoLogMan::LogError("RemoveSceneEffect error: effect is null");
}

bool ZoScene::RemoveSceneEffect(const ZoEffectParam& param)
{
    HOOK(param);
    ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    // Returns false when there is no pool.
    return pool && pool->CacheEffect(param.Name(), param.GetEffectMask());
}
