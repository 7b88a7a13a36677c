#pragma once

#include "engine/widgets/sprites/uisprite.h"
#include "ui/anim/frames/uiframeanimationbase.h"

/// A frame animation of a sprite: each frame is a name in its atlas.
class UIChangeSpriteAnim : public UIFrameAnimationBase
{
public:
    engine::Ref<engine::UISprite> _animSprite; // null: that of its own node
    std::vector<std::string> _animSpriteNames;
    bool isOfPicture = false; // made for the sprite's picture, and ends with it

    /// To be called after the names were replaced.
    void Reset();
    /// Leaves the sprite as it is.
    void End();
    void UpdateFrame(int ainmIndex) override;

    void First();
    void Describe(engine::Fields& f) override;
};
