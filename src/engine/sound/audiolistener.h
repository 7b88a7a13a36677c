#pragma once

#include "engine/core/component.h"

namespace engine
{

class AudioClip;

/// Its node's pose is the ear. The one enabled last counts; without one the ear stays where it was.
class AudioListener : public Component
{
public:
    /// Over all sound, 0 to 1.
    static float Volume() { return sVolume; }
    static void Volume(float volume);

    /// Plain, at full volume, and beyond anybody's reach; several may overlap.
    static void PlayOnce(AudioClip* clip);

    /// Null when none is enabled.
    static AudioListener* Current();

    void Enabled();
    void Disabled();

private:
    static inline float sVolume = 1;
    static inline std::vector<AudioListener*> sEnabled;
};

} // namespace engine
