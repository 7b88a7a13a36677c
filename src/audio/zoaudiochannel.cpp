/*
 * Keeps one channel's music request and plays it through the shared music group. Both ways to
 * start store the request with its fade and then hand it to the group; PlayMusicInFade first
 * queues the channel's old clip to fade out, while FadeIn leaves alone what is playing. The clip
 * belongs to the group's pool, so the channel checks by the request's id whether it is still its
 * own.
 */
#include "audio/zoaudiochannel.h"

#include "audio/zoaudio.h"
#include "script/hook.h"

ZoAudioChannel::ZoAudioChannel(engine::Ref<ZoAudio> music, std::int32_t type) : mAudio(std::move(music)), mType(type) {}

ZoAudioChannel::~ZoAudioChannel() = default;

void ZoAudioChannel::PlayMusicInFade(ZoAudioParam request, float fadeInTime, float fadeOutTime)
{
    HOOK_VOID(this, request, fadeInTime, fadeOutTime);
    mIsSkip = false;
    ZoAudioClip* const old = OwnClip();
    const bool isLoading = old && old->PlayType == AUDIO_PLAY_TYPE::LOADING_CLIP;
    // What plays while another is loading is to fade out, so it must be asked for again.
    if (!isLoading && mAudio->GetPlayingClipInLst(request.ResPathName))
        return;
    // With A playing, a request for B queues A and loads B. If C is asked for before B has loaded,
    // B is stopped and C loads; A is still queued and fades out once C is there.
    if (isLoading)
        old->Stop();
    else if (old)
        mAudio->SetToFadeOutClip(old, fadeOutTime);
    StoreWithFadeIn(request, fadeInTime);
    PlayStored();
}

void ZoAudioChannel::FadeIn(const std::string& path, float beginTime, float fadeInTime, float volume, bool mute)
{
    HOOK_VOID(this, path, beginTime, fadeInTime, volume, mute);
    ZoAudioParam request(ZO_SOUND_TYPE::SOUND_BACKGROUND);
    request.ResPathName = path;
    request.Loop(true);
    request.BeginTimeOfClip = beginTime;
    request.Volume(volume);
    request.Mute(mute);
    StoreWithFadeIn(std::move(request), fadeInTime);
    FadeIn();
}

void ZoAudioChannel::FadeIn()
{
    HOOK_VOID(this);
    mIsSkip = true;
    PlayStored();
}

void ZoAudioChannel::StoreWithFadeIn(ZoAudioParam request, float fadeInTime)
{
    request.FadeTime = fadeInTime;
    request.FadeBeginVolum = 0;
    request.FadeEndVolum = 1;
    mAudioParam = std::move(request);
}

void ZoAudioChannel::PlayStored()
{
    mIsPlaying = true;
    // The id is taken before the request is passed on, so the copy in the clip carries the same
    // one for OwnClip to compare.
    mStartedId = mAudioParam.GetParamHashCode();
    mCurClip = mAudio->PlayMusic(mAudioParam);
}

void ZoAudioChannel::FadeOut(float fadeOutTime)
{
    HOOK_VOID(this, fadeOutTime);
    mIsPlaying = false;
    mAudio->FadeOutAllMusic(fadeOutTime);
}

void ZoAudioChannel::Clear()
{
    HOOK_VOID(this);
    mCurClip = nullptr;
    mAudioParam = {};
    mIsPlaying = false;
}

void ZoAudioChannel::VarneMute(bool mute)
{
    HOOK_VOID(this, mute);
    if (mCurClip)
        mCurClip->VarneMute(mute);
}

ZoAudioClip* ZoAudioChannel::OwnClip() const
{
    // IsClipPlaying is false for a clip in FADINGOUT, so music on its way out no longer counts as
    // the channel's own.
    return mCurClip && mCurClip->Param.HashCode == mStartedId && mCurClip->IsClipPlaying() ? mCurClip.Get() : nullptr;
}

bool ZoAudioChannel::IsPlaying() const
{
    HOOK(this);
    return mIsPlaying && OwnClip();
}

bool ZoAudioChannel::IsSameClip() const
{
    HOOK(this);
    return mCurClip && mCurClip->Param.ResPathName == mAudioParam.ResPathName;
}

bool ZoAudioChannel::IsAvailable() const
{
    HOOK(this);
    return mAudioParam.HasAudioClip();
}
