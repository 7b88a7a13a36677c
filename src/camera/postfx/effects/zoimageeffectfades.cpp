/*
 * Drives a factor that climbs in a straight line with game time and is handed to the shader. A
 * setter first asks Switch, then calls Begin, which stamps the start time; from there Update works
 * out the factor afresh and SetValues passes it to the material. The two effects at the end share
 * all this and differ in their shaders, and in that the black fade also resets its parameters
 * before it begins.
 */
#include "camera/postfx/effects/zoimageeffectfades.h"

#include "engine/core/time.h"
#include "script/hook.h"
#include "script/hotfix.h"

namespace
{

const bool enteredImageEffectFade = script::HotFix::EnterSharedOverrides(typeid(ZoImageEffectFade));

} // namespace

void ZoImageEffectFade::Begin(float changeTime)
{
    mStartTime = engine::Time::Game();
    ChangeTime.value = changeTime < 0 ? DefaultChangeTime : changeTime;
    IsIncrease.value = true;
    Update(); // this frame may be drawn before the next tick
}

bool ZoImageEffectFade::Update()
{
    HOOK_OVER(ZoImageEffectVolumeComponent::Update(), this);
    const auto elapsed = static_cast<float>(engine::Time::Game() - mStartTime);
    // The factor comes from the start time and not from a sum of frames: with a ChangeTime of 2,
    // half a second after Begin gives 0.25. A ChangeTime of 0 gives 1 at once and is never divided
    // by.
    if (IsActive() && IsIncrease.value)
        mFactor = elapsed < ChangeTime.value ? elapsed / ChangeTime.value : 1;
    return IsActive();
}

void ZoImageEffectFade::ResetParam()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::ResetParam(), this);
    ChangeTime.value = DefaultChangeTime;
    IsIncrease.value = true;
    mStartTime = 0;
    mFactor = 0;
}

void ZoImageEffectFade::SetValues(engine::Material& material)
{
    static const engine::PropertyId FACTOR = "_GrayFactor";
    material.Float(FACTOR, mFactor);
}

ZoImageEffectDeadGray::ZoImageEffectDeadGray()
    : ZoImageEffectFade(DEAD_GRAY, "Assets&Resources&shader&ImageEffect&DeadGrayEffect.shader")
{
}

bool ZoImageEffectDeadGray::SetDeadEffect(bool isDead, float changeTime)
{
    HOOK(this, isDead, changeTime);
    if (!Switch(isDead))
        return false;
    if (isDead)
        Begin(changeTime);
    return IsActive();
}

ZoImageEffectBlackFade::ZoImageEffectBlackFade()
    : ZoImageEffectFade(BLACK_FADE, "Assets&Resources&shader&ImageEffect&BlackFade.shader")
{
}

bool ZoImageEffectBlackFade::SetBlackFadeEffect(bool isFadeInBlack, float changeTime)
{
    HOOK(this, isFadeInBlack, changeTime);
    if (!Switch(isFadeInBlack))
        return false;
    ResetParam();
    Begin(changeTime); // also while it is unsupported: it goes on from there when the support comes back
    return IsActive();
}
