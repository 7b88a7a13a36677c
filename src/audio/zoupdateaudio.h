#pragma once

#include "audio/zoaudioclip.h"

#include <map>
#include <memory>

namespace engine
{
class Node;
}

/// Music from the built-in resources, for the time before there is any bundle. It needs neither the resource manager
/// nor the audio manager; whoever uses it calls Update. The client itself plays music only later, with ZoAudioMan.
class ZoUpdateAudio
{
public:
    static constexpr const char* UPDATE_AUDIO_PATHNAME = "Update/02_(Secret)_Master";

    static ZoUpdateAudio& Get();
    ~ZoUpdateAudio();
    /// This player is gone afterwards; Get makes a new one.
    void Destroy();

    // The default music.
    void PlayMusic();
    void StopMusic();
    /// The name is a built-in path, or an asset path through a folder "Resources".
    void PlayMusicInFade(const std::string& name, float fadeInTime, float fadeOutTime);
    void StopAllSound() { ClearChannel(); }
    void ClearChannel();
    void Update();

    bool HasClipInPlay() const;
    /// The clip that plays that music, or fades it in.
    ZoAudioClip* GetClipInMap(const std::string& name) const;
    ZoAudioClip* GetMusicInMap(const std::string& name) const { return GetClipInMap(name); }

    /// Sets the volume for all clips. The property VolumeScale counts only for clips that start later.
    void SetVolumeScale(float volume);
    float VolumeScale() const { return mVolumeScale; }
    void VolumeScale(float volume) { mVolumeScale = volume; }
    std::int32_t SoundType() const { return ZO_SOUND_TYPE::SOUND_BACKGROUND; }

    void CreateSoundObj();
    /// Makes a clip for this music, in place of the one that it had.
    ZoAudioClip& PlayMusicImpl(const std::string& name);
    static void SetDefaultAudioSourceProperty(engine::AudioSource& source);

private:
    bool IsPlaying(const std::string& name) const;
    void Remove(const std::string& name);
    void FadeOutLast(float time);
    static void LoadAndPlay(ZoAudioClip& clip);

    static std::unique_ptr<ZoUpdateAudio> mInstance;

    engine::Ref<engine::Node> mSoundObject;
    std::map<std::string, engine::Ref<ZoAudioClip>> mChannelMap; // by name
    float mVolumeScale = 1;
    std::string mLastSound;
};
