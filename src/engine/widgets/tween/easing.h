#pragma once

namespace engine
{

/// How a move gathers and loses its speed: "In" at its start, "Out" at its end.
enum class EaseType
{
    // clang-format off
    linear,
    easeInQuad, easeOutQuad, easeInOutQuad,
    easeInCubic, easeOutCubic, easeInOutCubic,
    easeInQuart, easeOutQuart, easeInOutQuart,
    easeInQuint, easeOutQuint, easeInOutQuint,
    easeInSine, easeOutSine, easeInOutSine,
    easeInExpo, easeOutExpo, easeInOutExpo,
    easeInCirc, easeOutCirc, easeInOutCirc,
    easeInBounce, easeOutBounce, easeInOutBounce,
    easeInBack, easeOutBack, easeInOutBack,
    easeInElastic, easeOutElastic, easeInOutElastic
    // clang-format on
};

/// The share of the way after a share of the time: exactly 0 and 1 at the ends; some kinds overshoot between them.
float Ease(EaseType type, float time);

} // namespace engine
