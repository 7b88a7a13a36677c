/*
 * Asks the character's animator to play the clip of a record and keeps it in step with the bar.
 * BeginAction starts the clip through PlayAnim, CheckAction asks for the same clip at the point it
 * should have reached, and both kinds of stop go through Stop. Request builds the parameters for
 * playing and reads ActionBar unchecked, so its callers first make sure that there is an actor.
 */
#include "action/elements/zoanimationaction.h"

#include "action/data/zoactionanimationdata.h"
#include "action/zologicactionbar.h"
#include "engine/services/text.h"
#include "entity/animator/zoentityanimator.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

std::uint32_t ZoAnimationAction::AnimationHash() const
{
    const auto* const data = GetData<ZoActionAnimationData>();
    // A hash other than 0 also proves that the record, the actor and therefore ActionBar exist;
    // PlayAnim and CheckAction rely on this.
    return data && ActorEntity() ? data->AnimPathNameHash : 0;
}

ZoAnimationParam ZoAnimationAction::Request(float start) const
{
    ZoAnimationParam request(GetData<ZoActionAnimationData>());
    request.SpeedRatio = ActionBar->SpeedRatio;
    request.IsLoop = ActionBar->IsLoop();
    request.CliptimeInNormalize = start;
    return request;
}

// Leaves out the base's test for a late start. With a trigger time of 0.5 and a start at 0.8 the
// element stays unfired, so the next CheckTrigger starts the clip instead of skipping it.
void ZoAnimationAction::SetLocalTime(float localTime)
{
    HOOK_OVER_VOID(ZoActionBase::SetLocalTime(localTime), this, localTime);
    LocalTime = localTime;
}

bool ZoAnimationAction::CanPlay()
{
    HOOK_OVER(ZoActionBase::CanPlay(), this);
    return !ZoActionDef::DebugNoAction && ZoActionBase::CanPlay();
}

bool ZoAnimationAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    PlayAnim();
    return true;
}

void ZoAnimationAction::PlayAnim()
{
    HOOK_VOID(this);
    if (!AnimationHash())
        return;
    ActorEntity()->PlayActionAnimation(Request(ActionBar->Param().cliptimeInNormalize));
    Enable = true;
}

void ZoAnimationAction::LoopTrigger()
{
    HOOK_OVER_VOID(ZoActionBase::LoopTrigger(), this);
    // mTriggered is left alone, so a clip that has started is not fired again in the next pass.
    // CheckAction reads mFirstTriggered to tell the passes apart.
    mFirstTriggered = false;
}

bool ZoAnimationAction::CheckAction()
{
    HOOK_OVER(ZoActionBase::CheckAction(), this);
    if (!AnimationHash() || !mTriggered)
        return false;
    if (ActionBar->IsLoop())
        return ActorEntity()->SynchronousMotion(
            Request(mFirstTriggered ? ActionBar->Param().cliptimeInNormalize : 0.99f));

    const float lifeTime = ActionBar->ActionLifeCycleTime;
    if (!(lifeTime > 0)) // one without an end keeps its last pose
        return ActorEntity()->SynchronousMotion(Request(1));
    // At time 2, with a trigger time of 1 and a life of 4, the share is 0.25. Once it reaches 1
    // the clip is over and nothing is restored.
    const float share = (LocalTime - PlayTriggerTime) / lifeTime;
    return share < 1 && ActorEntity()->SynchronousMotion(Request(share));
}

bool ZoAnimationAction::OnResetSpeed(float speedRatio)
{
    HOOK_OVER(ZoActionBase::OnResetSpeed(speedRatio), this, speedRatio);
    ZoEntityAnimator* const animator = AnimationHash() ? ActorEntity()->AnimatorComp() : nullptr;
    return animator && animator->ResetActionAnimSpeed(AnimationHash(), speedRatio);
}

void ZoAnimationAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    Stop(false);
}

// Calls Stop itself, since the base version would go to OnStop, which passes false for the
// immediate stop.
void ZoAnimationAction::OnStopImmediately()
{
    HOOK_OVER_VOID(ZoActionBase::OnStopImmediately(), this);
    Stop(true);
}

void ZoAnimationAction::Stop(bool immediately)
{
    if (const auto* data = GetData<ZoActionAnimationData>(); data && ActionBar)
        ActionBar->StopAnim(data->AnimPathNameHash, immediately);
    ZoActionBase::OnStop();
}

// In the editor

void ZoAnimationAction::SetActionLocalTime(float time)
{
    HOOK_OVER_VOID(ZoActionBase::SetActionLocalTime(time), this, time);
    ZoActionBase::SetActionLocalTime(time);
    ZoEntityAnimator* const animator = ActorEntity() ? ActorEntity()->AnimatorComp() : nullptr;
    if (!animator || !GetData<ZoActionAnimationData>())
        return ZoLogMan::LogMsg("cant find animcomp in SetActionLocalTime of ");
    ZoAnimationParam request = Request(time);
    animator->SetAnimationTime(request);
}

bool ZoAnimationAction::HasMissing()
{
    HOOK_OVER(ZoActionBase::HasMissing(), this);
    const auto* const data = GetData<ZoActionAnimationData>();
    return data && data->Animation().empty();
}

void ZoAnimationAction::SetAnimName()
{
    HOOK_VOID(this);
    auto* const data = GetData<ZoActionAnimationData>();
    // The text "null" counts as no clip, just like an empty path.
    if (!ZoEngineRoot::IsEditor() || !data || !ActionBar || data->Animation().empty() || data->Animation() == "null")
        return;
    const float length = ActionBar->GetAnimTimeByAnimName(data->Animation());
    // A length that is not above 0 leaves the record's AnimTime as it was.
    if (length > 0)
        data->AnimTime = length;
    data->IsLoop(engine::Text(ActionBar->IsAnimLoopOfAnimName(data->Animation())));
    if (data->DynTime())
        ActionBar->SetLifeTimeByAnimName(length);
}
