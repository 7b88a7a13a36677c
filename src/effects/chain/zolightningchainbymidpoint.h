#pragma once

#include "effects/chain/chainparams.h"
#include "effects/chain/midpointarc.h"

/// A jagged lightning. Its values come from a chain attack, or stand in its asset.
class ZoLightningChainByMidPoint : public MidPointArc
{
public:
    float Displacement = 15;

    void Begin(const ZoLightningParam& param);
    void UpdateInfo(const ZoLightningParam& param);
    void Describe(engine::Fields& f) override;

private:
    void SetParam(const ZoLightningParam& param);
    void SetLine() override;
};
