#pragma once

#include "effects/chain/growingchain.h"

/// A straight chain whose texture repeats once for each link.
class ZoIronChain : public GrowingChain
{
public:
    void Begin(const ZoChainParam& param);
    /// To be called in every frame: lets the chain grow, and moves its ends.
    void UpdateInfo(const ZoChainParam& param);
    void Reset();

private:
    void SetLine(const engine::vec3& start, const engine::vec3& end);
};
