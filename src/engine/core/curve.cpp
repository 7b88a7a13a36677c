/*
 * Evaluates a value over time between the two nearest keys, on a straight line or a cubic Hermite
 * curve. At searches by halves, so it needs the order in time that Add keeps.
 */
#include "engine/core/curve.h"

#include <algorithm>
#include <cmath>

namespace engine
{

void Curve::Add(const Key& key)
{
    keys.insert(std::ranges::upper_bound(keys, key.time, {}, &Key::time), key);
}

float Curve::At(float time) const
{
    if (keys.empty())
        return 0;
    // Keys from 2 to 5 turn time 9 into 2 + fmod(7, 3) = 3. Without last > first the divisor could
    // be zero.
    if (const float first = keys.front().time, last = keys.back().time; repeats && time > last && last > first)
        time = first + std::fmod(time - first, last - first);
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin())
        return keys.front().value;
    if (next == keys.end())
        return keys.back().value;

    // Here a.time <= time < b.time, so the width is never zero.
    const Key &a = *(next - 1), &b = *next;
    const float width = b.time - a.time, t = (time - a.time) / width, t2 = t * t, t3 = t2 * t;
    if (a.outSlope == STRAIGHT || b.inSlope == STRAIGHT)
        return std::lerp(a.value, b.value, t);
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * width * a.outSlope + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * width * b.inSlope;
}

} // namespace engine
