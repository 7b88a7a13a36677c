#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <memory>
#include <span>

namespace engine
{

/// Reads a sound from one place to its end, on one thread.
class SampleReader
{
public:
    virtual ~SampleReader() = default;

    /// Fills the span with whole frames, the channels side by side, and gives the number of samples. It is smaller than
    /// the span only at the end. Damaged data throw.
    virtual std::size_t Read(std::span<std::int16_t> samples) = 0;
};

/// A sound that can be read from any place, by any thread and by many at once. It outlives the asset it came from.
class Samples : public Counted
{
public:
    Samples(int rate, int channels) : rate(rate), channels(channels) {}

    /// Makes a reader that starts at that time. It may take long, and may throw. The reader must not outlive the
    /// samples.
    virtual std::unique_ptr<SampleReader> Open(double seconds) const = 0;

    const int rate;
    const int channels; // 1 or 2
};

} // namespace engine
