#pragma once

#include "engine/core/component.h"

namespace engine
{
class Animator;
}

/// The marker at the player's target. Its animations let it appear, stay and leave; for an enemy it is red. Without a
/// target it shows nothing.
class ZoTargetArrow : public engine::Component
{
public:
    ZoTargetArrow();
    ~ZoTargetArrow() override;

    /// Updates all markers that are enabled. To be called once a frame.
    static void UpdateZoTargetArrow();
    void _Update();

    void Show();
    void Hide();
    /// The id of the target; 0 for none.
    double GetCurTargetID() const;
    void SetCurTargetID(double id); // 0 for none
    void SetTargetIsEnemy(bool enemy);

    void PlayEnter();
    /// Lets the marker stay, if there is a target. A loop that plays already goes on.
    void PlayLoop();
    // These two also forget the target.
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
