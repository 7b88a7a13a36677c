/*
 * Draws a chain as a two-point line and repeats its texture by the step count of its length. Begin
 * draws it with no length at the start; UpdateInfo redraws only when Grow gives an end, and Reset
 * empties the line without touching the growth.
 */
#include "effects/chain/zoironchain.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

namespace
{

const auto ironChainRegistered = engine::Register<ZoIronChain>("ZoIronChain").Base<engine::Component>();

} // namespace

void ZoIronChain::Begin(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    StartGrowing(param, engine::WHITE, engine::WHITE);
    SetLine(Param.StartPos, Param.StartPos);
}

void ZoIronChain::UpdateInfo(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    if (const auto end = Grow(param))
        SetLine(Param.StartPos, *end);
}

void ZoIronChain::Reset()
{
    HOOK_VOID(this);
    if (mLineRender)
        mLineRender->PointCount(0);
}

void ZoIronChain::SetLine(const engine::vec3& start, const engine::vec3& end)
{
    HOOK_VOID(this, start, end);
    constexpr int MOST_LINKS = 1 << 24; // what a float can count
    // A float holds whole numbers exactly up to 1 << 24, so the count enters the tiling vector
    // unrounded.
    nPointNum = CountSteps(glm::distance(start, end), MOST_LINKS);
    if (!mLineRender)
        return;
    mLineRender->PointCount(2);
    mLineRender->Point(0, start);
    mLineRender->Point(1, end);
    const engine::vec2 tiling(nPointNum, 1);
    // The scale belongs to the shared material, so it is written only when the count has changed.
    engine::Material* shared = mLineRender->SharedMaterial();
    if (shared && shared->TextureScale(ZoMaterialUtil::Property_MainTexID) != tiling)
        shared->TextureScale(ZoMaterialUtil::Property_MainTexID, tiling);
}
