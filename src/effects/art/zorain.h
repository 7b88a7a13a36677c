#pragma once

#include "engine/core/transform.h"

/// Keeps a rain effect around `parent`: it takes over the position and heading of that, and keeps its own tilt.
class ZoRain : public engine::Component
{
public:
    engine::Ref<engine::Transform> parent;

    void EachFrame();
};
