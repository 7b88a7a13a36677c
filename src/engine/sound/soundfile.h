#pragma once

#include "engine/assets/sharedbytes.h"
#include "engine/sound/samples.h"

namespace engine
{

/// What an .ogg or .mp3 file holds.
struct SoundFile : Counted
{
    /// Longer sounds are decoded while they play, and read from their bundle as they go.
    static constexpr double LONGEST_DECODED = 10;

    /// Any thread. Throws when the file is no sound, or not all of one.
    explicit SoundFile(Ref<const SharedBytes> content);

    double seconds = 0;
    Ref<Samples> samples;
};

} // namespace engine
