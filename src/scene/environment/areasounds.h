#pragma once

#include "audio/zoaudioparam.h"
#include "scene/data/events/zoscnareaevent.h"

/// Plays the sounds of the areas that the player stands in.
class AreaSounds
{
public:
    /// Starts the sound of an area, or counts the time until it sounds again. To be called again and again while the
    /// player is inside; `seconds` is the time since the last call.
    void Play(ZoSAEAudio& event, float seconds);
    void Stop(const ZoSAEAudio& event);
    /// Forgets all sounds without stopping them.
    void Clear() { mSounds.clear(); }
    /// Stops a sound with this path.
    static void Silence(const std::string& path);

private:
    struct Sound
    {
        engine::Ref<ZoSAEAudio> event;
        ZoAudioParam request;
        std::int32_t id = 0; // of what was played last
        bool isStarted = false;
    };
    Sound* Find(const ZoSAEAudio& event);

    std::vector<Sound> mSounds;
};
