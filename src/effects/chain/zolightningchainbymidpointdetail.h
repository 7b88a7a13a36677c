#pragma once

#include "effects/chain/midpointarc.h"

/// A lightning with a displacement for each axis.
class ZoLightningChainByMidPointDetail : public MidPointArc
{
public:
    engine::vec3 Displacement{15};

    void Describe(engine::Fields& f) override;

private:
    void SetLine() override;
};
