/*
 * Gives the model a hologram material with the request's rim and blend colours and moves its blend
 * value with the effect's age. InitaterialProperty() writes the colours once per call, while
 * UpdateMaterialProperty() passes the age's share of FadeTime to SetMaterialPower(). Turning into
 * a hologram has no end here; turning back disables the effect.
 */
#include "effects/material/kinds/zomaterialmodelholographic.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialModelHolographic::ZoMaterialModelHolographic()
    : ZoMaterialCreateNewBase(ZoMaterialType::Holographic,
                              "Assets&Resources&shader&Model&Hidden&Model_Holographic.shader")
{
}

void ZoMaterialModelHolographic::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnResetClass(), this);
    ZoMaterialCreateNewBase::OnResetClass();
}

void ZoMaterialModelHolographic::InitaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitaterialProperty(), this);
    const ModelHolographicParam& hologram = mParam.HolographicParam;
    mNewMatDic.SetColor("_RimColor", hologram.RimColor);
    mNewMatDic.SetColor("_BlendColor", hologram.BlendColor);
}

void ZoMaterialModelHolographic::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime);
    const ModelHolographicParam& hologram = mParam.HolographicParam;
    SetMaterialPower(ShareOf(mAge, hologram.FadeTime));
    // The last value is written before the effect ends. The negated test also ends it when
    // FadeTime is NaN, where a plain "greater than" would let it run on.
    if (!hologram.IsFadeIn && !(mAge <= hologram.FadeTime))
        Enable(false);
}

void ZoMaterialModelHolographic::SetMaterialPower(float power)
{
    HOOK_VOID(this, power);
    power = std::clamp(power, 0.0f, 1.0f);
    // Becoming a hologram runs from 1 to 0 and turning back from 0 to 1: a share of 0.25 gives
    // 0.75 or 0.25.
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_BlendPraID, mParam.HolographicParam.IsFadeIn ? 1 - power : power);
}
