#pragma once

#include "effects/material/zomaterialnocreatebase.h"
#include "resources/assethold.h"

/// A building's own materials dissolve in, and get another main texture when the building stops the effect. Buildings
/// run it themselves; no manager does.
class ZoMaterialSceneDissolve : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialSceneDissolve() : ZoMaterialNoCreateBase(ZoMaterialType::Dissolve) {}

    /// False when the dissolve material does not exist.
    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;
    void OnDestroy() override;

    /// For whoever loads the material and does not wait for it.
    void OnLoadDissolveMaterial(const std::string& name, const engine::Ref<engine::Object>& asset);

protected:
    bool CanUpdate() const override;
    void UpdateMaterialParam(float deltaTime) override;
    void SetNewMatInfo(RenderMatInfo* info) override;
    void OnDisabled() override;

private:
    struct FirstTexture
    {
        engine::Ref<engine::Material> material;
        engine::Ref<engine::Texture> texture;
    };

    void SetTextureToOldMaterial(engine::Texture* texture);
    void ResetTextureWhenDestroy();
    void GiveAllBack();

    float mPercent = 1, mPower = 0;
    engine::Ref<engine::Material> mOriMaterial; // only has to be there
    AssetHold mMaterialHold, mEndTexture;
    std::vector<FirstTexture> mOrgTextures;
};
