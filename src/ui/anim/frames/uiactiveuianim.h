#pragma once

#include "engine/core/node.h"
#include "ui/anim/frames/uiframeanimationbase.h"

/// A frame animation of nodes: that of the present frame is active, and the others are not.
class UIActiveUIAnim : public UIFrameAnimationBase
{
public:
    std::vector<engine::Ref<engine::Node>> _animStellets;

    void UpdateFrame(int ainmIndex) override;

    void First();
    void Describe(engine::Fields& f) override;
};
