/*
 * Starts, repeats and stops one sound for each area event. Play finds or makes the entry of the
 * event, whose request also serves as the timer between repeats, and keeps the id that Stop needs
 * later.
 */
#include "scene/environment/areasounds.h"

#include "audio/zoaudioman.h"
#include "frame/zoengineroot.h"

namespace
{

ZoAudioParam AreaSoundRequest(const ZoSAEAudio& event)
{
    ZoAudioParam request(ZO_SOUND_TYPE::SOUND_ACTION);
    request.ResPathName = event.AudioPath;
    request.Position = event.Position();
    request.Volume(event.Volume);
    request.Level3D(event.Is3DLevel ? 1 : 0);
    // With an interval the sound is played once each time, and Play repeats it.
    request.Loop(event.Loop && event.LoopInterval == 0);
    request.MinDistance(0);
    request.MaxDistance(event.Radius());
    return request;
}

} // namespace

AreaSounds::Sound* AreaSounds::Find(const ZoSAEAudio& event)
{
    // Compares objects and not paths, so two areas with the same sound have an entry each.
    const auto found = std::ranges::find(mSounds, &event, [](const Sound& one) { return one.event.Get(); });
    return found != mSounds.end() ? &*found : nullptr;
}

void AreaSounds::Play(ZoSAEAudio& event, float seconds)
{
    Sound* sound = Find(event);
    if (!sound)
        sound = &mSounds.emplace_back(Sound{&event, AreaSoundRequest(event)});
    if (sound->isStarted)
    {
        if (!event.Loop || event.LoopInterval == 0)
            return;
        sound->request.Timer(sound->request.Timer() + seconds);
        // With an interval of 5 and calls 2 seconds apart, the timer goes 2, 4, 6 and the third
        // call plays. The rest of 1 is dropped.
        if (!(sound->request.Timer() >= event.LoopInterval))
            return;
    }
    sound->isStarted = true;
    sound->request.Timer(0);
    ZoAudioMan* const sounds = ZoEngineRoot::SoundMan();
    const std::int32_t id = sounds ? sounds->PlaySound(sound->request) : 0;
    sound = Find(event); // a script may have changed the list
    if (sound && id != 0)
        sound->id = id;
    else if (sound && sound->request.Loop()) // refused, as while sounds are muted; the others come again by themselves
        sound->isStarted = false;
}

void AreaSounds::Stop(const ZoSAEAudio& event)
{
    Sound* const sound = Find(event);
    // A second Stop does nothing. The entry stays, and the next Play starts it at once.
    if (!sound || !std::exchange(sound->isStarted, false))
        return;
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->StopSound(ZO_SOUND_TYPE::SOUND_ACTION, sound->id); // its neighbour's may have the same path
}

void AreaSounds::Silence(const std::string& path)
{
    // The entries don't change, so Play still takes an endless sound as started until Stop is
    // called.
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->StopSoundByName(path, ZO_SOUND_TYPE::SOUND_ACTION);
}
