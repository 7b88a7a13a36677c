#pragma once

#include "audio/zoaudiofadeinfo.h"
#include "audio/zoaudioparam.h"
#include "resources/assethold.h"

namespace engine
{
class AudioClip;
class AudioSource;
} // namespace engine

enum class AUDIO_PLAY_TYPE
{
    NONE = 0,
    LOADING_CLIP = 1, // waits for its asset; music also for its turn
    PLAYING = 2,      // also during the fade that its request asked for
    FINISHED = 3,     // free for another request
    FADINGIN = 4,
    FADINGOUT = 5
};

/// One player of a group's pool: it plays one request at a time on its source, with a fade and a duck that run side by
/// side, and finishes when the source stops.
class ZoAudioClip : public engine::Counted
{
public:
    ZoAudioClip(engine::AudioSource* source, const ZoAudioParam& request);
    ~ZoAudioClip() override;

    void SetParam(const ZoAudioParam& request);
    /// Waits for the request's asset until it stops. False when the resource manager refuses the path.
    bool Load(LOADPRIORITY priority);
    /// False, and finished, without a source or an asset.
    bool SetClip(engine::AudioClip* asset);
    void Play();
    void RePlay();
    /// A paused clip finishes at its next update.
    void Pause(bool pause);
    void Stop();
    void Update(std::uint32_t milliseconds);
    void SetPosition(const engine::vec3& position);
    /// Music takes only its source along, a sound its whole node.
    void OnDestroy(std::int32_t soundType);
    void ReleaseAsset();

    // False when no fade began. Without a time, and while it loads or fades the other way, the clip stops instead.
    bool FadeOut(float time = 2);
    bool FadeIn(float time = 2);
    void BeginFade(float time, float begin, float end);
    void StopFade();

    // From the duck level that is heard.
    void BeginSurrpress(float time);
    void EndSurrpress(float time);
    void BeginSuppressFade(float time, float begin, float end);
    void StopSuppressFade();

    /// The fade level.
    float GetVolumeScale() const;
    /// The fade level, or with `suppress` the duck level.
    void SetVolumeScale(float level, bool suppress = false);
    void SetVolumeScaleOuter(float volume);
    void VarneMute(bool mute);

    bool IsLoadingAudioClip(const std::string& path) const;
    bool IsPlayingClip(std::int32_t id);
    /// Or fading in.
    bool IsPlayingClip(const std::string& path) const;
    /// Loading or playing.
    bool IsClipInUse(const std::string& path) const;
    /// Loading, playing or fading in.
    bool IsClipPlaying() const;
    bool IsFinished() const;
    /// The asset is there, but not its samples yet.
    bool IsClipLoading() const;
    bool IsSourcePlaying() const;
    /// Music that has its asset and waits for the old music to fade out.
    bool IsWaitingForItsTurn() const;

    ZoAudioParam Param;
    AssetCallback OnArrival; // of each asset that it loads
    engine::Ref<engine::AudioSource> Source;
    AUDIO_PLAY_TYPE PlayType = AUDIO_PLAY_TYPE::NONE;
    bool Suppress = false;       // ducked
    std::uint32_t LocalTime = 0; // milliseconds since it took its request

private:
    bool Has(const std::string& path) const { return !path.empty() && path == Param.ResPathName; }
    /// The first step of a fade in or out; false when there is to be none.
    bool EnterFade(AUDIO_PLAY_TYPE fading, AUDIO_PLAY_TYPE opposite, float time);
    void UpdateFades();
    void DuckTo(float level, float time);
    void UpdateAudioSource();

    AssetHold mAsset;
    engine::Ref<engine::AudioClip> mLastClip;
    ZoAudioFadeInfo mFade{*this}, mSuppressFade{*this, true};
    float mDuckLevel = 1;
};
