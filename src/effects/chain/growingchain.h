#pragma once

#include "effects/chain/chainparams.h"
#include "engine/rendering/renderers/ribbonrenderer.h"

#include <optional>

/// What the iron chain and the plain lightning share: a line that grows from its start to its end in a given time.
class GrowingChain : public engine::Component
{
protected:
    /// The widths and colours of the first start stay.
    void StartGrowing(const ZoChainParam& param, const engine::Color& start, const engine::Color& end);
    /// Takes a frame's step, and gives where the line ends now; none in the frame in which it stops growing.
    std::optional<engine::vec3> Grow(const ZoChainParam& param);
    /// How many steps begin on that length: at least one, and only one for a step that is not above 0.
    int CountSteps(float length, int most) const;

    ZoChainParam Param;
    engine::Ref<engine::LineRenderer> mLineRender;
    int nPointNum = 0;

private:
    float _CurTime = 0, _PerTime = 0;
    bool _Enable = true; // it still grows
};
