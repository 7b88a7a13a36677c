/*
 * Runs one action on a character: SetParam and SetActionData fill the bar, Start sets the clock
 * and starts the elements, Update moves the clock on and hands the time to them, and Reset stops
 * them and clears the clock. An element's step can lead back into this bar, so stops are counted
 * in mStops, and a walk that sees the count change ends and gives false. Start and Update then
 * return without touching the members, as the bar may be in the pool. While mLifeOver is set, the
 * clock stands still.
 */
#include "action/zologicactionbar.h"

#include "action/elements/zoactionbase.h"
#include "action/zologicactionbarman.h"
#include "entity/animator/zoentityanimator.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "frame/zoengineroot.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

#include <cmath>

namespace
{

/// After a frame longer than this an action goes on by the short step, so that a hitch skips nothing.
constexpr float LONGEST_BAR_STEP = 0.5f, SHORT_BAR_STEP = 0.033f;

} // namespace

ZoLogicActionBar::ZoLogicActionBar() = default;

// The link and the elements can be held elsewhere and outlive the bar, so their pointers back to
// it are cleared here.
ZoLogicActionBar::~ZoLogicActionBar()
{
    if (mLink)
        mLink->bar = nullptr;
    for (const auto& element : mListComponent)
        element->ActionBar = nullptr;
}

// Setting up

void ZoLogicActionBar::SetParam(const ZoActionParam& param, ZoEntityComponent* owner)
{
    HOOK_VOID(this, param, owner);
    mParam = param;
    Owner(owner);
    mOwnerModel = dynamic_cast<ZoEntityModel*>(owner);
    mActorEntity = owner ? owner->ActorEntity() : nullptr;
    SpeedRatio = param.speedRatio;
    const ZoActorEntityPool* const actors = ZoEngineRoot::ActorEntityPool();
    mTarget = actors ? actors->GetEntityByEntityID(param.targetentityid) : nullptr;
}

void ZoLogicActionBar::SetActClipTimeInNormalize(float start)
{
    HOOK_VOID(this, start);
    mParam.cliptimeInNormalize = start;
}

bool ZoLogicActionBar::SetActionData(ZoEntityActionData* action, bool create)
{
    HOOK(this, action, create);
    if (!action)
        return false;
    mEnable = mLifeOver = true;
    mActData = action;

    if (ZoEngineRoot::IsEditor())
    {
        action->ActionBar(this);
        mListComponent.clear();
        for (const auto& record : action->LstData)
            AddElement(ZoActionBase::CreateActionBase(record->ActionType), record);
        return true;
    }

    // Marks the elements as old and relies on SetData to raise the flag again; what is still
    // unmarked after the loop plays a record that this action does not have. If the bar had
    // elements for records 1 and 2 and now gets 1 and 3, the first is kept, the second released
    // and a third added.
    for (const auto& element : mListComponent)
        element->IsNewActionData = false;
    for (const auto& record : action->LstData)
        if (ZoActionBase* element = GetActionBaseByType(record))
            element->SetData(record);
        else
            AddElement(ZoDraxHelperUtil::GetActionBaseClass(record->ActionType), record);
    // Walks from the back, because erase moves the later elements down by one and an upward walk
    // would skip some.
    for (auto i = std::ssize(mListComponent); i-- > 0;)
        if (const auto place = mListComponent.begin() + i; !(*place)->IsNewActionData)
        {
            ZoDraxHelperUtil::ReleaseActionBaseClass(*place);
            mListComponent.erase(place);
        }
    return true;
}

void ZoLogicActionBar::AddElement(engine::Ref<ZoActionBase> element, ZoActionData* record)
{
    if (!element)
        return;
    element->ActionBar = this;
    mListComponent.emplace_back(std::move(element))->SetData(record);
}

ZoActionBase* ZoLogicActionBar::GetActionBaseByType(const ZoActionData* record) const
{
    HOOK(this, record);
    for (const auto& element : mListComponent)
        if (element->ActionData.Identity() == record)
            return element;
    return nullptr;
}

// Playing

