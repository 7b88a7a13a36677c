#pragma once

#include "effects/chain/growingchain.h"

/// A straight strand with a wave running along it.
class ZoLightningChain : public GrowingChain
{
public:
    static constexpr int MAX_POINT = 256;
    static constexpr float oneframetime = 0.0625f; // seconds between two drawings

    engine::Color c1 = engine::WHITE, c2 = engine::WHITE; // the colours at its start and at its end
    engine::Ref<engine::Material> lineMaterial;           // it is stored but not used
    float amplitude = 0.1f, frequency = 15, flow = 35;

    void Begin(const ZoChainParam& param);
    /// To be called in every frame: lets the strand grow, and moves its ends.
    void UpdateInfo(const ZoChainParam& param);

    void Describe(engine::Fields& f) override;

private:
    void SetLine(const engine::vec3& start, const engine::vec3& end);

    float time = oneframetime; // seconds since the last drawing
};
