#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Without colours.
class ZoMaterialGray : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialGray()
        : ZoMaterialCreateNewBase(ZoMaterialType::Gray, "Assets&Resources&shader&Model&Hidden&Model_DialogGray.shader")
    {
    }
};
