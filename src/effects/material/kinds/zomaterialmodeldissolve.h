#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// The model burns away along a pattern, or comes into view the same way.
class ZoMaterialModelDissolve : public ZoMaterialCreateNewBase
{
public:
    static constexpr const char* DISSOLVE_IMAGE = "_ChannelTex";
    static constexpr const char* DISSOLVE_COLOR = "_DissolveColor";
    static constexpr const char* DISSOLVE_BACK_COLOR = "_DissolveBackColor";
    static constexpr const char* DISSOLVE_RAND_FACTOR = "_DissolveRandFactor";
    static constexpr const char* DISSOLVE_DOWN_FACTOR = "_DissolveUpDownFactor";
    static constexpr const char* DISSOLVE_START_RANGE = "_StartFactor";
    static constexpr const char* DISSOLVE_BLACK_SIZE = "_ParamFactor";
    static constexpr const char* ILLUMINATE = "_Illuminate";
    static constexpr const char* DISSOLVE_BLENDCOLOR = "_BlendColor";

    ZoMaterialModelDissolve();

    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;
    using ZoMaterialCreateNewBase::ZoMaterialCreateNewBase;

    void InitMaterial() override;
    void InitaterialProperty() override;
    void ReleaseNewMaterialTextures() override;
    void UpdateMaterialProperty(float deltaTime) override;
    void OnTimeBegin() override;
    /// Hides the model, if that was asked for, before its own materials come back.
    void OnDisabled() override;
    virtual void SetMaterialParam(engine::Material* material);
    void ShowProgress();
    void FinishDissolve();

private:
    /// Whether it dissolves the model now. The derived kinds do so only while they have taken a dissolve over.
    bool IsDissolveRequest() const { return mParam.MatType == ZoMaterialType::ModelDissolve; }
    void InitDissolve(const MaterialParam& param);
    void InitOriMaterial();
    void InitCurMaterial();
    static void SetKeyWord(engine::Material* material, DISSOLVE_TYPE pattern);
    void OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset);
    void SetMaterialPower(float amount);

    AssetHold mDissolveTexture;
    bool HideOnDissolveFinish = false, Revert = false;
    float mDissolveTime = 0;
};
