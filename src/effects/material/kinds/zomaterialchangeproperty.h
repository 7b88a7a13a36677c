#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Named properties run from their origin values to those of the request. Nothing captures origin values: a change
/// starts at zero and is never undone.
class ZoMaterialChangeProperty : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialChangeProperty() : ZoMaterialNoCreateBase(ZoMaterialType::ChangeProperty) {}

    bool Init(const MaterialParam& param) override;
    ZoMaterialProperty* GetOriginPropertyByIndex(std::int32_t index) const;

protected:
    using ZoMaterialNoCreateBase::UpdateMaterialProperty;

    bool CanRecoverMaterial() override;
    void UpdateMaterialParam(float deltaTime) override;
    void UpdateMaterialProperty() override;
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverOldMatInfo(RenderMatInfo* info) override;

private:
    float mPercent = 1;
    float mPower = 0;                      // the weight of the origin values
    std::int32_t mOriginPropertyIndex = 0; // runs on over the renderers of one frame
    std::vector<engine::Ref<ZoMaterialProperty>> mOriginPropertys;
};
