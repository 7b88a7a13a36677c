#pragma once

#include "audio/video/zovideoplayer.h"

namespace engine
{
class MediaPlayer;
}

/// Plays one video at a time on a node of its own: a movie over the whole screen, or the looping start-up video into a
/// texture. It lives for the whole run.
class ZoMovie : public engine::Watched
{
public:
    using OnEnd = engine::Callback<void()>;

    ZoMovie();
    static ZoMovie& GetInstance();

    /// The callback hears the end, also a bad one; none keeps the one before. While a movie is on, only the callback
    /// changes. With its sound the movie mutes the game; it is silent itself when music is muted.
    bool BeginMovie(const std::string& path, const OnEnd& onEnd, bool isSkipCG, bool isPlayMovieSound);
    bool PlayInitMovie(const std::string& path, engine::RenderTexture* texture);
    /// Through the desktop's own player.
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

    OnEnd mPlayState;

private:
    bool IsOn() const { return mCameraObj && mVideoPlayer; }
    /// The node with its camera; false, with a line in the log, when it can't be made.
    bool MakeCamera(const std::string& name);
    bool Play(const std::string& path, const ZoVideoPlayer::PlayStateChange& callback, engine::RenderTexture* loopInto);
    void NoteMuteStates();
    /// The movie's volume; the game is muted for a movie that is heard.
    float TakeOverSound();
    void GiveSoundBack();

    engine::Ref<engine::Node> mCameraObj;
    engine::Ref<engine::Camera> mCamera;
    engine::Ref<ZoVideoPlayer> mVideoPlayer;
    bool mIsInitMovie = false;

    engine::Ref<engine::Node> mMovieObj;
    engine::Ref<engine::MediaPlayer> mMoviePlayCtrl;

    bool mIsSkipCG = false; // only kept
    bool mIsPlayMovieSound = false;
    bool mIsMusicMute = false, mIsSoundMute = false; // before the movie
    engine::Ref<Watch> mMuted;                       // the audio manager that this movie has muted
};
