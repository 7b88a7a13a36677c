/*
 * Plays looping music by name and fades from one piece to the next. Each name has at most one clip
 * in the channel map, and every clip gets its own audio source on one shared node that outlives
 * scene changes. Starting music makes the clip, replaces an older one of that name, then loads the
 * asset and plays it. Nothing advances by itself: fades move on and finished clips go away only
 * when Update is called.
 */
#include "audio/zoupdateaudio.h"

#include "engine/assets/resources.h"
#include "engine/sound/audiosource.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zoenginefileutil.h"

std::unique_ptr<ZoUpdateAudio> ZoUpdateAudio::mInstance;

ZoUpdateAudio& ZoUpdateAudio::Get()
{
    if (!mInstance)
        mInstance = std::make_unique<ZoUpdateAudio>();
    return *mInstance;
}

ZoUpdateAudio::~ZoUpdateAudio() = default;

// The order matters: the clips are stopped while the node with their sources still exists.
// Resetting mInstance deletes this very object, so it must come last and no member may be used
// after it.
void ZoUpdateAudio::Destroy()
{
    ClearChannel();
    ZoStelletUtil::Destroy(std::exchange(mSoundObject, nullptr));
    mInstance = nullptr;
}

void ZoUpdateAudio::PlayMusic()
{
    if (!IsPlaying(UPDATE_AUDIO_PATHNAME))
        LoadAndPlay(PlayMusicImpl(UPDATE_AUDIO_PATHNAME));
}

void ZoUpdateAudio::StopMusic()
{
    Remove(UPDATE_AUDIO_PATHNAME);
}

// Suppose A was started here and B follows with times 2 and 1. A gets a fade out of 1, then B gets
// a fade in of 2 up to volume 1 and is remembered as the last sound. A name that is still fading
// in doesn't count as playing, so it starts afresh.
void ZoUpdateAudio::PlayMusicInFade(const std::string& name, float fadeInTime, float fadeOutTime)
{
    if (IsPlaying(name))
        return;
    // This must run before mLastSound changes, because it looks up the previous music by that
    // name.
    FadeOutLast(fadeOutTime);
    ZoAudioClip& clip = PlayMusicImpl(name);
    clip.PlayType = AUDIO_PLAY_TYPE::FADINGIN;
    ZoAudioParam request = clip.Param;
    request.FadeTime = fadeInTime;
    request.FadeEndVolum = 1;
    clip.SetParam(request);
    mLastSound = name;
    LoadAndPlay(clip);
}

void ZoUpdateAudio::FadeOutLast(float time)
{
    ZoAudioClip* const last = GetClipInMap(mLastSound);
    if (!last)
        return;
    // Written this way round so that a time that is not a number also ends the clip at once, like
    // zero or a negative one.
    if (!(time > 0))
    {
        last->PlayType = AUDIO_PLAY_TYPE::FINISHED; // the next update stops it
        return;
    }
    last->PlayType = AUDIO_PLAY_TYPE::PLAYING; // one that fades in would stop at once
    last->FadeOut(time);
}

// If the asset is missing or the clip refuses it, Play is not called, but the clip stays in the
// map under its name.
void ZoUpdateAudio::LoadAndPlay(ZoAudioClip& clip)
{
    const std::string path = ZoEngineFileUtil::GetResourcesLoadPathByName(clip.Param.ResPathName);
    if (const auto asset = engine::Resources::Load<engine::AudioClip>(path); asset && clip.SetClip(asset))
        clip.Play();
}

ZoAudioClip& ZoUpdateAudio::PlayMusicImpl(const std::string& name)
{
    CreateSoundObj();
    engine::AudioSource* const source = mSoundObject->Add<engine::AudioSource>();
    SetDefaultAudioSourceProperty(*source);
    ZoAudioParam request(SoundType());
    request.Loop(true);
    request.VolumeScaleOuter(mVolumeScale);
    request.ResPathName = name;

    const auto clip = engine::Make<ZoAudioClip>(source, request);
    clip->PlayType = AUDIO_PLAY_TYPE::LOADING_CLIP;
    // The older clip is stopped and taken out before the new one takes over its key; overwriting
    // the entry alone would not stop it.
    Remove(request.ResPathName);
    return *(mChannelMap[request.ResPathName] = clip);
}

void ZoUpdateAudio::CreateSoundObj()
{
    if (mSoundObject)
        return;
    mSoundObject = ZoStelletUtil::NewStellet("UpdateAudio");
    ZoStelletUtil::DontDestroyOnLoad(mSoundObject);
}

void ZoUpdateAudio::SetDefaultAudioSourceProperty(engine::AudioSource& source)
{
    source.dopplerLevel = 1;
    source.playsWhenEnabled = false;
}

void ZoUpdateAudio::Remove(const std::string& name)
{
    // The extracted entry still holds its reference, so the clip lives until Stop returns.
    if (const auto entry = mChannelMap.extract(name))
        entry.mapped()->Stop();
}

void ZoUpdateAudio::ClearChannel()
{
    // The map is emptied before the first Stop, so code that runs during a stop finds no old clips
    // and can't disturb this loop.
    for (const auto& [name, clip] : std::exchange(mChannelMap, {}))
        clip->Stop();
}

void ZoUpdateAudio::Update()
{
    constexpr std::uint32_t STEP = 16; // milliseconds; fades follow the real time
    for (const auto& [name, clip] : mChannelMap)
    {
        clip->Update(STEP);
        if (clip->IsFinished())
            clip->Stop();
    }
    // Erasing waits until the loop is over, since removing an entry inside it would invalidate the
    // loop's iterator.
    std::erase_if(mChannelMap, [](const auto& entry) { return entry.second->IsFinished(); });
}

void ZoUpdateAudio::SetVolumeScale(float volume)
{
    mVolumeScale = volume;
    for (const auto& [name, clip] : mChannelMap)
        clip->SetVolumeScaleOuter(volume);
}

bool ZoUpdateAudio::HasClipInPlay() const
{
    return std::ranges::any_of(mChannelMap,
                               [](const auto& entry) { return entry.second->PlayType == AUDIO_PLAY_TYPE::PLAYING; });
}

// The key alone is not enough: the clip must also confirm that it plays this name. IsPlaying is
// stricter still and wants the type PLAYING.
ZoAudioClip* ZoUpdateAudio::GetClipInMap(const std::string& name) const
{
    const auto found = mChannelMap.find(name);
    return found != mChannelMap.end() && found->second->IsPlayingClip(name) ? found->second.Get() : nullptr;
}

bool ZoUpdateAudio::IsPlaying(const std::string& name) const
{
    const ZoAudioClip* const clip = GetMusicInMap(name);
    return clip && clip->PlayType == AUDIO_PLAY_TYPE::PLAYING;
}