template <class Step>
bool ZoLogicActionBar::RunElements(Step step, bool backwards)
{
    return ForEachElement(
        [&, stops = mStops](ZoActionBase& element)
        {
            step(element);
            // The count changed inside the step, so the stop reached this element before the step
            // had finished, and what the step started afterwards may still be running.
            if (stops != mStops) [[unlikely]]
                StopOnceMore(element);
        },
        backwards);
}

void ZoLogicActionBar::StopOnceMore(ZoActionBase& element)
{
    element.OnStop();
    // That may have ended the animation of the action that took this one's place.
    if (const engine::Ref<ZoLogicActionBarMan> player = mActorEntity ? mActorEntity->ActionMan() : nullptr)
        player->CheckAction();
}

void ZoLogicActionBar::Start()
{
    const std::uint32_t stops = mStops;
    HOOK_OVER_VOID(ZoBaseComponent::Start(), this);
    if (!mActData)
        return;
    RecordPosition();
    // RecordPosition can run a script that destroys the bar, and OnDestroy clears mActData, so it
    // is tested a second time.
    const float lifeTime = ZoActionDef::FixCorrectTime(mActData ? mActData->LiftTime : 0);
    if (stops != mStops) // by a script that hooks one of the steps above
        return;
    ActionLifeCycleTime = lifeTime;
    ActionLifeCycleTimeOnMove = mActData->LiftTimeOnMove;
    if (!std::isfinite(mParam.cliptimeInNormalize * lifeTime)) // it would never end
        mParam.cliptimeInNormalize = 0;
    LocalTime = mParam.cliptimeInNormalize * lifeTime;
    // An action of 2 seconds that shall last 4000 milliseconds gets the speed 2 / 4 = 0.5. A
    // length near 0 is left out, since it would give a speed near 0, and at 0 Update stands still.
    if (mParam.playTatalTime > 0 && !ZoMathUtil::FloatEqual(lifeTime, 0, 0.01f))
        SpeedRatio = lifeTime / (mParam.playTatalTime * 0.001f);

    mLifeOver = false; // already for what the first elements ask of the player
    const bool goesOn = RunElements(
        [&](ZoActionBase& element)
        {
            element.Start();
            element.SetLocalTime(LocalTime);
            element.CheckTrigger();
        });
    if (goesOn && mOwnerModel && mOwnerModel->ActionBarMan())
        mOwnerModel->ActionBarMan()->OnActionChanged();
}

void ZoLogicActionBar::RecordPosition()
{
    HOOK_VOID(this);
    if (mActorEntity)
        BeginCastPos = mActorEntity->Position();
    if (const ZoEntity* const target = Target())
        BeginTargetPos = target->Position();
}

void ZoLogicActionBar::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoBaseComponent::Update(deltaTime), this, deltaTime);
    // The form !(SpeedRatio > 0) also holds for NaN, which therefore stands still like 0 and
    // negative speeds.
    if (!mActorEntity || !mActorEntity->IsLoaded() || !mActData || mLifeOver || !mEnable || !(SpeedRatio > 0))
        return;
    LocalTime += (deltaTime > LONGEST_BAR_STEP ? SHORT_BAR_STEP : deltaTime) * SpeedRatio;
    const bool wraps = mActData->IsLoop && LocalTime >= ActionLifeCycleTime;
    // The old pass is finished before the clock wraps. With a length of 2 and the clock at 2.05,
    // an element with a trigger time of 1.98 is checked now with its time at 2; afterwards the
    // clock goes to 0.05.
    if (wraps && !EndPass())
        return;
    if (wraps) // from an infinite time it would wrap in every frame for good
        LocalTime = std::isinf(LocalTime) ? 0 : LocalTime - ActionLifeCycleTime;

    // The time is copied, so the elements all get the same one even if a step moves the bar's
    // clock.
    const bool goesOn = RunElements(
        [wraps, time = LocalTime](ZoActionBase& element)
        {
            element.LocalTime = time;
            if (wraps)
                element.LoopTrigger();
            element.Update();
        });
    if (!goesOn || !HasRunOut())
        return;
    // Outside the editor the elements are not stopped here: the clock halts, and CanPlayAction
    // lets the same action in again.
    if (ZoEngineRoot::IsEditor())
        StopAction(false);
    else
        mLifeOver = true;
}

