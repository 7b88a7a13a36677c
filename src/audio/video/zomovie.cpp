/*
 * Plays a movie on a camera node made for it, mutes the game meanwhile, and tells a callback when
 * it is over. BeginMovie and PlayInitMovie both go through MakeCamera and Play, and the player
 * answers through PlayStateChange or PlayInitCallBack. PlayMovieInPC uses a media player from a
 * prefab instead. Release takes down whichever is there and restores the sound, and failed starts
 * use it too.
 */
#include "audio/video/zomovie.h"

#include "audio/zoaudioman.h"
#include "engine/assets/resources.h"
#include "engine/core/application.h"
#include "engine/core/enumname.h"
#include "engine/rendering/camera.h"
#include "engine/video/mediaplayer.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

ZoMovie::ZoMovie()
{
    NoteMuteStates();
}

ZoMovie& ZoMovie::GetInstance()
{
    HOOK_REF();
    // The object is made on the first call and never deleted, so no destructor of it runs when the
    // program exits.
    static ZoMovie* const mInstance = new ZoMovie;
    return *mInstance;
}

void ZoMovie::Update()
{
    HOOK_VOID(this);
}

// Beginning

bool ZoMovie::BeginMovie(const std::string& path, const OnEnd& onEnd, bool isSkipCG, bool isPlayMovieSound)
{
    HOOK(this, path, onEnd, isSkipCG, isPlayMovieSound);
    // The start-up video is not replaced by a movie: it has to be released first.
    if (!engine::Application::isPlaying || (IsOn() && mIsInitMovie))
        return false;
    // This comes before the check for a running movie, so that a call during a movie can still
    // change its callback.
    if (onEnd)
        mPlayState = onEnd;
    mIsSkipCG = isSkipCG;
    mIsPlayMovieSound = isPlayMovieSound;
    if (path.empty())
    {
        ZoLogMan::LogError({"BeginMovie error: ", path});
        return false;
    }
    if (IsOn())
        return true;
    if (!MakeCamera("_VideoPlayerCamera"))
        return false;

    ZoEngineUtil::SetCameraMsaa(mCamera, false);
    mCamera->background = engine::BLACK;
    mCamera->depth = 10;
    ZoEngineRoot::BuildBaseCameraStack(mCamera, nullptr);
    mCameraObj->GetTransform().Position({0, -1000, 0}); // where it sees nothing of the world
    mVideoPlayer = mCameraObj->Add<ZoVideoPlayer>();
    // The volume is set before Play, since the player starts by itself once it is prepared.
    // TakeOverSound also relies on mIsPlayMovieSound having been set above.
    mVideoPlayer->SetVolum(TakeOverSound());
    return Play(path, {this, &ZoMovie::PlayStateChange}, nullptr);
}

bool ZoMovie::PlayInitMovie(const std::string& path, engine::RenderTexture* texture)
{
    HOOK(this, path, texture);
    if (path.empty())
    {
        ZoLogMan::LogError({"PlayInitMovie error: ", path});
        return false;
    }
    if (!texture)
    {
        ZoLogMan::LogError("PlayInitMovie renderTexture :  null    ----");
        return false;
    }
    if (IsOn())
        return true;
    ZoLogMan::LogError({"PlayInitMovie::  ", path});
    if (!MakeCamera("CameraVideoPlayer"))
        return false;
    mVideoPlayer = mCameraObj->Add<ZoVideoPlayer>();
    mCamera->Enable(false); // it would hide the dialog that shows the texture
    return Play(path, {this, &ZoMovie::PlayInitCallBack}, texture);
}

bool ZoMovie::MakeCamera(const std::string& name)
{
    mCameraObj = ZoStelletUtil::NewStellet(name);
    if (!mCameraObj)
    {
        ZoLogMan::LogError("uemovie obj  no require camera null ");
        return false;
    }
    ZoStelletUtil::DontDestroyOnLoad(mCameraObj);
    mCamera = mCameraObj->Add<engine::Camera>();
    if (mCamera)
        return true;
    ZoLogMan::LogError("uemovie  no require camera null ");
    // Without this the bare node would stay behind, as it survives scene changes.
    Release();
    return false;
}

bool ZoMovie::Play(const std::string& path, const ZoVideoPlayer::PlayStateChange& callback,
                   engine::RenderTexture* loopInto)
{
    // A texture is what marks the start-up video: the same flag makes the player loop and makes
    // BeginMovie refuse.
    mIsInitMovie = loopInto != nullptr;
    if (mVideoPlayer->PlayVideoByPath(path, callback, mIsInitMovie, loopInto))
        return true;
    ZoLogMan::LogError("playsucced  return  false ");
    Release();
    return false;
}

