#pragma once

#include "attack/runtime/startedloops.h"
#include "attack/runtime/zoattackactioncompimplement.h"
#include "effects/zoeffectparam.h"

class ZoAttackHitData;

/// Shows a hit on the target for each landing: its reaction, an effect, sounds, a push of the scenery and a flash. It
/// only shows; who is hurt is for the scripts to say.
class ZoAttackHitImplement : public ZoAttackActionCompImplement
{
public:
    engine::vec3 Offset{0}; // how far from the target the last projectile has landed; a hit in the scene shows there

    void SetData(ZoAttackActionComponentData* data) override;
    /// Shows one more hit, now or after the record's delay.
    bool BeginAction() override;
    bool Update(float seconds) override;
    void UpdateTriggerCondition(float seconds) override;
    void OnTrigger() override;
    void OnReset() override;
    bool HasMissing() override;
    void PreCacheAction() override;

private:
    /// The effect and the looping sounds of one hit, which end with it.
    struct Shown
    {
        ZoEffectParam effect;
        StartedLoops loops;
        float time = 0;
    };

    void EndOldest();
    void End(Shown& shown);
    void RaiseEffectLevel(const ZoActorEntity& target);
    void PlayReaction(const ZoAttackHitData& hit, ZoActorEntity& target) const;
    ZoEffectParam EffectRequest(const ZoAttackHitData& hit) const;
    ZoEffectParam PlaceOnTarget(const ZoAttackHitData& hit, ZoActorEntity& target) const;
    ZoEffectParam PlaceInScene(const ZoAttackHitData& hit, const engine::vec3& place) const;
    void PlaySounds(const ZoAttackHitData& hit, const engine::vec3& place, StartedLoops& loops) const;
    void PushScenery(const ZoAttackHitData& hit, const engine::vec3& place) const;

    float mMaxHitTime = 0;
    std::vector<float> mTimeList; // seconds since each landing whose hit has not been shown yet, the oldest first
    std::vector<Shown> mShown;    // the hits that are shown, the oldest first
    std::uint32_t mResets = 0;    // by this a hit notices that a script has removed its attack
};
