/*
 * Plays sounds and keeps the ids of the loops, so that they can be stopped later.
 */
#include "attack/runtime/startedloops.h"

#include "audio/zoaudioman.h"
#include "audio/zosoundparam.h"
#include "frame/zoengineroot.h"

bool StartedLoops::Play(const ZoSoundParam& sound, const engine::vec3& position)
{
    std::int32_t id = 0;
    const bool exists = sound.PlaySound(position, id);
    if (sound.Loop && id != 0)
        mIds.push_back(id);
    return exists;
}

void StartedLoops::Stop()
{
    // The list is emptied first, so a second Stop finds nothing.
    for (const std::int32_t id : std::exchange(mIds, {}))
        if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
            sounds->StopSound(ZO_SOUND_TYPE::SOUND_ACTION, id);
}
