/*
 * Sets up a shield material from the request and feeds it two textures that are loaded separately.
 * Init stores the shield block, InitMaterial writes its colour and four numbers to mOriMaterial,
 * and InitaterialProperty requests the textures. Each texture reaches the new materials through
 * its own callback, and ReleaseNewMaterialTextures lets both holds go.
 */
#include "effects/material/kinds/zomaterialredcrystalshield.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialRedCrystalShield::ZoMaterialRedCrystalShield()
    : ZoMaterialCreateNewBase(ZoMaterialType::RedCrystalShield,
                              "Assets&Resources&shader&Model&Hidden&Model_RedCrystalShield.shader")
{
}

bool ZoMaterialRedCrystalShield::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    // InitMaterial reads this member and not the request, so the copy has to be in place before
    // the base class takes over.
    mRedCrystalShieldParam = param.RedCrystalShieldParam;
    return ZoMaterialCreateNewBase::Init(param);
}

bool ZoMaterialRedCrystalShield::IsAddMaterials() const
{
    HOOK_OVER(ZoMaterialCreateNewBase::IsAddMaterials(), this);
    return true;
}

void ZoMaterialRedCrystalShield::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    const RedCrystalShieldParam& shield = mRedCrystalShieldParam;
    ZoMaterialUtil::SetColor(mOriMaterial, ZoMaterialUtil::Property_TintColor, shield.color);
    // The X value goes to a property without an X in its name; only the Y property carries its
    // axis.
    ZoMaterialUtil::SetFloat(mOriMaterial, "_HeatTime", shield.heatTimeX);
    ZoMaterialUtil::SetFloat(mOriMaterial, "_HeatTimeY", shield.heatTimeY);
    ZoMaterialUtil::SetFloat(mOriMaterial, "_ForceX", shield.strengthX);
    ZoMaterialUtil::SetFloat(mOriMaterial, "_ForceY", shield.strengthY);
}

void ZoMaterialRedCrystalShield::InitaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitaterialProperty(), this);
    // The hold belongs to this object and stays filled until ReleaseNewMaterialTextures. The
    // texture is not set here but in the callback, which gets the loaded asset.
    RequestTexture(mMoveTexture, RedCrystalShieldParam::MoveTexture,
                   {this, &ZoMaterialRedCrystalShield::OnLoadTexture_Move});
    RequestTexture(mNoiseTexture, RedCrystalShieldParam::NoiseTexture,
                   {this, &ZoMaterialRedCrystalShield::OnLoadTexture_Noise});
}

void ZoMaterialRedCrystalShield::ReleaseNewMaterialTextures()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::ReleaseNewMaterialTextures(), this);
    mMoveTexture.Release();
    mNoiseTexture.Release();
}

// There is one callback for each texture because the target property is fixed in the callback and
// not derived from the asset's name.
void ZoMaterialRedCrystalShield::OnLoadTexture_Move(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    SetNewMaterialTexture(ZoMaterialUtil::Property_MoveTexID, engine::Cast<engine::Texture>(asset));
}

void ZoMaterialRedCrystalShield::OnLoadTexture_Noise(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    SetNewMaterialTexture(ZoMaterialUtil::Property_NoiseTexID, engine::Cast<engine::Texture>(asset));
}
