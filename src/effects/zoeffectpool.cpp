/*
 * Adds the rules for effects to the general entity pool. A load passes through Admit, which
 * refuses it or completes the parameters, before the base class hands out an effect; CacheEffect
 * takes it back into the pool for its path. A separate table holds the level for each entity type,
 * which callers set and read by index.
 */
#include "effects/zoeffectpool.h"

#include "diagnostics/zologman.h"
#include "diagnostics/zorecordeffect.h"
#include "entity/zorenderlayerdef.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

ZoEffectPool::ZoEffectPool() : ZoEntityPoolBase("EffectPool")
{
    TotalMaxCachedCount = NORMAL_MAX_EFFECT_CACHE_COUNT;
    // Until SetEffectAndSoundLv is called, every entity type has the level NONE.
    mEffectLvArray.fill(EffectLV::NONE);
}

engine::Ref<ZoEffect> ZoEffectPool::LoadEffect(ZoEntityParam param)
{
    HOOK(this, param);
    return LoadEffect<ZoEffect>(std::move(param));
}

bool ZoEffectPool::CacheEffect(const std::string& pathName, std::int64_t guid)
{
    HOOK(this, pathName, guid);
    // Pools are found by path, so the caller must pass the path that was loaded, for instance that
    // of the low variant. The id 0 is turned away before the search.
    const engine::Ref<ZoCachedEntityPool> pool = guid ? GetCachedEntityPool(pathName) : nullptr;
    return pool && pool->Release(guid, RootTransform());
}

void ZoEffectPool::PreCacheEffect(const std::string& pathName, LOADPRIORITY priority, ASSET_STAY_TYPE stayType)
{
    HOOK_VOID(this, pathName, priority, stayType);
    PreCacheEffect<ZoEffect>(pathName, priority, stayType);
}

bool ZoEffectPool::IsEffectCached(const std::string& pathName) const
{
    HOOK(this, pathName);
    const ZoCachedEntityPool* pool = GetCachedEntityPool(pathName);
    return pool && pool->GetLowPriorityReleaseCount() > 0;
}

void ZoEffectPool::SetEffectParentToEffectPool(std::uint32_t guid)
{
    HOOK_VOID(this, guid);
    if (auto* effect = dynamic_cast<ZoEffect*>(GetEntityByEntityID(guid)))
        effect->SetEffectParentToEffectPool(RootTransform());
}

void ZoEffectPool::SetEffectAndSoundLv(int type, int lv)
{
    HOOK_VOID(this, type, lv);
    // std::ssize is signed, so a negative type compares correctly. Type -1 changes nothing here
    // and reads as NORMAL below.
    if (type >= 0 && type < std::ssize(mEffectLvArray))
        mEffectLvArray[type] = static_cast<EffectLV>(lv);
}

EffectLV ZoEffectPool::GetEffectAndSoundLv(int type) const
{
    HOOK(this, type);
    return type >= 0 && type < std::ssize(mEffectLvArray) ? mEffectLvArray[type] : EffectLV::NORMAL;
}

std::string ZoEffectPool::GetDebugInfo() const
{
    HOOK_OVER(ZoEntityPoolBase::GetDebugInfo(), this);
    return "Effect pool: \n" + ZoEntityPoolBase::GetDebugInfo();
}

void ZoEffectPool::SavePool()
{
    HOOK_OVER_VOID(ZoEntityPoolBase::SavePool(), this);
    SaveItems("effect.txt", true);
}

bool ZoEffectPool::Admit(ZoEntityParam& param)
{
    // This test comes first, so that switching effects off refuses each load without logging an
    // error.
    if (ZoEffectParam::msDebugEffectType == DEBUG_EFFECT_TYPE::DEBUG_EFFECT_NO_EFFECT)
        return false;
    if (param.PathName.empty())
    {
        ZoLogMan::LogException("Load Effect Error ! asset PathName IsNullOrEmpty");
        return false;
    }
    if (!ZoEngineRoot::ResMgr() || !ZoEngineRoot::ResMgr()->HasAsset(param.PathName))
    {
        ZoLogMan::LogException({"Load Effect Error ! asset not exist, PathName == ", param.PathName});
        return false;
    }
    ZoRecordEffect::GetInstance()->RecordEffect(param.PathName);
    // The parameter is passed by reference, so HandOut sees these two values, whatever the caller
    // had set.
    param.Layer = ZoRenderLayerDef::RL_EFFECT;
    param.LoadType = ZoENTITY_LOAD_TYPE::NO_WAITING;
    return true;
}
