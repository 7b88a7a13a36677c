#pragma once

#include "engine/core/object.h"

#include <vector>

/// The mini-game's effects: asset paths, by the level's icon set.
struct SystemEffectSetting : engine::Object
{
    using Paths = std::vector<std::string>;

    void Describe(engine::Fields& f) override;

    Paths stripedEffect, packageEffect, multicolorLightningEffect, wintrailEffect;
};
