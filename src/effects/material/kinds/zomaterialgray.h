/*
 * Hands a type and a grey shader to the base and overrides nothing, so the look does not change
 * over time here.
 */
#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Shows the model without colours.
class ZoMaterialGray : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialGray()
        : ZoMaterialCreateNewBase(ZoMaterialType::Gray, "Assets&Resources&shader&Model&Hidden&Model_DialogGray.shader")
    {
    }
};
