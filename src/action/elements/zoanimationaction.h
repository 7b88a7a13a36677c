#pragma once

#include "action/elements/zoactionbase.h"

struct ZoAnimationParam;

/// Plays an animation. It starts the animation once in each play, even when the play begins later than its time; the
/// animator does the looping.
class ZoAnimationAction : public ZoActionBase
{
public:
    void SetLocalTime(float localTime) override;
    bool OnResetSpeed(float speedRatio) override;
    bool BeginAction() override;
    void OnStopImmediately() override;
    void OnStop() override;
    void LoopTrigger() override;
    void SetActionLocalTime(float time) override;
    bool CanPlay() override;
    bool HasMissing() override;
    /// Starts the animation again, at the action's time, on the layers that have lost it.
    bool CheckAction() override;

    void PlayAnim();
    /// In the editor: fills the record with what the clip tells.
    void SetAnimName();

private:
    /// The hash of its animation; 0 when there is none, or nobody to play it.
    std::uint32_t AnimationHash() const;
    ZoAnimationParam Request(float start) const;
    void Stop(bool immediately);
};
