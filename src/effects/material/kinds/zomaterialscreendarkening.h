#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Changes the size and the alpha of a screen darkening in the course of its time. The last values stay on the
/// materials.
class ZoMaterialScreenDarkening : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialScreenDarkening() : ZoMaterialNoCreateBase(ZoMaterialType::ScreenDarkening) {}

    bool Init(const MaterialParam& param) override;
    void OnResetClass() override;

    float GetSize() const;
    /// The alpha at this moment. It runs from BiggestAlpha to SmallestAlpha, whichever of them is larger.
    float GetAlpha() const;

protected:
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info) override;

private:
    float mPercent = 1, mAlphaPercent = 0; // the change of size and alpha in a second
};
