/*
 * Moves the tip of a line from start to end in MoveTime seconds. StartGrowing fixes the widths,
 * colours and rate; Grow takes new parameters each frame, so the tip follows ends that move.
 */
#include "effects/chain/growingchain.h"

#include "engine/core/time.h"

void GrowingChain::StartGrowing(const ZoChainParam& param, const engine::Color& start, const engine::Color& end)
{
    Param.SetParamInfo(param);
    mLineRender = PrepareBeamLine(*GetNode(), Param.StartWidth, Param.EndWidth, start, end);
    mLineRender->IsInWorld(true);
    _PerTime = Param.MoveTime > 0 ? 1 / Param.MoveTime : 1;
    _CurTime = 0;
    _Enable = true;
}

std::optional<engine::vec3> GrowingChain::Grow(const ZoChainParam& param)
{
    Param.SetParamInfo(param);
    if (!_Enable)
        return Param.EndPos;
    _CurTime += engine::Time::Frame();
    _Enable = _CurTime < Param.MoveTime;
    if (!_Enable)
        return std::nullopt;
    return Param.StartPos + (Param.EndPos - Param.StartPos) * (_CurTime * _PerTime);
}

int GrowingChain::CountSteps(float length, int most) const
{
    const float whole = length / Param.SetpLength;
    // Written as a negation so that NaN also gives 1.
    if (!(Param.SetpLength > 0 && whole >= 0))
        return 1;
    // A length of 5 with steps of 2 gives 3. Comparing before the cast keeps a huge length from
    // overflowing the int.
    return whole < static_cast<float>(most) ? static_cast<int>(whole) + 1 : most;
}
