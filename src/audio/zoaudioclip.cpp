/*
 * Takes one audio source through the life of a request: Load asks for the asset, SetClip puts it
 * on the source, Play starts it, and Stop leaves the clip FINISHED, ready for SetParam and the
 * next request. PlayType is the state that decides what a call may do. Changes of volume and mute
 * go into the clip's fields and mark Param as dirty; UpdateAudioSource writes them to the source
 * on Play or at the next Update. Two fades run side by side, one for the clip's own level and one
 * for ducking.
 */
#include "audio/zoaudioclip.h"

#include "audio/zoaudioman.h"
#include "diagnostics/zologman.h"
#include "engine/sound/audiosource.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomathutil.h"
#include "script/hook.h"

namespace
{

// Indexed by the number of the play type, so the order must match AUDIO_PLAY_TYPE.
constexpr const char* PLAY_TYPE_NAMES[] = {"NONE", "LOADING_CLIP", "PLAYING", "FINISHED", "FADINGIN", "FADINGOUT"};

} // namespace

ZoAudioClip::ZoAudioClip(engine::AudioSource* source, const ZoAudioParam& request) : Param(request), Source(source)
{
    Param.Dirty = true;
}

ZoAudioClip::~ZoAudioClip() = default;

// Playing

void ZoAudioClip::SetParam(const ZoAudioParam& request)
{
    HOOK_VOID(this, request);
    Param = request;
    Param.Dirty = true;
    // Update lets LocalTime grow on finished clips too, so a reused one must start from 0 again
    // for the limit check in ZoAudio.
    LocalTime = 0;
}

bool ZoAudioClip::Load(LOADPRIORITY priority)
{
    PlayType = AUDIO_PLAY_TYPE::LOADING_CLIP;
    if (mAsset.Request(Param.ResPathName, OnArrival, priority))
        return true;
    Stop();
    return false;
}

bool ZoAudioClip::SetClip(engine::AudioClip* asset)
{
    HOOK(this, asset);
    if (!Source || !asset)
    {
        Stop();
        return false;
    }
    // A begin time of 90 in an asset of length 60 becomes 60, and a negative one becomes 0.
    ZoMathUtil::Clamp(Param.BeginTimeOfClip, 0.0f, static_cast<float>(asset->Length()));
    Source->Clip(asset);
    // Marks the asset as arrived: IsWaitingForItsTurn reads this while PlayType is still
    // LOADING_CLIP.
    mLastClip = asset;
    return true;
}

void ZoAudioClip::Play()
{
    HOOK_VOID(this);
    if (!Source || !Source->Clip())
        return Stop();
    if (Param.FadeTime > 0)
        BeginFade(Param.FadeTime, Param.FadeBeginVolum, Param.FadeEndVolum);
    // The state is PLAYING even while the request's own fade-in runs. That lets FadeOut take over
    // in the middle of it, whereas a clip in FADINGIN would be stopped at once.
    PlayType = AUDIO_PLAY_TYPE::PLAYING;
    UpdateAudioSource();
    SetPosition(Param.Position);
    Source->GetNode()->Activate(true);
    Source->Enable(true);
    Source->Position(Source->Position() + Param.BeginTimeOfClip);
    Source->Play();
}

void ZoAudioClip::RePlay()
{
    HOOK_VOID(this);
    // Stop clears mLastClip, so a stopped clip cannot be replayed.
    if (!Source || !mLastClip)
        return Stop();
    Source->Play();
    if (PlayType == AUDIO_PLAY_TYPE::FADINGIN)
        BeginFade(Param.FadeTime, Param.FadeBeginVolum, Param.FadeEndVolum);
    PlayType = AUDIO_PLAY_TYPE::PLAYING;
}

void ZoAudioClip::Pause(bool pause)
{
    HOOK_VOID(this, pause);
    if (PlayType != AUDIO_PLAY_TYPE::PLAYING || !Source)
        return;
    if (pause)
        Source->Pause();
    else
        Source->Resume();
}

void ZoAudioClip::Stop()
{
    HOOK_VOID(this);
    StopSuppressFade();
    StopFade();
    LocalTime = 0;
    // The flag and the duck level are not part of Param, so SetParam would not reset them and the
    // next request would start ducked.
    Suppress = false;
    mDuckLevel = 1;
    PlayType = AUDIO_PLAY_TYPE::FINISHED;
    ReleaseAsset();
    if (Source)
    {
        Source->Stop();
        Source->isMuted = false;
        Source->Clip(nullptr);
    }
    mLastClip = nullptr;
}

