#pragma once

namespace engine
{

/// Stands in for the tweens that the match-3 kit brings along: it keeps what it was asked.
struct KitTweens
{
    static void Init(int mostTweens) { capacity = mostTweens; }
    static void Reset() { ++resets; }

    static inline int capacity = 0, resets = 0;
};

} // namespace engine
