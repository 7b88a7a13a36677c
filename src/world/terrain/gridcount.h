#pragma once

/// How many whole steps fit into a length; 0 for none, or for too many to count. A length that rounding has made a
/// little too short counts as full.
inline int GridCount(float length, float step)
{
    const float count = length / step + 0.001f;
    return count >= 0 && count < 1e9f ? static_cast<int>(count) : 0;
}
