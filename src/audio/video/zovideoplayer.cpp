/*
 * Wraps the engine's video player on a camera node and turns its events into one state callback.
 * Created needs the camera in place; it adds the player and an audio source and subscribes to the
 * events. PlayVideoByPath sets clip and callback and asks for preparation, and OnPrepareCompleted
 * starts the playback. The event handlers go through Report, which stores the state and passes it
 * on. Release removes the clip, the subscriptions and the asset hold.
 */
#include "audio/video/zovideoplayer.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/rendering/camera.h"
#include "engine/sound/audiosource.h"
#include "engine/video/videoclip.h"
#include "engine/video/videoplayer.h"
#include "script/hooksteps.h"

namespace
{

// Both constants exist for the calls that initialise them, which run while the program's static
// objects are set up.
const auto videoPlayerType = engine::Register<ZoVideoPlayer>("ZoVideoPlayer");
const bool playStatesEntered = engine::Enumeration::Enter<ZoVideoPlayer::PlayState>({{"Init", 0},
                                                                                     {"Prepareed", 1},
                                                                                     {"Started", 2},
                                                                                     {"Playing", 3},
                                                                                     {"Pause", 4},
                                                                                     {"End", 5},
                                                                                     {"ReStart", 6},
                                                                                     {"FrameReady", 7},
                                                                                     {"FrameDropped", 8},
                                                                                     {"SeekCompleted", 9},
                                                                                     {"Error", 10}});

} // namespace

ZoVideoPlayer::ZoVideoPlayer() = default;
ZoVideoPlayer::~ZoVideoPlayer() = default;

// Setting up

void ZoVideoPlayer::Created()
{
    HOOK_VOID(this);
    // The player comes first, because the audio source is attached to it and the handlers
    // subscribe to its events.
    PrepareVideo();
    PrepareAudioSource();
    RegisterHandles();
}

void ZoVideoPlayer::Enabled()
{
    HOOK_VOID(this);
    videoPath.clear();
    state = PlayState::Init;
}

void ZoVideoPlayer::PrepareVideo()
{
    HOOK_VOID(this);
    cam = Get<engine::Camera>();
    // Without a camera the player stays null, which is why the other methods test it before use.
    if (!cam)
        return ZoLogMan::LogError("current cam  no exit!!!!!!!");
    GetNode()->Activate(true);
    player = GetNode()->Add<engine::VideoPlayer>();
    // The picture goes to the camera unless SetPlayMode later gives the player a texture.
    player->Target(cam.Get());
    cam->clear = engine::ClearKind::Color;
}

void ZoVideoPlayer::PrepareAudioSource()
{
    HOOK_VOID(this);
    if (!player)
        return;
    _audio = GetNode()->Add<engine::AudioSource>();
    player->Speaker(_audio);
}

// Adding and removing share this one list, so a new event entered here is covered by both. The
// action is generic because the handlers differ in their parameters: a frame index, a text or
// none.
template <class Act>
void ZoVideoPlayer::ForEachHandler(Act act)
{
    if (!player)
        return;
    act(player->prepareCompleted, &ZoVideoPlayer::OnPrepareCompleted);
    act(player->started, &ZoVideoPlayer::OnStarted);
    act(player->frameReady, &ZoVideoPlayer::OnFrameReady);
    act(player->seekCompleted, &ZoVideoPlayer::OnSeekCompleted);
    act(player->errorReceived, &ZoVideoPlayer::OnError);
    act(player->frameDropped, &ZoVideoPlayer::OnFrameDropped);
    act(player->loopPointReached, &ZoVideoPlayer::OnLoopPointReached);
}

void ZoVideoPlayer::RegisterHandles()
{
    HOOK_VOID(this);
    ForEachHandler([this](auto& event, auto handler) { event.Add({this, handler}); });
}

void ZoVideoPlayer::UnRegisterHandlers()
{
    HOOK_VOID(this);
    // The pair of object and method has to be the same as the one that was added, as it is what
    // names the subscription.
    ForEachHandler([this](auto& event, auto handler) { event.Remove({this, handler}); });
}

// Playing

bool ZoVideoPlayer::PlayVideoByPath(const std::string& path, const PlayStateChange& callback, bool isLooping,
                                    engine::RenderTexture* texture)
{
    HOOK(this, path, callback, isLooping, texture);
    if (path.empty())
        return false;
    // The texture counts only for a looping video. Otherwise it is ignored and the target stays as
    // it was.
    if (isLooping)
    {
        SetIsLooping(true);
        SetPlayMode(texture);
    }
    SetVideoPath(path);
    SetCallBack(callback);
    // This comes last: preparation needs the clip, and its completion is reported through the
    // callback.
    Prepare();
    return true;
}

void ZoVideoPlayer::SetIsLooping(bool isLooping)
{
    HOOK_VOID(this, isLooping);
    if (player)
        player->isLooping = isLooping;
}

void ZoVideoPlayer::SetPlayMode(engine::RenderTexture* texture)
{
    HOOK_VOID(this, texture);
    if (player)
        player->Target(texture);
}