bool ZoLogicActionBar::EndPass()
{
    return RunElements(
        [end = ActionLifeCycleTime](ZoActionBase& element)
        {
            if (element.PlayTriggerTime >= end)
                return;
            element.LocalTime = end;
            element.CheckTrigger();
        });
}

bool ZoLogicActionBar::HasRunOut() const
{
    if (mActData->IsLoop || ActionLifeCycleTime <= 0)
        return false;
    // With lengths of 2 and 1.2 seconds, the action ends in the first frame from 1.2 on in which
    // the model runs a move action, and otherwise at 2.
    return LocalTime >= ActionLifeCycleTime ||
           (LocalTime >= ActionLifeCycleTimeOnMove && mOwnerModel && mOwnerModel->IsMoveActionRun());
}

bool ZoLogicActionBar::ResetSpeed(float speed)
{
    HOOK(this, speed);
    if (!mActData || std::isnan(speed))
        return false;
    if (ZoMathUtil::FloatEqual(SpeedRatio, speed, 0.01f))
        return true;
    SpeedRatio = speed;
    bool all = true;
    // The &= calls OnResetSpeed even after another element has refused, so one refusal does not
    // leave the rest at the old speed. For an action that is over, only the number is stored.
    if (!mLifeOver)
        ForEachElement([&](ZoActionBase& element) { all &= element.OnResetSpeed(speed); });
    return all;
}

// Stopping

void ZoLogicActionBar::StopAction(bool immediately)
{
    HOOK_VOID(this, immediately);
    StopActionBase(immediately);
    mLifeOver = true;
}

void ZoLogicActionBar::StopActionBase(bool immediately)
{
    HOOK_VOID(this, immediately);
    // Counted before the walk begins, so this walk takes the new count as its own and runs on,
    // while walks already under way see the change and end.
    ++mStops;
    ForEachElement(
        [&](ZoActionBase& element)
        {
            if (immediately)
                element.OnStopImmediately();
            else
                element.OnStop();
        });
}

void ZoLogicActionBar::StopAnim(std::uint32_t clipNameHash, bool immediately)
{
    HOOK_VOID(this, clipNameHash, immediately);
    if (ZoEntityAnimator* animator = mActorEntity ? mActorEntity->AnimatorComp() : nullptr)
        animator->StopActionAnimation(this, clipNameHash, immediately);
}

void ZoLogicActionBar::Reset(bool immediately)
{
    HOOK_VOID(this, immediately);
    StopAction(immediately);
    ClearData();
}

// The action, the request and the elements stay, which lets SetActionData use the elements again.
void ZoLogicActionBar::ClearData()
{
    HOOK_VOID(this);
    ActionLifeCycleTime = ActionLifeCycleTimeOnMove = LocalTime = 0;
    BeginCastPos = BeginTargetPos = engine::vec3(0);
    SpeedRatio = 1;
    mTarget = nullptr;
}

// During a walk this only sets the flag. ForEachElement calls it again when a walk ends, and the
// outermost one, with mWalks back at 0, releases the bar.
void ZoLogicActionBar::GiveBack()
{
    mIsGiveBackDue = IsBusy();
    if (!mIsGiveBackDue)
        ZoDraxHelperUtil::ReleaseActionBarClass(this);
}

void ZoLogicActionBar::OnDestroy()
{
    HOOK_OVER_VOID(ZoBaseComponent::OnDestroy(), this);
    ++mStops;
    ForEachElement([](ZoActionBase& element) { ZoDraxHelperUtil::ReleaseActionBaseClass(&element); });
    mListComponent.clear();
    ClearData();
    if (const auto link = std::exchange(mLink, nullptr))
        link->bar = nullptr;
    mActData = nullptr;
    mActorEntity = nullptr;
    mOwnerModel = nullptr;
    ZoBaseComponent::OnDestroy();
}

// Queries

bool ZoLogicActionBar::IsActionBar(std::uint32_t nameHash) const
{
    HOOK(this, nameHash);
    return mActData && mActData->IsActionName(nameHash);
}

