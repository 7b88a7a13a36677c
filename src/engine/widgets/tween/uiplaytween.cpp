/*
 * Starts a group of tweeners together and counts them down to one common finish. Play finds the
 * tweeners, adds a callback to each of the group and counts it in mActive; each report lowers the
 * count, and the last one runs the finish handlers. The update pass ends tweeners that can't move
 * because their node is inactive, and may then switch the target off. Handlers can start another
 * play from inside these methods, so mPlays is compared before older state is cleared or used
 * again.
 */
#include "engine/widgets/tween/uiplaytween.h"

#include "engine/widgets/pass.h"
#include "engine/widgets/tween/uitweener.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto playTweenType = Register<UIPlayTween>("UIPlayTween").Base<Component>();
const bool playTweenChoicesAreNamed =
    Enumeration::Enter<UIPlayTween::Trigger>({{"None", 14}}) &&
    Enumeration::Enter<UIPlayTween::Direction>({{"Reverse", -1}, {"Forward", 1}}) &&
    Enumeration::Enter<UIPlayTween::EnableCondition>({{"DoNothing", 0}, {"EnableThenPlay", 1}}) &&
    Enumeration::Enter<UIPlayTween::DisableCondition>(
        {{"DisableAfterReverse", -1}, {"DoNotDisable", 0}, {"DisableAfterForward", 1}});

} // namespace

void UIPlayTween::UpdateUIPlayTween()
{
    HOOK_VOID();
    StepAll(msUIPlayTweens,
            [](UIPlayTween& play)
            {
                // Enabled puts the component in the list, but it is stepped only after First has
                // run.
                if (play.mStarted)
                    play._Update();
            });
}

Node* UIPlayTween::Target() const
{
    return tweenTarget ? tweenTarget.Get() : GetNode();
}

// Keeps one cache for the target's own tweeners and one for those below it, so switching
// includeChildren doesn't mix them. A new target empties both. The result is a copy, which callers
// can walk while a handler makes the caches change.
UIPlayTween::Tweens UIPlayTween::FindTweens(bool useCache)
{
    const Node* const target = Target();
    if (!target)
        return {};
    if (std::exchange(mCachedTarget, target->InstanceId()) != target->InstanceId())
        mChildrenTweens = mSelfTweens = std::nullopt;
    std::optional<Tweens>& cached = includeChildren ? mChildrenTweens : mSelfTweens;
    if (!cached || !useCache)
    {
        const auto found = includeChildren ? target->GetAllBelow<UITweener>(true) : target->GetAll<UITweener>();
        cached.emplace(found.begin(), found.end());
    }
    return *cached;
}

bool UIPlayTween::Play(bool forward, bool forceResetToBegining, bool useCache)
{
    HOOK(this, forward, forceResetToBegining, useCache);
    const Ref<UIPlayTween> keep = this;
    // The old callbacks go before the count is set to 0; otherwise a tweener of the last play
    // could lower the new count.
    LeaveTweens();
    ++mPlays;
    mActive = 0;
    if (Target() && !Target()->IsActive() && ifDisabledOnPlay == EnableCondition::EnableThenPlay)
        Target()->Activate(true);
    // Asked after the activation above, which may have just made the target visible.
    const bool isSeen = Target() && Target()->IsActive();
    const Tweens tweens = FindTweens(useCache);
    mTweens = tweens;

    bool hasStarted = false;
    for (const Ref<UITweener>& tween : tweens)
        if (tween && tween->tweenGroup == tweenGroup)
        {
            // Reverse flips the request: Play(true) runs the tweeners backward, and Play(false)
            // runs them forward.
            StartTween(*tween, forward != (playDirection == Direction::Reverse), forceResetToBegining);
            hasStarted = true;
        }
    if (!isSeen)
        EndUnseen();
    if (!isSeen || !hasStarted)
        ForceFinishTween();
    return isSeen && hasStarted;
}

void UIPlayTween::StartTween(UITweener& tween, bool forward, bool forceReset)
{
    // Counted and listened to before the tweener plays, so that a finish reported from within Play
    // would find its count.
    ++mActive;
    tween.onFinished.Add(GetOnFinishedCallback(), true);
    // Worked out before Play, which enables the tweener. The reset itself comes after Play because
    // it goes to the start of the direction just set: factor 1 for a backward play.
    const bool resets = resetOnPlay || (!tween.IsEnabled() && (forceReset || resetIfDisabled));
    tween.Play(forward);
    if (resets)
        tween.ResetToBeginning();
}

