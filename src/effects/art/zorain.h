#pragma once

#include "engine/core/transform.h"

/// Keeps a rain effect around somebody: it takes their place and heading, and keeps its own tilt.
class ZoRain : public engine::Component
{
public:
    engine::Ref<engine::Transform> parent;

    void EachFrame();
};
