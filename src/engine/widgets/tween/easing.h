#pragma once

namespace engine
{

/// How a movement starts and ends: "In" changes its speed at the start, "Out" at the end.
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

/// The share of the way after a share of the time. It is exactly 0 and 1 at the ends; some kinds go beyond these in
/// between.
float Ease(EaseType type, float time);

} // namespace engine
