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
    LOADING_CLIP = 1, // it waits for its asset; music also for its turn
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
    /// Takes the loaded asset. Without an asset or a source the clip finishes, and it gives false.
    bool SetClip(engine::AudioClip* asset);
    void Play();
    void RePlay();
    /// A paused clip finishes at its next update.
    void Pause(bool pause);
    void Stop();
    void Update(std::uint32_t milliseconds);
    void SetPosition(const engine::vec3& position);
    /// Destroys the source of the clip. The node goes too, except for music, whose clips share one.
    void OnDestroy(std::int32_t soundType);
    void ReleaseAsset();

    // These give false when no fade began. Without a time, and while it loads or fades the other way, the clip stops
    // instead.
    bool FadeOut(float time = 2);
    bool FadeIn(float time = 2);
    void BeginFade(float time, float begin, float end);
    void StopFade();

    // Both begin at the duck level that is heard now.
    void BeginSurrpress(float time);
    void EndSurrpress(float time);
    void BeginSuppressFade(float time, float begin, float end);
    void StopSuppressFade();

    /// The fade level.
    float GetVolumeScale() const;
    /// Sets the fade level; with `suppress` the duck level.
    void SetVolumeScale(float level, bool suppress = false);
    void SetVolumeScaleOuter(float volume);
    void VarneMute(bool mute);

    bool IsLoadingAudioClip(const std::string& path) const;
    bool IsPlayingClip(std::int32_t id);
    /// Whether it plays this path, or fades it in.
    bool IsPlayingClip(const std::string& path) const;
    /// Whether it loads or plays this path.
    bool IsClipInUse(const std::string& path) const;
    /// Whether it loads, plays or fades in.
    bool IsClipPlaying() const;
    bool IsFinished() const;
    /// Whether the asset is there, but not its samples yet.
    bool IsClipLoading() const;
    bool IsSourcePlaying() const;
    /// Whether it has the asset of its music, and waits for the old music to fade out.
    bool IsWaitingForItsTurn() const;

    ZoAudioParam Param;
    AssetCallback OnArrival; // called with each asset that it has loaded
    engine::Ref<engine::AudioSource> Source;
    AUDIO_PLAY_TYPE PlayType = AUDIO_PLAY_TYPE::NONE;
    bool Suppress = false;       // it is ducked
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
