#pragma once

#include "engine/core/component.h"

#include <memory>

namespace engine
{

class AudioSource;
class Camera;
class PictureDecoder;
class RenderTexture;
class Texture2D;
class VideoClip;
struct Picture;
struct SoundTrack;

/// Plays a video by real time, stretched in front of a camera or into a texture. Its events come early in a frame,
/// never inside a call; a handler may do anything, also destroy the player.
class VideoPlayer : public Component
{
public:
    VideoPlayer();
    ~VideoPlayer() override;

    bool isLooping = false;
    bool reportsFrames = false;

    Event<> prepareCompleted;
    Event<> started; // after Play, with the first picture
    Event<std::int64_t> frameReady;
    Event<> seekCompleted, frameDropped; // never raised: this player doesn't seek, and drops pictures silently
    Event<> loopPointReached;            // at the end of the video, also when it isn't looping
    Event<const std::string&> errorReceived;

    /// Sets the clip. Another clip stops the player, which then has to be prepared again.
    void Clip(VideoClip* clip);
    /// Shows the video on a camera, in front of everything that it draws and behind its overlays.
    void Target(Camera* camera);
    /// Shows the video in a texture.
    void Target(RenderTexture* texture);
    /// Sets the source that plays the video's sound, at that source's volume. It has to play too.
    void Speaker(AudioSource* source);

    /// Loads the video and raises prepareCompleted. Without a clip it raises errorReceived.
    void Prepare();
    /// Plays the video, and prepares it first where that is needed.
    void Play();
    void Pause();
    /// Goes back to the start and takes the video off the camera. A texture keeps its last picture.
    void Stop();
    bool IsPrepared() const { return mState == State::Prepared; }
    bool IsPlaying() const { return IsPrepared() && mShallPlay; }

    /// Moves all players on. The frame calls it.
    static void AdvanceAll();

    void Enabled();
    void Disabled();

protected:
    void Dead() override;

private:
    enum class State
    {
        Idle,
        Preparing,
        Prepared
    };

    void Advance();
    void Run();
    void Wrap();
    void Fail(const std::string& reason);
    void Rewind();
    void RewindSound();
    void Show(Picture picture);
    void TakeOffCamera();

    static inline std::vector<VideoPlayer*> sEnabled;

    Ref<VideoClip> mClip;
    Ref<Camera> mCamera;
    Ref<RenderTexture> mTargetTexture;
    Ref<AudioSource> mSpeaker;

    State mState = State::Idle;
    bool mShallPlay = false;
    std::unique_ptr<PictureDecoder> mDecoder;
    Ref<Texture2D> mPicture;
    Ref<SoundTrack> mTrack; // the video's position and sound; it runs from the first picture on
    int mLap = 0;
    bool mHasMoved = false; // the decoder has left the start
    double mPositionTime = 0;
};

} // namespace engine
