#pragma once

#include "engine/core/component.h"

/// Put on the camera of the test scene, it lets the hero walk with the keys W, A, S and D, as seen from the camera. The
/// ground is flat, and nothing stops the hero.
class HeroWalk : public engine::Component
{
public:
    float speed = 3.5f; // metres a second
    std::string standAction = "stand", walkAction = "run";

    void EachFrame();
    void Describe(engine::Fields& f) override;
};
