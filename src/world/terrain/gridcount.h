#pragma once

/// The whole steps of one length in another; 0 when there are none, or too many to count. Lengths that rounding has
/// left a little short count as whole.
inline int GridCount(float length, float step)
{
    const float count = length / step + 0.001f;
    return count >= 0 && count < 1e9f ? static_cast<int>(count) : 0;
}
