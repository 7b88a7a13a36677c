/*
 * Runs the camera's shake from update to update: BeginShake starts it on the main camera's node,
 * and Update steps it until a round ends, then begins the next round or switches the component
 * off.
 */
#include "camera/zocamerashakecomponent.h"

#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "script/hook.h"

void ZoCameraShakeComponent::BeginShake(const ZoShakeParam& param)
{
    HOOK_VOID(this, param);
    const engine::Camera* const camera = ZoCamera() ? ZoCamera()->MainCamera() : nullptr;
    // What Begin returns decides whether Update has work to do, so a shake that did not start
    // leaves the component disabled.
    Enable(mShake.Begin(camera ? camera->GetNode() : nullptr, param));
}

void ZoCameraShakeComponent::ClearShake()
{
    HOOK_VOID(this);
    mShake.Clear();
}

void ZoCameraShakeComponent::Update(float seconds)
{
    HOOK_OVER_VOID(ZoCameraComponent::Update(seconds), this, seconds);
    if (!mEnable || mShake.Step(seconds))
        return;
    if (const auto next = mShake.NextRound())
        BeginShake(*next);
    else
        mEnable = false; // without OnDisabled: the algorithm waits here for the next shake
}

void ZoCameraShakeComponent::OnDisabled()
{
    HOOK_OVER_VOID(ZoCameraComponent::OnDisabled(), this);
    ZoCameraComponent::OnDisabled();
    ClearShake();
}

void ZoCameraShakeComponent::OnDestroy()
{
    HOOK_OVER_VOID(ZoCameraComponent::OnDestroy(), this);
    ZoCameraComponent::OnDestroy();
    ClearShake();
}
