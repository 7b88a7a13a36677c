/*
 * Decides whether a sound or a piece of music plays and how loud, and passes the work on to four
 * ZoAudio groups and a row of music channels built on the music group. PlaySound checks group,
 * mute, file ending and limits before the group gets the request. Channel music compares the
 * wanted channel with the one that is heard, then starts, stores or crossfades it. The volume
 * setters keep one factor each, and ApplyVolumes multiplies them anew for the groups. Update must
 * run regularly: it drives the groups, ends a quest duck and lets limited plays expire.
 */
#include "audio/zoaudioman.h"

#include "audio/zoaudio.h"
#include "audio/zoaudiochannel.h"
#include "engine/core/itemat.h"
#include "engine/core/time.h"
#include "engine/sound/audiolistener.h"
#include "script/hook.h"

#include <ranges>

using engine::Ref;

ZoAudioMan::ZoAudioMan()
{
    mBackGroundMusic = AddGroup(ZO_SOUND_TYPE::SOUND_BACKGROUND, "BackGroundMusic");
    mQuestSound = AddGroup(ZO_SOUND_TYPE::SOUND_QUEST, "QuestSound");
    mUISound = AddGroup(ZO_SOUND_TYPE::SOUND_UI, "UISound");
    mActionSound = AddGroup(ZO_SOUND_TYPE::SOUND_ACTION, "ActionSound");
    // Needs the groups in mSoundList, because SetChannelScale looks them up there; it also fills
    // _VolumeMap, so GetScaleVolume has values from the start.
    ApplyVolumes();
    // Channels must be added in ascending order of type: Channel() and the search in
    // StopChannelMusic use the type as an index into this list.
    for (std::int32_t type = ZO_SOUND_CHANNEL_TYPE::BACKGROUND; type <= ZO_SOUND_CHANNEL_TYPE::DLGPANEL; ++type)
        mMusicChannels.push_back(engine::Make<ZoAudioChannel>(mBackGroundMusic, type));
}

// Defined here, where ZoAudio and ZoAudioChannel are complete types; the header only declares
// them.
ZoAudioMan::~ZoAudioMan() = default;

Ref<ZoAudio> ZoAudioMan::AddGroup(std::int32_t soundType, const std::string& name)
{
    return mSoundList.emplace_back(engine::Make<ZoAudio>(soundType, name, *this));
}

// Sounds

std::int32_t ZoAudioMan::PlaySound(const ZoAudioParam& wanted)
{
    HOOK(this, wanted);
    ZoAudio* const group = GetAudioByType(wanted.SoundType);
    // Nothing has been counted against the limit yet, so a request refused here uses up no place
    // in mLimitAudioMap.
    if (!group || IsSoundMute || !CanPlay(wanted.ResPathName) ||
        !group->CanPlayInLimit(wanted.ResPathName, wanted.SoundType))
        return 0;
    ZoAudioParam request = wanted;
    // The id is taken before the limit is checked, so the caller gets one even when the sound
    // stays silent.
    const std::int32_t id = request.GetParamHashCode();
    // -1 skips CheckCouldPlay, which not only asks but also records the play.
    if (request.LimitNum() == -1 || CheckCouldPlay(request))
    {
        request.Mute(IsSpeech);
        group->PlaySound(request);
    }
    return id;
}

std::int32_t ZoAudioMan::PlaySound(std::int32_t soundType, const std::string& path)
{
    HOOK(this, soundType, path);
    ZoAudioParam request(soundType);
    request.ResPathName = path;
    return PlaySound(request);
}

// Works on a copy because GetParamHashCode may have to give an id. A request that had none gets a
// new one here, which the caller does not see.
void ZoAudioMan::StopSound(ZoAudioParam request)
{
    HOOK_VOID(this, request);
    StopSound(request.SoundType, request.GetParamHashCode());
}

void ZoAudioMan::StopSound(std::int32_t soundType, std::int32_t id)
{
    HOOK_VOID(this, soundType, id);
    if (ZoAudio* const group = GetAudioByType(soundType))
        group->StopSound(id);
}

void ZoAudioMan::StopSoundByName(const std::string& path, std::int32_t soundType)
{
    HOOK_VOID(this, path, soundType);
    if (ZoAudio* const group = GetAudioByType(soundType))
        group->StopSound(path);
}

void ZoAudioMan::StopAllSoundExceptMusic(float fadeOutTime)
{
    HOOK_VOID(this, fadeOutTime);
    for (const Ref<ZoAudio>& group : mSoundList)
        if (group != mBackGroundMusic)
            group->FadeOutAllMusic(fadeOutTime);
}

