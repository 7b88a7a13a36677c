#pragma once

#include "effects/chain/chainparams.h"
#include "engine/rendering/renderers/ribbonrenderer.h"

#include <optional>

/// The base of ZoIronChain and ZoLightningChain: a line that grows from its start to its end in a given time.
class GrowingChain : public engine::Component
{
protected:
    /// Starts to grow from the beginning.
    void StartGrowing(const ZoChainParam& param, const engine::Color& start, const engine::Color& end);
    /// Lets the line grow by one frame and gives its end; gives none in the frame in which it stops growing.
    std::optional<engine::vec3> Grow(const ZoChainParam& param);
    /// Into how many steps a line of this length is divided: at least 1, and at most `most`. It is 1 if the step length
    /// is not above 0.
    int CountSteps(float length, int most) const;

    ZoChainParam Param;
    engine::Ref<engine::LineRenderer> mLineRender;
    int nPointNum = 0;

private:
    float _CurTime = 0, _PerTime = 0;
    bool _Enable = true; // it still grows
};
