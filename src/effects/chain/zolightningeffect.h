#pragma once

#include "effects/chain/beamlink.h"
#include "effects/chain/zolightningchainbymidpoint.h"
#include "effects/zoeffect.h"

/// An effect whose root node carries a jagged lightning.
class ZoLightningEffect : public ZoEffect
{
public:
    /// Starts the lightning, at once or when the effect has loaded.
    void BeginLightning(const ZoLightningParam& param);
    /// Changes the lightning. It does nothing before the start.
    void UpdateLightning(const ZoLightningParam& param);

    void InitClass() override;
    void OnEntityLoaded() override;
    void OnDestroy() override;

private:
    BeamLink<ZoLightningChainByMidPoint, ZoLightningParam> mBeam;
};
