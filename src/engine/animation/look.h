#pragma once

#include "engine/core/transform.h"

namespace engine
{

/// How eyes and head follow a target. The values are kept; no bone is turned.
class LookAnimator : public Component
{
public:
    float weight = 1;
    float headTilt = 0, neckTilt = 0;
    float neckHorizontalWeight = 0.5f, neckVerticalWeight = 0.5f;
    float headSpeedForSwitching = 1, headSpeedForFollowing = 1;
    /// Whether the present target is a face; its user fades the weight only then.
    bool looksAtFace = true;

    void Describe(Fields& f) override;
};

/// Where the look starts.
class LookController : public Component
{
public:
    Ref<Transform> eyeCentre;

    void Describe(Fields& f) override;
};

} // namespace engine
