#pragma once

#include "engine/core/curve.h"
#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/widgets/events/eventdelegate.h"

namespace engine
{

/// Moves a factor between 0 and 1 over time, for as long as it is enabled; its kinds turn the factor into a value.
class UITweener : public Component
{
public:
    enum class Method
    {
        Linear,
        EaseIn,
        EaseOut,
        EaseInOut,
        BounceIn, // arrives bouncing
        BounceOut // leaves bouncing
    };
    enum class Style
    {
        Once,
        Loop,
        PingPong
    };

    Method method = Method::Linear;
    Style style = Style::Once;
    Curve animationCurve;          // after the method; straight without keys
    float delay = 0, duration = 1; // seconds
    int tweenGroup = 0;
    bool ignoreTimeScale = true;
    bool useFixedUpdate = false;
    bool fromUseCurrent = false, toUseCurrent = false;
    EventDelegateList onFinished;

    static void UpdateUITweener();
    /// Those that use the fixed update, once for each physics step.
    static void FixedUpdateUITweener();

    /// The node's tweener of exactly that kind, or a new one, about to run once and forward.
    template <class T>
    static T* Begin(Node& node, float duration, float delay = 0)
    {
        return static_cast<T*>(Begin(node, TypeOf<T>(), duration, delay));
    }

    float tweenFactor() const { return mFactor; }
    void tweenFactor(float factor);
    /// Negative while playing backward.
    float AmountPerSecond() const;
    bool IsPlayForward() const;

    /// Goes on from where it is.
    virtual void Play(bool forward);
    void PlayForward();
    /// Starts again from 0, forward.
    void SetDurationInPlaying(float newDuration, float newDelay);
    /// Becomes the only finish handler.
    void SetOnFinished(EventDelegate::Callback callback);

    /// To the start or the end of the present direction, with one sample that is not a finished one.
    void ResetToBeginning();
    void RestToEnd();
    /// To 0 or 1, whatever the direction.
    void ForceResetToBeginning(bool toStart, bool sample);
    void TryUseCurrent();
    void SetStartToCurrentValue();
    void SetEndToCurrentValue();

    void Sample(float factor, bool isFinished);

    virtual void _Update();
    virtual void First();
    virtual void Enabled();
    virtual void Disabled();
    void Describe(Fields& f) override;

protected:
    /// The factor has been through method and curve, and may lie outside 0 to 1. Only the last sample of a play is a
    /// finished one.
    virtual void OnUpdate(float factor, bool isFinished) = 0;
    virtual void TakeCurrentValue(bool /*asStart*/) {}
    /// How a kind's `Begin` ends: without a duration it rests on its end at once.
    void FinishIfInstant();
    void Dead() override;

private:
    static UITweener* Begin(Node& node, const Type& kind, float duration, float delay);
    static void UpdateThose(bool fixed);
    void Advance(float seconds);
    void Finish();

    static inline std::vector<UITweener*> msUITweeners;

    float mFactor = 0;
    float mDelayLeft = 0;
    bool mIsForward = true;
    bool mStarted = false; // this play has had its first step
    bool mIsStartCalled = false;
};

/// A tweener from one value to another. A kind only says how its value is read and written.
template <class Kind, class Value>
class ValueTweener : public UITweener
{
public:
    Value from, to;

    /// From the present value.
    static Kind* Begin(Node& node, float duration, const Value& to, float delay = 0)
    {
        Kind* const tween = UITweener::Begin<Kind>(node, duration, delay);
        tween->from = tween->value();
        tween->to = to;
        tween->FinishIfInstant();
        return tween;
    }

    void Describe(Fields& f) override
    {
        UITweener::Describe(f);
        f("from", from);
        f("to", to);
    }

protected:
    ValueTweener(const Value& start, const Value& end) : from(start), to(end) {}
    explicit ValueTweener(const Value& both) : ValueTweener(both, both) {}

    void TakeCurrentValue(bool asStart) override { (asStart ? from : to) = static_cast<Kind*>(this)->value(); }
};

} // namespace engine
