/*
 * Fades the alpha of the renderers' own materials with the time left. Init and Play both end in
 * InitFade, which writes the present value at once, and later updates move it on. Recovery sets
 * the end value of the fade and not the alpha from before.
 */
#include "effects/material/kinds/zonomaterialfade.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

bool ZoNoMaterialFade::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialNoCreateBase::Init(param), this, param);
    if (!ZoMaterialNoCreateBase::Init(param))
        return false;
    // The direction and the rate come from members of the base class, so they are read after its
    // Init has succeeded.
    mIsFadeIn = mParam.FadeParam.IsFadeIn;
    mPercent = RateOf(mTotalTime);
    if (mIsFadeIn)
        ShowEntity();
    InitFade();
    return true;
}

void ZoNoMaterialFade::Play()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::Play(), this);
    ZoMaterialNoCreateBase::Play();
    InitFade();
}

void ZoNoMaterialFade::OnDisabled()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnDisabled(), this);
    if (mIsFadeIn && !CanPlay) // what fades in is whole at the end, also under a higher look
        Play();
    ZoMaterialNoCreateBase::OnDisabled();
}

void ZoNoMaterialFade::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime);
    // With 1 of 4 seconds left this is 0.25, so a fade out stands at 0.25 and a fade in at 0.75.
    const float left = mLeftTime * mPercent;
    mPower = mIsFadeIn ? 1 - left : left;
}

void ZoNoMaterialFade::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_AlphaID, mPower);
}

void ZoNoMaterialFade::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverOldMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_AlphaID, mIsFadeIn ? 1 : 0);
}

void ZoNoMaterialFade::InitFade()
{
    HOOK_VOID(this);
    // A step of zero seconds writes the alpha without using up time. Without it the model would
    // keep its old alpha until the next update, and a fade in could flash at full strength.
    if (CanUpdate())
        UpdateMaterialProperty(0);
}
