#pragma once

#include "engine/core/component.h"

namespace engine
{
class Animator;
}

/// The marker at the player's target: it appears, loops and leaves, in red for an enemy, and shows nothing by itself
/// once it has no target.
class ZoTargetArrow : public engine::Component
{
public:
    ZoTargetArrow();
    ~ZoTargetArrow() override;

    /// Once a frame, for all that are enabled.
    static void UpdateZoTargetArrow();
    void _Update();

    void Show();
    void Hide();
    /// 0 is none.
    double GetCurTargetID() const;
    void SetCurTargetID(double id);
    void SetTargetIsEnemy(bool enemy);

    void PlayEnter();
    /// Only with a target; a loop that runs goes on.
    void PlayLoop();
    // These two forget the target.
    void PlayExit();
    void PlayNone();
    void PlaySelectNone();
    bool IsPlayNone() const;
    bool IsPlaySelectNone() const;

    void Created();
    void First();
    void Enabled();
    void Disabled();

private:
    // The states of its animator.
    static constexpr char None[] = "none", SelectNone[] = "selectNone";
    static constexpr char Enter[] = "enter", Loop[] = "loop", Exit[] = "exit";
    static constexpr char EnterRed[] = "enterRed", LoopRed[] = "loopRed", ExitRed[] = "exit Red";

    void Play(const char* state);
    bool IsIn(const char* state) const;

    static std::vector<engine::Ref<ZoTargetArrow>> msZoTargetArrows;

    engine::Ref<engine::Animator> animator;
    double targetID = 0;
    bool isEnemy = false;
};
