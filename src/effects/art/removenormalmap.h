#pragma once

#include "engine/core/component.h"
#include "engine/rendering/assets/material.h"

/// Lists the materials that can do without their normal maps on devices with little memory. It stands on a map's node
/// "StaticBuilding".
class RemoveNormalMap : public engine::Component
{
public:
    std::vector<engine::Ref<engine::Material>> NormalMat;

    void RemoveNormalMapFromMat();
    void Describe(engine::Fields& f) override;
};
