#pragma once

#include <algorithm>

/// One tick of a fade. `left` are its seconds that are left, `rate` is 1 / its whole time. Gives how far the fade is,
/// from 0 to 1, but a tick late: the first tick gives 0, and the one that uses up the time gives 1.
inline float CountDown(float& left, float rate, float seconds)
{
    const float before = left;
    left -= seconds;
    const float progress = 1 - before * rate;
    return !(left > 0) ? 1 : progress > 0 ? std::min(progress, 1.0f) : 0;
}
