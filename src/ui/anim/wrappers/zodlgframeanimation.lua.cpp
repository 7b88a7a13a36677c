/*
 * Offers the frame animation wrappers to scripts under the same names with which they are entered
 * as wrappers, so a renaming has to be made in both places. Kinds without members of their own
 * pass OfferWrapperConstructors directly.
 */
#include "ui/anim/wrappers/zodlgframeanimation.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

const script::Class<ZoDlgFrameAnimationBase> offeredFrameAnimation("ZoDialog.ZoDlgFrameAnimationBase",
                                                                   OfferWrapperConstructors);
const script::Class<ZoDlgActiveUIAnim> offeredActiveAnim("ZoDialog.ZoDlgActiveUIAnim", OfferWrapperConstructors);
const script::Class<ZoDlgFrameAnimationUV> offeredSheetAnim("ZoDialog.ZoDlgFrameAnimationUV", OfferWrapperConstructors);

void DescribeSpriteAnim(script::Members<ZoDlgChangeSpriteAnim>& c)
{
    OfferWrapperConstructors(c);
    // Both arguments name the same overload set; the parameter types of Property pick the getter
    // for one and the setter for the other.
    c.Property("animSpriteNames", &ZoDlgChangeSpriteAnim::animSpriteNames, &ZoDlgChangeSpriteAnim::animSpriteNames);
    c.Operation("Reset", &ZoDlgChangeSpriteAnim::Reset);
}
const script::Class<ZoDlgChangeSpriteAnim> offeredSpriteAnim("ZoDialog.ZoDlgChangeSpriteAnim", DescribeSpriteAnim);

} // namespace
