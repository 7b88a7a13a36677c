#pragma once

#include "attack/runtime/zoattackactioncompimplement.h"
#include "effects/chain/zoironchaineffect.h"
#include "effects/chain/zolightningeffect.h"
#include "effects/chain/zooriginlightningeffect.h"
#include "effects/effecthold.h"

struct BeamValues;

/// Keeps a beam between two bind points, until its time is over or caster or target has gone.
class ZoAttackChainBase : public ZoAttackActionCompImplement
{
public:
    /// Gives the effects back.
    void ClearResources();

    void OnTrigger() override;
    bool Update(float seconds) override;
    void OnReset() override;

protected:
    void PreloadEffect(const std::string& path) const;

private:
    /// The values of the record; null without a record of its kind.
    virtual const BeamValues* Beam() const = 0;
    virtual std::string EmitterHanger() const { return {}; }
    virtual void BeginEffects(const engine::vec3& start, const engine::vec3& end) = 0;
    virtual void MoveEffects(const engine::vec3& start, const engine::vec3& end) = 0;
    virtual void ReleaseEffects() = 0;

    ZoEntity* EndEntity(const BeamValues& beam) const;
    bool FindEnds(const BeamValues& beam);

    engine::Ref<engine::Transform> _EmitterTr, _TargetTr;
};

class ZoAttackIronChainImplement : public ZoAttackChainBase
{
public:
    /// Called in the editor when the record has changed.
    void UpdateIronChain();

    void SetData(ZoAttackActionComponentData* data) override;
    bool HasMissing() override;
    void PreCacheAction() override;

private:
    const BeamValues* Beam() const override;
    void BeginEffects(const engine::vec3& start, const engine::vec3& end) override;
    void MoveEffects(const engine::vec3& start, const engine::vec3& end) override;
    void ReleaseEffects() override;

    /// Copies the sizes from the record. True when that has changed something.
    bool TakeSizes();

    ZoChainParam mParam;
    EffectHold<ZoIronChainEffect> mIronEffect;
    EffectHold<ZoOriginLightningEffect> mLightningEffect;
};

class ZoAttackLightningChainImplement : public ZoAttackChainBase
{
public:
    /// Called in the editor when the record has changed.
    void UpdateLightningChainImp();

    void SetData(ZoAttackActionComponentData* data) override;
    bool HasMissing() override;
    void PreCacheAction() override;

private:
    const BeamValues* Beam() const override;
    std::string EmitterHanger() const override;
    void BeginEffects(const engine::vec3& start, const engine::vec3& end) override;
    void MoveEffects(const engine::vec3& start, const engine::vec3& end) override;
    void ReleaseEffects() override;

    /// Copies the sizes from the record. True when that has changed something.
    bool TakeSizes();

    ZoLightningParam mParam;
    EffectHold<ZoLightningEffect> mLightingEffect;
};
