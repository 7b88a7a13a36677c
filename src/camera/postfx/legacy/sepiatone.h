#pragma once

#include "camera/postfx/legacy/imageeffectbase.h"

/// The browns of an old photograph.
class SepiaTone : public ImageEffectBase
{
public:
    SepiaTone();

    /// 0 leaves the picture as it is, 1 is the full effect.
    void SetGlass(float glass);
};
