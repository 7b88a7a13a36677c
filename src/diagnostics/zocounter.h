#pragma once

#include <cstdint>

/// Adds up amounts, such as frame times, until it is full.
class ZoCounter
{
public:
    std::uint32_t counter = 0;
    std::uint32_t period = 0; // full from this amount on
    bool pause = false;       // amounts are ignored

    bool IsFull() const;
    void Reset(bool full = false);
    /// Adds an amount, and tells whether the counter is full, paused or not.
    bool IncCounter(std::uint32_t cnt);
    /// Takes an amount away, but does not go below 0.
    void DecCounter(std::uint32_t cnt);
};
