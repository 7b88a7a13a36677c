#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Gives the model two rims in the colours of the request.
class ZoMaterialShield : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialShield();

    bool Init(const MaterialParam& param) override;

protected:
    void InitMaterial() override;

private:
    ShieldParam mShieldParam;
};
