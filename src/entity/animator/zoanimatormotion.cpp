/*
 * Drives one layer of the engine's animator by alternating between its states active0 and active1.
 * SetClip loads a clip into the slot that is not current and makes that slot current;
 * StartAnimation then fades to its state, so SetClip has to succeed first. swapFlag ties slot,
 * state and placeholder name together and must change for all three at once. mState records what
 * was asked of the layer and can differ from the engine's own state, for example while a stopped
 * layer still fades out.
 */
#include "entity/animator/zoanimatormotion.h"

#include "engine/core/enumname.h"
#include "engine/core/time.h"
#include "entity/animator/zoanimatordef.h"
#include "script/hook.h"

// A slot that is no longer current has InUsing false, so a clip that is fading out does not match,
// although its hash is still stored.
bool ZoAnimatorMotion::ClipInfo::IsTheSameClip(std::uint32_t hash) const
{
    return InUsing && mClipNameHash == hash;
}

void ZoAnimatorMotion::ClipInfo::ReleaseClipAsset()
{
    clip.Release();
    // InUsing stays as it was, but the hash of a real clip no longer matches, so the next SetClip
    // loads it again.
    mClipNameHash = 0;
}

void ZoAnimatorMotion::ClipInfo::Release()
{
    ReleaseClipAsset();
    InUsing = false;
}

ZoAnimatorMotion::ZoAnimatorMotion(ZoAnimatorLayer layer, engine::Animator* animator,
                                   engine::OverrideController* controller)
    : Anim(animator), Layer(layer), mAnimatorControl(controller), LayerStr(engine::EnumName(layer)),
      LayerStrSwap(LayerStr + "1"), LayerStrImm(LayerStr + "_Imm")
{
    // Set in the body because SpeedName is declared before LayerStr: in the initialiser list it
    // would be built from a string that does not exist yet.
    SpeedName = LayerStr + "_Speed";
}

void ZoAnimatorMotion::SetController(engine::OverrideController* controller)
{
    HOOK_VOID(this, controller);
    mAnimatorControl = controller;
}

void ZoAnimatorMotion::SetAnimator(engine::Animator* animator)
{
    HOOK_VOID(this, animator);
    Anim = animator;
}

// Playing

bool ZoAnimatorMotion::SetClip(const ZoAnimationParam& param)
{
    HOOK(this, param);
    if (param.GetAnimatorLayer() != Layer)
        return false;
    if (!IsReady())
    {
        StopAnimation(false);
        return false;
    }
    // Leaves the stopped state even when the clip is already in place, since StartAnimation
    // refuses a stopped layer.
    mState = ANIM_STOP_STATE::ANIM_SET_CLIP;
    if (!CurrentSlot().IsTheSameClip(param.ClipPathNameHash))
    {
        AssetHold clip;
        clip.Load(std::string(param.ClipName), param.staytype);
        // Those who waited for the same bundle were served meanwhile, and may have ended the entity.
        if (!clip.Get<engine::Clip>() || !IsReady() || !mAnimatorControl)
        {
            StopAnimation(false);
            return false;
        }
        PutIntoOtherSlot(std::move(clip), param.ClipPathNameHash);
    }
    IsLoop = param.IsLoop;
    return true;
}

void ZoAnimatorMotion::PutIntoOtherSlot(AssetHold clip, std::uint32_t hash)
{
    // The layers share one override controller, so the first clip on any of them installs it. The
    // animator's own controller must be read as the base before it is replaced, or the override
    // would become its own base.
    if (!mAnimatorControl->Base())
    {
        mAnimatorControl->Base(Anim->Controller());
        Anim->Controller(mAnimatorControl);
    }
    // The order matters: the old slot is marked unused before the flag flips, and everything after
    // the flip concerns the new one. From swapFlag false, the clip goes under LayerStr into
    // mUpClip and will play in active0; the next one goes under LayerStrSwap into mDownClip and
    // active1.
    CurrentSlot().InUsing = false;
    swapFlag = !swapFlag;
    ClipTime = clip.Get<engine::Clip>()->Length();
    mAnimatorControl->Set(swapFlag ? LayerStr : LayerStrSwap, clip.Get<engine::Clip>());
    CurrentSlot() = {std::move(clip), hash, true};
}

std::int32_t ZoAnimatorMotion::CurrentStateHash() const
{
    return swapFlag ? ZoAnimatorDef::ACTIVE_NAME0_HASH : ZoAnimatorDef::ACTIVE_NAME1_HASH;
}

bool ZoAnimatorMotion::StartAnimation(const ZoAnimationParam& param, bool isInBindPose)
{
    HOOK(this, param, isInBindPose);
    if (IsStoped() || !IsReady())
        return false;
    const engine::Ref<engine::Animator> animator = Anim;
    mSpeed = param.GetPlaySpeed();
    animator->Float(SpeedName, mSpeed);
    // A former stop leaves these parameters true; they are cleared before the fade so that they do
    // not stop the new animation too.
    animator->Bool(LayerStr, false);
    animator->Bool(LayerStrImm, false);
    // The start is given as a part of the length and turned into seconds: 0.5 of a clip of 2
    // seconds starts at 1.
    animator->CrossFade(CurrentStateHash(), Index(), isInBindPose ? 0 : param.FadeLength,
                        param.CliptimeInNormalize * ClipTime);
    if (isInBindPose && animator->IsEnabled())   // else a fallen ragdoll would stand up
        animator->Update(engine::Time::Frame()); // poses it whether a camera sees it or not
    mState = ANIM_STOP_STATE::ANIM_PLAY;
    // The speed was written above, so Update need not deliver an older one.
    bSetSpeedNotInit = false;
    return true;
}

