/*
 * Fades a character's look in and out by driving the weight of the skeleton's LookAnimator. The
 * two switches are joined in CheckEyeMovementControl, which sets the weight at once or starts a
 * fade that LateUpdate carries on frame by frame. mMainWeight is the weight when switched on,
 * mFade the running change. Both components may be missing, so each use checks for them.
 */
#include "model/parts/zoeyemovements.h"

#include "engine/core/node.h"
#include "engine/core/time.h"
#include "script/hook.h"

namespace
{

// Pairs each stored value with the animator's field, so that reading and writing share one list. A
// value added here is handled both ways; mainWeight is left out because it goes through the fade.
constexpr std::pair<float ZoEyeMovementsParam::*, float engine::LookAnimator::*> LOOK_VALUES[] = {
    {&ZoEyeMovementsParam::headTilt, &engine::LookAnimator::headTilt},
    {&ZoEyeMovementsParam::neckTilt, &engine::LookAnimator::neckTilt},
    {&ZoEyeMovementsParam::neckHorizontalWeight, &engine::LookAnimator::neckHorizontalWeight},
    {&ZoEyeMovementsParam::neckVerticalWeight, &engine::LookAnimator::neckVerticalWeight},
    {&ZoEyeMovementsParam::headSpeedForSwitchingTarget, &engine::LookAnimator::headSpeedForSwitching},
    {&ZoEyeMovementsParam::headSpeedForFollowingTarget, &engine::LookAnimator::headSpeedForFollowing},
};

} // namespace

ZoEyeMovements::ZoEyeMovements(const engine::Node& skeleton)
    : mLookController(skeleton.Get<engine::LookController>()), mLookAnimator(skeleton.Get<engine::LookAnimator>())
{
    // The state found here is what Reset goes back to, so it has to be read before anything
    // changes it.
    if (mLookController)
        mFirstCentre = mLookController->eyeCentre;
    if (mLookAnimator)
    {
        mLookAnimator->weight = 0;
        mIsEnabledAtFirst = mLookAnimator->IsEnabled();
    }
}

// The remembered values come back first, then the switches return to their start. With
// mIsOpenControl false the last call sets the weight to 0 at once and drops a running fade.
void ZoEyeMovements::Reset()
{
    HOOK_VOID(this);
    ResetEyeMovementsParam();
    EnableEyeMovementsComponent(mIsEnabledAtFirst);
    SetEyeMovementsCenter(mFirstCentre);
    mIsOpenControl = false;
    mCamCtrl = true;
    CheckEyeMovementControl(true);
}

void ZoEyeMovements::GetEyeMovementsParam(ZoEyeMovementsParam* param) const
{
    HOOK_VOID(this, param);
    if (!param || !mLookAnimator)
        return;
    param->mainWeight = mFade.target;
    for (const auto& [stored, used] : LOOK_VALUES)
        param->*stored = (*mLookAnimator).*used;
}

void ZoEyeMovements::SetEyeMovementsParam(const ZoEyeMovementsParam* param)
{
    HOOK_VOID(this, param);
    if (!param || !param->enableParam || !mLookAnimator)
        return;
    if (param->mainWeight > ZoEyeMovementsParam::INVALID_VALUE)
        mMainWeight = param->mainWeight;
    // A value not above INVALID_VALUE counts as not set and leaves the animator's own value alone.
    for (const auto& [stored, used] : LOOK_VALUES)
        if (param->*stored > ZoEyeMovementsParam::INVALID_VALUE)
            (*mLookAnimator).*used = param->*stored;
}

void ZoEyeMovements::RememberEyeMovementsParam()
{
    HOOK_VOID(this);
    GetEyeMovementsParam(mOriEyeParam);
    // GetEyeMovementsParam gives the target of the last fade, which is 0 once the look has been
    // switched off. The weight for switching on is stored instead, or a reset would lose it.
    mOriEyeParam->mainWeight = mMainWeight;
    mOriEyeParam->enableParam = true;
}

void ZoEyeMovements::ResetEyeMovementsParam()
{
    HOOK_VOID(this);
    SetEyeMovementsParam(mOriEyeParam);
}

void ZoEyeMovements::OpenEyeMovementControl(bool enable, bool immediately)
{
    HOOK_VOID(this, enable, immediately);
    mIsOpenControl = enable;
    CheckEyeMovementControl(immediately);
}

void ZoEyeMovements::OpenEyeMovementsCamControl(bool enable)
{
    HOOK_VOID(this, enable);
    mCamCtrl = enable;
    CheckEyeMovementControl(false);
}

void ZoEyeMovements::CheckEyeMovementControl(bool immediately)
{
    HOOK_VOID(this, immediately);
    const float weight = mIsOpenControl && mCamCtrl ? mMainWeight : 0;
    if (!immediately)
        SetTweenTargetWeight(weight, false, -1);
    else if (mLookAnimator)
    {
        mLookAnimator->weight = weight;
        ClearTweenInfo();
    }
}

void ZoEyeMovements::SetTweenTargetWeight(float weight, bool isTweenClose, float tweenTime)
{
    HOOK_VOID(this, weight, isTweenClose, tweenTime);
    // A fade already on its way to this weight goes on, so repeated calls do not start its time
    // again.
    if (!mLookAnimator || (mFade.isRunning && mFade.target == weight))
        return;
    const float length = tweenTime >= 0 ? tweenTime : TWEEN_TIME;
    const float way = weight - mLookAnimator->weight;
    // From 0.2 to 0.8 in the default 0.5 s makes 1.2 per second. A length of 0 is not divided by;
    // LateUpdate then reaches the target in its first step.
    mFade = {true, isTweenClose, weight, length > 0 ? way / length : way, length, 0};
}

void ZoEyeMovements::ClearTweenInfo()
{
    HOOK_VOID(this);
    mFade = {};
}

void ZoEyeMovements::EnableEyeMovementsComponent(bool enable)
{
    HOOK_VOID(this, enable);
    if (mLookController)
        mLookController->Enable(enable);
    if (mLookAnimator)
        mLookAnimator->Enable(enable);
}

void ZoEyeMovements::SetEyeMovementsCenter(engine::Transform* center)
{
    HOOK_VOID(this, center);
    if (mLookController)
        mLookController->eyeCentre = center;
}

engine::Transform* ZoEyeMovements::GetEyeMovementsCenter() const
{
    HOOK(this);
    return mLookController ? mLookController->eyeCentre.Get() : nullptr;
}

void ZoEyeMovements::LateUpdate()
{
    HOOK_VOID(this);
    // While the animator is off or does not look at a face, the fade stands still: its elapsed
    // time does not grow either.
    if (!mFade.isRunning || !mLookAnimator || !mLookAnimator->IsEnabled() || !mLookAnimator->looksAtFace)
        return;
    mFade.elapsed += engine::Time::Frame();
    if (mFade.elapsed < mFade.length)
    {
        const float weight = mLookAnimator->weight + engine::Time::Frame() * mFade.perSecond;
        // The product is positive only beyond the target, whichever way the fade runs. At -2 per
        // second a weight of -0.02 with target 0 gives 0.04, so the weight stops at 0.
        const bool isPast = mFade.perSecond * (weight - mFade.target) > 0;
        mLookAnimator->weight = isPast ? mFade.target : weight;
        return;
    }
    mFade.isRunning = false;
    mLookAnimator->weight = mFade.target;
    if (mFade.isClosing)
    {
        ClearTweenInfo();
        EnableEyeMovementsComponent(false);
    }
}
