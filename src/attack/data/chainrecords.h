#pragma once

#include "attack/data/zoattackactioncomponentdata.h"
#include "foundation/editing/zoeditorattributes.h"

/// Where a beam's far end lies.
enum class ZoAttackLightTargetType
{
    EmitterToTarget = 0,
    EmitterToEmitter = 1
};

/// A beam between two bind points. Metres and seconds.
struct BeamValues
{
    std::string LightEffectName;
    std::string EmitterBindPoint = "default", TargetBindPoint = "default";
    std::string TargetType = "EmitterToTarget"; // a ZoAttackLightTargetType
    float MaxHitTime = 0;                       // 0 for as long as both ends are there

protected:
    float _IronStartWidth = 0.2f, _IronEndWidth = 0.2f;
    float _IronSetpLength = 1; // metres after which the texture repeats
};

struct IronChainValues : BeamValues
{
    std::string EffectName;

protected:
    float _MoveTime = 0.4f;
};

struct LightningChainValues : BeamValues
{
    LightningChainValues() { MaxHitTime = 0.5f; }

    std::string EmitterAttachHangerName;

protected:
    float _Displacement = 6, _SegmentTime = 0.05f;
};

// Both records ignore a width, step or amplitude of 0 or less. In the editor a change reaches the running beam at once.

/// A chain that grows to its far end, and a strand of lightning with it.
class ZoAttackIronChainData : public AttackRecord<ZoAttackActionType::IronChainEffect, IronChainValues>
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"链条效果"};

    float IronStartWidth() const { return _IronStartWidth; }
    void IronStartWidth(float width) { SetSize(_IronStartWidth, width); }
    float IronEndWidth() const { return _IronEndWidth; }
    void IronEndWidth(float width) { SetSize(_IronEndWidth, width); }
    float IronSetpLength() const { return _IronSetpLength; }
    void IronSetpLength(float length) { SetSize(_IronSetpLength, length); }
    /// How many seconds the chain takes to reach its far end.
    float MoveTime() const { return _MoveTime; }
    void MoveTime(float seconds);
    /// In the editor: shows the changed record on the running chain.
    void UpdateIronChain();

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoAttackActionComponentData* other) override;
    std::vector<std::string> GetEffectPathName() const override;

private:
    void SetSize(float& size, float value);
};

/// A jagged lightning.
class ZoAttackLightningChainData : public AttackRecord<ZoAttackActionType::LightningChainEffect, LightningChainValues>
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"闪电效果"};

    float IronStartWidth() const { return _IronStartWidth; }
    void IronStartWidth(float width) { SetSize(_IronStartWidth, width); }
    float IronEndWidth() const { return _IronEndWidth; }
    void IronEndWidth(float width) { SetSize(_IronEndWidth, width); }
    float IronStepLength() const { return _IronSetpLength; }
    void IronStepLength(float length) { SetSize(_IronSetpLength, length); }
    float IronDisplacement() const { return _Displacement; }
    void IronDisplacement(float amplitude) { SetSize(_Displacement, amplitude); }
    /// Seconds between two shapes of the lightning.
    float SegmentTime() const { return _SegmentTime; }
    void SegmentTime(float seconds);
    /// In the editor: shows the changed record on the running lightning.
    void UpdateLightningChain();

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoAttackActionComponentData* other) override;
    std::vector<std::string> GetEffectPathName() const override;

private:
    void SetSize(float& size, float value);
};