/// Stops listening to the tweeners of an earlier play, which must not count for the next one.
void UIPlayTween::LeaveTweens()
{
    for (const Ref<UITweener>& tween : mTweens)
        if (tween)
            tween->onFinished.Remove(GetOnFinishedCallback());
}

void UIPlayTween::Stop()
{
    HOOK_VOID(this);
    StopTweens(false, true);
}

void UIPlayTween::StopAll(bool finish)
{
    HOOK_VOID(this, finish);
    StopTweens(true, finish);
}

// Disabling a tweener doesn't run its finish handlers, so an unfinished play has to be finished
// here by hand. If a handler starts the next play, mPlays has changed and the new count is left
// alone.
void UIPlayTween::StopTweens(bool allGroups, bool finish)
{
    const Ref<UIPlayTween> keep = this;
    for (const Ref<UITweener>& tween : FindTweens(true))
        if (tween && (allGroups || tween->tweenGroup == tweenGroup))
            tween->Enable(false);
    LeaveTweens();
    const int play = mPlays;
    if (finish && !onFinished.IsEmpty() && mActive > 0)
        ForceFinishTween();
    eventReceiver = nullptr;
    current = nullptr;
    if (play == mPlays)
        mActive = 0;
}

// Without force, each tweener's own direction decides: for one told to play backward the start is
// factor 1, while force with toStart gives 0.
void UIPlayTween::Reset(bool toStart, bool force)
{
    HOOK_VOID(this, toStart, force);
    const int group = tweenGroup;
    for (const Ref<UITweener>& tween : FindTweens(true))
    {
        if (!tween || tween->tweenGroup != group)
            continue;
        if (force)
            tween->ForceResetToBeginning(toStart, true);
        else if (toStart)
            tween->ResetToBeginning();
        else
            tween->RestToEnd();
    }
}

void UIPlayTween::ForceFinishTween()
{
    HOOK_VOID(this);
    // With the count at 1, OnFinished takes this for the last report, however many were due.
    // Tweeners that report later find 0 and are ignored.
    mActive = 1;
    OnFinished();
}

void UIPlayTween::SetOnFinishedCallback(EventDelegate::Callback callback)
{
    HOOK_VOID(this, callback);
    const Ref<UIPlayTween> keep = this;
    if (!onFinished.IsEmpty() && mActive > 0)
        ForceFinishTween();
    onFinished.Clear();
    // An empty callback only clears the list. The old handlers may have run just before, so keep
    // is tested again.
    if (callback && keep)
        onFinished.Add(std::move(callback));
}

// LeaveTweens and EndTween remove the callback by building it again, so it must stay equal for the
// same object.
EventDelegate::Callback UIPlayTween::GetOnFinishedCallback()
{
    HOOK(this);
    return {this, &UIPlayTween::OnFinished};
}

// With three tweeners the count goes 3, 2, 1, 0, and only the last step passes the guard. The
// previous current is put back afterwards, so a play that finishes inside another's handler
// doesn't lose the outer one. The receiver is taken out before the message, so it is told once.
void UIPlayTween::OnFinished()
{
    HOOK_VOID(this);
    if (mActive <= 0 || --mActive > 0)
        return;
    const Ref<UIPlayTween> keep = this, outer = std::exchange(current, keep);
    onFinished.Execute();
    if (const Ref<Node> receiver = std::exchange(eventReceiver, nullptr); receiver && !callWhenFinished.empty())
        receiver->Send(callWhenFinished);
    current = outer;
}

void UIPlayTween::_Update()
{
    HOOK_VOID(this);
    CheckTweenState();
    if (disableWhenFinished != DisableCondition::DoNotDisable && !mTweens.empty())
        DisableTargetWhenDone();
}