void ZoVideoPlayer::SetVideoPath(const std::string& path)
{
    HOOK_VOID(this, path);
    videoPath = path;
    if (!player)
        return;
    // The old hold is kept until the player has its new clip, so that the player never shows a
    // clip whose asset has been let go.
    AssetHold before = std::move(mVideo);
    player->Clip(engine::Cast<engine::VideoClip>(mVideo.Load(path)));
    before.Release(true);
}

void ZoVideoPlayer::SetCallBack(const PlayStateChange& callback)
{
    HOOK_VOID(this, callback);
    stateChangeCallBack = callback;
}

void ZoVideoPlayer::Prepare()
{
    HOOK_VOID(this);
    if (player)
        player->Prepare();
}

void ZoVideoPlayer::SetOtherAudioSource(engine::AudioSource* source)
{
    HOOK_VOID(this, source);
    if (player)
        player->Speaker(source);
}

void ZoVideoPlayer::SetVolum(float volume)
{
    HOOK_VOID(this, volume);
    if (!_audio)
        return;
    if (volume == 0)
        _audio->isMuted = true;
    else
        _audio->Volume(volume);
}

void ZoVideoPlayer::Stop()
{
    HOOK_VOID(this);
    if (player)
        player->Stop();
}

void ZoVideoPlayer::Pause()
{
    HOOK_VOID(this);
    if (player)
        player->Pause();
}

void ZoVideoPlayer::ReStart()
{
    HOOK_VOID(this);
    // The state is set directly, not through Report, so the callback does not hear of the restart
    // itself, only of the events that follow.
    state = PlayState::ReStart;
    if (!player)
        return;
    player->Stop();
    player->Play();
}

// Dead calls this again after an earlier release by the owner, so each step has to bear being
// repeated.
void ZoVideoPlayer::Release()
{
    HOOK_VOID(this);
    if (player)
        player->Clip(nullptr); // which stops it
    Destory();
    // The asset may go only now that the player no longer uses the clip.
    mVideo.Release(true);
    videoPath.clear();
}

void ZoVideoPlayer::Destory()
{
    HOOK_VOID(this);
    UnRegisterHandlers();
}

engine::Steps ZoVideoPlayer::playVideo()
{
    HOOK(this);
    return WaitForEnd();
}

engine::Steps ZoVideoPlayer::WaitForEnd()
{
    // Before preparation is done the player is not playing yet, so without this first wait the
    // second loop would end at once. Both loops test the player each frame, because it may go away
    // between two frames.
    while (player && !player->IsPrepared())
        co_await engine::NextFrame();
    while (player && player->IsPlaying())
        co_await engine::NextFrame();
    Destory();
}

void ZoVideoPlayer::Dead()
{
    Release();
    // The callback is dropped only after Release, so nothing that the component referred to is
    // kept by it afterwards.
    stateChangeCallBack = nullptr;
    Component::Dead();
}

// The player's events

bool ZoVideoPlayer::Report(PlayState newState, const std::string& message)
{
    // The state is stored before the call, so a callback that reads it sees the new one.
    state = newState;
    try
    {
        stateChangeCallBack(newState, message);
        return true;
    }
    catch (...)
    {
        // An exception from the callback is logged and goes no further into the player's event.
        // The false result lets the caller stop there.
        ZoLogMan::LogException({engine::ExceptionText()}, true);
        return false;
    }
}

void ZoVideoPlayer::OnPrepareCompleted()
{
    HOOK_VOID(this);
    // The callback has just run and may have released the player or its clip, so both are checked
    // after it. If it threw, playback does not start.
    if (!Report(PlayState::Prepareed, "PrepareCompleted") || !player || !player->IsPrepared())
        return;
    player->Play();
    if (_audio)
        _audio->Play();
}

void ZoVideoPlayer::OnStarted()
{
    HOOK_VOID(this);
    Report(PlayState::Started, "DoStarted");
}

void ZoVideoPlayer::OnFrameReady(std::int64_t index)
{
    HOOK_VOID(this, index);
    // The callback receives the frame's index only as text; for index 12 the message ends in 12.
    Report(PlayState::FrameReady, "FrameReadyEventHandler " + std::to_string(index));
}

void ZoVideoPlayer::OnSeekCompleted()
{
    HOOK_VOID(this);
    Report(PlayState::SeekCompleted, "SeekCompleted");
}

void ZoVideoPlayer::OnFrameDropped()
{
    HOOK_VOID(this);
    Report(PlayState::FrameDropped, "FrameDropped");
}

void ZoVideoPlayer::OnLoopPointReached()
{
    HOOK_VOID(this);
    // The player raises this at the end of a video whether it loops or not, so a looping one
    // reports End once per pass while it plays on.
    Report(PlayState::End, "LoopPointReached");
}

void ZoVideoPlayer::OnError(const std::string& message)
{
    HOOK_VOID(this, message);
    Report(PlayState::Error, message);
}
