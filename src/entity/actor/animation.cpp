// What moves an actor's bones: the animator, the crowd player in its place, or physics.

#include "diagnostics/zologman.h"
#include "engine/animation/crowdplayer.h"
#include "entity/animator/zoentityanimator.h"
#include "entity/components/zoentityragdoll.h"
#include "entity/zoactorentity.h"
#include "model/data/zomodeldata.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

// The engine's animator

engine::Animator* ZoActorEntity::Animator()
{
    // Searches on first use and keeps the result; while nothing is found, each call searches
    // again. The culling mode is applied here because a mode set before the animator was found
    // could only be stored.
    if (!mInnerAnimator && Stellet())
    {
        mInnerAnimator = Stellet()->Get<engine::Animator>();
        ApplyModelAnimatorCullingMode();
    }
    return mInnerAnimator;
}

void ZoActorEntity::ResetEntityAnimator()
{
    HOOK_VOID(this);
    // Makes the next Animator() call search again, which is needed once the kept one no longer
    // belongs to the actor's Stellet().
    mInnerAnimator = nullptr;
}

void ZoActorEntity::SetAnimator()
{
    HOOK_VOID(this);
    if (mAnimatorComp)
        mAnimatorComp->SetAnimator(Animator());
    // Has to come last: with the crowd player on, it switches off the animator that was just
    // handed over.
    SetVelluxPlayer();
}

void ZoActorEntity::ResetAnimation()
{
    // Comes before the animator is switched on, because ending the crowd player runs ChooseMover,
    // which leaves the animator off for a paused actor or an active ragdoll.
    EnableVellux(false);
    EnableVelluxRenderer(false);
    if (engine::Animator* animator = Animator())
    {
        animator->Enable(true);
        animator->Controller(animator->Controller()); // begins anew, also for an owner in this very frame
    }
    // Drops a mode set by SetModelAnimatorCullingMode, so the next line goes back to the model's
    // own.
    mAnimatorCullingMode.reset();
    ApplyModelAnimatorCullingMode();
}

int ZoActorEntity::GetModelAnimatorCullingMode() const
{
    HOOK(this);
    // A mode set explicitly wins, then the one in the model's data, then KeepTime.
    if (!mAnimatorCullingMode && mModel && mModel->ModelData())
        return mModel->ModelData()->ModelAnimatorCullingMode;
    return mAnimatorCullingMode.value_or(static_cast<int>(engine::AnimatorCulling::KeepTime));
}

void ZoActorEntity::SetModelAnimatorCullingMode(int mode)
{
    HOOK_VOID(this, mode);
    mAnimatorCullingMode = mode;
    ApplyModelAnimatorCullingMode();
}

void ZoActorEntity::ApplyModelAnimatorCullingMode()
{
    HOOK_VOID(this);
    if (mInnerAnimator)
        mInnerAnimator->culling = static_cast<engine::AnimatorCulling>(GetModelAnimatorCullingMode());
}

// The animator component

void ZoActorEntity::Pause(bool bpause)
{
    HOOK_VOID(this, bpause);
    if (!mAnimatorComp)
        return;
    // Has to be read before PauseAnimation changes the state; it is true just for the step from
    // paused to running.
    const bool ends = mAnimatorComp->IsPause() && !bpause;
    mAnimatorComp->PauseAnimation(bpause);
    // The crowd player or a ragdoll may be moving the bones by now, so the end of a pause chooses
    // anew.
    if (ends)
        ChooseMover();
    // Runs on each Pause(false), even if nothing was paused. The temporary Ref holds the model
    // until CheckAction returns.
    if (!bpause && mModel)
        engine::Ref(mModel)->CheckAction();
}

bool ZoActorEntity::IsInBindPose() const
{
    HOOK(this);
    // Without a component the actor counts as being in its bind pose, which makes QueueAction play
    // at once.
    return !mAnimatorComp || mAnimatorComp->IsInBindPose();
}

bool ZoActorEntity::PlayAnimation(const std::string& clipname, int mode)
{
    HOOK(this, clipname, mode);
    // The temporary Ref lasts to the end of the expression, so the component survives its own call
    // even if the actor drops it meanwhile.
    return mAnimatorComp && engine::Ref(mAnimatorComp)->PlayAnimation(clipname, mode);
}

bool ZoActorEntity::StopAnimation(const std::string& clipname)
{
    HOOK(this, clipname);
    return mAnimatorComp && mAnimatorComp->StopAnimation(clipname);
}

