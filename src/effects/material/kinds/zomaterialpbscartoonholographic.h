#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Turns the model into a hologram or back. The model's own shader draws the hologram.
class ZoMaterialPBSCartoonHolographic : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialPBSCartoonHolographic() : ZoMaterialNoCreateBase(ZoMaterialType::PBSCartoonHolographic) {}

    void OnResetClass() override;

protected:
    void UpdateMaterialParam(float deltaTime) override;
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverOldMatInfo(RenderMatInfo* info) override;

private:
    float mPower = 1;
};
