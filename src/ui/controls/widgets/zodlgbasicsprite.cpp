/*
 * Passes sprite properties on to the wrapped UIBasicSprite, with a fallback answer for reading
 * when there is none. The effectType setter does more, since it also switches the light tween.
 */
#include "ui/controls/widgets/zodlgbasicsprite.h"

#include "ui/anim/tweens/lighttweens.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::UIBasicSprite;

namespace
{
const auto basicSpriteWrappers =
    WrapperClass<ZoDlgBasicSprite, ZoDlgWidget>("ZoDialog.ZoDlgBasicSprite").OfComponent<UIBasicSprite>();
} // namespace

// The last argument is the answer without a sprite: a fillAmount of 0, but X and Y ranges from 0
// to 1. effectType has just a query here because its setter is written out below.
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, UIBasicSprite::Type, type, Sprite::Type::Simple)
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, UIBasicSprite::FillDirection, fillDirection,
                 Sprite::FillDirection::Horizontal)
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, float, fillAmount, 0)
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, float, fillAmountXMin, 0)
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, float, fillAmountXMax, 1)
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, float, fillAmountYMin, 0)
FORWARD_PROPERTY(ZoDlgBasicSprite, mBasicSprite, float, fillAmountYMax, 1)
FORWARD_QUERY(ZoDlgBasicSprite, mBasicSprite, int, curWidth, width())
FORWARD_QUERY(ZoDlgBasicSprite, mBasicSprite, int, curHeight, height())
FORWARD_QUERY(ZoDlgBasicSprite, mBasicSprite, UIBasicSprite::EffectType, effectType, Sprite::EffectType::None)

void ZoDlgBasicSprite::effectType(Sprite::EffectType value)
{
    HOOK_VOID(this, value);
    const engine::Ref sprite = mBasicSprite();
    if (!sprite)
        return;
    sprite->effectType(value);
    // The effect is read back from the sprite, so the tween follows what the sprite holds now and
    // not the value asked for.
    if (auto* const light = GetComponent<TweenLightMoveProcess>())
        light->Enable(sprite->effectType() != Sprite::EffectType::None);
}