void ZoAudioClip::Update(std::uint32_t milliseconds)
{
    HOOK_VOID(this, milliseconds);
    using enum AUDIO_PLAY_TYPE;
    LocalTime += milliseconds;
    if (PlayType != PLAYING && PlayType != FADINGIN && PlayType != FADINGOUT)
        return;
    UpdateFades();
    if (PlayType == FINISHED)
        return;
    UpdateAudioSource();
    // A source that no longer plays has come to its end, and Stop frees the clip for the pool.
    // While the engine still loads the asset's data the source may be silent too, so that case is
    // left alone.
    if (!IsSourcePlaying() && !IsClipLoading())
        Stop();
}

void ZoAudioClip::UpdateAudioSource()
{
    HOOK_VOID(this);
    if (!Source || !std::exchange(Param.Dirty, false))
        return;
    Source->isLooping = Param.Loop();
    Source->pitch = Param.Pitch();
    // The duck level is kept apart from Param, so ducking and the other volumes do not overwrite
    // each other: a real volume of 0.8 with a duck level of 0.5 gives 0.4.
    Source->Volume(Param.RealVolume() * mDuckLevel);
    Source->spatialBlend = Param.Level3D();
    Source->priority = Param.Priority();
    Source->minDistance = Param.MinDistance();
    Source->maxDistance = Param.MaxDistance();
    Source->isMuted = Param.Mute();
}

void ZoAudioClip::SetPosition(const engine::vec3& position)
{
    HOOK_VOID(this, position);
    if (!Source)
        return;
    engine::Transform& transform = Source->GetTransform();
    if (!engine::Near(position, transform.Position()))
        transform.Position(position);
}

void ZoAudioClip::OnDestroy(std::int32_t soundType)
{
    HOOK_VOID(this, soundType);
    Stop();
    // Music sources share the group's node, which must outlast a single clip, so only the source
    // goes.
    if (Source && soundType != ZO_SOUND_TYPE::SOUND_BACKGROUND)
        ZoStelletUtil::Destroy(Source->GetNode());
    else
        ZoStelletUtil::Destroy(Source.Get());
}

void ZoAudioClip::ReleaseAsset()
{
    HOOK_VOID(this);
    mAsset.Release();
}

// Fades

bool ZoAudioClip::EnterFade(AUDIO_PLAY_TYPE fading, AUDIO_PLAY_TYPE opposite, float time)
{
    // The negated test catches NaN as well as 0 and negative times. After Stop the state is
    // FINISHED, so the check below returns false. A clip already in the same fade is neither
    // stopped nor started anew.
    if (!(time > 0) || PlayType == opposite || PlayType == AUDIO_PLAY_TYPE::LOADING_CLIP)
        Stop();
    if (PlayType != AUDIO_PLAY_TYPE::PLAYING)
        return false;
    PlayType = fading;
    return true;
}

bool ZoAudioClip::FadeOut(float time)
{
    HOOK(this, time);
    if (!EnterFade(AUDIO_PLAY_TYPE::FADINGOUT, AUDIO_PLAY_TYPE::FADINGIN, time))
        return false;
    // Starts from the volume scale the clip has now, so one that is only at 0.4 goes from 0.4 to 0
    // without a jump.
    BeginFade(time, GetVolumeScale(), 0);
    return true;
}

bool ZoAudioClip::FadeIn(float time)
{
    HOOK(this, time);
    if (!EnterFade(AUDIO_PLAY_TYPE::FADINGIN, AUDIO_PLAY_TYPE::FADINGOUT, time))
        return false;
    BeginFade(time, 0, GetVolumeScale());
    return true;
}

void ZoAudioClip::BeginFade(float time, float begin, float end)
{
    HOOK_VOID(this, time, begin, end);
    StopFade();
    mFade.BeginFade(time, begin, end);
    // With no fade begun, UpdateFades would have no end of a fade to stop this clip at, so it
    // stops here.
    if (!mFade.IsBegun() && PlayType == AUDIO_PLAY_TYPE::FADINGOUT)
        Stop();
}

void ZoAudioClip::StopFade()
{
    HOOK_VOID(this);
    if (mFade.IsBegun())
        mFade.StopFade();
}

void ZoAudioClip::UpdateFades()
{
    mSuppressFade.Update();
    if (mSuppressFade.IsFinish())
        StopSuppressFade();

    mFade.Update();
    if (!mFade.IsFinish())
        return;
    StopFade();
    if (PlayType == AUDIO_PLAY_TYPE::FADINGOUT)
        Stop();
    else
        PlayType = AUDIO_PLAY_TYPE::PLAYING;
}

