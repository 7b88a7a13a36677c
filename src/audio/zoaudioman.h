#pragma once

#include "audio/zoaudioparam.h"
#include "engine/core/counted.h"

#include <map>
#include <vector>

class ZoAudio;
class ZoAudioChannel;

/// All sound of the running game: four groups of sounds, and music on six channels of which the highest is heard. It
/// decides whether a request plays at all, and how loud. Reached through ZoEngineRoot::SoundMan().
class ZoAudioMan : public engine::Watched
{
public:
    static constexpr float DefaultVolumeScale = 1;
    static constexpr float SURRPRESSTIME = 0.5f; // seconds of a duck's fade
    static constexpr float SURRPRESSVOLUME = 0.8f;

    ZoAudioMan();
    ~ZoAudioMan() override;

    // Sounds. A sound type is a number of ZO_SOUND_TYPE, and times are in seconds.
    /// Plays a sound and gives its id, even if the limit in the request keeps it silent. 0 when the request is refused.
    std::int32_t PlaySound(const ZoAudioParam& wanted);
    std::int32_t PlaySound(std::int32_t soundType, const std::string& path);
    /// Stops the sound that was played with this request, or that has this id.
    void StopSound(ZoAudioParam request);
    void StopSound(std::int32_t soundType, std::int32_t id);
    /// Stops one sound with this path.
    void StopSoundByName(const std::string& path, std::int32_t soundType);
    void StopAllSoundExceptMusic(float fadeOutTime = 2);

    // Music beside the channels. Times are in seconds.
    /// Plays music. What plays already goes on.
    void PlayMusic(const std::string& path);
    void StopMusic(const std::string& path, float fadeOutTime = 2);
    /// Fades out all music, also that of the channels, which forget their requests.
    void StopAllMusic(float fadeOutTime = 2);

    // Music on the channels of ZO_SOUND_CHANNEL_TYPE. Times are in seconds.
    /// Plays music on a channel. While a higher channel plays, the request is only stored.
    void PlayChannelBackGroundMusic(const std::string& path, std::int32_t channelType, float fadeInTime = 2,
                                    float fadeOutTime = 2, float beginTime = 0, float volume = 1);
    /// Forgets the channel's request. If it was its turn, the nearest channel below that has a request goes on.
    void StopChannelMusic(std::int32_t channelType);
    void SkipChannel(std::int32_t channelType); // changes nothing
    ZoAudioChannel* GetMusicPlayingChannel() const;

    // Volumes, 0 to 1. The player's own are kept, also while muted; the rest lowers what is heard of them for a while.
    void SetMusicVolume(float volume);
    void SetSoundVolume(float volume);
    void SetMusicMute(bool mute);
    void SetSoundMute(bool mute);
    void LowerSceneSoundOnDialogShow(bool isLower);
    /// Lowers music and sounds while the player is in a voice room; 1 stands for the full volume.
    void LowerForVoiceRoom(float music, float sound);
    /// Mutes all sounds and music while a voice message is recorded or played.
    void VarneMute(bool mute);
    /// Mutes the listener, and so movies too.
    void Mute(bool mute);

    void SetScaleVolume(std::int32_t soundType, float volume);
    void SetSaveScaleVolume(std::int32_t soundType, float volume);
    void SetChannelScale(std::int32_t soundType, float volume);
    float GetScaleVolume(std::int32_t soundType) const;
    float GetSaveVolume(std::int32_t soundType) const;

    // Ducking of all but quest sounds. It also ends with the last quest sound that played meanwhile.
    void BeginSuppress();
    void BeginSuppress(float volume);
    void EndSuppress();
    /// Ducks until no quest sound plays.
    void BeginQuestSound();
    bool Surrpress() const { return mSuppress; }
    static float GetSuppressVolum();

    /// Whether the path names a sound file.
    bool CanPlay(const std::string& path) const;
    /// Counts the request against the limit of its path, unless that is reached.
    bool CheckCouldPlay(const ZoAudioParam& request);
    /// The group of a sound type; null for the music group.
    ZoAudio* GetAudioByType(std::int32_t soundType) const;

    // For the engine root and the scene.
    void Update(std::uint32_t milliseconds);
    void OnLeaveScene();
    void Destroy();

    bool IsSpeech = false, IsMusicMute = false, IsSoundMute = false;
    /// While this is set, sounds of actions and attacks use MinDistance and MaxDistance.
    bool ForSequncer = false;
    float MinDistance = 10, MaxDistance = 30;
    void ApplySequenceRange(ZoAudioParam& param) const;
    /// The footstep id of the area in which the player stands; 0 for the usual footsteps.
    std::int32_t SpecialFootStepId = 0;

    static inline float UserVolum = 0.5f;
    static inline bool UseDefault = true;
    static inline float LowSceneSoundVolume = 0.2f;

private:
    engine::Ref<ZoAudio> AddGroup(std::int32_t soundType, const std::string& name);
    void ApplyVolumes();
    ZoAudioParam MusicRequest(const std::string& path) const;
    ZoAudioChannel* Channel(std::int32_t channelType) const;
    void AgeLimitRecords();

    std::vector<engine::Ref<ZoAudio>> mSoundList;
    engine::Ref<ZoAudio> mBackGroundMusic, mQuestSound, mUISound, mActionSound;
    std::vector<engine::Ref<ZoAudioChannel>> mMusicChannels;
    std::map<std::int32_t, float> _VolumeMap;
    std::map<std::string, std::vector<ZoAudioParam>> mLimitAudioMap; // the plays that still count, by path
    bool mSuppress = false, mHasQuestSound = false;
    float mMusicVolume = DefaultVolumeScale, mSoundVolume = DefaultVolumeScale; // as the player has set them
    float mMusicLevel = 1, mSoundLevel = 1;                                     // how far a voice room lowers them
    bool mIsSceneLowered = false;
};
