#pragma once

#include "audio/zoaudioparam.h"
#include "scene/data/events/zoscnareaevent.h"

/// The sounds of the areas that somebody stands in.
class AreaSounds
{
public:
    /// Starts it, or counts the time to its next shot.
    void Play(ZoSAEAudio& event, float seconds);
    void Stop(const ZoSAEAudio& event);
    /// Forgets them; what sounds goes on.
    void Clear() { mSounds.clear(); }
    static void Silence(const std::string& path);

private:
    struct Sound
    {
        engine::Ref<ZoSAEAudio> event;
        ZoAudioParam request;
        bool isStarted = false;
    };
    Sound* Find(const ZoSAEAudio& event);

    std::vector<Sound> mSounds;
};
