#pragma once

#include "engine/core/curve.h"
#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/widgets/events/eventdelegate.h"

namespace engine
{

/// Moves a factor between 0 and 1 as long as it is enabled. Derived classes turn the factor into a value.
class UITweener : public Component
{
public:
    enum class Method
    {
        Linear,
        EaseIn,
        EaseOut,
        EaseInOut,
        BounceIn, // bounces at the end
        BounceOut // bounces at the start
    };
    enum class Style
    {
        Once,
        Loop,
        PingPong
    };

    Method method = Method::Linear;
    Style style = Style::Once;
    Curve animationCurve;          // applied after the method; without keys it changes nothing
    float delay = 0, duration = 1; // seconds
    int tweenGroup = 0;
    bool ignoreTimeScale = true;
    bool useFixedUpdate = false;
    bool fromUseCurrent = false, toUseCurrent = false;
    EventDelegateList onFinished;

    static void UpdateUITweener();
    /// Moves the tweeners with useFixedUpdate on, once for each physics step.
    static void FixedUpdateUITweener();

    /// Starts the node's tweener of exactly that class, which is added when there is none. It runs once and forward.
    template <class T>
    static T* Begin(Node& node, float duration, float delay = 0)
    {
        return static_cast<T*>(Begin(node, TypeOf<T>(), duration, delay));
    }

    float tweenFactor() const { return mFactor; }
    void tweenFactor(float factor);
    /// How much the factor changes in a second; negative while it plays backward.
    float AmountPerSecond() const;
    bool IsPlayForward() const;

    /// Plays on from the present factor.
    virtual void Play(bool forward);
    void PlayForward();
    /// Starts again from 0, forward.
    void SetDurationInPlaying(float newDuration, float newDelay);
    /// Sets the only finish handler.
    void SetOnFinished(EventDelegate::Callback callback);

    /// Goes to the start of the present direction and shows that. The finish handlers don't run.
    void ResetToBeginning();
    /// Goes to the end of the present direction and shows that. The finish handlers don't run.
    void RestToEnd();
    /// Goes to 0 or 1, whatever the direction is.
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
    /// Takes the factor after method and curve, which may lie outside 0 to 1. `isFinished` is true only for the last
    /// call of a play.
    virtual void OnUpdate(float factor, bool isFinished) = 0;
    virtual void TakeCurrentValue(bool /*asStart*/) {}
    /// Called at the end of `Begin`: without a duration, the tweener goes to its end at once.
    void FinishIfInstant();
    void Dead() override;

    bool mIsStartCalled = false;

private:
    static UITweener* Begin(Node& node, const Type& kind, float duration, float delay);
    static void UpdateThose(bool fixed);
    void Advance(float seconds);
    void Finish();

    static inline std::vector<UITweener*> msUITweeners;

    float mFactor = 0;
    float mDelayLeft = 0;
    bool mIsForward = true;    // as it was told to play
    bool mIsReturning = false; // a PingPong on its way back
    bool mStarted = false;     // whether this play has made its first step
};

/// A tweener from one value to another. A derived class only says how the value is read and written.
template <class Kind, class Value>
class ValueTweener : public UITweener
{
public:
    Value from, to;

    /// Starts a tweener from the present value.
    static Kind* Begin(Node& node, float duration, const Value& to, float delay = 0)
    {
        Kind* const tween = UITweener::Begin<Kind>(node, duration, delay);
        tween->from = tween->value();
        tween->to = to;
        tween->FinishIfInstant();
        return tween;
    }

    /// Where a node is just coming in or leaving, the end of its tweeners that is nearest to 1, else `now`. For whoever
    /// notes only once how large or visible a node is.
    static Value InFull(const Node& node, const Value& now)
    {
        const Value full(1), *found = &now;
        for (const Kind* const tween : node.GetAll<Kind>())
            if (tween->IsEnabled() && tween->style == Style::Once)
                for (const Value* const end : {&tween->to, &tween->from})
                    if (found == &now || glm::distance(*end, full) < glm::distance(*found, full))
                        found = end;
        return *found;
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
