/*
 * Moves a clip's fade or duck level from one value to another in real time: BeginFade sets the
 * start level at once, Update writes each step through SetVolumeScale, and StopFade jumps to the
 * end.
 */
#include "audio/zoaudiofadeinfo.h"

#include "audio/zoaudioclip.h"
#include "engine/core/time.h"
#include "script/hook.h"

#include <cmath>

void ZoAudioFadeInfo::BeginFade(float time, float begin, float end)
{
    HOOK_VOID(this, time, begin, end);
    // The negated test also turns away NaN; a fade that is already running then simply goes on.
    if (!(time > 0) || begin == end)
        return;
    mAudioClip.SetVolumeScale(begin, mSuppress);
    mSeconds = time;
    mBegin = begin;
    mEnd = end;
    mBeingTime = engine::Time::Real();
    mFadeType = begin > end ? AUDIO_FADE_TYPE::FADEOUT : AUDIO_FADE_TYPE::FADDIN;
}

void ZoAudioFadeInfo::Update()
{
    HOOK_VOID(this);
    if (!IsMoving())
        return;
    const double now = engine::Time::Real();
    const float part = std::clamp(static_cast<float>(now - mBeingTime) / mSeconds, 0.0f, 1.0f);
    mAudioClip.SetVolumeScale(std::lerp(mBegin, mEnd, part), mSuppress);
    // The level arrives after mSeconds, but the fade finishes 0.1 s later: one of 2 s is complete
    // at 2.0 and FINISHED from 2.1.
    if (IsFadeOver(now))
        mFadeType = AUDIO_FADE_TYPE::FINISHED;
}

void ZoAudioFadeInfo::StopFade()
{
    HOOK_VOID(this);
    if (IsMoving())
        mAudioClip.SetVolumeScale(mEnd, mSuppress);
    mBeingTime = 0;
    mFadeType = AUDIO_FADE_TYPE::NONE;
}

bool ZoAudioFadeInfo::IsFinish() const
{
    HOOK(this);
    return mFadeType == AUDIO_FADE_TYPE::FINISHED;
}

bool ZoAudioFadeInfo::IsFadeOver(double realTime) const
{
    HOOK(this, realTime);
    constexpr double HELD_AT_THE_END = 0.1; // seconds
    return IsBegun() && realTime - mBeingTime >= mSeconds + HELD_AT_THE_END;
}
