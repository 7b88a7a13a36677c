#pragma once

#include "effects/material/zomaterialnocreatebase.h"

/// Darkens a model that stands in the shade.
class ZoMaterialAmbient : public ZoMaterialNoCreateBase
{
public:
    ZoMaterialAmbient() : ZoMaterialNoCreateBase(ZoMaterialType::Ambient) {}

protected:
    void SetNewMatInfo(RenderMatInfo* info) override;
    void RecoverOldMatInfo(RenderMatInfo* info) override;
};
