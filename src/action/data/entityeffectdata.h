#pragma once

#include "engine/core/math.h"

#include <cstdint>

namespace engine
{
class Fields;
}
class ZoBinaryFile;
class ZoEditTextFile;

/// The values of one kind of material effect. The text form of a model file leaves them out.
class IEntityEffectData
{
public:
    virtual ~IEntityEffectData() = default;

    void OnResetClass();
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    /// Copies all values. False, and nothing is copied, when the source is of another kind.
    bool CloneData(const IEntityEffectData* source);

    virtual void Describe(engine::Fields& f) = 0;

private:
    virtual void Copy(const IEntityEffectData& sameKind) = 0;
    virtual void Clear() = 0;
};

template <class Kind>
class EntityEffectKind : public IEntityEffectData
{
    void Copy(const IEntityEffectData& same) override { static_cast<Kind&>(*this) = static_cast<const Kind&>(same); }
    void Clear() override { Copy(Kind()); }
};

struct DissolveData : EntityEffectKind<DissolveData>
{
    bool IsDissIn = false; // the character comes into view instead of dissolving
    float EffectTime = 1;
    engine::Color DissolveColor{1, 0, 0, 1}, TintColor{0, 0, 0, 1};
    float RandFactor = 0.1f, StartFactor = 0.1f, ParamFactor = 1, Illuminate = 10;

    void Describe(engine::Fields& f) override;
};

struct FresnelData : EntityEffectKind<FresnelData>
{
    engine::Color FresnelColor{0.5f, 0.5f, 0.5f, 1};
    float FresnelThreshold = 3;
    bool IsFresnelVertexColor = false, IsFresnelFlicker = false;
    engine::Color FresnelFlickerFromColor{0, 0, 0, 1}, FresnelFlickerToColor{1, 1, 1, 1};
    float FresnelFlickerTimeScale = 1;
    bool CanRemoveFresnel = false; // the rim ends with the action; otherwise it stays

    void Describe(engine::Fields& f) override;
};

struct FresnelGasfieldData : EntityEffectKind<FresnelGasfieldData>
{
    float TotalTime = 3;
    engine::Color FresnelColor{0.5f, 0.5f, 0.5f, 1};
    bool IsVertexColor = false;

    void Describe(engine::Fields& f) override;
};

struct PBSCartoonHolographicData : EntityEffectKind<PBSCartoonHolographicData>
{
    float TotalTime = 1;
    bool IsShowHolographic = true;
    float EmissionValue = 0, HolographicValue = 0, NoHolographicValue = 1;

    void Describe(engine::Fields& f) override;
};

struct PBSCartoonHolographicFadeData : EntityEffectKind<PBSCartoonHolographicFadeData>
{
    float TotalTime = 1;
    bool IsShowFade = true;

    void Describe(engine::Fields& f) override;
};
