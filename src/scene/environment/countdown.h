#pragma once

#include <algorithm>

/// One tick of a fade that counts its seconds down; `rate` is one divided by its whole time. Gives how far it is, 0 to
/// 1. That lags by a tick: the first one gives 0, and the one that uses the time up gives 1.
inline float CountDown(float& left, float rate, float seconds)
{
    const float before = left;
    left -= seconds;
    const float progress = 1 - before * rate;
    return !(left > 0) ? 1 : progress > 0 ? std::min(progress, 1.0f) : 0;
}
