#pragma once

#include "effects/chain/growingchain.h"

/// A straight strand with a wave running along it.
class ZoLightningChain : public GrowingChain
{
public:
    static constexpr int MAX_POINT = 256;
    static constexpr float oneframetime = 0.0625f; // seconds between two drawings

    engine::Color c1 = engine::WHITE, c2 = engine::WHITE; // at its start and its end
    engine::Ref<engine::Material> lineMaterial;           // only kept
    float amplitude = 0.1f, frequency = 15, flow = 35;

    void Begin(const ZoChainParam& param);
    /// Once a frame.
    void UpdateInfo(const ZoChainParam& param);

    void Describe(engine::Fields& f) override;

private:
    void SetLine(const engine::vec3& start, const engine::vec3& end);

    float time = oneframetime; // since the last drawing
};
