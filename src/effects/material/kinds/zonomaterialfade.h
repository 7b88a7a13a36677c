#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Fades in or out on the renderers' own materials, which keep the end value.
class ZoNoMaterialFade : public ZoMaterialNoCreateBase
{
public:
    static constexpr const char* FADE_PARAM_NAME = "_alpha";

    ZoNoMaterialFade() : ZoMaterialNoCreateBase(ZoMaterialType::NoMaterialFade) {}

    bool Init(const MaterialParam& param) override;
    void Play() override;

protected:
    void OnDisabled() override;
    void UpdateMaterialParam(float deltaTime) override;
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverOldMatInfo(RenderMatInfo* info) override;

private:
    void InitFade();

    float mPercent = 1;
    bool mIsFadeIn = false;
    float mPower = 0;
};
