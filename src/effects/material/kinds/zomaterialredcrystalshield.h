/*
 * Declares an effect that keeps its own copy of the shield settings and overrides the base class's
 * steps for filling the material and for requesting and releasing its textures.
 */
#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// A tinted skin over the model, whose pattern flows and shimmers.
class ZoMaterialRedCrystalShield : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialRedCrystalShield();

    bool Init(const MaterialParam& param) override;

protected:
    bool IsAddMaterials() const override;
    void InitMaterial() override;
    void InitaterialProperty() override;
    void ReleaseNewMaterialTextures() override;

private:
    void OnLoadTexture_Move(const std::string& name, const engine::Ref<engine::Object>& asset);
    void OnLoadTexture_Noise(const std::string& name, const engine::Ref<engine::Object>& asset);

    RedCrystalShieldParam mRedCrystalShieldParam;
    // Two separate holds, so that each texture can arrive on its own.
    AssetHold mMoveTexture, mNoiseTexture;
};
