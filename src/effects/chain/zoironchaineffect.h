#pragma once

#include "effects/chain/beamlink.h"
#include "effects/chain/zoironchain.h"
#include "effects/zoeffect.h"

/// An effect whose root node carries an iron chain.
class ZoIronChainEffect : public ZoEffect
{
public:
    /// Starts the chain, at once or when the effect has loaded.
    void BeginIronChain(const ZoChainParam& param);
    /// To be called in every frame: lets the chain grow, and moves its ends. It does nothing before the start.
    void UpdateIronChain(const ZoChainParam& param);

    void InitClass() override;
    void OnEntityLoaded() override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;

private:
    BeamLink<ZoIronChain, ZoChainParam> mBeam;
};