// The ending is compared exactly, with case: "a.ogg" passes, "a.OGG" and an empty path do not.
bool ZoAudioMan::CanPlay(const std::string& path) const
{
    HOOK(this, path);
    return path.ends_with(".mp3") || path.ends_with(".ogg");
}

bool ZoAudioMan::CheckCouldPlay(const ZoAudioParam& request)
{
    HOOK(this, request);
    const auto [entry, isFirst] = mLimitAudioMap.try_emplace(request.ResPathName);
    std::vector<ZoAudioParam>& plays = entry->second;
    // With a limit of 2, two plays are recorded and a third is refused until AgeLimitRecords has
    // removed one of them.
    if (!isFirst && std::ssize(plays) >= request.LimitNum())
        return false;
    plays.push_back(request);
    return true;
}

ZoAudio* ZoAudioMan::GetAudioByType(std::int32_t soundType) const
{
    HOOK(this, soundType);
    switch (soundType)
    {
    case ZO_SOUND_TYPE::SOUND_UI:
        return mUISound;
    case ZO_SOUND_TYPE::SOUND_ACTION:
        return mActionSound;
    case ZO_SOUND_TYPE::SOUND_QUEST:
        return mQuestSound;
    // SOUND_BACKGROUND ends here too, so PlaySound refuses music with 0; music goes through
    // PlayMusic or a channel.
    default:
        return nullptr;
    }
}

// Music

ZoAudioParam ZoAudioMan::MusicRequest(const std::string& path) const
{
    ZoAudioParam request(ZO_SOUND_TYPE::SOUND_BACKGROUND);
    request.ResPathName = path;
    request.Mute(IsSpeech);
    request.Loop(true);
    return request;
}

void ZoAudioMan::PlayMusic(const std::string& path)
{
    HOOK_VOID(this, path);
    if (CanPlay(path))
        mBackGroundMusic->PlayMusic(MusicRequest(path));
}

void ZoAudioMan::StopMusic(const std::string& path, float fadeOutTime)
{
    HOOK_VOID(this, path, fadeOutTime);
    mBackGroundMusic->StopMusic(path, fadeOutTime);
}

void ZoAudioMan::StopAllMusic(float fadeOutTime)
{
    HOOK_VOID(this, fadeOutTime);
    for (const Ref<ZoAudioChannel>& channel : mMusicChannels)
    {
        channel->FadeOut(fadeOutTime);
        channel->Clear(); // else it would go on when a higher one ends
    }
}

void ZoAudioMan::ApplySequenceRange(ZoAudioParam& param) const
{
    if (!ForSequncer)
        return;
    param.MinDistance(MinDistance);
    param.MaxDistance(MaxDistance);
}

ZoAudioChannel* ZoAudioMan::Channel(std::int32_t channelType) const
{
    return engine::ItemAt(mMusicChannels, channelType);
}

// Has four cases. With nothing heard, the music starts. On the channel that is heard, only a
// different path starts anew. Below it, the request is stored for later. Above it, the heard
// channel fades out while this one fades in: with channel 1 heard, a request for 3 takes over, and
// one for 0 waits.
void ZoAudioMan::PlayChannelBackGroundMusic(const std::string& path, std::int32_t channelType, float fadeInTime,
                                            float fadeOutTime, float beginTime, float volume)
{
    HOOK_VOID(this, path, channelType, fadeInTime, fadeOutTime, beginTime, volume);
    ZoAudioChannel* const channel = Channel(channelType);
    if (!channel || !CanPlay(path))
        return;
    ZoAudioChannel* const heard = GetMusicPlayingChannel();
    ZoAudioParam request = MusicRequest(path);
    request.BeginTimeOfClip = beginTime;
    request.Volume(volume);

    if (!heard)
    {
        channel->AudioParam(request);
        channel->PlayMusicInFade(request, fadeInTime, fadeOutTime);
    }
    else if (heard == channel)
    {
        if (path != channel->ResPathName())
            channel->PlayMusicInFade(request, fadeInTime, fadeOutTime);
    }
    else if (channelType < heard->ChannelType())
    {
        channel->AudioParam(request);
        channel->IsSkip(false);
    }
    else
    {
        // The heard channel is faded but not cleared here, unlike in StopAllMusic, so that
        // StopChannelMusic can let it go on later.
        heard->FadeOut(fadeOutTime);
        channel->FadeIn(path, beginTime, fadeInTime, volume, IsSpeech);
    }
}

