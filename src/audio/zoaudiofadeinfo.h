#pragma once

class ZoAudioClip;

enum class AUDIO_FADE_TYPE
{
    NONE = 0,
    FADDIN = 1,
    FADEOUT = 2,
    FINISHED = 3
};

/// Moves one level of a clip along a straight ramp, in real time.
class ZoAudioFadeInfo
{
public:
    /// With `suppress` it moves the duck level, else the fade level.
    explicit ZoAudioFadeInfo(ZoAudioClip& clip, bool suppress = false) : mAudioClip(clip), mSuppress(suppress) {}

    /// Begins a fade. Nothing happens without a time, or between equal levels.
    void BeginFade(float time, float begin, float end);
    void Update();
    /// Ends the fade. If it has not finished, the level jumps to its end.
    void StopFade();

    /// Whether a fade has begun and has not been stopped since.
    bool IsBegun() const { return mFadeType != AUDIO_FADE_TYPE::NONE; }
    bool IsFinish() const;
    bool IsFadeOver(double realTime) const;

private:
    bool IsMoving() const { return IsBegun() && mFadeType != AUDIO_FADE_TYPE::FINISHED; }

    ZoAudioClip& mAudioClip;
    bool mSuppress;
    AUDIO_FADE_TYPE mFadeType = AUDIO_FADE_TYPE::NONE;
    double mBeingTime = 0; // when it began
    float mSeconds = 0, mBegin = 0, mEnd = 0;
};
