/*
 * Runs a camera shake frame by frame. BeginShake hands the node to the shared shake helper,
 * EachFrame moves it on and begins looping shakes again, and disabling or destroying the component
 * clears it.
 */
#include "camera/draxcamerashakecomponent.h"

#include "engine/core/time.h"
#include "script/hook.h"

namespace
{

const auto draxShakeType = engine::Register<DraxCameraShakeComponent>("DraxCameraShakeComponent");

} // namespace

void DraxCameraShakeComponent::BeginShake(const ZoShakeParam& param)
{
    HOOK_VOID(this, param);
    mIsShaking = true;
    mShake.Begin(GetNode(), param);
}

// Leaves mIsShaking set. The next EachFrame finds no shake to step and no next round, and resets
// it.
void DraxCameraShakeComponent::ClearShake()
{
    HOOK_VOID(this);
    mShake.Clear();
}

void DraxCameraShakeComponent::EachFrame()
{
    HOOK_VOID(this);
    // Only whole units are passed on: a frame of 0.0167 gives 16.7, cut to 16.
    if (!mIsShaking || mShake.Step(std::trunc(engine::Time::Frame() * 1000)))
        return;
    if (const auto next = mShake.NextRound())
        BeginShake(*next);
    else
        mIsShaking = false;
}

void DraxCameraShakeComponent::Disabled()
{
    HOOK_VOID(this);
    ClearShake();
}

void DraxCameraShakeComponent::Destroyed()
{
    HOOK_VOID(this);
    ClearShake();
}