// Ducking

void ZoAudioClip::BeginSurrpress(float time)
{
    HOOK_VOID(this, time);
    if (Suppress || PlayType == AUDIO_PLAY_TYPE::FADINGOUT)
        return ZoLogMan::LogMsg({"clip begin surrpress is surrpress or is fadeout: ", Param.ResPathName,
                                 " Surrpress: ", Suppress, " playtype: ", PLAY_TYPE_NAMES[static_cast<int>(PlayType)]});
    Suppress = true;
    DuckTo(ZoAudioMan::GetSuppressVolum(), time);
}

void ZoAudioClip::EndSurrpress(float time)
{
    HOOK_VOID(this, time);
    if (std::exchange(Suppress, false))
        DuckTo(1, time);
}

void ZoAudioClip::DuckTo(float level, float time)
{
    // The new fade starts at the level reached so far. If the ducking ends while the level is on
    // its way down at 0.6, it runs from 0.6 to 1. The old fade must be stopped first, since
    // BeginSuppressFade does nothing while one is running.
    const float heard = mDuckLevel;
    StopSuppressFade();
    SetVolumeScale(heard, true);
    BeginSuppressFade(time, heard, level);
}

void ZoAudioClip::BeginSuppressFade(float time, float begin, float end)
{
    HOOK_VOID(this, time, begin, end);
    if (!mSuppressFade.IsBegun())
        mSuppressFade.BeginFade(time, begin, end);
}

void ZoAudioClip::StopSuppressFade()
{
    HOOK_VOID(this);
    if (mSuppressFade.IsBegun())
        mSuppressFade.StopFade();
}

// Levels

float ZoAudioClip::GetVolumeScale() const
{
    HOOK(this);
    return Param.VolumeScale();
}

void ZoAudioClip::SetVolumeScale(float level, bool suppress)
{
    HOOK_VOID(this, level, suppress);
    if (suppress)
        mDuckLevel = level;
    else
        Param.VolumeScale(level);
    Param.Dirty = true;
}

void ZoAudioClip::SetVolumeScaleOuter(float volume)
{
    HOOK_VOID(this, volume);
    Param.VolumeScaleOuter(volume);
    Param.Dirty = true;
}

void ZoAudioClip::VarneMute(bool mute)
{
    HOOK_VOID(this, mute);
    Param.Mute(mute);
    Param.Dirty = true;
}

// Questions

bool ZoAudioClip::IsLoadingAudioClip(const std::string& path) const
{
    HOOK(this, path);
    return PlayType == AUDIO_PLAY_TYPE::LOADING_CLIP && Has(path);
}

bool ZoAudioClip::IsPlayingClip(std::int32_t id)
{
    HOOK(this, id);
    return PlayType == AUDIO_PLAY_TYPE::PLAYING && Param.GetParamHashCode() == id;
}

bool ZoAudioClip::IsPlayingClip(const std::string& path) const
{
    HOOK(this, path);
    return (PlayType == AUDIO_PLAY_TYPE::PLAYING || PlayType == AUDIO_PLAY_TYPE::FADINGIN) && Has(path);
}

bool ZoAudioClip::IsClipInUse(const std::string& path) const
{
    HOOK(this, path);
    return (PlayType == AUDIO_PLAY_TYPE::PLAYING || PlayType == AUDIO_PLAY_TYPE::LOADING_CLIP) && Has(path);
}

bool ZoAudioClip::IsClipPlaying() const
{
    HOOK(this);
    using enum AUDIO_PLAY_TYPE;
    // A loading clip counts as playing, so ducking and the channels also reach music that is not
    // heard yet. FADINGOUT is left out.
    return PlayType == LOADING_CLIP || PlayType == PLAYING || PlayType == FADINGIN;
}

bool ZoAudioClip::IsFinished() const
{
    HOOK(this);
    return PlayType == AUDIO_PLAY_TYPE::FINISHED;
}

bool ZoAudioClip::IsClipLoading() const
{
    HOOK(this);
    // This is the engine's own load state of the asset on the source, not LOADING_CLIP, which a
    // clip leaves when Play starts it.
    return Source && Source->Clip() && Source->Clip()->state == engine::AudioClip::LoadState::Loading;
}

bool ZoAudioClip::IsSourcePlaying() const
{
    HOOK(this);
    return Source && Source->IsPlaying();
}

bool ZoAudioClip::IsWaitingForItsTurn() const
{
    return PlayType == AUDIO_PLAY_TYPE::LOADING_CLIP && mLastClip.Identity();
}
