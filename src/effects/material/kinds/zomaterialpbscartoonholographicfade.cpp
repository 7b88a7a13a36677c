/*
 * Drives one fade value over the effect's time: UpdateMaterialParam computes mPower from age and
 * total time, SetNewMatInfo writes it into a renderer's info, and RecoverOldMatInfo puts NO_FADE
 * there instead.
 */
#include "effects/material/kinds/zomaterialpbscartoonholographicfade.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

void ZoMaterialPBSCartoonHolographicFade::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnResetClass(), this);
    ZoMaterialNoCreateBase::OnResetClass();
    mPower = 1;
}

void ZoMaterialPBSCartoonHolographicFade::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime);
    // The clamp keeps mPower between NO_FADE and 1 even when the age runs past the total time. A
    // share of 0.25 gives -0.1 + 1.1 * 0.25 = 0.175 with showFade and 0.725 without it.
    const float done = std::clamp(ShareOf(mAge, mTotalTime), 0.0f, 1.0f);
    mPower = glm::mix(NO_FADE, 1.0f, mParam.PbsCartoonHolographicFadeParam.showFade ? done : 1 - done);
}

void ZoMaterialPBSCartoonHolographicFade::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_FadeProgressID, mPower);
}

void ZoMaterialPBSCartoonHolographicFade::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverOldMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_FadeProgressID, NO_FADE);
}
