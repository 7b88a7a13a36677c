#pragma once

#include "engine/assets/sharedbytes.h"
#include "engine/sound/samples.h"

namespace engine
{

/// What an .ogg or .mp3 file holds.
struct SoundFile : Counted
{
    /// The longest sound, in seconds, that is decoded as a whole. Longer ones are read from their bundle and decoded
    /// while they play.
    static constexpr double LONGEST_DECODED = 10;

    /// Reads the file, on any thread. It throws for one that is no sound, and for an .ogg file that is cut off.
    explicit SoundFile(Ref<const SharedBytes> content);

    double seconds = 0;
    Ref<Samples> samples;
};

} // namespace engine
