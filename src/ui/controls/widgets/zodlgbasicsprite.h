#pragma once

#include "engine/widgets/sprites/uibasicsprite.h"
#include "ui/controls/widgets/zodlgwidget.h"

/// What the wrappers of sprites and textures share.
class ZoDlgBasicSprite : public ZoDlgWidget
{
public:
    using Sprite = engine::UIBasicSprite;

    Sprite::Type type() const;
    void type(Sprite::Type value);
    Sprite::FillDirection fillDirection() const;
    void fillDirection(Sprite::FillDirection value);
    float fillAmount() const;
    void fillAmount(float value);
    float fillAmountXMin() const;
    void fillAmountXMin(float value);
    float fillAmountXMax() const;
    void fillAmountXMax(float value);
    float fillAmountYMin() const;
    void fillAmountYMin(float value);
    float fillAmountYMax() const;
    void fillAmountYMax(float value);
    /// The width at which the sprite is drawn.
    int curWidth() const;
    /// The height at which the sprite is drawn.
    int curHeight() const;
    Sprite::EffectType effectType() const;
    /// Sets the effect. The node's light tween runs while there is one.
    void effectType(Sprite::EffectType value);

private:
    Sprite* mBasicSprite() const { return Wrapped<Sprite>(); }
};
