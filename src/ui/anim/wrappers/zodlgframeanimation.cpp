/*
 * Ties the script wrappers of frame animations to the components they stand for, and passes the
 * calls of the sprite-changing one on to its component. A nil list of names is passed on as an
 * empty list.
 */
#include "ui/anim/wrappers/zodlgframeanimation.h"

#include "ui/anim/frames/uiactiveuianim.h"
#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/anim/frames/uiframeanimationuv.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

// The bool carries no result; it only lets the calls stand as initialisers of the array below.
template <class Wrapper, class Animation, class Base = ZoDlgFrameAnimationBase>
bool EnterAnimationWrapper(const char* name)
{
    WrapperClass<Wrapper, Base>(name).template OfComponent<Animation>();
    return true;
}

// The initialisers run in the order written, so the derived wrappers are entered before their
// common base. That last entry must name ZoWivelObject, because the default would make the class
// its own base.
const bool animationWrappers[] = {
    EnterAnimationWrapper<ZoDlgActiveUIAnim, UIActiveUIAnim>("ZoDialog.ZoDlgActiveUIAnim"),
    EnterAnimationWrapper<ZoDlgChangeSpriteAnim, UIChangeSpriteAnim>("ZoDialog.ZoDlgChangeSpriteAnim"),
    EnterAnimationWrapper<ZoDlgFrameAnimationUV, UIFrameAnimationUV>("ZoDialog.ZoDlgFrameAnimationUV"),
    EnterAnimationWrapper<ZoDlgFrameAnimationBase, UIFrameAnimationBase, ZoWivelObject>(
        "ZoDialog.ZoDlgFrameAnimationBase"),
};

} // namespace

UIChangeSpriteAnim* ZoDlgChangeSpriteAnim::mChangeSpriteAnim() const
{
    return Wrapped<UIChangeSpriteAnim>();
}

// clang-format off
FORWARD_QUERY_AS(ZoDlgChangeSpriteAnim, mChangeSpriteAnim, std::optional<ZoDlgChangeSpriteAnim::Names>, animSpriteNames,
                 (), _animSpriteNames, std::nullopt)
FORWARD_AS(ZoDlgChangeSpriteAnim, mChangeSpriteAnim, animSpriteNames, (const std::optional<Names>& names),
           _animSpriteNames = names.value_or(Names()), names)
FORWARD(ZoDlgChangeSpriteAnim, mChangeSpriteAnim, Reset, ())
// clang-format on
