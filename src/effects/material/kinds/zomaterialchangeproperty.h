#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Changes named shader properties to the values of the request in the course of its time. It does not know the values
/// that they had: a change starts at zero and is never undone.
class ZoMaterialChangeProperty : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialChangeProperty() : ZoMaterialNoCreateBase(ZoMaterialType::ChangeProperty) {}

    bool Init(const MaterialParam& param) override;
    void StopMat() override;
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
