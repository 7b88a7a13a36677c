/*
 * Moves the enabled players on, once for each AdvanceAll. A player first waits for its decoder's
 * first picture, then advances the sound track's position by the mixer's clock and shows the
 * newest picture due there. Play and Pause only change state; Advance acts on it and raises the
 * events. Lap and position together tell the decoder what is due, so both must change with it.
 */
#include "engine/video/videoplayer.h"

#include "engine/core/console.h"
#include "engine/rendering/camera.h"
#include "engine/sound/audiosource.h"
#include "engine/sound/mixer.h"
#include "engine/video/picturedecoder.h"

namespace engine
{

namespace
{

const auto videoPlayerType = Register<VideoPlayer>("VideoPlayer");

} // namespace

VideoPlayer::VideoPlayer() : mTrack(Make<SoundTrack>()) {}

VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Clip(VideoClip* clip)
{
    if (clip == mClip.Identity())
        return;
    mDecoder = nullptr;
    mState = State::Idle;
    mClip = clip;
    mTrack->samples = clip ? clip->File()->sound : nullptr;
    Stop();
}

void VideoPlayer::Target(Camera* camera)
{
    TakeOffCamera();
    mCamera = camera;
    mTargetTexture = nullptr;
}

void VideoPlayer::Target(RenderTexture* texture)
{
    TakeOffCamera();
    mCamera = nullptr;
    mTargetTexture = texture;
}

void VideoPlayer::Speaker(AudioSource* source)
{
    // The track is detached before it is attached, also when the source stays the same;
    // RewindSound relies on this to hand over the track anew.
    if (mSpeaker)
        mSpeaker->Track(nullptr);
    mSpeaker = source;
    if (source)
        source->Track(mTrack);
}

void VideoPlayer::Prepare()
{
    if (IsDestroyed())
        return;
    mState = State::Preparing;
    if (mClip && !mDecoder)
        mDecoder = std::make_unique<PictureDecoder>(mClip->File());
}

void VideoPlayer::Play()
{
    if (mState == State::Idle)
        Prepare();
    mShallPlay = true;
}

void VideoPlayer::Pause()
{
    mShallPlay = mTrack->isRunning = false;
}

void VideoPlayer::Stop()
{
    Rewind();
    TakeOffCamera();
}

void VideoPlayer::Rewind()
{
    Pause();
    RewindSound();
    mLap = 0;
    // A decoder from which nothing was taken still has its first pictures, so stopping a merely
    // prepared player keeps it. Otherwise Advance makes a new one.
    if (std::exchange(mHasMoved, false))
        mDecoder = nullptr;
}

void VideoPlayer::RewindSound()
{
    mTrack->position = 0;
    Speaker(mSpeaker);
}

void VideoPlayer::AdvanceAll()
{
    if (sEnabled.empty())
        return;
    // Handlers may enable, disable or destroy players, which changes sEnabled. The copy keeps the
    // loop valid and its players alive, and each is checked again just before its turn.
    for (const Ref<VideoPlayer>& player : std::vector<Ref<VideoPlayer>>(sEnabled.begin(), sEnabled.end()))
        if (player && player->IsActiveAndEnabled())
            player->Advance();
}

void VideoPlayer::Advance()
{
    if (mState != State::Preparing && !IsPlaying())
        return;
    if (!mClip)
        return Fail("there is no video to play");
    if (!mDecoder)
        mDecoder = std::make_unique<PictureDecoder>(mClip->File());
    const PictureDecoder::Progress progress = mDecoder->Ask();
    if (!progress.error.empty())
    {
        Console::Error("the video " + mClip->Path() + " can't be played: " + progress.error);
        return Fail(progress.error);
    }
    if (!progress.hasPicture)
        return;

    if (mState == State::Preparing)
    {
        // Set before the event, so that a handler already finds the player prepared. Pictures
        // follow at the next Advance at the earliest.
        mState = State::Prepared;
        prepareCompleted.Raise();
    }
    else if (mTrack->position >= mClip->File()->seconds && progress.wholeLaps > mLap)
        Wrap();
    else
        Run();
}

void VideoPlayer::Run()
{
    const double now = Mixer::Now();
    const double passed = now - std::exchange(mPositionTime, now);
    const bool isStarting = !std::exchange(mTrack->isRunning, true);
    // A starting player only sets its time base, so a pause adds nothing. At 9.98 of 10 seconds, a
    // step of 0.05 stops at 10.
    if (!isStarting)
        mTrack->position = std::min(mTrack->position + std::max(passed, 0.0), mClip->File()->seconds);
    mHasMoved = true;

    std::optional<PictureDecoder::Frame> frame = mDecoder->Take({mLap, mTrack->position});
    if (frame)
        Show(std::move(frame->picture));
    if (isStarting)
        started.Raise();
    if (frame && reportsFrames)
        frameReady.Raise(frame->index);
}

// Reached when the position is at the video's length and the decoder has counted more laps than
// the player. A looping player keeps the decoder, which goes on into the next lap.
void VideoPlayer::Wrap()
{
    if (isLooping)
    {
        ++mLap;
        mPositionTime = Mixer::Now();
        RewindSound();
    }
    else
        Rewind();
    loopPointReached.Raise();
}

void VideoPlayer::Fail(const std::string& reason)
{
    mDecoder = nullptr;
    mState = State::Idle;
    // Stopping comes before the event, so that it can't undo a Play called by the handler.
    Stop();
    errorReceived.Raise(reason);
}

void VideoPlayer::Show(Picture picture)
{
    if (mPicture)
        mPicture->Picture(std::move(picture));
    else
    {
        mPicture = Make<Texture2D>(std::move(picture), false);
        mPicture->Wrap(engine::Wrap::Clamp);
    }
    if (mCamera)
        mCamera->Picture(mPicture);
    else if (mTargetTexture)
        RenderTexture::Copy(mPicture, mTargetTexture);
}

void VideoPlayer::TakeOffCamera()
{
    // The camera may show something else by now, which must stay.
    if (mCamera && mCamera->Picture() == mPicture.Get())
        mCamera->Picture(nullptr);
}

void VideoPlayer::Enabled()
{
    sEnabled.push_back(this);
}

void VideoPlayer::Disabled()
{
    std::erase(sEnabled, this);
    Stop();
}

void VideoPlayer::Dead()
{
    Clip(nullptr);
    Speaker(nullptr);
    Target(static_cast<Camera*>(nullptr));
    // The texture goes after Target, because TakeOffCamera compares the camera's picture with
    // mPicture.
    DestroyNow(std::exchange(mPicture, nullptr));
    for (Event<>* const event : {&prepareCompleted, &started, &seekCompleted, &frameDropped, &loopPointReached})
        event->Clear();
    frameReady.Clear();
    errorReceived.Clear();
    Component::Dead();
}

} // namespace engine
