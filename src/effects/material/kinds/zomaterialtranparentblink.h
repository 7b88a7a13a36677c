#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// See-through, in pulses that begin at their peak.
class ZoMaterialTranparentBlink : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialTranparentBlink();

    bool Init(const MaterialParam& param) override;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    void UpdateMaterialProperty(float deltaTime) override;

private:
    float mBlinkTime = 0;
};
