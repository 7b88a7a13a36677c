#pragma once

#include "effects/material/kinds/zomaterialmultidissolvebase.h"

class LogText;

/// A texture blends in over the model, and out again after the stop.
class ZoMaterialBlendTex : public ZoMaterialMultiDissolveBase
{
public:
    static constexpr const char* BLEND_TEX_VALUE = "_BlendTexValue";
    static constexpr const char* BLEND_TEX_ALPHA = "_BlendTexAlpha";
    static constexpr const char* TOON_RAMP = "Assets&Resources&Model&TexForReflect&armorreflect.tga";

    ZoMaterialBlendTex();

    bool Init(const MaterialParam& param) override;
    /// Begins to blend out. A dissolve that it took over ends only by its time.
    void StopMat() override;
    bool HandleStop(ZoMaterialType type) override;
    void OnResetClass() override;
    void OnDestroy() override;

protected:
    using ZoMaterialMultiDissolveBase::UpdateMaterialProperty;

    void InitMaterial() override;
    void InitaterialProperty() override;
    void UpdateMaterialProperty(float deltaTime) override;
    void RecoverOldMaterial() override;
    void ReleaseNewMaterialTextures() override;

private:
    void OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset);
    void OnLoadRampTexture(const std::string& name, const engine::Ref<engine::Object>& asset);
    void PutTexture(engine::PropertyId id, engine::Object* asset, const LogText& error);
    /// It grows beyond 1 while the effect lasts.
    void SetBlendTexMaterialPower(float process);

    BlendTexParam mBlend; // a dissolve that it takes over replaces the request
    AssetHold mBlendTexture, mRampTexture;
    float mShowTotalTime = 0, mCurTime = 0; // of the blend in, or of the blend out
    bool mIsForward = true;
    bool mStopsAfterDissolve = false;
};
