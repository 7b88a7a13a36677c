/*
 * Flashes the model through its own materials, with a texture chosen by the element of the hit.
 * Init() requests the texture, and CanSetMaterialProperty() holds back writing until it is there;
 * OnLoadTexture() then starts the writing through InitaterialProperty(). UpdateMaterialParam()
 * sets the strength that SetNewMatInfo() writes, and RecoverOldMatInfo() turns the flash off
 * again. If the texture cannot be had, the effect disables itself.
 */
#include "effects/material/kinds/zomaterialhighlight.h"

#include "diagnostics/zologman.h"
#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

namespace
{

const engine::PropertyId flashKeyword = HighLightParam::FlashKeyword;

const char* FlashTextureOf(HIT_ELEMENT_TYPE element)
{
    switch (element)
    {
    case HIT_ELEMENT_TYPE::ICE:
        return HighLightParam::BingTexPath;
    case HIT_ELEMENT_TYPE::FIRE:
        return HighLightParam::HuoTexPath;
    case HIT_ELEMENT_TYPE::POISON:
        return HighLightParam::DuTexPath;
    case HIT_ELEMENT_TYPE::THUNDER:
        return HighLightParam::DianTexPath;
    // Elements without a texture of their own share this one, so the result is not null for a new
    // element either.
    default:
        return HighLightParam::BaiTexPath;
    }
}

} // namespace

bool ZoMaterialHighLight::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialNoCreateBase::Init(param), this, param);
    // Set before the base Init, so that a strength worked out during it would not use the rate of
    // an earlier request.
    mPercent = RateOf(param.TotalTime);
    ZoMaterialNoCreateBase::Init(param);
    // A refused request switches the effect off, yet Init() still returns true.
    if (!mHighLightTexture.Request(FlashTextureOf(param.HighLightParam.highLightType),
                                   {this, &ZoMaterialHighLight::OnLoadTexture}))
        Enable(false);
    return true;
}

void ZoMaterialHighLight::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnResetClass(), this);
    ZoMaterialNoCreateBase::OnResetClass();
    // Released here and in OnDestroy(), so that the texture is let go whether the effect is reset
    // for reuse or destroyed.
    mHighLightTexture.Release();
    mPercent = 1;
    mPower = 0;
}

void ZoMaterialHighLight::OnDestroy()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnDestroy(), this);
    ZoMaterialNoCreateBase::OnDestroy();
    mHighLightTexture.Release();
}

void ZoMaterialHighLight::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime);
    // The flash grows as the time left shrinks. With intensity 2 and mPercent 2, 0.5 left gives 0,
    // 0.25 left gives 1, and 0 left gives the full 2.
    mPower = mParam.HighLightParam.intensity * (1 - mLeftTime * mPercent);
}

bool ZoMaterialHighLight::CanSetMaterialProperty() const
{
    HOOK_OVER(ZoMaterialNoCreateBase::CanSetMaterialProperty(), this);
    return ZoMaterialNoCreateBase::CanSetMaterialProperty() && mHighLightTexture.Get<engine::Texture>();
}

void ZoMaterialHighLight::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    info->SetTexture(ZoMaterialUtil::Property_FlashMapID, mHighLightTexture.Get<engine::Texture>());
    info->SetFloat(ZoMaterialUtil::Property_FlashID, mPower);
    info->EnableKeyword(flashKeyword);
}

void ZoMaterialHighLight::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverOldMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_FlashID, 0);
    info->DisableKeyword(flashKeyword);
}

void ZoMaterialHighLight::OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    // The cast also fails for an asset that is not a texture, which is then treated like a failed
    // load.
    if (engine::Cast<engine::Texture>(asset))
        return InitaterialProperty();
    ZoLogMan::LogError({"Load HighLight Texture error! ", name});
    Enable(false);
}
