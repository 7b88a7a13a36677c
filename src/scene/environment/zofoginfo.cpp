/*
 * Changes the fog in RenderState and its share over the sky, at once or as a fade that Update
 * drives. SetFog either writes the values directly or lets BeginFade note where the fade starts
 * and ends, and Fade then mixes the two tick by tick. The sky's share is written into its
 * material, so the material's own value waits in mOwnFactor until FreeSky gives it back.
 */
#include "scene/environment/zofoginfo.h"

#include "camera/zocameracullblend.h"
#include "engine/rendering/renderstate.h"
#include "scene/environment/countdown.h"
#include "script/hook.h"

using engine::RenderState;

namespace
{

const engine::PropertyId FOG_FACTOR = "_fogFactor";

bool CanTakeFog(const engine::Material* sky)
{
    return sky && sky->Has(FOG_FACTOR);
}

} // namespace

void ZoFogInfo::SetOriginalInfo(bool usefog, const Color& oricolor, float orineardis, float orifardis)
{
    HOOK_VOID(this, usefog, oricolor, orineardis, orifardis);
    OriginalUseFog = usefog;
    OriginalColor = oricolor;
    OriginalNearDistance = orineardis;
    OriginalFarDistance = orifardis;
}

void ZoFogInfo::SetFog(bool isUseFog, const Color& color, float start, float end, float factor, float time)
{
    HOOK_VOID(this, isUseFog, color, start, end, factor, time);
    UseFog = isUseFog;
    start = start >= 0 ? start : OriginalNearDistance;
    end = end >= 0 ? end : OriginalFarDistance;
    // NONE also ends a fade that still runs, which would otherwise overwrite the new values at the
    // next Update.
    State = time > 0 ? FADE_STATE::FADEING : FADE_STATE::NONE;
    if (time > 0)
    {
        FadeTime = time;
        FadeScale = 1 / time;
        return BeginFade(color, start, end, factor);
    }
    RenderState::fog.on = UseFog;
    if (UseFog)
        SetFogInfo(color, start, end);
    SetSkyBoxFactor(UseFog ? factor : 0);
}

void ZoFogInfo::BeginFade(const Color& color, float start, float end, float factor)
{
    engine::Fog& fog = RenderState::fog;
    if (UseFog && !std::exchange(fog.on, true))
        SetFogInfo(engine::WHITE, 100, 200); // now: the next picture has it already
    // Read from what shows now, so a fade that replaces another goes on from there without a jump.
    FadeBeginColor = fog.color;
    FadeNearBeginDistance = fog.start;
    FadeFarBeginDistance = fog.end;
    FadeBeginScale = CanTakeFog(RenderState::sky) ? RenderState::sky->Float(FOG_FACTOR) : mSkyFactor.value_or(0);
    // Fog that goes thins out to its far edge.
    FadeEndColor = UseFog ? color : fog.color;
    // Both distances end at the far edge: fog from 50 to 200 goes to 200 and 200. Update switches
    // it off one tick after that.
    FadeNearStopDistance = UseFog ? start : fog.end;
    FadeFarStopDistance = UseFog ? end : fog.end;
    FadeEndScale = UseFog ? factor : 0;
}

void ZoFogInfo::ResetFog(float time, float delayTime)
{
    HOOK_VOID(this, time, delayTime);
    if (!(delayTime > 0))
        return SetFog(OriginalUseFog, OriginalColor, OriginalNearDistance, OriginalFarDistance, OriginalSkyFactor,
                      time);
    mIsResetFog = true;
    mCurResetTime = 0;
    mDelayResetTime = delayTime;
    mResetFogTime = time;
}

void ZoFogInfo::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    if (mIsResetFog && (mCurResetTime += seconds) >= mDelayResetTime)
    {
        // Cleared first. The call below has no delay, so it goes straight to SetFog, and a fade
        // that it starts gets its first tick in this same Update.
        mIsResetFog = false;
        ResetFog(mResetFogTime, 0);
    }
    if (State == FADE_STATE::NONE)
        return;
    if (FadeTime > 0)
        return Fade(seconds);
    State = FADE_STATE::NONE;
    if (!UseFog)
        RenderState::fog.on = false;
}

void ZoFogInfo::Fade(float seconds)
{
    // With 1 second and ticks of 0.25 the progress is 0, 0.25, 0.5 and 1: the tick that uses up
    // the time jumps to the end.
    const float progress = CountDown(FadeTime, FadeScale, seconds);
    SetFogInfo(engine::Mix(FadeBeginColor, FadeEndColor, progress),
               std::lerp(FadeNearBeginDistance, FadeNearStopDistance, progress),
               std::lerp(FadeFarBeginDistance, FadeFarStopDistance, progress));
    SetSkyBoxFactor(std::lerp(FadeBeginScale, FadeEndScale, progress));
}

void ZoFogInfo::SetFogInfo(const Color& color, float start, float end)
{
    HOOK_VOID(this, color, start, end);
    engine::Fog& fog = RenderState::fog;
    fog.mode = engine::FogMode::Linear;
    fog.color = color;
    fog.start = start;
    fog.end = end;
}

void ZoFogInfo::SetSkyBoxFactor(float factor)
{
    HOOK_VOID(this, factor);
    mSkyFactor = factor;
    if (GiveSkyFactor())
        ZoCameraCullBlend::GetInstance().OnSkyChange();
}

bool ZoFogInfo::GiveSkyFactor()
{
    if (!mSkyFactor || !CanTakeFog(RenderState::sky))
        return false;
    // The own factor is read just when the sky is new, for later the material holds the written
    // one. FreeSky goes first because it still needs the old mOwnFactor.
    if (mSky != RenderState::sky)
    {
        FreeSky();
        mSky = RenderState::sky;
        mOwnFactor = mSky->Float(FOG_FACTOR);
    }
    mSky->Float(FOG_FACTOR, *mSkyFactor);
    return true;
}

// The old material gets its own factor back before the new one takes mSkyFactor. OnSkyChange is
// called even if the new sky takes no factor, since the sky itself has changed.
void ZoFogInfo::ChangeSky(const engine::Ref<engine::Material>& sky)
{
    HOOK_VOID(this, sky);
    FreeSky();
    RenderState::sky = sky;
    GiveSkyFactor();
    ZoCameraCullBlend::GetInstance().OnSkyChange();
}

void ZoFogInfo::FreeSky()
{
    HOOK_VOID(this);
    if (const auto sky = std::exchange(mSky, nullptr))
        sky->Float(FOG_FACTOR, mOwnFactor);
}
