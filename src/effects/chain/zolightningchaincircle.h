#pragma once

#include "effects/chain/flickeringarc.h"

/// A flat ring of lightning, in the world or around its node as its line renderer says.
class ZoLightningChainCircle : public FlickeringArc
{
public:
    float Displacement = 1;
    engine::vec3 CenterPos{0};
    float Radius = 5;
    std::int32_t Segment = 20; // 256 at most

    void Describe(engine::Fields& f) override;

private:
    bool IsAlwaysInWorld() const override { return false; }
    void SetLine() override;
    void CollectLineOriPos(const engine::vec3& center, float radius, float displacement);
};
