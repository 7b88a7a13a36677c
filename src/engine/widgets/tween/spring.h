#pragma once

#include "engine/core/math.h"

namespace engine
{

/// Motion that slows down as it arrives, the same at any frame rate. A strength of 8 is a visible slide.
class Spring
{
public:
    static vec3 Lerp(const vec3& from, const vec3& to, float strength, float seconds);
    /// This step's movement for a velocity counted per 1/60 s, which it slows down.
    static vec3 Dampen(vec3& velocity, float strength, float seconds);

    /// One step of a way to a target: it lands exactly once less than 1/2000 of the way is left.
    class Way
    {
    public:
        /// True when the position has arrived.
        bool Step(vec3& position, const vec3& target, float strength, float seconds);

    private:
        float mLength = 0;
    };
};

} // namespace engine
