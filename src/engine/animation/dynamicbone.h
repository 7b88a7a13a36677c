#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine
{

/// The settings of a chain of bones that swings. They are only kept: no bone is moved.
class DynamicBone : public Component
{
public:
    /// Whether the chains are on, for all of them at once.
    static inline bool areAllOn = true;

    int updateMode = 0; // 0: every frame
    float damping = 0.1f, elasticity = 0.1f, stiffness = 0.1f, inert = 0, radius = 0;
    vec3 gravity{0}, force{0};

    void Describe(Fields& f) override;
};

} // namespace engine
