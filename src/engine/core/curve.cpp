#include "engine/core/curve.h"

#include <algorithm>

namespace engine
{

float Curve::At(float time) const
{
    if (keys.empty())
        return 0;
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float wanted, const Key& key) { return wanted < key.time; });
    if (next == keys.begin())
        return keys.front().value;
    if (next == keys.end())
        return keys.back().value;

    const Key &a = *(next - 1), &b = *next;
    const float width = b.time - a.time, t = (time - a.time) / width, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * width * a.outSlope + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * width * b.inSlope;
}

} // namespace engine