bool ZoLogicActionBar::IsLoop() const
{
    HOOK(this);
    return mActData && mActData->IsLoop;
}

LOADPRIORITY ZoLogicActionBar::GetPriority() const
{
    HOOK(this);
    return mActData ? mActData->GetPriority() : LOADPRIORITY::LOW;
}

bool ZoLogicActionBar::IsBranch(std::int32_t branch) const
{
    HOOK(this, branch);
    return !mActData || mActData->IsBranch(branch);
}

// Holds back only the same action; a different one is let in at once. Without restart, this one
// has to be over. A restart by a hit is refused on a boss until the action is over, and on a
// monster until hitlimittime has passed: with 0.2, a request 0.15 seconds into the pass is
// refused.
bool ZoLogicActionBar::CanPlayAction(const ZoActionParam& param) const
{
    HOOK(this, param);
    if (ZoEngineRoot::IsEditor() || !IsActionBar(param.actNameHashCode))
        return true;
    if (!param.restart)
        return mLifeOver;
    if (!param.playhitattack)
        return true;
    if (!mActorEntity)
        return false;
    if (mActorEntity->EntityType == ENTITY_TYPE::BOSS_MONSTER)
        return mLifeOver;
    return mActorEntity->EntityType != ENTITY_TYPE::MONSTER || GetActionLocalTime() >= param.hitlimittime;
}

// The test for 0 avoids a NaN from fmod. With the clock at 4.5 and a length of 2 this gives 0.5,
// whereas GetActionLocalTimePercent does not wrap and gives 2.25.
float ZoLogicActionBar::GetActionLocalTime() const
{
    HOOK(this);
    return ActionLifeCycleTime == 0 ? 0 : std::fmod(LocalTime, ActionLifeCycleTime);
}

float ZoLogicActionBar::GetActionLocalTimePercent() const
{
    HOOK(this);
    return ActionLifeCycleTime == 0 ? 0 : LocalTime / ActionLifeCycleTime;
}

float ZoLogicActionBar::GetMoveLeftTime() const
{
    HOOK(this);
    ZoEntityAnimator* const animator = mActorEntity ? mActorEntity->AnimatorComp() : nullptr;
    return animator ? animator->GetMoveLeftTime() : 0;
}

// For all elements

void ZoLogicActionBar::PlayActionAtEnd()
{
    HOOK_VOID(this);
    ForEachElement([](ZoActionBase& element) { element.OnStopPlayAction(); });
}

bool ZoLogicActionBar::CheckAction()
{
    HOOK(this);
    bool any = false;
    const bool goesOn =
        RunElements([&](ZoActionBase& element)
                    { any |= element.ActionType != ZoActionDataType::AnimationQueue && element.CheckAction(); });
    // The animation elements come last. Their check stands to the left of the || so that it runs
    // even if another element has already reported something, and goesOn keeps it away from a
    // stopped bar.
    return (goesOn && CheckElements(ZoActionDataType::AnimationQueue)) || any;
}

bool ZoLogicActionBar::CheckElements(ZoActionDataType kind)
{
    bool any = false;
    const bool backwards = kind == ZoActionDataType::AnimationQueue; // of several on a layer, the last one goes on
    RunElements([&](ZoActionBase& element) { any |= element.ActionType == kind && element.CheckAction(); }, backwards);
    return any;
}

void ZoLogicActionBar::ChangeHanger()
{
    HOOK_VOID(this);
    ForEachElement([](ZoActionBase& element) { element.ChangeHanger(); });
}

void ZoLogicActionBar::OnActionActived(bool active)
{
    HOOK_VOID(this, active);
    RunElements([&](ZoActionBase& element) { element.OnActionActived(active); });
}

void ZoLogicActionBar::SetDirty()
{
    HOOK_VOID(this);
    ForEachElement([](ZoActionBase& element) { element.SetDirty(); });
}

bool ZoLogicActionBar::HasMissing()
{
    HOOK(this);
    bool missing = false;
    // Once one element has something missing, the others are no longer asked.
    ForEachElement([&](ZoActionBase& element) { missing = missing || element.HasMissing(); });
    return missing;
}
