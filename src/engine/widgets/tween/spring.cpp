/*
 * Moves values by exponential decay, so that several short steps lead as far as one long step of
 * the same total time.
 */
#include "engine/widgets/tween/spring.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

/// The share of the way that is left after a step.
float SpringRest(float strength, float seconds)
{
    const float decay = strength * seconds;
    return decay > 0 ? std::exp(-decay) : 1;
}

} // namespace

vec3 Spring::Lerp(const vec3& from, const vec3& to, float strength, float seconds)
{
    return from + (to - from) * (1 - SpringRest(strength, seconds));
}

vec3 Spring::Dampen(vec3& velocity, float strength, float seconds)
{
    const float rest = SpringRest(strength, seconds);
    // The velocity is per sixtieth of a second. The factor is the decay summed over the step,
    // which nears `seconds` as the strength nears 0.
    const vec3 movement = velocity * 60.0f * (strength > 0 ? (1 - rest) / strength : seconds);
    velocity *= rest;
    return movement;
}

bool Spring::Way::Step(vec3& position, const vec3& target, float strength, float seconds)
{
    const float before = glm::distance(position, target);
    if (!std::isfinite(before))
        return true;
    // The longest distance seen sets the tolerance: from 500 away, the way ends within 0.25.
    mLength = std::max(mLength, before);
    position = Lerp(position, target, strength, seconds);
    const float left = glm::distance(position, target);
    const bool isLostInRounding = left >= before && SpringRest(strength, seconds) < 0.99f;
    if (left > mLength / 2000 && !isLostInRounding)
        return false;
    position = target;
    return true;
}

} // namespace engine
