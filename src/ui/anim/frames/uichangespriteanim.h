#pragma once

#include "engine/widgets/sprites/uisprite.h"
#include "ui/anim/frames/uiframeanimationbase.h"

/// A frame is a name in a sprite's atlas.
class UIChangeSpriteAnim : public UIFrameAnimationBase
{
public:
    engine::Ref<engine::UISprite> _animSprite; // none: that of its own node
    std::vector<std::string> _animSpriteNames;

    /// After the names were replaced.
    void Reset();
    void UpdateFrame(int ainmIndex) override;

    void First();
    void Describe(engine::Fields& f) override;
};
