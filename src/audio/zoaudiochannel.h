#pragma once

#include "audio/zoaudioparam.h"
#include "engine/core/counted.h"

class ZoAudio;
class ZoAudioClip;

/// The music channels, one for each reason for music. The highest one that has music is heard.
struct ZO_SOUND_CHANNEL_TYPE
{
    static constexpr std::int32_t BACKGROUND = 0;
    static constexpr std::int32_t BOSS = 1;
    static constexpr std::int32_t CAMERA = 2;
    static constexpr std::int32_t BUFF_VISUAL = 3;
    static constexpr std::int32_t TALK = 4;
    static constexpr std::int32_t DLGPANEL = 5;
};

/// One channel: what it plays through the music group, or would play when its turn comes again.
class ZoAudioChannel : public engine::Counted
{
public:
    ZoAudioChannel(engine::Ref<ZoAudio> music, std::int32_t type);
    ~ZoAudioChannel() override;

    /// Plays other music. The channel's present music goes on until the new one has loaded, and fades out before that
    /// fades in.
    void PlayMusicInFade(ZoAudioParam request, float fadeInTime, float fadeOutTime);
    /// Fades music in, as soon as it has loaded.
    void FadeIn(const std::string& path, float beginTime, float fadeInTime, float volume, bool mute);
    /// Fades in the music of the stored request.
    void FadeIn();
    /// All music fades out, not only this channel's.
    void FadeOut(float fadeOutTime = 2);
    /// Forgets its request.
    void Clear();
    void VarneMute(bool mute);

    /// Whether it was the last channel to start, even if its music could not be played.
    bool HasTurn() const { return mIsPlaying; }
    bool IsPlaying() const;
    bool IsSameClip() const;
    /// Whether it has a request.
    bool IsAvailable() const;

    std::int32_t ChannelType() const { return mType; }
    const ZoAudioParam& AudioParam() const { return mAudioParam; }
    void AudioParam(const ZoAudioParam& request) { mAudioParam = request; }
    const std::string& ResPathName() const { return mAudioParam.ResPathName; }
    bool IsSkip() const { return mIsSkip; }
    void IsSkip(bool skip) { mIsSkip = skip; }

private:
    void StoreWithFadeIn(ZoAudioParam request, float fadeInTime);
    void PlayStored();
    /// The clip that loads or plays what this channel asked for; null when there is none, since the pool may have given
    /// the clip to another request.
    ZoAudioClip* OwnClip() const;

    engine::Ref<ZoAudio> mAudio;
    std::int32_t mType;
    engine::Ref<ZoAudioClip> mCurClip;
    std::int32_t mStartedId = 0; // the id of the request that this channel gave to mCurClip
    ZoAudioParam mAudioParam;
    bool mIsSkip = true;
    bool mIsPlaying = false;
};
