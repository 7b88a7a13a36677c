#pragma once

#include "ui/dialog/object/zowivelobject.h"

class UIChangeSpriteAnim;

/// A script's handle on a frame animation of any kind. Those play by their own settings while they are shown.
class ZoDlgFrameAnimationBase : public ZoWivelObject
{
};

class ZoDlgActiveUIAnim : public ZoDlgFrameAnimationBase
{
};

class ZoDlgFrameAnimationUV : public ZoDlgFrameAnimationBase
{
};

class ZoDlgChangeSpriteAnim : public ZoDlgFrameAnimationBase
{
public:
    using Names = std::vector<std::string>;

    /// The names of the frames; nil without an animation. New names count from the next Reset on.
    std::optional<Names> animSpriteNames() const;
    void animSpriteNames(const std::optional<Names>& names);
    void Reset();

private:
    UIChangeSpriteAnim* mChangeSpriteAnim() const;
};
