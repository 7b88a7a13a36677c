#pragma once

#include "camera/postfx/legacy/imageeffectbase.h"

/// Draws streaks that run out from a point of the picture.
class ZoMotionBlur : public ImageEffectBase
{
public:
    ZoMotionBlur();

    /// x and y set how long the streaks are, as a part of the way to the centre.
    void Offset(const engine::vec4& offset);
    /// x and y set the point in the picture, from 0 to 1.
    void Center(const engine::vec4& center);
};
