#pragma once

#include "effects/chain/beamlink.h"
#include "effects/chain/zolightningchain.h"
#include "effects/zoeffect.h"

/// An effect whose root node carries a waving strand of lightning.
class ZoOriginLightningEffect : public ZoEffect
{
public:
    /// Starts the strand, at once or when the effect has loaded.
    void BeginOriginLightningChain(const ZoChainParam& param);
    /// To be called in every frame: lets the strand grow, and moves its ends. It does nothing before the start.
    void UpdateOriginLightningChain(const ZoChainParam& param);

    void InitClass() override;
    void OnEntityLoaded() override;
    void OnDestroy() override;

private:
    BeamLink<ZoLightningChain, ZoChainParam> mBeam;
};
