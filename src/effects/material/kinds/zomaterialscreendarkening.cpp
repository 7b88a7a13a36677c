/*
 * Moves the size and alpha of a darkening linearly with the time left. Init turns the differences
 * between the limits into changes per second, GetSize and GetAlpha work out the present values
 * from mLeftTime, and SetNewMatInfo writes both, the alpha as part of the tint.
 */
#include "effects/material/kinds/zomaterialscreendarkening.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

#include <cmath>

bool ZoMaterialScreenDarkening::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialNoCreateBase::Init(param), this, param);
    // Without a positive time there is no rate, and both members keep their earlier values.
    if (const ScreenDarkParam& screen = param.ScreenParam; param.TotalTime > 0)
    {
        mPercent = (screen.BiggestSize - screen.SmallestSize) * RateOf(param.TotalTime);
        // The alpha rate loses its sign here, so GetAlpha has to pick the direction by comparing
        // the limits again. The size rate keeps its sign.
        mAlphaPercent = std::abs(screen.BiggestAlpha - screen.SmallestAlpha) * RateOf(param.TotalTime);
    }
    ZoMaterialNoCreateBase::Init(param);
    return true;
}

void ZoMaterialScreenDarkening::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnResetClass(), this);
    ZoMaterialNoCreateBase::OnResetClass();
    mPercent = 1;
    mAlphaPercent = 0;
}

float ZoMaterialScreenDarkening::GetSize() const
{
    HOOK(this);
    constexpr int SHRINKS = 1, GROWS = 2;
    const ScreenDarkParam& screen = mParam.ScreenParam;
    // With sizes 10 and 2 over 4 seconds mPercent is 2. When 3 seconds are left, shrinking gives 2
    // + 2 * 3 = 8 and growing gives 10 - 2 * 3 = 4.
    if (screen.EffectType == SHRINKS)
        return screen.SmallestSize + mPercent * mLeftTime;
    return screen.EffectType == GROWS ? screen.BiggestSize - mPercent * mLeftTime : 1;
}

float ZoMaterialScreenDarkening::GetAlpha() const
{
    HOOK(this);
    const ScreenDarkParam& screen = mParam.ScreenParam;
    // Here the alpha rises, so the elapsed time counts: from 0.2 to 0.8 in 4 seconds the rate is
    // 0.15, and with 1 second left the alpha is 0.2 + 0.15 * 3 = 0.65.
    if (screen.SmallestAlpha > screen.BiggestAlpha)
        return screen.BiggestAlpha + mAlphaPercent * (mTotalTime - mLeftTime);
    return screen.SmallestAlpha + mAlphaPercent * mLeftTime;
}

void ZoMaterialScreenDarkening::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    engine::Color tint = mParam.ScreenParam.TextureColor;
    tint.a = GetAlpha();
    info->SetFloat(ZoMaterialUtil::Property_Process, GetSize());
    info->SetColor(ZoMaterialUtil::Property_TintColor, tint);
}

// The base class's recovery is not called in this body, and that is why the last size and alpha
// remain.
void ZoMaterialScreenDarkening::RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverEachRendererOldMaterial(renderer, info), this, renderer, info);
}
