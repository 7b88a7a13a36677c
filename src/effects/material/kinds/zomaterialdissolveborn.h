#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Two colours sweep over a model that comes into view.
class ZoMaterialDissolveBorn : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialDissolveBorn();

    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    bool IsAddMaterials() const override;
    void InitMaterial() override;
    void InitaterialProperty() override;
    void UpdateMaterialProperty(float deltaTime) override;
    void ReleaseNewMaterialTextures() override;

private:
    void OnLoadBlendTexture(const std::string& name, const engine::Ref<engine::Object>& asset);
    /// Writes how far the colours have swept over the model, from 0 to 2.
    void SetMaterialProgress(float progress);

    ZoMaterialDissolveBornParam mBlendBornParam;
    AssetHold mBlendTexture;
};
