/*
 * Keeps the master volume and the list of enabled listeners, whose last entry is the ear that the
 * mixer reads. PlayOnce goes straight to the device, past the mixer.
 */
#include "engine/sound/audiolistener.h"

#include "engine/sound/audioclip.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sounddevice.h"

namespace engine
{

namespace
{

const auto audioListenerType = Register<AudioListener>("AudioListener");

} // namespace

void AudioListener::Volume(float volume)
{
    // Kept without a device too; one that is opened later takes it over in its constructor.
    sVolume = Mixer::Level(volume);
    if (SoundDevice* const device = SoundDevice::Current())
        device->Volume(sVolume);
}

void AudioListener::PlayOnce(AudioClip* clip)
{
    SoundDevice* const device = SoundDevice::Current();
    if (!device || !clip || !clip->Samples())
        return;
    if (const Ref<Voice> voice = device->Start({.samples = clip->Samples()}, {}))
        voice->PlayOut();
}

AudioListener* AudioListener::Current()
{
    return sEnabled.empty() ? nullptr : sEnabled.back();
}

void AudioListener::Enabled()
{
    sEnabled.push_back(this);
}

void AudioListener::Disabled()
{
    // With A, B and C enabled in that order, disabling B leaves C current, and disabling C then
    // hands over to A.
    std::erase(sEnabled, this);
}

} // namespace engine