bool ZoActorEntity::PlayActionAnimation(ZoAnimationParam param)
{
    HOOK(this, param);
    return mAnimatorComp && engine::Ref(mAnimatorComp)->PlayActionAnimation(param);
}

bool ZoActorEntity::SynchronousMotion(ZoAnimationParam param)
{
    HOOK(this, param);
    return mAnimatorComp && engine::Ref(mAnimatorComp)->SynchronousMotion(param);
}

std::string ZoActorEntity::GetAnimInfo(int& lineNum) const
{
    HOOK(this, lineNum);
    std::string text = "AnimResInfo:\n";
    // For a loaded actor the heading isn't counted: two playing motions give lineNum 2 but three
    // lines of text.
    lineNum = IsLoaded() ? 0 : 1;
    if (!IsLoaded() || !mAnimatorComp)
        return text;
    for (const auto& motion : mAnimatorComp->LayerMotions)
        if (motion->IsPlaying())
        {
            text += LogText{"anim: ", motion->GetActiveClipName(), "-cur loop: ", motion->IsLoop, "\n"}.Joined();
            ++lineNum;
        }
    return text;
}

// The crowd player

void ZoActorEntity::EnableVellux(bool enable)
{
    HOOK_VOID(this, enable);
    // True just when the flag goes from on to off. The flag changes first because ChooseMover
    // reads it.
    const bool ends = std::exchange(mEnableVellux, enable) && !enable;
    if (ends && mGPUPlayer)
        mGPUPlayer->End();
    // Turning the crowd player on before the actor is loaded just stores the flag; SetAnimator
    // acts on it later.
    if (ends)
        ChooseMover();
    else if (IsLoaded())
        SetVelluxPlayer();
}

/// Runs the animator, unless it is paused or something else moves the bones.
void ZoActorEntity::ChooseMover()
{
    // The flag alone doesn't count: without a crowd player the animator keeps the bones.
    const bool isMoved = (mEnableVellux && mGPUPlayer) || (mRagdollComp && mRagdollComp->IsActive);
    if (engine::Animator* animator = Animator())
        animator->Enable(!isMoved && !(mAnimatorComp && mAnimatorComp->IsPause()));
}

void ZoActorEntity::SetVelluxPlayer()
{
    HOOK_VOID(this);
    if (!mEnableVellux)
        return;
    if (!mGPUPlayer && Stellet())
        mGPUPlayer = Stellet()->Get<engine::CrowdPlayer>();
    // A missing player is logged and the animator stays as it is.
    if (!mGPUPlayer)
        ZoLogMan::LogException({"SetVelluxPlayer Error, GPUPlayer is null. PathName = ", PathName()});
    else if (engine::Animator* animator = Animator())
        animator->Enable(false);
}

void ZoActorEntity::EnableVelluxRenderer(bool enable)
{
    HOOK_VOID(this, enable);
    // Doesn't ask mEnableVellux, so ResetAnimation can still hide the mesh after switching the
    // crowd player off.
    if (mGPUPlayer)
        mGPUPlayer->ShowMesh(enable);
}

bool ZoActorEntity::PlayVelluxAnimation(const std::string& clipName, float fadeLength, float speed)
{
    HOOK(this, clipName, fadeLength, speed);
    if (!mEnableVellux || !mGPUPlayer)
        return false;
    mGPUPlayer->Speed(speed);
    mGPUPlayer->CrossFade(clipName, fadeLength);
    return true;
}

void ZoActorEntity::StopVelluxAnimation()
{
    HOOK_VOID(this);
    if (mEnableVellux && mGPUPlayer)
        mGPUPlayer->Stop();
}

// The ragdoll

bool ZoActorEntity::ShowRagDollEffect(const vec3& force, const vec3& angularVelocity)
{
    HOOK(this, force, angularVelocity);
    // Without a ragdoll component this gives false, while SetMess and SetDrag drop their value.
    return mRagdollComp && mRagdollComp->AddForceToRagdollOnce(force, angularVelocity);
}

void ZoActorEntity::SetMess(float mess)
{
    HOOK_VOID(this, mess);
    if (mRagdollComp)
        mRagdollComp->Mass(mess);
}

void ZoActorEntity::SetDrag(float drag)
{
    HOOK_VOID(this, drag);
    if (mRagdollComp)
        mRagdollComp->Drag(drag);
}
