/*
 * Draws a strand of lightning from a start to a growing end as a row of points shifted by a sine
 * wave. UpdateInfo lets the strand grow in every call but redraws it only when oneframetime has
 * passed.
 */
#include "effects/chain/zolightningchain.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "script/hook.h"

#include <cmath>

namespace
{

const auto lightningChainRegistered = engine::Register<ZoLightningChain>("ZoLightningChain").Base<engine::Component>();

} // namespace

void ZoLightningChain::Begin(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    // The clock starts full, so the first update that has an end draws at once.
    time = oneframetime;
    StartGrowing(param, c1, c2);
    SetLine(Param.StartPos, Param.StartPos);
}

void ZoLightningChain::UpdateInfo(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    const auto end = Grow(param);
    if (!end)
        return;
    time += engine::Time::Frame();
    // At 60 frames a second three frames make 0.05 s and four make 0.067 s, so every fourth frame
    // draws.
    if (time < oneframetime)
        return;
    time = 0;
    SetLine(Param.StartPos, *end);
}

void ZoLightningChain::Describe(engine::Fields& f)
{
    f("c1", c1);
    f("c2", c2);
    f("lineMaterial", lineMaterial);
    f("amplitude", amplitude);
    f("frequency", frequency);
    f("flow", flow);
}

void ZoLightningChain::SetLine(const engine::vec3& start, const engine::vec3& end)
{
    HOOK_VOID(this, start, end);
    const float length = glm::distance(start, end);
    nPointNum = CountSteps(length, MAX_POINT);
    if (!mLineRender)
        return;
    const engine::vec3 direction = engine::Normalised(end - start);
    const float space = length / static_cast<float>(nPointNum);
    mLineRender->PointCount(nPointNum + 1);
    for (int i = 0; i < nPointNum; ++i)
    {
        const float along = space * static_cast<float>(i);
        // With the default values a wave is 2 pi / 15, about 0.42 units, long and runs towards the
        // start at 35 / 15, about 2.3 units a second.
        const float wave = amplitude * static_cast<float>(std::sin(along * frequency + flow * engine::Time::Game()));
        mLineRender->Point(i, start + direction * along + engine::vec3(0, wave, wave));
    }
    // The last point takes the exact end, without the wave.
    mLineRender->Point(nPointNum, end);
}
