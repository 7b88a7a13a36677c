#pragma once

#include "camera/postfx/legacy/imageeffectbase.h"

/// Turns the picture brown like an old photograph.
class SepiaTone : public ImageEffectBase
{
public:
    SepiaTone();

    /// Sets the strength: 0 leaves the picture as it is, 1 is the full effect.
    void SetGlass(float glass);
};
