#pragma once

#include <benchmark/benchmark.h>

/// Measures `ours` and `limit` in one run and prints "name: 1.07 x limitName". Make one at namespace scope. What
/// `ours` sets as its label follows in brackets.
struct Ratio
{
    using Function = void (*)(benchmark::State&);
    /// A counter of this name, in nanoseconds a round, stands in for the measured time.
    static constexpr char OWN_TIME[] = "own time";

    Ratio(const char* name, const char* limitName, Function ours, Function limit);
};
