#pragma once

#include "engine/core/component.h"

namespace engine
{
class Animator;
}

/// An effect that plays once when a target is chosen. Its node is hidden at first.
class ZoTargetSelectEffect : public engine::Component
{
public:
    ZoTargetSelectEffect();
    ~ZoTargetSelectEffect() override;

    void PlayEnter();
    /// Whether it still plays. Also true while there is no animator that could tell.
    bool IsPlayingEnter() const;

    void Created();

private:
    static constexpr char Enter[] = "enter_1";

    engine::Ref<engine::Animator> animator;
};
