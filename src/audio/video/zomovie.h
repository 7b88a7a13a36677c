#pragma once

#include "audio/video/zovideoplayer.h"

namespace engine
{
class MediaPlayer;
}

/// Plays one video at a time on a node of its own: a movie over the whole screen, or the looping start-up video into a
/// texture. There is one for the whole run of the game.
class ZoMovie : public engine::Watched
{
public:
    using OnEnd = engine::Callback<void()>;

    ZoMovie();
    static ZoMovie& GetInstance();

    /// Plays a movie. `onEnd` is called when it ends, also when it fails; without `onEnd` the earlier callback stays.
    /// While a movie is on, only the callback changes. With `isPlayMovieSound` the movie is heard and the game is
    /// muted, but a movie stays silent while music is muted.
    bool BeginMovie(const std::string& path, const OnEnd& onEnd, bool isSkipCG, bool isPlayMovieSound);
    /// Plays the start-up video into a texture, again and again.
    bool PlayInitMovie(const std::string& path, engine::RenderTexture* texture);
    /// Plays a movie with the desktop's own player.
    bool PlayMovieInPC(const std::string& videoName);
    void ReStartMoive();
    /// Ends what plays, and then calls the callback, which may begin the next movie.
    void VideoEnd();
    void VideoError(std::int32_t error, std::int32_t extra);
    /// Ends what plays, without the callback.
    void Release();
    void Update();

    /// Unmuting brings back the states from before the movie.
    void MuteMusicAndSound(bool mute);
    void PlayStateChange(ZoVideoPlayer::PlayState state, const std::string& message);
    void PlayInitCallBack(ZoVideoPlayer::PlayState state, const std::string& message);

    /// Called when the movie ends.
    OnEnd mPlayState;

private:
    bool IsOn() const { return mCameraObj && mVideoPlayer; }
    /// The node with its camera; false, with a line in the log, when it can't be made.
    bool MakeCamera(const std::string& name);
    bool Play(const std::string& path, const ZoVideoPlayer::PlayStateChange& callback, engine::RenderTexture* loopInto);
    void NoteMuteStates();
    /// Mutes the game if the movie is to be heard, and gives the volume of the movie.
    float TakeOverSound();
    void GiveSoundBack();

    engine::Ref<engine::Node> mCameraObj;
    engine::Ref<engine::Camera> mCamera;
    engine::Ref<ZoVideoPlayer> mVideoPlayer;
    bool mIsInitMovie = false;

    engine::Ref<engine::Node> mMovieObj;
    engine::Ref<engine::MediaPlayer> mMoviePlayCtrl;

    bool mIsSkipCG = false; // it is stored but not used
    bool mIsPlayMovieSound = false;
    bool mIsMusicMute = false, mIsSoundMute = false; // the states from before the movie
    engine::Ref<Watch> mMuted;                       // the audio manager that this movie has muted
};
