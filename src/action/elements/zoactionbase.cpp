/*
 * Keeps the clock and the flags that decide when an element fires. A play runs SetData, Start and
 * SetLocalTime, then Update in each frame, which leads to BeginAction in the first pass and to
 * LoopBeginAction after LoopTrigger. OnStop puts the flags and the clock back but keeps the record
 * and the bar, which some overrides still read after calling it; OnDestroy lets go of both.
 */
#include "action/elements/zoactionbase.h"

#include "action/zologicactionbar.h"
#include "entity/zoactorentity.h"
#include "script/hook.h"

ZoActorEntity* ZoActionBase::ActorEntity() const
{
    return ActionBar ? ActionBar->ActorEntity() : nullptr;
}

ZoActorEntity* ZoActionBase::LoadedActor() const
{
    ZoActorEntity* const actor = ActorEntity();
    return actor && actor->IsLoaded() ? actor : nullptr;
}

bool ZoActionBase::IsTypeAction(ZoActionDataType type) const
{
    HOOK(this, type);
    return ActionData && ActionData->ActionType == type;
}

// A play, in its order

void ZoActionBase::SetData(ZoActionData* data)
{
    HOOK_VOID(this, data);
    if (ActionData.Identity() != data)
        ActionData = data;
    IsNewActionData = true;
}

void ZoActionBase::Start()
{
    HOOK_VOID(this);
    // SetLocalTime compares with this value and OnStop does not clear it, so Start has to come
    // first, or the time of an earlier record would decide.
    PlayTriggerTime = ActionData ? ActionData->TriggerTime : 0;
}

void ZoActionBase::SetLocalTime(float localTime)
{
    HOOK_VOID(this, localTime);
    LocalTime = localTime;
    // With a trigger time of 0.5, a play that starts at 0.8 skips the element, while one that
    // starts at exactly 0.5 still fires it in the next CheckTrigger.
    if (localTime > 0 && localTime > PlayTriggerTime)
    {
        mTriggered = true;
        mFirstTriggered = false;
    }
}

[[gnu::flatten]] void ZoActionBase::Update() // runs for every element in every frame
{
    HOOK_VOID(this);
    CheckTrigger();
}

void ZoActionBase::CheckTrigger()
{
    HOOK_VOID(this);
    if (mTriggered || LocalTime < PlayTriggerTime)
        return;
    // Marked before the call, so an element whose BeginAction fails is not tried again in every
    // frame.
    mTriggered = true;
    if (mFirstTriggered)
        BeginAction();
    else
        LoopBeginAction();
}

bool ZoActionBase::CanPlay()
{
    HOOK(this);
    const ZoActorEntity* const actor = LoadedActor();
    return actor && actor->Visible();
}

bool ZoActionBase::BeginAction()
{
    HOOK(this);
    if (!CanPlay())
        return false;
    Enable = true;
    return true;
}

void ZoActionBase::LoopTrigger()
{
    HOOK_VOID(this);
    mTriggered = mFirstTriggered = false;
}

bool ZoActionBase::LoopBeginAction()
{
    HOOK(this);
    return true;
}

void ZoActionBase::OnStopImmediately()
{
    HOOK_VOID(this);
    OnStop();
}

void ZoActionBase::OnStop()
{
    HOOK_VOID(this);
    mTriggered = Enable = IsNewActionData = false;
    mFirstTriggered = true;
    LocalTime = 0;
}

void ZoActionBase::OnDestroy()
{
    HOOK_VOID(this);
    if (IsNewActionData) // one that has stopped would end what others have begun since
        OnStop();
    // Overrides of OnStop use the record and the bar, so these are cleared only after the stop.
    PlayTriggerTime = 0;
    ActionData = nullptr;
    ActionBar = nullptr;
}

// What only some kinds have a use for

bool ZoActionBase::OnResetSpeed(float speedRatio)
{
    HOOK(this, speedRatio);
    return true;
}

void ZoActionBase::OnStopPlayAction()
{
    HOOK_VOID(this);
}

void ZoActionBase::SetActionLocalTime(float time)
{
    HOOK_VOID(this, time);
    LocalTime = time;
}

void ZoActionBase::ChangeHanger()
{
    HOOK_VOID(this);
}

void ZoActionBase::PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType)
{
    HOOK_VOID(this, priority, stayType);
}

bool ZoActionBase::HasMissing()
{
    HOOK(this);
    return false;
}

void ZoActionBase::SetDirty()
{
    HOOK_VOID(this);
}

void ZoActionBase::OnActionActived(bool active)
{
    HOOK_VOID(this, active);
}

bool ZoActionBase::CheckAction()
{
    HOOK(this);
    return false;
}
