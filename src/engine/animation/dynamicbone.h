#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine
{

/// The settings of a chain of bones that swings, known by the name of its node. They are kept; no bone is moved.
class DynamicBone : public Component
{
public:
    /// For all chains.
    static inline bool areAllOn = true;

    int updateMode = 0; // 0: every frame
    float damping = 0.1f, elasticity = 0.1f, stiffness = 0.1f, inert = 0, radius = 0;
    vec3 gravity{0}, force{0};

    void Describe(Fields& f) override;
};

} // namespace engine
