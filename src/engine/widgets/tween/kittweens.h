#pragma once

namespace engine
{

/// Stands in for the tweens of the match-3 kit. It only keeps what it is told.
struct KitTweens
{
    static void Init(int mostTweens) { capacity = mostTweens; }
    static void Reset() { ++resets; }

    static inline int capacity = 0, resets = 0;
};

} // namespace engine
