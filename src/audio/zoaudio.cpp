/*
 * Runs one group of sounds on a pool of clips: a request takes a finished clip or adds one, has it
 * load, and the arrival callback decides when it is heard. Sounds start as soon as their asset is
 * there, while music waits until the piece before it has faded out. Update drives that hand-over,
 * which lives in mToFadeOutClips, mFadingOutClip and mPlayingClip. Many methods begin with a hook
 * for scripts, so the pool and the queue may change in the middle of a walk.
 */
#include "audio/zoaudio.h"

#include "audio/zoaudioman.h"
#include "engine/sound/audiosource.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

#include <ranges>

using engine::Ref;

ZoAudio::ZoAudio(std::int32_t soundType, const std::string& name, ZoAudioMan& manager)
    : mSoundObject(ZoStelletUtil::NewStellet(name)), mSoundType(soundType), mAudioMan(manager)
{
    ZoStelletUtil::DontDestroyOnLoad(mSoundObject);
}

ZoAudio::~ZoAudio() = default;

// The pool. A script in a hook may play sounds, so it is walked by index.

template <class Test>
ZoAudioClip* ZoAudio::FindClip(Test test) const
{
    for (std::size_t i = 0; i < mAudioClipLst.size(); ++i)
        if (const Ref<ZoAudioClip> clip = mAudioClipLst[i]; test(*clip))
            return clip;
    return nullptr;
}

template <class Act>
void ZoAudio::ForEachClip(Act act)
{
    for (std::size_t i = 0; i < mAudioClipLst.size(); ++i)
        act(*Ref<ZoAudioClip>(mAudioClipLst[i]));
}

// A reused clip stays FINISHED until Load is called on it, so the caller must load it at once;
// otherwise the pool could give it to a second request.
ZoAudioClip& ZoAudio::TakeClip(const ZoAudioParam& request)
{
    ForgetFinishedClips();
    ZoAudioClip* const spare = GetCachedAudioInLst();
    if (spare)
        spare->SetParam(request);
    ZoAudioClip& clip = spare ? *spare : AddClip(request);
    // SetParam replaces the whole Param, so the group's volume has to go in again at each use.
    clip.Param.VolumeScaleOuter(mVolumeScale);
    return clip;
}

ZoAudioClip& ZoAudio::AddClip(const ZoAudioParam& request)
{
    const bool isMusic = mSoundType == ZO_SOUND_TYPE::SOUND_BACKGROUND;
    Ref<engine::Node> node = mSoundObject;
    // Music clips all put their source on the group's own node, while any other sound gets a child
    // node with its own place. ZoAudioClip::OnDestroy relies on this split.
    if (!isMusic)
    {
        node = ZoStelletUtil::NewStellet("sound_" + request.ResPathName);
        node->Parent(mSoundObject);
        node->GetTransform().Position(request.Position);
    }
    ZoAudioClip& clip =
        *mAudioClipLst.emplace_back(engine::Make<ZoAudioClip>(node->Add<engine::AudioSource>(), request));
    // The clip withdraws this when it stops, and the group stops its clips before it goes.
    const auto onLoaded = isMusic ? &ZoAudio::OnMusicLoaded : &ZoAudio::OnSoundLoaded;
    // This is set once and stays with the clip through every reuse, so it must read what it needs
    // from the clip and not from `request`.
    clip.OnArrival = [this, &clip, onLoaded](const std::string&, const Ref<engine::Object>& asset)
    { (this->*onLoaded)(clip, engine::Cast<engine::AudioClip>(asset)); };
    return clip;
}

void ZoAudio::Update(std::uint32_t milliseconds)
{
    HOOK_VOID(this, milliseconds);
    ForEachClip([=](ZoAudioClip& clip) { clip.Update(milliseconds); });
    // The clips are updated first, so music whose fade-out ends in this call leaves mFadingOutClip
    // here, and the waiting music below starts in the same update.
    ForgetFinishedClips();
    if (mSoundType != ZO_SOUND_TYPE::SOUND_BACKGROUND || mFadingOutClip)
        return;
    ForEachClip(
        [](ZoAudioClip& clip)
        {
            if (clip.IsWaitingForItsTurn())
                clip.Play();
        });
}

void ZoAudio::OnLeaveScene()
{
    HOOK_VOID(this);
    if (std::ssize(mAudioClipLst) <= MaxClipCount)
        return;
    std::int32_t finished = 0;
    const std::vector<Ref<ZoAudioClip>> pool = mAudioClipLst;
    // Counts finished clips from the back; clips in use are neither counted nor removed. With
    // MaxClipCount 5 and eight finished clips, the last four stay and the first four go.
    for (const Ref<ZoAudioClip>& clip : pool | std::views::reverse)
        if (clip->IsFinished() && ++finished >= MaxClipCount)
        {
            std::erase(mAudioClipLst, clip);
            clip->OnDestroy(mSoundType);
        }
}