bool ZoAnimatorMotion::SetAnimationTime(float time)
{
    HOOK(this, time);
    const engine::Ref<engine::Animator> animator = Anim;
    if (!animator)
        return false;
    animator->Enable(true);
    animator->PlayAt(CurrentStateHash(), Index(), time);
    // A step of 0 applies the pose without moving the time on.
    animator->Update(0);
    animator->Enable(false);
    return true;
}

void ZoAnimatorMotion::SetSpeed(float speed)
{
    HOOK_VOID(this, speed);
    if (Anim)
        Anim->Float(SpeedName, speed);
}

void ZoAnimatorMotion::ResetSpeed(float speed)
{
    HOOK_VOID(this, speed);
    // Compares with the remembered speed, which SetSpeed does not change.
    if (!Anim || speed == mSpeed)
        return;
    mSpeed = speed;
    if (IsReady())
        SetSpeed(speed);
    else
        bSetSpeedNotInit = true;
}

void ZoAnimatorMotion::Update()
{
    HOOK_VOID(this);
    if (bSetSpeedNotInit && IsReady())
    {
        SetSpeed(mSpeed);
        bSetSpeedNotInit = false;
    }
    // An animator that was switched off no longer plays, so the layer counts as stopped. The owner
    // skips Update while it is paused, or a pause would end every animation here.
    if (mState == ANIM_STOP_STATE::ANIM_PLAY && Anim && !Anim->IsActiveAndEnabled())
        StopAnimation(false);
}

// Stopping

void ZoAnimatorMotion::StopAnimation(bool isImm)
{
    HOOK_VOID(this, isImm);
    // Set before the checks, so the base layer and a layer without a ready animator count as
    // stopped too, though the engine is told nothing.
    mState = ANIM_STOP_STATE::ANIM_STOPED;
    if (!CanStop() || !IsReady())
        return;
    Anim->Bool(isImm ? LayerStrImm : LayerStr, true);
    mSpeed = 1;
    mNormalizedTime = 0;
}

void ZoAnimatorMotion::OnReset()
{
    HOOK_VOID(this);
    if (IsStoped() || !CanStop())
        return;
    StopAnimation(true);
    // StopAnimation returns before its own resets when the animator is not ready, so they are
    // repeated here.
    mSpeed = 1;
    mNormalizedTime = 0;
}

void ZoAnimatorMotion::OnResetImmParam()
{
    HOOK_VOID(this);
    // Changes the engine's parameter but not mState.
    if (Anim && CanStop())
        Anim->Bool(LayerStrImm, true);
}

void ZoAnimatorMotion::ResetState(ZoAnimatorLayer layer)
{
    HOOK_VOID(this, layer);
    if (layer != Layer)
        mState = ANIM_STOP_STATE::ANIM_STOPED;
}

void ZoAnimatorMotion::ReleaseClipAsset()
{
    HOOK_VOID(this);
    CurrentSlot().ReleaseClipAsset();
}

void ZoAnimatorMotion::Release()
{
    HOOK_VOID(this);
    StopAnimation(false);
    mUpClip.Release();
    mDownClip.Release();
}

void ZoAnimatorMotion::Destroy()
{
    HOOK_VOID(this);
    // Must come before the references are cleared, since stopping still needs the animator.
    Release();
    mAnimatorControl = nullptr;
    Anim = nullptr;
    // The next entity gets it as good as new.
    IsLoop = swapFlag = bSetSpeedNotInit = false;
    mSpeed = 1;
    ClipTime = mNormalizedTime = 0;
}

// Questions

ANIM_STOP_STATE ZoAnimatorMotion::GetState() const
{
    HOOK(this);
    return mState;
}

bool ZoAnimatorMotion::IsPlaying() const
{
    HOOK(this);
    return mState == ANIM_STOP_STATE::ANIM_PLAY;
}

bool ZoAnimatorMotion::IsStoped() const
{
    HOOK(this);
    return mState == ANIM_STOP_STATE::ANIM_STOPED;
}

bool ZoAnimatorMotion::IsAnimatorInActiveState() const
{
    HOOK(this);
    const std::int32_t state = Anim ? Anim->CurrentState(Index()).nameHash : 0;
    return state == ZoAnimatorDef::ACTIVE_NAME0_HASH || state == ZoAnimatorDef::ACTIVE_NAME1_HASH;
}

std::string ZoAnimatorMotion::GetActiveClipName() const
{
    HOOK(this);
    return mUpClip.InUsing ? mUpClip.ClipName() : mDownClip.InUsing ? mDownClip.ClipName() : "";
}

float ZoAnimatorMotion::GetClipTime() const
{
    HOOK(this);
    return ClipTime;
}

float ZoAnimatorMotion::GetSpeed() const
{
    HOOK(this);
    return mSpeed;
}

float ZoAnimatorMotion::NormalizedTime() const
{
    HOOK(this);
    return Anim ? Anim->CurrentState(Index()).normalisedTime : 0;
}

float ZoAnimatorMotion::SpeedMultiplier() const
{
    HOOK(this);
    return Anim ? Anim->CurrentState(Index()).speed : 0;
}

void ZoAnimatorMotion::RecordNormalizedTime(ZoAnimatorLayer layer)
{
    HOOK_VOID(this, layer);
    if (layer != Layer)
        mNormalizedTime = NormalizedTime();
}
