#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Two rims in the request's colours.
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
