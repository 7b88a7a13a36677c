#pragma once

#include "effects/material/kinds/zomaterialmultidissolvebase.h"

class LogText;

/// Blends a texture in over the model, and out again when it is stopped.
class ZoMaterialBlendTex : public ZoMaterialMultiDissolveBase
{
public:
    static constexpr const char* BLEND_TEX_VALUE = "_BlendTexValue";
    static constexpr const char* BLEND_TEX_ALPHA = "_BlendTexAlpha";
    static constexpr const char* TOON_RAMP = "Assets&Resources&Model&TexForReflect&armorreflect.tga";

    ZoMaterialBlendTex();

    bool IsBlendingOut() const { return !mIsForward && !mIsDissolve; }

    bool Init(const MaterialParam& param) override;
    /// Begins to blend out. If it runs a dissolve now, it does so only when that is stopped too.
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
    /// Writes how far the texture has blended in. The value grows beyond 1 while the effect lasts.
    void SetBlendTexMaterialPower(float process);

    BlendTexParam mBlend; // a copy, since a dissolve that it takes over replaces mParam
    AssetHold mBlendTexture, mRampTexture;
    float mShowTotalTime = 0, mCurTime = 0; // seconds, of the blend in or out
    bool mIsForward = true;
    bool mStopsAfterDissolve = false;
};
