/*
 * Plays a two-coloured dissolve on a material of its own when a model appears. Init copies the
 * colours and the duration, InitMaterial writes the colours, and the blend texture arrives through
 * a callback. Each update then derives the progress from the age of the effect, which the base
 * keeps.
 */
#include "effects/material/kinds/zomaterialdissolveborn.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialDissolveBorn::ZoMaterialDissolveBorn()
    : ZoMaterialCreateNewBase(ZoMaterialType::DissolveBorn,
                              "Assets&Resources&shader&Model&Hidden&Model_BlendColorTex.shader")
{
}

bool ZoMaterialDissolveBorn::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    // The copy comes first, since InitMaterial reads the colours from it once the base sets up the
    // material.
    mBlendBornParam = param.DissolveBornParam;
    return ZoMaterialCreateNewBase::Init(param);
}

void ZoMaterialDissolveBorn::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnResetClass(), this);
    ZoMaterialCreateNewBase::OnResetClass();
}

bool ZoMaterialDissolveBorn::IsAddMaterials() const
{
    HOOK_OVER(ZoMaterialCreateNewBase::IsAddMaterials(), this);
    // The answer is fixed and does not depend on the base or on the request.
    return true;
}

void ZoMaterialDissolveBorn::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    ZoMaterialUtil::SetColor(mOriMaterial, "_ColorBlend", mBlendBornParam.ColorA);
    ZoMaterialUtil::SetColor(mOriMaterial, "_ColorBlendB", mBlendBornParam.ColorB);
}

void ZoMaterialDissolveBorn::InitaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitaterialProperty(), this);
    RequestTexture(mBlendTexture, ZoMaterialDissolveBornParam::BlendTexture,
                   {this, &ZoMaterialDissolveBorn::OnLoadBlendTexture});
}

void ZoMaterialDissolveBorn::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime);
    // The progress runs from 0 to 2 and then stays there: with a DissolveTime of 2 seconds, an age
    // of 0.5 gives 2 * 0.25 = 0.5, and any age from 2 on gives 2.
    SetMaterialProgress(2 * std::min(ShareOf(mAge, mBlendBornParam.DissolveTime), 1.0f));
}

void ZoMaterialDissolveBorn::ReleaseNewMaterialTextures()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::ReleaseNewMaterialTextures(), this);
    // The hold is this class's own, so the base release does not cover it.
    mBlendTexture.Release();
}

void ZoMaterialDissolveBorn::OnLoadBlendTexture(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    SetNewMaterialTexture(ZoMaterialUtil::Property_BlendTexID, engine::Cast<engine::Texture>(asset));
    // The texture repeats four times in each direction; the scale is set together with the
    // texture, under the same property.
    SetNewMaterialTextureScale(ZoMaterialUtil::Property_BlendTexID, 4, 4);
}

void ZoMaterialDissolveBorn::SetMaterialProgress(float progress)
{
    HOOK_VOID(this, progress);
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_ProgressID, progress);
}
