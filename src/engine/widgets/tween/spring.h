#pragma once

#include "engine/core/math.h"

namespace engine
{

/// A motion that slows down as it arrives, and is the same at any frame rate. A strength of 8 is a visible slide.
class Spring
{
public:
    static vec3 Lerp(const vec3& from, const vec3& to, float strength, float seconds);
    /// How far something moves in this step at a velocity, which becomes slower. The velocity counts units per 1/60 s.
    static vec3 Dampen(vec3& velocity, float strength, float seconds);

    /// The way to a target. It arrives exactly once less than 1/2000 of the way is left.
    class Way
    {
    public:
        /// Moves on by one step. True when the position has arrived.
        bool Step(vec3& position, const vec3& target, float strength, float seconds);

    private:
        float mLength = 0;
    };
};

} // namespace engine
