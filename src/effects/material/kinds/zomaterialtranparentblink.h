#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Makes the model see-through in pulses, which begin at their peak.
class ZoMaterialTranparentBlink : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialTranparentBlink();

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    void UpdateMaterialProperty(float deltaTime) override;
};