void ZoAudioMan::StopChannelMusic(std::int32_t channelType)
{
    HOOK_VOID(this, channelType);
    ZoAudioChannel* const channel = Channel(channelType);
    if (!channel)
        return;
    // Must be read before the fade and Clear below change the channel.
    const bool wasItsTurn = channel->HasTurn(); // also when its music could not be played
    if (channel->IsPlaying())
        channel->FadeOut();
    channel->IsSkip(true);
    channel->Clear();
    if (!wasItsTurn || GetMusicPlayingChannel())
        return;

    // Goes from the nearest lower channel downwards: for channel 3 it tries 2, 1 and 0, and stops
    // at the first one available.
    auto below = mMusicChannels | std::views::take(channelType) | std::views::reverse;
    const auto next = std::ranges::find_if(below, [](const auto& lower) { return lower->IsAvailable(); });
    if (next == below.end())
        return mBackGroundMusic->FadeOutQueued(); // what still plays because the music after it never came
    ZoAudioParam request = (*next)->AudioParam();
    request.Mute(IsSpeech); // a voice message may have begun or ended since it was stored
    (*next)->AudioParam(request);
    (*next)->FadeIn();
    // The next call starts from a lower channel and searches only below that one, so the recursion
    // comes to an end.
    if (!(*next)->IsPlaying()) // its file is missing
        StopChannelMusic((*next)->ChannelType());
}

void ZoAudioMan::SkipChannel(std::int32_t channelType)
{
    HOOK_VOID(this, channelType);
    if (ZoAudioChannel* const channel = Channel(channelType))
        channel->IsSkip(true);
}

ZoAudioChannel* ZoAudioMan::GetMusicPlayingChannel() const
{
    HOOK(this);
    // Searches from the highest channel down, so the highest one that plays counts as the one
    // heard.
    for (const Ref<ZoAudioChannel>& channel : mMusicChannels | std::views::reverse)
        if (channel->IsPlaying())
            return channel;
    return nullptr;
}

// Volumes

void ZoAudioMan::SetMusicVolume(float volume)
{
    HOOK_VOID(this, volume);
    // Written as a negated range so that NaN is refused as well; the former volume then stays.
    if (!(volume >= 0 && volume <= 1))
        return;
    mMusicVolume = volume;
    ApplyVolumes();
}

void ZoAudioMan::SetSoundVolume(float volume)
{
    HOOK_VOID(this, volume);
    if (!(volume >= 0 && volume <= 1))
        return;
    mSoundVolume = volume;
    ApplyVolumes();
}

void ZoAudioMan::SetMusicMute(bool mute)
{
    HOOK_VOID(this, mute);
    IsMusicMute = mute;
    ApplyVolumes();
}

void ZoAudioMan::SetSoundMute(bool mute)
{
    HOOK_VOID(this, mute);
    IsSoundMute = mute;
    ApplyVolumes();
}

void ZoAudioMan::LowerSceneSoundOnDialogShow(bool isLower)
{
    HOOK_VOID(this, isLower);
    mIsSceneLowered = isLower;
    ApplyVolumes();
}

void ZoAudioMan::LowerForVoiceRoom(float music, float sound)
{
    HOOK_VOID(this, music, sound);
    mMusicLevel = music;
    mSoundLevel = sound;
    ApplyVolumes();
}

// Computes each group's volume from its factors, so that ending one lowering leaves the others in
// force. Music set to 0.5, at 0.4 in a voice room and with the scene at 0.2, comes to 0.04. UI and
// quest sounds leave out the scene factor and stay clear during a dialog.
void ZoAudioMan::ApplyVolumes()
{
    const float scene = mIsSceneLowered ? LowSceneSoundVolume : 1;
    const float music = IsMusicMute ? 0 : mMusicVolume * mMusicLevel;
    const float sound = IsSoundMute ? 0 : mSoundVolume * mSoundLevel;
    SetScaleVolume(ZO_SOUND_TYPE::SOUND_BACKGROUND, music * scene);
    SetScaleVolume(ZO_SOUND_TYPE::SOUND_ACTION, sound * scene);
    SetScaleVolume(ZO_SOUND_TYPE::SOUND_UI, sound);
    SetScaleVolume(ZO_SOUND_TYPE::SOUND_QUEST, sound);
}

void ZoAudioMan::VarneMute(bool mute)
{
    HOOK_VOID(this, mute);
    // The flag reaches requests made from now on, through PlaySound and MusicRequest; the loops
    // tell the groups and channels that exist already.
    IsSpeech = mute;
    for (const Ref<ZoAudio>& group : mSoundList)
        group->VarneMute(mute);
    for (const Ref<ZoAudioChannel>& channel : mMusicChannels)
        channel->VarneMute(mute);
}

void ZoAudioMan::Mute(bool mute)
{
    HOOK_VOID(this, mute);
    engine::AudioListener::Volume(mute ? 0 : 1);
}

