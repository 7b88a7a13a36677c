#pragma once

#include "engine/core/component.h"

/// On the test scene's camera: the keys W, A, S and D walk the hero as seen from there, over flat ground and through
/// everything.
class HeroWalk : public engine::Component
{
public:
    float speed = 3.5f; // metres a second
    std::string standAction = "stand", walkAction = "run";

    void EachFrame();
    void Describe(engine::Fields& f) override;
};
