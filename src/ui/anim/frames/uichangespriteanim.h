#pragma once

#include "engine/widgets/sprites/uisprite.h"
#include "ui/anim/frames/uiframeanimationbase.h"

/// A frame animation of a sprite: each frame is a name in its atlas.
class UIChangeSpriteAnim : public UIFrameAnimationBase
{
public:
    engine::Ref<engine::UISprite> _animSprite; // null: that of its own node
    std::vector<std::string> _animSpriteNames;

    /// To be called after the names were replaced.
    void Reset();
    void UpdateFrame(int ainmIndex) override;

    void First();
    void Describe(engine::Fields& f) override;
};
