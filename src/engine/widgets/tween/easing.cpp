/*
 * Turns a share of time into a share of the way. Only the "In" curve of each family is stored;
 * Ease mirrors it for "Out" and joins two halves for "InOut". The table, the names and EaseType
 * depend on one shared order.
 */
#include "engine/widgets/tween/easing.h"

#include "engine/core/type.h"

#include <cmath>
#include <numbers>

namespace engine
{

namespace
{

constexpr float HALF_TURN = std::numbers::pi_v<float>;

/// Bounces in four arcs, each higher than the one before.
float BounceUp(float t)
{
    // Runs backwards, so x is 0 at t = 1, giving 1, and 2.75 at t = 0, giving 0.015625 - 0.125² =
    // 0.
    const float x = (1 - t) * 2.75f;
    const auto arc = [x](float middle, float depth) { return depth - (x - middle) * (x - middle); };
    return x < 1 ? arc(0, 1) : x < 2 ? arc(1.5f, 0.25f) : x < 2.5f ? arc(2.25f, 0.0625f) : arc(2.625f, 0.015625f);
}

/// A group of three kinds, described by its "In" form. The groups are in the order of the enumeration.
struct EaseFamily
{
    const char* name;
    float (*in)(float);
};
constexpr EaseFamily EASE_FAMILIES[] = {
    {"Quad", [](float t) { return t * t; }},
    {"Cubic", [](float t) { return t * t * t; }},
    {"Quart", [](float t) { return t * t * t * t; }},
    {"Quint", [](float t) { return t * t * t * t * t; }},
    {"Sine", [](float t) { return 1 - std::cos(t * HALF_TURN / 2); }},
    {"Expo", [](float t) { return std::exp2(10 * (t - 1)); }},
    {"Circ", [](float t) { return 1 - std::sqrt(1 - t * t); }},
    {"Bounce", &BounceUp},
    {"Back", [](float t) { return t * t * (2.70158f * t - 1.70158f); }},
    {"Elastic", [](float t) { return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * HALF_TURN / 0.3f); }},
};

Enumeration::Members EaseNames()
{
    Enumeration::Members names{{"linear", 0}};
    for (const EaseFamily& family : EASE_FAMILIES)
        for (const std::string form : {"easeIn", "easeOut", "easeInOut"})
            names.emplace_back(form + family.name, names.size());
    return names;
}
const bool easeTypesAreNamed = Enumeration::Enter<EaseType>(EaseNames());

} // namespace

float Ease(EaseType type, float time)
{
    // Fixes the ends, as Expo would start at 2^-10. The negated test also sends NaN to 0.
    if (!(time > 0) || time >= 1)
        return time >= 1 ? 1 : 0;
    if (type <= EaseType::linear || type > EaseType::easeInOutElastic)
        return time;
    // easeOutCubic is 5, so the number is 4: family 4 / 3 = 1, form 4 % 3 = 1.
    const int number = static_cast<int>(type) - 1;
    const auto in = EASE_FAMILIES[number / 3].in;
    switch (number % 3)
    {
    case 0:
        return in(time);
    case 1:
        return 1 - in(1 - time);
    default:
        return time < 0.5f ? in(2 * time) / 2 : 1 - in(2 - 2 * time) / 2;
    }
}

} // namespace engine
