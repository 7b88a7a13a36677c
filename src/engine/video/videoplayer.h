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
    Event<> seekCompleted, frameDropped; // this player neither seeks nor reports what it drops
    Event<> loopPointReached;            // at the end, looping or not
    Event<const std::string&> errorReceived;

    /// Another clip leaves the player stopped and unprepared.
    void Clip(VideoClip* clip);
    /// In front of all that the camera draws, behind its overlays.
    void Target(Camera* camera);
    void Target(RenderTexture* texture);
    /// The sound is heard while that source plays too, at its volume.
    void Speaker(AudioSource* source);

    /// Without a clip the answer is an error.
    void Prepare();
    /// Prepares first where that is needed.
    void Play();
    void Pause();
    /// Back to the beginning, and off the camera. A texture keeps its last picture.
    void Stop();
    bool IsPrepared() const { return mState == State::Prepared; }
    bool IsPlaying() const { return IsPrepared() && mShallPlay; }

    /// For the frame.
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
    Ref<SoundTrack> mTrack; // its position is the video's, and it runs from the first picture on
    int mLap = 0;
    bool mHasMoved = false; // the decoder no longer stands at the beginning
    double mPositionTime = 0;
};

} // namespace engine
