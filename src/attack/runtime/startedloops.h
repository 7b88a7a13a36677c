#pragma once

#include "engine/core/math.h"

#include <vector>

class ZoSoundParam;

/// The looping sounds that a projectile or a hit has started. It stops those, and not the same sound of other attacks.
class StartedLoops
{
public:
    /// Plays a sound, and remembers it if it loops. False when there is no such asset.
    bool Play(const ZoSoundParam& sound, const engine::vec3& position);
    void Stop();

private:
    std::vector<std::int32_t> mIds;
};
