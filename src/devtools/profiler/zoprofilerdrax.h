#pragma once

#include "engine/core/component.h"

/// Lets the scripts' own profiler draw over the game.
class ZoProfilerDrax : public engine::Component
{
public:
    void Gui();
};