/// Ends tweeners on inactive nodes. They are never stepped, so their play would never end.
void UIPlayTween::CheckTweenState()
{
    HOOK_VOID(this);
    const int play = mPlays;
    // False as soon as the play has finished or a handler has started another one, whose tweeners
    // this pass must not touch.
    const auto isWaiting = [&] { return mActive > 0 && play == mPlays; };
    for (std::size_t i = 0; isWaiting() && i < mTweens.size(); ++i)
    {
        const Ref<UITweener> tween = mTweens[i];
        if (!tween || tween->tweenGroup != tweenGroup || !tween->IsEnabled())
            continue;
        // One tweener that can still move keeps the play going, so the rest wait for a later pass.
        if (tween->GetNode()->IsActive())
            return;
        EndTween(*tween);
        if (tween->style == UITweener::Style::Once)
            OnFinished();
    }
    // Nothing is running, yet reports are still due. With a Once and a Loop tweener on inactive
    // nodes, the count goes from 2 to 1, as the Loop is ended without a report, and the play is
    // finished here.
    if (isWaiting())
        ForceFinishTween();
}

/// Leaves a target that is switched off as the play would have left it. What loops goes on when it is switched on.
void UIPlayTween::EndUnseen()
{
    LeaveTweens();
    const Tweens tweens = std::exchange(mTweens, {}); // a value that changes may reach a script, which plays again
    const int play = mPlays;
    for (const Ref<UITweener>& tween : tweens)
        if (tween && tween->tweenGroup == tweenGroup && tween->style == UITweener::Style::Once)
            EndTween(*tween);
    if (disableWhenFinished == DisableCondition::DoNotDisable || tweens.empty() || play != mPlays)
        return;
    // Put back only for DisableTargetWhenDone, which walks mTweens.
    mTweens = tweens;
    DisableTargetWhenDone();
    mTweens.clear();
}

// The callback is removed without being run, so reporting is up to the caller: CheckTweenState
// calls OnFinished, while EndUnseen leaves it to Play.
void UIPlayTween::EndTween(UITweener& tween)
{
    const float end = tween.IsPlayForward() ? 1 : 0;
    tween.tweenFactor(end); // a reset would take one that slides "to where it stands" for there already
    tween.Sample(end, false);
    tween.Enable(false);
    tween.onFinished.Remove(GetOnFinishedCallback());
}

// Waits until no tweener of the group is enabled. The target is switched off only if they all
// ended in the named direction; a single one that went the other way keeps it on. Clearing mTweens
// makes this happen once for each play.
void UIPlayTween::DisableTargetWhenDone()
{
    bool isNamedDirection = true;
    for (const Ref<UITweener>& tween : mTweens)
        if (tween && tween->tweenGroup == tweenGroup)
        {
            if (tween->IsEnabled())
                return;
            isNamedDirection &=
                tween->IsPlayForward() == (disableWhenFinished == DisableCondition::DisableAfterForward);
        }
    LeaveTweens();
    mTweens.clear();
    if (isNamedDirection && Target())
        Target()->Activate(false);
}

void UIPlayTween::First()
{
    HOOK_VOID(this);
    mStarted = true;
}

void UIPlayTween::Enabled()
{
    HOOK_VOID(this);
    msUIPlayTweens.push_back(this);
}

void UIPlayTween::Disabled()
{
    HOOK_VOID(this);
    std::erase(msUIPlayTweens, this);
}

void UIPlayTween::Dead()
{
    // The list holds plain pointers, so this one must be gone from it before the object is.
    std::erase(msUIPlayTweens, this);
    LeaveTweens();
    mTweens.clear();
    mChildrenTweens = mSelfTweens = std::nullopt;
    onFinished.Clear();
    Component::Dead();
}

void UIPlayTween::Describe(Fields& f)
{
    f("tweenTarget", tweenTarget);
    f("tweenGroup", tweenGroup);
    f("includeChildren", includeChildren);
    f("trigger", trigger);
    f("playDirection", playDirection);
    f("resetOnPlay", resetOnPlay);
    f("resetIfDisabled", resetIfDisabled);
    f("ifDisabledOnPlay", ifDisabledOnPlay);
    f("disableWhenFinished", disableWhenFinished);
    onFinished.Describe(f, "onFinished");
    f("eventReceiver", eventReceiver);
    f("callWhenFinished", callWhenFinished);
}

} // namespace engine
