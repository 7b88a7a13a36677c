#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Runs the fade that the model's own shader has: forward with `showFade`, otherwise backward.
class ZoMaterialPBSCartoonHolographicFade : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialPBSCartoonHolographicFade() : ZoMaterialNoCreateBase(ZoMaterialType::PBSCartoonHolographicFade) {}

    void OnResetClass() override;

protected:
    void UpdateMaterialParam(float deltaTime) override;
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverOldMatInfo(RenderMatInfo* info) override;

private:
    static constexpr float NO_FADE = -0.1f;

    float mPower = 1;
};
