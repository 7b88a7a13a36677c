#pragma once

#include "engine/core/component.h"

namespace engine
{

class AudioClip;

/// The ear: sounds are heard from where its node stands. The one enabled last counts. Without one, the ear stays where
/// it was.
class AudioListener : public Component
{
public:
    /// The volume of all sound, from 0 to 1.
    static float Volume() { return sVolume; }
    static void Volume(float volume);

    /// Plays a clip once at full volume, the same wherever the ear is. It can't be stopped, and several may overlap.
    static void PlayOnce(AudioClip* clip);

    /// The listener that counts; null when none is enabled.
    static AudioListener* Current();

    void Enabled();
    void Disabled();

private:
    static inline float sVolume = 1;
    static inline std::vector<AudioListener*> sEnabled;
};

} // namespace engine
