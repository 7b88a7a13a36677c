#pragma once

#include "effects/zoeffect.h"
#include "entity/pool/zoentitypoolbase.h"

#include <array>

/// Lends effects out and takes them back. It also knows how much of their effects and sounds each kind of entity plays.
class ZoEffectPool : public ZoEntityPoolBase
{
public:
    static constexpr int NORMAL_MAX_EFFECT_CACHE_COUNT = 400;

    ZoEffectPool();

    /// A new one begins to load at once. None for a missing asset, which is logged, and for a full pool.
    engine::Ref<ZoEffect> LoadEffect(ZoEntityParam param);
    template <class T>
    engine::Ref<T> LoadEffect(ZoEntityParam param)
    {
        return Admit(param) ? HandOut<T>(param, false) : nullptr;
    }
    /// Takes the effect with that id back; false when none of that path is in use.
    bool CacheEffect(const std::string& pathName, std::int64_t guid);

    /// Has one wait for the first request, unless one is there.
    void PreCacheEffect(const std::string& pathName, LOADPRIORITY priority, ASSET_STAY_TYPE stayType);
    template <class T>
    void PreCacheEffect(const std::string& pathName, LOADPRIORITY priority, ASSET_STAY_TYPE stayType)
    {
        if (pathName.empty() || IsEffectCached(pathName))
            return;
        ZoEntityParam param(pathName);
        param.Priority = priority;
        param.StayType = stayType;
        if (const engine::Ref<T> effect = LoadEffect<T>(param))
        {
            effect->Visible(false);
            CacheEffect(pathName, effect->GUID());
        }
    }
    bool IsEffectCached(const std::string& pathName) const;

    /// The effect plays on where it is, below the pool's node.
    void SetEffectParentToEffectPool(std::uint32_t guid);
    using ZoEntityPoolBase::RootTransform;

    /// By ENTITY_TYPE; another number is ignored, and reads as NORMAL.
    void SetEffectAndSoundLv(int type, int lv);
    EffectLV GetEffectAndSoundLv(int type) const;

    std::string GetDebugInfo() const override;
    void SavePool() override;

private:
    /// Whether the request can be served; makes it one for an effect.
    static bool Admit(ZoEntityParam& param);

    std::array<EffectLV, static_cast<std::size_t>(ENTITY_TYPE::MAX)> mEffectLvArray;
};
