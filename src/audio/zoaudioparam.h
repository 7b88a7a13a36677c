#pragma once

#include "engine/core/math.h"
#include "engine/core/pooled.h"

#include <cstdint>
#include <string>

/// The sound groups.
struct ZO_SOUND_TYPE
{
    static constexpr std::int32_t SOUND_BACKGROUND = 0;
    static constexpr std::int32_t SOUND_UI = 1;
    static constexpr std::int32_t SOUND_ACTION = 2; // skills and areas too
    static constexpr std::int32_t SOUND_QUEST = 3;  // ducks the others
};

/// A request to play a sound. It is a value: copies share its id, by which the sound is found again.
class ZoAudioParam
{
public:
    static constexpr float MAX_SURREND_SOUND_DISTANCE = 30;

    /// All values are 0, even volume and pitch, and there is no id.
    ZoAudioParam() = default;
    /// With the usual values and an id: it can be played as soon as it has a path.
    explicit ZoAudioParam(std::int32_t soundType);

    /// The id, given now when there is none; never 0.
    std::int32_t GetParamHashCode();
    /// Gives the sound settings their usual values. Id, path, group, position, limits and fade stay.
    void Reset();
    bool HasAudioClip() const;
    /// Stops the sound, but only if it loops.
    void StopSound() const;
    /// Whether this play no longer counts against the limit.
    bool IsTimeOut() const;
    /// Lowers the volume to a quarter if the distance is at most MAX_SURREND_SOUND_DISTANCE.
    void ResetPlayVolume(float distance);

    /// The volume that the source gets while it is not ducked.
    float RealVolume() const { return InnerVolume() * mVolumeScaleOuter; }
    float InnerVolume() const { return mVolume * mVolumeScale; }

    bool Loop() const { return mLoop; }
    void Loop(bool loop) { Change(mLoop, loop); }
    float Pitch() const { return mPitch; }
    void Pitch(float pitch) { Change(mPitch, pitch); }
    /// The sound's own volume.
    float Volume() const { return mVolume; }
    void Volume(float volume) { Change(mVolume, volume); }
    /// The level of a fade.
    float VolumeScale() const { return mVolumeScale; }
    void VolumeScale(float level) { Change(mVolumeScale, level); }
    /// The group's volume.
    float VolumeScaleOuter() const { return mVolumeScaleOuter; }
    void VolumeScaleOuter(float volume) { Change(mVolumeScaleOuter, volume); }
    /// How much the sound depends on its position: 0 not at all, 1 fully.
    float Level3D() const { return mLevel3D; }
    void Level3D(float blend) { Change(mLevel3D, blend); }
    float MinDistance() const { return mMinDistance; }
    void MinDistance(float distance) { Change(mMinDistance, distance); }
    float MaxDistance() const { return mMaxDistance; }
    void MaxDistance(float distance) { Change(mMaxDistance, distance); }
    std::int32_t Priority() const { return mPriority; }
    void Priority(std::int32_t priority) { Change(mPriority, priority); }
    bool Mute() const { return mMute; }
    void Mute(bool mute) { Change(mMute, mute); }
    /// At most this many plays of the path within LimitDuration seconds; -1 for any number.
    std::int32_t LimitNum() const { return mLimitNum; }
    void LimitNum(std::int32_t count) { Change(mLimitNum, count); }
    float LimitDuration() const { return mLimitDuration; }
    void LimitDuration(float seconds) { Change(mLimitDuration, seconds); }
    /// How long this play has counted against the limit.
    float Timer() const { return mTimer; }
    void Timer(float seconds) { Change(mTimer, seconds); }

    std::int32_t HashCode = 0;
    /// Whether a setting has changed since the source got them last.
    bool Dirty = false;
    // A fade that starts with the sound.
    float FadeTime = 0, FadeBeginVolum = 0, FadeEndVolum = 0;

    engine::PooledString ResPathName;
    std::int32_t SoundType = 0;
    engine::vec3 Position{0};
    float BeginTimeOfClip = 0; // seconds

    /// The id that was given last.
    static inline std::int32_t mCount = 0;

private:
    template <class T>
    void Change(T& setting, T value)
    {
        Dirty |= setting != value;
        setting = value;
    }

    bool mLoop = false, mMute = false;
    float mPitch = 0;
    float mVolume = 0, mVolumeScale = 0, mVolumeScaleOuter = 0;
    float mLevel3D = 0, mMinDistance = 0, mMaxDistance = 0;
    std::int32_t mPriority = 0;
    std::int32_t mLimitNum = 0;
    float mLimitDuration = 0, mTimer = 0;
};
