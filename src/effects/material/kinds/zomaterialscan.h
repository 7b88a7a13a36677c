#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// After a delay a scan grows over the model.
class ZoMaterialScan : public ZoMaterialCreateNewBase
{
public:
    static constexpr const char* _Grow = "_Grow";
    static constexpr const char* ScanTexturePath = "Assets&Resources&Effect&ShareRes&Texture&CommonTexture5&ScanSD.png";

    ZoMaterialScan();

    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    void SetMaterial() override;
    void InitMaterial() override;
    /// Gives the new materials the texture, also when the model has changed meanwhile.
    void InitaterialProperty() override;
    void UpdateMaterialProperty(float deltaTime) override;
    void ReleaseNewMaterialTextures() override;

private:
    void OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset);
    void SetMaterialPower(float growPower);

    AssetHold ScanTexture;
    float mCurTime = 0;
};
