#pragma once

#include "attack/data/flightrecords.h"
#include "effects/material/materialtypes.h"

struct HitValues
{
    std::string EffectName;
    std::string TargetBindPoint = "default";
    bool IsFollowBindPoint = true;
    float FlyDelayTime = 0; // seconds from a landing to its hit
    float MaxHitTime = 1;   // seconds from the first landing
    // The target's reaction.
    std::string ActionName;
    bool IsResetAction = false;
    // The push that grass and buildings get, around the target or the attacker; none with a range of 0.
    float ActionStrength = 0, ActionRange = 0;
    bool MineAttacker = false;
    // The flash.
    bool IsHitShader = false;
    float HitShaderTime = 0.2f;

protected:
    ZoAttackFlyUseType mTargetUseType = ZoAttackFlyUseType::Self;
    HIT_ELEMENT_TYPE mHitElementType = HIT_ELEMENT_TYPE::NONE;
    std::uint32_t mActionNameHashCode = 0;
};

/// What is shown where an attack hits.
class ZoAttackHitData : public AttackRecord<ZoAttackActionType::HitEffect, HitValues>
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"受击效果"};

    // These take and give the names of the members. A text that is neither a name nor a number throws.
    std::string TargetUseType() const;
    void TargetUseType(const std::string& name);
    std::string HitElementType() const;
    void HitElementType(const std::string& name);

    ZoAttackFlyUseType GetTargetUseType() const { return mTargetUseType; }
    HIT_ELEMENT_TYPE GetHitElementType() const { return mHitElementType; }
    /// The hash of ActionName, as it was last loaded or saved.
    std::uint32_t ActionNameHashCode() const { return mActionNameHashCode; }

    void Describe(engine::Fields& f) override;
    bool Save(ZoBinaryFile* file) override;
    std::vector<std::string> GetEffectPathName() const override;
};
