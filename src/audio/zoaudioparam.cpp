/*
 * Implements the sound request: its constructor sets the usual values, no limit and an id, by
 * which StopSound later finds the sound through ZoAudioMan.
 */
#include "audio/zoaudioparam.h"

#include "audio/zoaudioman.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

#include <limits>

ZoAudioParam::ZoAudioParam(std::int32_t soundType) : SoundType(soundType), mLimitNum(-1), mLimitDuration(-1)
{
    Reset();
    GetParamHashCode();
}

std::int32_t ZoAudioParam::GetParamHashCode()
{
    HOOK(this);
    // An existing id is kept. The remainder wraps the counter without overflow: after 2147483647
    // comes 1, so 0 stays free to mean no id.
    if (HashCode == 0)
        HashCode = mCount = mCount % std::numeric_limits<std::int32_t>::max() + 1;
    return HashCode;
}

void ZoAudioParam::Reset()
{
    HOOK_VOID(this);
    mLoop = mMute = false;
    mPitch = mVolume = mVolumeScale = mVolumeScaleOuter = 1;
    mLevel3D = 0;
    mMinDistance = 10;
    mMaxDistance = 30;
    mPriority = 128;
    BeginTimeOfClip = 0;
}

bool ZoAudioParam::HasAudioClip() const
{
    HOOK(this);
    return !ResPathName.empty();
}

void ZoAudioParam::StopSound() const
{
    HOOK_VOID(this);
    // A sound that does not loop is left to end by itself.
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan(); sounds && HasAudioClip() && mLoop)
        sounds->StopSound(*this);
}

bool ZoAudioParam::IsTimeOut() const
{
    HOOK(this);
    return !(mTimer < mLimitDuration); // a duration that is no number does not hold its place for ever
}

void ZoAudioParam::ResetPlayVolume(float distance)
{
    HOOK_VOID(this, distance);
    if (distance <= MAX_SURREND_SOUND_DISTANCE)
        mVolume *= 0.25f;
}
