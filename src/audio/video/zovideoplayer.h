#pragma once

#include "engine/core/component.h"
#include "resources/assethold.h"

namespace engine
{
class AudioSource;
class Camera;
class RenderTexture;
class VideoPlayer;
} // namespace engine

/// Stands on a node with a camera. It plays video assets in front of the camera, or into a texture, and tells one
/// callback how it goes.
class ZoVideoPlayer : public engine::Component
{
public:
    enum class PlayState
    {
        Init = 0,
        Prepareed = 1,
        Started = 2,
        Playing = 3, // never set
        Pause = 4,   // never set
        End = 5,     // also at each wrap of a loop
        ReStart = 6,
        FrameReady = 7,
        FrameDropped = 8,
        SeekCompleted = 9,
        Error = 10
    };
    using PlayStateChange = engine::Callback<void(PlayState state, const std::string& message)>;

    ZoVideoPlayer();
    ~ZoVideoPlayer() override;

    /// Plays a video. A looping one goes into the texture. False only for an empty path: a missing asset ends in the
    /// state Error.
    bool PlayVideoByPath(const std::string& path, const PlayStateChange& callback, bool isLooping,
                         engine::RenderTexture* texture);
    void SetIsLooping(bool isLooping);
    void SetPlayMode(engine::RenderTexture* texture);
    void SetVideoPath(const std::string& path);
    void SetCallBack(const PlayStateChange& callback);
    void Prepare();

    void SetOtherAudioSource(engine::AudioSource* source);
    /// Sets the volume. 0 mutes the video for good.
    void SetVolum(float volume);

    void Stop();
    void Pause();
    void ReStart();
    /// Stops the video and frees its asset. The callback hears nothing more.
    void Release();
    /// Ends the reports to the callback.
    void Destory();
    /// Waits until the video has played, then calls Destory.
    engine::Steps playVideo();

    void Created();
    void Enabled();

    PlayStateChange stateChangeCallBack;
    std::string videoPath;
    PlayState state = PlayState::Init;
    engine::Ref<engine::VideoPlayer> player;
    engine::Ref<engine::AudioSource> _audio;
    engine::Ref<engine::Camera> cam;

protected:
    void Dead() override;

private:
    engine::Steps WaitForEnd();
    void PrepareVideo();
    void PrepareAudioSource();
    void RegisterHandles();
    void UnRegisterHandlers();
    template <class Act>
    void ForEachHandler(Act act);

    void OnPrepareCompleted();
    void OnStarted();
    void OnFrameReady(std::int64_t index);
    void OnSeekCompleted();
    void OnFrameDropped();
    void OnLoopPointReached();
    void OnError(const std::string& message);
    /// Tells the callback of a new state. False when the callback threw.
    bool Report(PlayState newState, const std::string& message);

    AssetHold mVideo;
};
