#pragma once

#include "engine/core/transform.h"

namespace engine
{

/// How a character's eyes and head follow a target. The values are only kept: no bone is turned.
class LookAnimator : public Component
{
public:
    float weight = 1;
    float headTilt = 0, neckTilt = 0;
    float neckHorizontalWeight = 0.5f, neckVerticalWeight = 0.5f;
    float headSpeedForSwitching = 1, headSpeedForFollowing = 1;
    /// Whether the target is a face. Only then does the client fade the weight.
    bool looksAtFace = true;

    void Describe(Fields& f) override;
};

/// Names the place between the eyes, where the look starts.
class LookController : public Component
{
public:
    Ref<Transform> eyeCentre;

    void Describe(Fields& f) override;
};

} // namespace engine
