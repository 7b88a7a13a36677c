#pragma once

#include "ui/dialog/object/zowivelobject.h"

/// A tweener of any kind as scripts see it. Without one it reads zeros and does nothing.
class ZoDlgTweener : public ZoWivelObject
{
public:
    using Method = engine::UITweener::Method;

    /// Sets the handler for the end of a play. It becomes the only one.
    void SetOnFinishedCallback(const Action& callback);
    void ResetToBeginning();
    void RestToEnd();
    void Play(bool forward);
    void PlayForward();

    bool enabled() const;
    void enabled(bool on);
    float duration() const;
    void duration(float seconds);
    float delay() const;
    void delay(float seconds);
    float tweenFactor() const;
    void tweenFactor(float factor);
    Method method() const;
    void method(Method easing);
    int tweenGroup() const;
    void tweenGroup(int group);

    void OnRelease() override;

private:
    engine::UITweener* mTweener() const { return Wrapped<engine::UITweener>(); }
};