bool ZoMovie::PlayMovieInPC(const std::string& videoName)
{
    HOOK(this, videoName);
    const auto screen = engine::Resources::Load<engine::Node>("Update/Prefab/FullScreen");
    if (!screen)
        return false;
    // A player that is already there is kept with its file, and the new name is not used.
    if (mMoviePlayCtrl)
        return true;
    mMovieObj = ZoDraxTools::Instantiate(screen);
    mMoviePlayCtrl = mMovieObj ? mMovieObj->GetBelow<engine::MediaPlayer>() : nullptr;
    if (!mMoviePlayCtrl)
    {
        ZoStelletUtil::Destroy(std::exchange(mMovieObj, nullptr));
        return false;
    }
    ZoStelletUtil::DontDestroyOnLoad(mMovieObj);
    mMoviePlayCtrl->volume = TakeOverSound();
    mMoviePlayCtrl->onEnd = {this, &ZoMovie::VideoEnd};
    mMoviePlayCtrl->fileName = videoName;
    return true;
}

void ZoMovie::ReStartMoive()
{
    HOOK_VOID(this);
    if (mVideoPlayer)
        mVideoPlayer->ReStart();
}

// Ending

void ZoMovie::PlayStateChange(ZoVideoPlayer::PlayState state, const std::string& message)
{
    HOOK_VOID(this, state, message);
    // The other states only report progress. A movie does not loop, so End comes once, when it
    // reaches its last frame.
    if (state == ZoVideoPlayer::PlayState::End || state == ZoVideoPlayer::PlayState::Error)
        VideoEnd();
}

void ZoMovie::PlayInitCallBack(ZoVideoPlayer::PlayState state, const std::string& message)
{
    HOOK_VOID(this, state, message);
    ZoLogMan::LogError({"PlayInitCallBack state   : ", engine::EnumName(state), " msg  ", message});
    // A looping video reports End after each pass, so only an error may take it down.
    if (state == ZoVideoPlayer::PlayState::Error)
        Release();
}

void ZoMovie::VideoEnd()
{
    HOOK_VOID(this);
    // Release clears mPlayState, so the callback is copied first. It is called last, when IsOn is
    // false again and it can begin another movie.
    const OnEnd onEnd = mPlayState;
    Release();
    onEnd();
}

void ZoMovie::VideoError(std::int32_t error, std::int32_t extra)
{
    HOOK_VOID(this, error, extra);
    VideoEnd();
}

void ZoMovie::Release()
{
    HOOK_VOID(this);
    // The member is emptied before the player is released, so a nested call finds nothing left to
    // release.
    if (const engine::Ref<ZoVideoPlayer> player = std::exchange(mVideoPlayer, nullptr))
        player->Release();
    mCamera = nullptr;
    ZoStelletUtil::Destroy(std::exchange(mCameraObj, nullptr));
    mPlayState = nullptr;
    ZoStelletUtil::Destroy(std::exchange(mMovieObj, nullptr));
    mMoviePlayCtrl = nullptr;
    GiveSoundBack();
}

// The game's sound

void ZoMovie::NoteMuteStates()
{
    const ZoAudioMan* const sounds = ZoEngineRoot::SoundMan();
    mIsMusicMute = sounds && sounds->IsMusicMute;
    mIsSoundMute = sounds && sounds->IsSoundMute;
}

float ZoMovie::TakeOverSound()
{
    GiveSoundBack(); // of a movie whose node somebody else destroyed
    // This must follow GiveSoundBack: otherwise the mute set by an earlier movie would be noted as
    // the state to return to.
    NoteMuteStates();
    if (mIsMusicMute || !mIsPlayMovieSound)
        return 0;
    // The watch shows later whether this audio manager still exists.
    if (const ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        mMuted = sounds->GetWatch();
    MuteMusicAndSound(true);
    return 1;
}

void ZoMovie::GiveSoundBack()
{
    // The exchange makes a second call do nothing. If the manager has gone, its successor is left
    // as it is.
    if (const engine::Ref<Watch> muted = std::exchange(mMuted, nullptr); muted && muted->object)
        MuteMusicAndSound(false);
}

void ZoMovie::MuteMusicAndSound(bool mute)
{
    HOOK_VOID(this, mute);
    ZoAudioMan* const sounds = ZoEngineRoot::SoundMan();
    if (!sounds)
        return;
    // If only sound was muted before the movie, true mutes both, and false then unmutes music but
    // leaves sound muted.
    sounds->SetMusicMute(mute || mIsMusicMute);
    sounds->SetSoundMute(mute || mIsSoundMute);
}