void ZoAudio::Destroy()
{
    HOOK_VOID(this);
    // The node is taken away first, so PlaySound and PlayMusic refuse what a script asks for while
    // the clips stop. It is destroyed last, as the sources sit on it or on its children.
    const Ref<engine::Node> node = std::exchange(mSoundObject, nullptr);
    for (const Ref<ZoAudioClip>& clip : std::exchange(mAudioClipLst, {}))
        clip->OnDestroy(mSoundType);
    ForgetFinishedClips();
    ZoStelletUtil::Destroy(node);
}

// Sounds

ZoAudioClip* ZoAudio::PlaySound(const ZoAudioParam& request)
{
    HOOK(this, request);
    if (!mSoundObject || !request.HasAudioClip())
        return nullptr;
    // Stopped before a clip is taken, so that the pool can give the same clip straight to the new
    // request.
    StopSound(request.HashCode);
    ZoAudioClip& clip = TakeClip(request);
    clip.Param.GetParamHashCode(); // a request without an id gets one
    clip.Load(LOADPRIORITY::NORMAL);
    return &clip;
}

void ZoAudio::OnSoundLoaded(ZoAudioClip& clip, engine::AudioClip* asset)
{
    HOOK_VOID(this, clip, asset);
    if (!clip.SetClip(asset))
        return;
    // A quest sound reports to the manager and does not take the lowered level itself. Other
    // sounds take it before Play, so they are ducked from their first moment.
    if (mSoundType == ZO_SOUND_TYPE::SOUND_QUEST)
        mAudioMan.BeginQuestSound();
    else
        JoinDucking(clip);
    clip.Play();
}

void ZoAudio::StopSound(std::int32_t id)
{
    HOOK_VOID(this, id);
    ZoAudioClip* clip = GetPlayingClipInLst(id);
    if (!clip)
        clip = FindClip([=](const ZoAudioClip& one)
                        { return one.PlayType == AUDIO_PLAY_TYPE::LOADING_CLIP && one.Param.HashCode == id; });
    if (clip)
        clip->Stop();
}

void ZoAudio::StopSound(const std::string& path)
{
    HOOK_VOID(this, path);
    if (ZoAudioClip* const clip = FindPlayingOrLoading(path))
        clip->Stop();
}

// Music

ZoAudioClip* ZoAudio::PlayMusic(ZoAudioParam request)
{
    HOOK(this, request);
    if (!mSoundObject)
        return nullptr;
    ZoAudioClip& clip = TakeClip(request);
    return clip.Load(LOADPRIORITY::HIGHEST) ? &clip : nullptr;
}

void ZoAudio::OnMusicLoaded(ZoAudioClip& clip, engine::AudioClip* asset)
{
    HOOK_VOID(this, clip, asset);
    // When the asset fails, the queued clips stay queued and the old music plays on.
    if (!clip.SetClip(asset))
        return;
    FadeOutQueued();
    JoinDucking(clip);
    mPlayingClip = &clip;
    // While another clip fades out, this one stays in LOADING_CLIP with its asset set, which is
    // what Update looks for to start it later.
    if (!mFadingOutClip)
        clip.Play();
}

void ZoAudio::StopMusic(const std::string& path, float fadeOutTime)
{
    HOOK_VOID(this, path, fadeOutTime);
    ZoAudioClip* const clip = FindPlayingOrLoading(path);
    // FadeOut returns false when it stopped the clip at once, as for a time of 0; then there is
    // nothing the next music must wait for.
    if (clip && clip->FadeOut(fadeOutTime) && mPlayingClip == clip)
        mFadingOutClip = std::exchange(mPlayingClip, nullptr);
}

void ZoAudio::FadeOutAllMusic(float fadeOutTime)
{
    HOOK_VOID(this, fadeOutTime);
    // This also stops music that still loads or waits for its turn, since a clip in LOADING_CLIP
    // cannot fade.
    ForEachClip([=](ZoAudioClip& clip) { clip.FadeOut(fadeOutTime); });
    mPlayingClip = mFadingOutClip = nullptr;
    mToFadeOutClips.clear();
}

void ZoAudio::SetToFadeOutClip(ZoAudioClip* clip, float fadeOutTime)
{
    HOOK_VOID(this, clip, fadeOutTime);
    if (clip)
        mToFadeOutClips.push_back({clip, fadeOutTime});
}

void ZoAudio::FadeOutQueued()
{
    for (const auto& [old, time] : std::exchange(mToFadeOutClips, {}))
    {
        old->FadeOut(time);
        // Tests the state and not the result of FadeOut, which is false also for a clip that is
        // fading out already; that one must be waited for too. With several queued, the last
        // unfinished one holds back the new music.
        if (!old->IsFinished())
            mFadingOutClip = old;
    }
    ForgetFinishedClips();
}

