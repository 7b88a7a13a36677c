/*
 * Steps the enabled tweeners and turns elapsed time into a factor that derived classes show. The
 * frame pass and the physics pass share one list, and useFixedUpdate decides which of them moves a
 * tweener. A step goes from _Update, which waits out the delay, to Advance, which moves or wraps
 * the factor, and on to Sample, which applies method and curve and calls OnUpdate. A Once tweener
 * ends in Finish, which disables it and then runs its handlers.
 */
#include "engine/widgets/tween/uitweener.h"

#include "engine/core/time.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/tween/easing.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto tweenerType = Register<UITweener>("UITweener")
                             .Base<Component>()
                             .Operation("PlayForward", &UITweener::PlayForward)
                             .Operation("ResetToBeginning", &UITweener::ResetToBeginning);
const bool tweenMethodsAreNamed = Enumeration::Enter<UITweener::Method>(
    {{"Linear", 0}, {"EaseIn", 1}, {"EaseOut", 2}, {"EaseInOut", 3}, {"BounceIn", 4}, {"BounceOut", 5}});
const bool tweenStylesAreNamed = Enumeration::Enter<UITweener::Style>({{"Once", 0}, {"Loop", 1}, {"PingPong", 2}});

// Stands in for 1 / duration when there is no duration, and also limits how far a single step can
// move the factor.
constexpr float INSTANT_AMOUNT = 1000; // per second

EaseType EaseOf(UITweener::Method method)
{
    switch (method)
    {
    case UITweener::Method::EaseIn:
        return EaseType::easeInSine;
    case UITweener::Method::EaseOut:
        return EaseType::easeOutSine;
    case UITweener::Method::EaseInOut:
        return EaseType::easeInOutSine;
    // The names cross over here: easeOutBounce has its bounces at the end, easeInBounce at the
    // start.
    case UITweener::Method::BounceIn:
        return EaseType::easeOutBounce;
    case UITweener::Method::BounceOut:
        return EaseType::easeInBounce;
    default:
        return EaseType::linear;
    }
}

} // namespace

void UITweener::UpdateUITweener()
{
    HOOK_VOID();
    UpdateThose(false);
}

void UITweener::FixedUpdateUITweener()
{
    HOOK_VOID();
    UpdateThose(true);
}

void UITweener::UpdateThose(bool fixed)
{
    StepAll(msUITweeners,
            [fixed](UITweener& tweener)
            {
                if (tweener.mIsStartCalled && tweener.useFixedUpdate == fixed)
                    tweener._Update();
            });
}

// The type must match exactly, so a tweener of a derived class isn't taken over. One that is found
// again keeps its method, curve, group and finish handlers; only style, timing and progress are
// set anew.
UITweener* UITweener::Begin(Node& node, const Type& kind, float duration, float delay)
{
    const std::vector<UITweener*> all = node.GetAll<UITweener>();
    const auto own = std::ranges::find(all, &kind, [](UITweener* tweener) { return Type::Of(*tweener); });
    UITweener* const tweener = own != all.end() ? *own : static_cast<UITweener*>(node.Add(kind));
    tweener->style = Style::Once;
    tweener->SetDurationInPlaying(duration, delay);
    return tweener;
}

// Shows the end value but, unlike Finish, doesn't run the finish handlers.
void UITweener::FinishIfInstant()
{
    if (duration > 0)
        return;
    const Ref<UITweener> keep = this;
    mFactor = 1;
    Sample(1, true);
    Enable(false);
}

void UITweener::tweenFactor(float factor)
{
    HOOK_VOID(this, factor);
    // Written so that NaN, which fails the comparison, becomes 0.
    mFactor = factor > 0 ? std::min(factor, 1.0f) : 0;
}

float UITweener::AmountPerSecond() const
{
    // A duration of 0.5 gives 2 per second forward and -2 backward.
    HOOK(this);
    return (duration > 0 ? 1 / duration : INSTANT_AMOUNT) * (IsPlayForward() ? 1.0f : -1.0f);
}

bool UITweener::IsPlayForward() const
{
    HOOK(this);
    // A PingPong on its way back runs against its told direction, so one told to play backward
    // moves forward then.
    return mIsForward != mIsReturning;
}

// The factor stays, so a tweener turned round at 0.3 runs from there back to 0. One that was
// disabled waits out its delay again; a running one doesn't.
void UITweener::Play(bool forward)
{
    HOOK_VOID(this, forward);
    mIsForward = forward;
    mIsReturning = false;
    mStarted &= IsEnabled(); // it may have been switched off while it was hidden
    Enable(true);
}

void UITweener::PlayForward()
{
    HOOK_VOID(this);
    Play(true);
}

void UITweener::SetDurationInPlaying(float newDuration, float newDelay)
{
    HOOK_VOID(this, newDuration, newDelay);
    duration = newDuration;
    delay = newDelay;
    mStarted = false;
    mFactor = 0;
    PlayForward();
}

