/*
 * Blends the model's own materials between two values from the request as the effect ages.
 * UpdateMaterialParam() works out mPower, SetNewMatInfo() writes it with the emission strength,
 * and RecoverOldMatInfo() puts fixed values back.
 */
#include "effects/material/kinds/zomaterialpbscartoonholographic.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

void ZoMaterialPBSCartoonHolographic::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnResetClass(), this);
    ZoMaterialNoCreateBase::OnResetClass();
    mPower = 1;
}

void ZoMaterialPBSCartoonHolographic::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime);
    const PBSCartoonHolographicParam& hologram = mParam.PbsCartoonHolographicParam;
    // The clamp keeps the blend at its end value if the age passes the total time.
    const float done = std::clamp(ShareOf(mAge, mTotalTime), 0.0f, 1.0f);
    // With holographicValue 0, noHolographicValue 1 and a quarter done, showing the hologram gives
    // 0.75 and leaving it gives 0.25.
    mPower =
        glm::mix(hologram.holographicValue, hologram.noHolographicValue, hologram.showHolographic ? 1 - done : done);
}

void ZoMaterialPBSCartoonHolographic::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_BlendPraID, mPower);
    info->SetFloat(ZoMaterialUtil::Property_EmissionStrengthID, mParam.PbsCartoonHolographicParam.emissionValue);
}

void ZoMaterialPBSCartoonHolographic::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverOldMatInfo(info), this, info);
    // Full blend and no emission are written as constants; what a material held before the effect
    // is not remembered here.
    info->SetFloat(ZoMaterialUtil::Property_BlendPraID, 1);
    info->SetFloat(ZoMaterialUtil::Property_EmissionStrengthID, 0);
}
