#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Makes the model see-through in pulses, which begin at their peak.
class ZoMaterialTranparentBlink : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialTranparentBlink();

    bool Init(const MaterialParam& param) override;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    void UpdateMaterialProperty(float deltaTime) override;
};
