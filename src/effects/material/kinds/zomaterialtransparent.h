/*
 * Declares an effect whose whole setting is one colour, copied from the request and written once
 * per material setup.
 */
#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Makes the model tinted and see-through.
class ZoMaterialTransparent : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialTransparent();

    bool Init(const MaterialParam& param) override;

protected:
    void InitMaterial() override;

private:
    ZoMaterialTransparentParam mTransparentParam;
};
