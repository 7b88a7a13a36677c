#pragma once

#include "effects/material/zomaterialnocreatebase.h"
#include "resources/assethold.h"

/// Dissolves a building on its own materials, which get another main texture when the building stops the effect.
/// Buildings run this effect themselves, without a ZoMaterialMan.
class ZoMaterialSceneDissolve : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialSceneDissolve() : ZoMaterialNoCreateBase(ZoMaterialType::Dissolve) {}

    /// False when the dissolve material does not exist.
    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;
    void OnDestroy() override;

    /// To be called when the dissolve material has been loaded in the background.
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
    engine::Ref<engine::Material> mOriMaterial; // the dissolve material; the effect runs only while there is one
    AssetHold mMaterialHold, mEndTexture;
    std::vector<FirstTexture> mOrgTextures;
};
