#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// The size and the alpha of a darkening run between two values each; the last ones stay on the materials.
class ZoMaterialScreenDarkening : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialScreenDarkening() : ZoMaterialNoCreateBase(ZoMaterialType::ScreenDarkening) {}

    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;

    float GetSize() const;
    /// From the biggest to the smallest, whichever of them is more.
    float GetAlpha() const;

protected:
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info) override;

private:
    float mPercent = 1, mAlphaPercent = 0; // changes in a second
};
