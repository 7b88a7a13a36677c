#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Runs to or from the hologram that the model's own shader can draw.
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
    float mPower = 1, mChangeTime = 0;
};