void UITweener::SetOnFinished(EventDelegate::Callback callback)
{
    HOOK_VOID(this, callback);
    onFinished.Set(std::move(callback));
}

void UITweener::ResetToBeginning()
{
    HOOK_VOID(this);
    ForceResetToBeginning(mIsForward, true);
}

void UITweener::RestToEnd()
{
    HOOK_VOID(this);
    ForceResetToBeginning(!mIsForward, true);
}

void UITweener::ForceResetToBeginning(bool toStart, bool sample)
{
    HOOK_VOID(this, toStart, sample);
    mStarted = false;
    mFactor = toStart ? 0 : 1;
    // The present value must be taken before Sample overwrites it.
    TryUseCurrent();
    if (sample)
        Sample(mFactor, false);
}

void UITweener::TryUseCurrent()
{
    HOOK_VOID(this);
    if (fromUseCurrent && GetNode())
        SetStartToCurrentValue();
    if (toUseCurrent && GetNode())
        SetEndToCurrentValue();
}

void UITweener::SetStartToCurrentValue()
{
    HOOK_VOID(this);
    TakeCurrentValue(true);
}

void UITweener::SetEndToCurrentValue()
{
    HOOK_VOID(this);
    TakeCurrentValue(false);
}

void UITweener::Sample(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    const float eased = Ease(EaseOf(method), factor);
    // The curve is read at the eased factor, not at the raw one, so method and curve add up.
    if (GetNode())
        OnUpdate(animationCurve.keys.empty() ? eased : animationCurve.At(eased), isFinished);
}

void UITweener::_Update()
{
    HOOK_VOID(this);
    const float seconds = useFixedUpdate ? Time::FixedStep() : ignoreTimeScale ? Time::UnscaledFrame() : Time::Frame();
    // The first step only loads the delay, and later ones count it down. With a delay of 0.5 and
    // steps of 0.2 it goes 0.5, 0.3, 0.1, -0.1, so the fourth step is the first to move. Without a
    // delay the first step already moves.
    mDelayLeft = std::exchange(mStarted, true) ? mDelayLeft - seconds : delay;
    if (!(mDelayLeft > 0))
        Advance(seconds);
}

void UITweener::Advance(float seconds)
{
    if (seconds > 0)
        mFactor += std::clamp(AmountPerSecond() * seconds, -INSTANT_AMOUNT, INSTANT_AMOUNT);
    const bool hasLeft = mFactor < 0 || mFactor > 1;
    // A factor of exactly 1 hasn't left the range: it is shown as usual, and the play finishes on
    // the next step that moves it.
    if (style == Style::Once && (hasLeft || !(duration > 0)))
        return Finish();
    if (hasLeft)
    {
        // At 1.25 a Loop goes on from 0.25, while a PingPong has crossed an odd number of ends, so
        // it turns and goes on from 0.75. At 2.25 it has turned twice and keeps its direction at
        // 0.25. Rounding down makes this hold below 0 too: -0.25 becomes 0.75, then 0.25 after the
        // turn.
        const float whole = std::floor(mFactor);
        mFactor -= whole;
        if (style == Style::PingPong && std::fmod(whole, 2.0f) != 0)
        {
            mFactor = 1 - mFactor;
            mIsReturning = !mIsReturning;
        }
    }
    Sample(mFactor, false);
}

// Disabled before the handlers run, so that a handler which plays this tweener again leaves it
// enabled.
void UITweener::Finish()
{
    const Ref<UITweener> keep = this;
    mFactor = IsPlayForward() ? 1 : 0;
    Sample(mFactor, true);
    Enable(false);
    onFinished.Execute();
}

void UITweener::First()
{
    HOOK_VOID(this);
    mIsStartCalled = true;
    // Makes the first step at once, so the start value is shown without waiting for the next pass
    // if there is no delay.
    _Update();
}

void UITweener::Enabled()
{
    HOOK_VOID(this);
    msUITweeners.push_back(this);
}

void UITweener::Disabled()
{
    HOOK_VOID(this);
    std::erase(msUITweeners, this);
    // What loops and is only hidden goes on without another delay, in step with those beside it.
    mStarted &= IsEnabled() && style != Style::Once;
}

void UITweener::Dead()
{
    // The list holds plain pointers, so a dead tweener must not stay in it.
    std::erase(msUITweeners, this);
    onFinished.Clear();
    Component::Dead();
}

void UITweener::Describe(Fields& f)
{
    f("method", method);
    f("style", style);
    f("animationCurve", animationCurve);
    f("delay", delay);
    f("duration", duration);
    f("tweenGroup", tweenGroup);
    f("ignoreTimeScale", ignoreTimeScale);
    f("useFixedUpdate", useFixedUpdate);
    f("fromUseCurrent", fromUseCurrent);
    f("toUseCurrent", toUseCurrent);
    onFinished.Describe(f, "onFinished");
}

} // namespace engine
