#pragma once

#include "audio/zoaudioclip.h"

#include <vector>

namespace engine
{
class Node;
}
class ZoAudioMan;

/// One group of sounds: a node, a volume, and a pool of clips that grows with the need.
///
/// The music group also hands one music over to the next. A channel queues its old clip with SetToFadeOutClip and asks
/// for the new one; when that has loaded the queued ones fade out, and it starts once they are gone.
class ZoAudio : public engine::Counted
{
public:
    // In the action group, MAX_PLAY_COUNT sounds of one path may begin within MIN_PLAY_TIME milliseconds.
    static constexpr std::int32_t MAX_PLAY_COUNT = 3;
    static constexpr std::uint32_t MIN_PLAY_TIME = 1000;

    ZoAudio(std::int32_t soundType, const std::string& name, ZoAudioMan& manager);
    ~ZoAudio() override;

    /// Plays a sound. If the same request plays or loads already, it starts anew.
    ZoAudioClip* PlaySound(const ZoAudioParam& request);
    // These stop one sound at once: the first that plays; if none does, the first that still loads.
    void StopSound(std::int32_t id);
    void StopSound(const std::string& path);

    /// Plays music. Null when the path is refused.
    ZoAudioClip* PlayMusic(ZoAudioParam request);
    void StopMusic(const std::string& path, float fadeOutTime);
    /// Fades out every clip of this group, whatever it plays. Music that is asked for next does not wait for that.
    void FadeOutAllMusic(float fadeOutTime);
    void SetToFadeOutClip(ZoAudioClip* clip, float fadeOutTime);
    void FadeOutQueued();

    void VarneMute(bool mute);
    void BeginSurrpress(float time);
    void EndSurrpress(float time);
    /// Sets the volume of the group and of all its clips. The property VolumeScale counts only for clips that start
    /// later.
    void SetVolumeScale(float volume);
    float VolumeScale() const { return mVolumeScale; }
    void VolumeScale(float volume) { mVolumeScale = volume; }
    std::int32_t SoundType() const { return mSoundType; }

    bool HasClipInPlay() const;
    bool CanPlayInLimit(const std::string& path, std::int32_t soundType) const;
    /// Whether fewer than `limitCount` sounds of this path have begun within the last `limitTime` milliseconds.
    bool CanPlayByLimitCountAndTime(const std::string& path, std::int32_t limitCount, std::uint32_t limitTime) const;
    /// A finished clip, which is free for another sound; null without one.
    ZoAudioClip* GetCachedAudioInLst() const;
    ZoAudioClip* GetPlayingClipInLst(ZoAudioParam request) const;
    ZoAudioClip* GetPlayingClipInLst(std::int32_t id) const;
    ZoAudioClip* GetPlayingClipInLst(const std::string& path) const;
    ZoAudioClip* GetLoadingClipInLst(const std::string& path) const;
    /// The last clip that loads or plays this path.
    ZoAudioClip* GetClipInUse(const std::string& path) const;

    void Update(std::uint32_t milliseconds);
    /// Shrinks a pool with more than MaxClipCount clips: fewer than that many finished clips stay.
    void OnLeaveScene();
    virtual void Destroy();

    std::int32_t MaxClipCount = 5;

private:
    struct ToFadeOutClipParam
    {
        engine::Ref<ZoAudioClip> audioClip;
        float clipTime;
    };

    ZoAudioClip& TakeClip(const ZoAudioParam& request);
    ZoAudioClip& AddClip(const ZoAudioParam& request);
    void OnSoundLoaded(ZoAudioClip& clip, engine::AudioClip* asset);
    void OnMusicLoaded(ZoAudioClip& clip, engine::AudioClip* asset);
    void JoinDucking(ZoAudioClip& clip) const;
    /// Forgets finished clips of the hand-over, since the pool gives them to the next request.
    void ForgetFinishedClips();
    ZoAudioClip* FindPlayingOrLoading(const std::string& path) const;

    template <class Test>
    ZoAudioClip* FindClip(Test test) const;
    template <class Act>
    void ForEachClip(Act act);

    engine::Ref<engine::Node> mSoundObject;
    std::vector<engine::Ref<ZoAudioClip>> mAudioClipLst;
    float mVolumeScale = 1;
    std::int32_t mSoundType;
    ZoAudioMan& mAudioMan;

    engine::Ref<ZoAudioClip> mPlayingClip, mFadingOutClip;
    std::vector<ToFadeOutClipParam> mToFadeOutClips;
};
