/*
 * Declares an effect whose rims are constants shared by all its instances.
 */
#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Gives the model two golden rims.
class ZoMaterialInvincible : public ZoMaterialCreateNewBase
{
public:
    // Colour channels are scaled from 0–255 to 0–1, so 121 becomes about 0.47.
    static constexpr ShieldParam RIMS{{1, 121 / 255.0f, 0, 1}, 2.03214f, {1, 200 / 255.0f, 60 / 255.0f, 1}, 2.55178f};

    ZoMaterialInvincible();

protected:
    void InitMaterial() override;
};
