#pragma once

#include "effects/zoeffectpool.h"
#include "frame/zoengineroot.h"

/// Refers to an effect for as long as the present use of it lasts. An effect may end by itself and go back to its pool;
/// from then on this reads as null, so that nobody moves or stops an effect that belongs to its next user.
template <std::derived_from<ZoEffect> T = ZoEffect>
class EffectHold
{
public:
    EffectHold(T* effect = nullptr) : mEffect(effect), mId(effect ? effect->GUID() : 0) {}
    EffectHold(const engine::Ref<T>& effect) : EffectHold(effect.Get()) {}

    T* Get() const
    {
        const bool isOurs = mEffect && mEffect->GUID() == mId && mEffect->PlayState != EFFECT_PLAY_STATE::IN_CACHE;
        return isOurs ? mEffect.Get() : nullptr;
    }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return engine::Ref(Get()).operator->(); }

    /// Gives the effect back to its pool, if it is still ours.
    void Release()
    {
        const EffectHold held = std::exchange(*this, {});
        if (held && ZoEngineRoot::EffectPool())
            ZoEngineRoot::EffectPool()->CacheEffect(held->PathName(), held.mId);
    }

private:
    engine::Ref<T> mEffect;
    std::uint32_t mId;
};
