#pragma once

#include "camera/postfx/legacy/imageeffectbase.h"

/// Streaks that run out from a point of the picture.
class ZoMotionBlur : public ImageEffectBase
{
public:
    ZoMotionBlur();

    /// x and y: how long a streak is, as a part of the way to the centre.
    void Offset(const engine::vec4& offset);
    /// x and y, 0 to 1.
    void Center(const engine::vec4& center);
};
