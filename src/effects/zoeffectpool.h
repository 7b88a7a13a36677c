#pragma once

#include "effects/zoeffect.h"
#include "entity/pool/zoentitypoolbase.h"

#include <array>

/// Lends effects out and takes them back. It also knows, for each type of entity, how many of its effects and sounds
/// play.
class ZoEffectPool : public ZoEntityPoolBase
{
public:
    static constexpr int NORMAL_MAX_EFFECT_CACHE_COUNT = 400;

    ZoEffectPool();

    /// Lends an effect, which may still have to load. Null when the asset is missing, which is logged, and when the
    /// pool is full.
    engine::Ref<ZoEffect> LoadEffect(ZoEntityParam param);
    template <class T>
    engine::Ref<T> LoadEffect(ZoEntityParam param)
    {
        return Admit(param) ? HandOut<T>(param, false) : nullptr;
    }
    /// Takes the effect with that id back; false when none of that path is in use.
    bool CacheEffect(const std::string& pathName, std::int64_t guid);

    /// Loads an effect in advance, so that it waits in the pool, unless one waits there already.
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

    /// Puts an effect below the pool's node. It plays on where it is.
    void SetEffectParentToEffectPool(std::uint32_t guid);
    using ZoEntityPoolBase::RootTransform;

    /// Sets the EffectLV of an ENTITY_TYPE. Another type is ignored, and GetEffectAndSoundLv gives NORMAL for it.
    void SetEffectAndSoundLv(int type, int lv);
    EffectLV GetEffectAndSoundLv(int type) const; // of an ENTITY_TYPE

    std::string GetDebugInfo() const override;
    void SavePool() override;

private:
    /// Whether the request can be served; makes it one for an effect.
    static bool Admit(ZoEntityParam& param);

    std::array<EffectLV, static_cast<std::size_t>(ENTITY_TYPE::MAX)> mEffectLvArray;
};