void ZoAudio::ForgetFinishedClips()
{
    for (Ref<ZoAudioClip>* const clip : {&mPlayingClip, &mFadingOutClip})
        if (*clip && (*clip)->PlayType == AUDIO_PLAY_TYPE::FINISHED)
            *clip = nullptr;
    std::erase_if(mToFadeOutClips, [](const ToFadeOutClipParam& queued)
                  { return queued.audioClip->PlayType == AUDIO_PLAY_TYPE::FINISHED; });
}

// Volumes

void ZoAudio::VarneMute(bool mute)
{
    HOOK_VOID(this, mute);
    ForEachClip([=](ZoAudioClip& clip) { clip.VarneMute(mute); });
}

void ZoAudio::BeginSurrpress(float time)
{
    HOOK_VOID(this, time);
    ForEachClip(
        [=](ZoAudioClip& clip)
        {
            if (clip.IsClipPlaying())
                clip.BeginSurrpress(time);
        });
}

void ZoAudio::EndSurrpress(float time)
{
    HOOK_VOID(this, time);
    ForEachClip(
        [=](ZoAudioClip& clip)
        {
            // A clip in FADINGOUT is passed over, so it keeps its lowered level until it ends.
            if (clip.IsClipPlaying())
                clip.EndSurrpress(time);
        });
}

void ZoAudio::JoinDucking(ZoAudioClip& clip) const
{
    if (!mAudioMan.Surrpress())
        return;
    clip.Suppress = true;
    clip.StopSuppressFade(); // one begun while it loaded would pull the level up again
    clip.SetVolumeScale(ZoAudioMan::GetSuppressVolum(), true);
}

void ZoAudio::SetVolumeScale(float volume)
{
    HOOK_VOID(this, volume);
    mVolumeScale = volume;
    ForEachClip([=](ZoAudioClip& clip) { clip.SetVolumeScaleOuter(volume); });
}

// Questions

bool ZoAudio::HasClipInPlay() const
{
    HOOK(this);
    return FindClip([](const ZoAudioClip& clip) { return clip.IsClipPlaying(); });
}

bool ZoAudio::CanPlayInLimit(const std::string& path, std::int32_t soundType) const
{
    HOOK(this, path, soundType);
    return soundType != ZO_SOUND_TYPE::SOUND_ACTION || CanPlayByLimitCountAndTime(path, MAX_PLAY_COUNT, MIN_PLAY_TIME);
}

// The age is LocalTime, which counts from the request, loading included. With limits of 3 and
// 1000, clips of this path at 200, 500 and 900 refuse a fourth sound; once the oldest reaches 1000
// there is room again. Sounds that have ended do not count, and a limit of 0 or less refuses
// everything.
bool ZoAudio::CanPlayByLimitCountAndTime(const std::string& path, std::int32_t limitCount,
                                         std::uint32_t limitTime) const
{
    HOOK(this, path, limitCount, limitTime);
    std::int32_t young = 0;
    const auto fillsTheLimit = [&](const ZoAudioClip& clip)
    { return clip.LocalTime < limitTime && clip.IsClipInUse(path) && ++young >= limitCount; };
    return limitCount > 0 && !FindClip(fillsTheLimit);
}

ZoAudioClip* ZoAudio::GetCachedAudioInLst() const
{
    HOOK(this);
    return FindClip([](const ZoAudioClip& clip) { return clip.IsFinished(); });
}

ZoAudioClip* ZoAudio::GetPlayingClipInLst(ZoAudioParam request) const
{
    HOOK(this, request);
    return GetPlayingClipInLst(request.GetParamHashCode());
}

ZoAudioClip* ZoAudio::GetPlayingClipInLst(std::int32_t id) const
{
    HOOK(this, id);
    return FindClip([=](ZoAudioClip& clip) { return clip.IsPlayingClip(id); });
}

ZoAudioClip* ZoAudio::GetPlayingClipInLst(const std::string& path) const
{
    HOOK(this, path);
    return FindClip([&](const ZoAudioClip& clip) { return clip.IsPlayingClip(path); });
}

ZoAudioClip* ZoAudio::GetLoadingClipInLst(const std::string& path) const
{
    HOOK(this, path);
    return FindClip([&](const ZoAudioClip& clip) { return clip.IsLoadingAudioClip(path); });
}

ZoAudioClip* ZoAudio::FindPlayingOrLoading(const std::string& path) const
{
    ZoAudioClip* const playing = GetPlayingClipInLst(path);
    return playing ? playing : GetLoadingClipInLst(path);
}

ZoAudioClip* ZoAudio::GetClipInUse(const std::string& path) const
{
    HOOK(this, path);
    // A hook in IsClipInUse may shrink the pool, so the index is checked again at each step.
    for (std::size_t i = mAudioClipLst.size(); i-- > 0;)
        if (i < mAudioClipLst.size() && mAudioClipLst[i]->IsClipInUse(path))
            return mAudioClipLst[i];
    return nullptr;
}
