#pragma once

#include "effects/material/zomaterialnocreatebase.h"
#include "resources/assethold.h"

/// Lets the model flash in the colours of an element when it is hit. The flash shows once its texture has loaded.
class ZoMaterialHighLight : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialHighLight() : ZoMaterialNoCreateBase(ZoMaterialType::HighLight) {}

    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;
    void OnDestroy() override;

protected:
    void UpdateMaterialParam(float deltaTime) override;
    bool CanSetMaterialProperty() const override;
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverOldMatInfo(RenderMatInfo* info) override;

private:
    void OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset);

    AssetHold mHighLightTexture;
    float mPercent = 1, mPower = 0;
};
