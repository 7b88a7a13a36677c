/*
 * Fades the colour of the scene and dips its intensity, after a delay. AddFadeEvent stores one
 * fade of each type and switches Update on; Update first lets the delay pass, then works out both
 * values and hands them to ZoSky until both fades are finished.
 */
#include "scene/environment/colorfade.h"

#include "scene/environment/countdown.h"
#include "scene/environment/zosky.h"
#include "script/hook.h"

void FadeInfo::Reset()
{
    HOOK_VOID(this);
    FadeInfo fresh;
    fresh.curFadeScale = curFadeScale;
    fresh.isExecuted = isExecuted;
    fresh.isFading = isFading;
    *this = fresh;
}

void ColorFade::SetDelayTime(float seconds)
{
    HOOK_VOID(this, seconds);
    mDelayTime = seconds;
    mCurTime = 0;
    mIsTimeFinish = false;
}

void ColorFade::AddFadeEvent(const FadeInfo& fade)
{
    HOOK_VOID(this, fade);
    if (fade.fadeType == FadeType::Intensity)
        mXPInfo = fade;
    else if (fade.fadeType == FadeType::SceneColor)
        mSceneColorInfo = fade;
    // Once a delay has passed, a later fade starts without one unless SetDelayTime is called
    // again.
    mShouldFade = true;
}

void ColorFade::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    if (!mShouldFade)
        return;
    if (!mIsTimeFinish)
        return UpdateCurTime(seconds);
    FadeLinear(seconds);
    FadeInOut(seconds);
    SetSceneColor();
}

void ColorFade::Reset()
{
    HOOK_VOID(this);
    mShouldFade = false;
}

void ColorFade::UpdateCurTime(float seconds)
{
    HOOK_VOID(this, seconds);
    // With a delay of 1 and steps of 0.5 the third call ends the delay, and the fourth Update is
    // the first to fade.
    mIsTimeFinish = !(mDelayTime > mCurTime);
    mCurTime = mIsTimeFinish ? 0 : mCurTime + seconds;
}

void ColorFade::FadeLinear(float seconds)
{
    HOOK_VOID(this, seconds);
    FadeInfo& tint = mSceneColorInfo;
    // No time means the target colour at once; a negative time leaves the colour as it is.
    if (tint.fadeTime == 0)
        sceneColorCur = tint.colorDst;
    else if (tint.fadeTime > 0)
        sceneColorCur = engine::Mix(tint.colorSrc, tint.colorDst, CountDown(tint.fadeTime, tint.timeScale, seconds));
    tint.isExecuted = true;
}

void ColorFade::FadeInOut(float seconds)
{
    HOOK_VOID(this, seconds);
    FadeInfo& dip = mXPInfo;
    if (dip.fadeTime == 0)
        return;
    const float lowest = dip.intensityScale, turn = dip.timeScale, share = dip.curTime / dip.fadeTime;
    if (lowest <= dip.curFadeScale && dip.curFadeScale <= 1)
    {
        // With the turn at its very end it stays down.
        const bool falls = turn > 0 && (share <= turn || turn >= 1);
        // With a time of 4, a turn at 0.25 and a lowest value of 0.2, second 0.5 gives a depth of
        // 0.5 and a scale of 0.6. The scale is 0.2 at second 1 and 0.6 again at 2.5.
        const float depth = falls ? std::min(share / turn, 1.0f) : (1 - share) / (1 - turn);
        if (std::isfinite(depth))
            dip.curFadeScale = 1 + (lowest - 1) * depth;
    }
    dip.curTime += seconds;
    dip.isExecuted = true;
}

void ColorFade::SetSceneColor()
{
    HOOK_VOID(this);
    // Comes before the check, so the last values of a fade are shown too.
    ZoSky::EnableSceneColor(sceneColorCur, mXPInfo.curFadeScale);
    if (!mSceneColorInfo.IsFinished() || !mXPInfo.IsFinished())
        return;
    if (!isUseSceneColor)
        ZoSky::DisableSceneColor();
    mShouldFade = false;
}
