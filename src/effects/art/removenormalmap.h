#pragma once

#include "engine/core/component.h"
#include "engine/rendering/assets/material.h"

/// On a map's "StaticBuilding": the materials that do without their normal maps where memory is short.
class RemoveNormalMap : public engine::Component
{
public:
    std::vector<engine::Ref<engine::Material>> NormalMat;

    void RemoveNormalMapFromMat();
    void Describe(engine::Fields& f) override;
};