void ZoAudioMan::SetScaleVolume(std::int32_t soundType, float volume)
{
    HOOK_VOID(this, soundType, volume);
    SetSaveScaleVolume(soundType, volume);
    SetChannelScale(soundType, volume);
}

// Only records the value. SetChannelScale only passes one on, so calling it alone makes the groups
// differ from what GetScaleVolume reports.
void ZoAudioMan::SetSaveScaleVolume(std::int32_t soundType, float volume)
{
    HOOK_VOID(this, soundType, volume);
    _VolumeMap[soundType] = volume;
}

void ZoAudioMan::SetChannelScale(std::int32_t soundType, float volume)
{
    HOOK_VOID(this, soundType, volume);
    for (const Ref<ZoAudio>& group : mSoundList)
        if (group->SoundType() == soundType)
            group->SetVolumeScale(volume);
}

float ZoAudioMan::GetScaleVolume(std::int32_t soundType) const
{
    HOOK(this, soundType);
    return GetSaveVolume(soundType);
}

float ZoAudioMan::GetSaveVolume(std::int32_t soundType) const
{
    HOOK(this, soundType);
    const auto found = _VolumeMap.find(soundType);
    return found != _VolumeMap.end() ? found->second : 0;
}

// Ducking

void ZoAudioMan::BeginSuppress()
{
    HOOK_VOID(this);
    // A second call while ducked does nothing, so calls do not nest: a single EndSuppress ends the
    // duck.
    if (std::exchange(mSuppress, true))
        return;
    for (const Ref<ZoAudio>& group : {mBackGroundMusic, mUISound, mActionSound})
        group->BeginSurrpress(SURRPRESSTIME);
}

void ZoAudioMan::BeginSuppress(float volume)
{
    HOOK_VOID(this, volume);
    if (mSuppress)
        return;
    // The level is set before the groups are told, so GetSuppressVolum already gives it when their
    // duck begins. During a duck a new volume is ignored.
    UseDefault = false;
    UserVolum = volume;
    BeginSuppress();
}

void ZoAudioMan::EndSuppress()
{
    HOOK_VOID(this);
    if (!std::exchange(mSuppress, false))
        return;
    UseDefault = true;
    for (const Ref<ZoAudio>& group : {mBackGroundMusic, mUISound, mActionSound})
        group->EndSurrpress(SURRPRESSTIME);
}

void ZoAudioMan::BeginQuestSound()
{
    HOOK_VOID(this);
    // Set even if a duck is already on, which then ends with the quest sound. The quest group must
    // have a clip in play by the check in the next Update, or the duck ends there.
    mHasQuestSound = true;
    BeginSuppress();
}

float ZoAudioMan::GetSuppressVolum()
{
    HOOK();
    return UseDefault ? SURRPRESSVOLUME : UserVolum;
}

// Life

void ZoAudioMan::Update(std::uint32_t milliseconds)
{
    HOOK_VOID(this, milliseconds);
    for (const Ref<ZoAudio>& group : mSoundList)
        group->Update(milliseconds);
    // Comes after the groups' update, so a quest sound that ends in this step also ends the duck
    // in this step.
    if (mHasQuestSound && !mQuestSound->HasClipInPlay())
    {
        mHasQuestSound = false;
        EndSuppress();
    }
    AgeLimitRecords();
}

void ZoAudioMan::AgeLimitRecords()
{
    for (auto& [path, plays] : mLimitAudioMap)
        for (std::size_t i = plays.size(); i-- > 0;)
        {
            plays[i].Timer(plays[i].Timer() + engine::Time::Frame());
            // With a duration of 0.5 s and frames of 0.2 s, a play is dropped in the third frame,
            // at 0.6. With the default of -1 it goes at the first update.
            if (plays[i].IsTimeOut())
                plays.erase(plays.begin() + static_cast<std::ptrdiff_t>(i));
        }
}

void ZoAudioMan::OnLeaveScene()
{
    HOOK_VOID(this);
    for (const Ref<ZoAudio>& group : mSoundList)
        group->OnLeaveScene();
    SpecialFootStepId = 0;
}

void ZoAudioMan::Destroy()
{
    HOOK_VOID(this);
    mSuppress = mHasQuestSound = false;
    // The list is emptied before the groups are destroyed, so a call back into this object during
    // Destroy finds no groups in it.
    for (const Ref<ZoAudio>& group : std::exchange(mSoundList, {}))
        group->Destroy();
    _VolumeMap.clear();
    // From here on GetAudioByType gives null, so PlaySound returns 0 and the StopSound calls do
    // nothing.
    mBackGroundMusic = mQuestSound = mUISound = mActionSound = nullptr;
    mLimitAudioMap.clear();
    ForSequncer = false;
}
