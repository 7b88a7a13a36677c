#pragma once

#include "engine/core/object.h"

#include <vector>

/// The asset paths of the mini-game's effects, in the order of the level's icon sets.
struct SystemEffectSetting : engine::Object
{
    using Paths = std::vector<std::string>;

    void Describe(engine::Fields& f) override;

    Paths stripedEffect, packageEffect, multicolorLightningEffect, wintrailEffect;
};
