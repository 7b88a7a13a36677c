/*
 * Offers the general tweener wrapper and each particular kind to scripts. The general one lists
 * its members by hand, while one template serves all kinds: it tries a fixed set of names and
 * offers those that the kind has. A member under a new name therefore stays unseen by scripts
 * until it is added to that set.
 */
#include "ui/anim/wrappers/zodlgtweenkinds.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

void DescribeTweener(script::Members<ZoDlgTweener>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetOnFinishedCallback", &ZoDlgTweener::SetOnFinishedCallback);
    c.Operation("ResetToBeginning", &ZoDlgTweener::ResetToBeginning);
    c.Operation("RestToEnd", &ZoDlgTweener::RestToEnd);
    c.Operation("Play", &ZoDlgTweener::Play);
    c.Operation("PlayForward", &ZoDlgTweener::PlayForward);
    c.Property("enabled", &ZoDlgTweener::enabled, &ZoDlgTweener::enabled);
    c.Property("duration", &ZoDlgTweener::duration, &ZoDlgTweener::duration);
    c.Property("tweenFactor", &ZoDlgTweener::tweenFactor, &ZoDlgTweener::tweenFactor);
    c.Property("method", &ZoDlgTweener::method, &ZoDlgTweener::method);
    c.Property("tweenGroup", &ZoDlgTweener::tweenGroup, &ZoDlgTweener::tweenGroup);
    c.Property("delay", &ZoDlgTweener::delay, &ZoDlgTweener::delay);
}
const script::Class<ZoDlgTweener> offeredTweener("ZoDialog.ZoDlgTweener", DescribeTweener);

/// Scripts get all that a kind has.
template <class Kind>
void DescribeTweenKind(script::Members<Kind>& c)
{
// Tests a call without arguments, not the address, because getter and setter share a name and the
// address of an overloaded name is ambiguous. A kind needs both overloads, since both are handed
// to Property.
#define PROPERTY(name)                                                                                                 \
    if constexpr (requires(Kind & kind) { kind.name(); })                                                              \
    c.Property(#name, &Kind::name, &Kind::name)
// Here the address is the test, so the name must not be overloaded: a second overload makes the
// test fail, and the operation drops out without a compile error.
#define OPERATION(name)                                                                                                \
    if constexpr (requires { &Kind::name; })                                                                           \
    c.Operation(#name, &Kind::name)
    OfferWrapperConstructors(c);
    PROPERTY(from);
    PROPERTY(to);
    PROPERTY(value);
    PROPERTY(worldSpace);
    PROPERTY(usePoint2);
    PROPERTY(point1);
    PROPERTY(point2);
    OPERATION(SetFromFloat3);
    OPERATION(GetFromFloat3);
    OPERATION(SetToFloat3);
    OPERATION(GetToFloat3);
    OPERATION(SetDurationAndTargetPosInPlaying);
    OPERATION(SetStartToCurrentValue);
    OPERATION(SetEndToCurrentValue);
    OPERATION(SetFrom);
    OPERATION(SetTo);
    OPERATION(UpdateShaderParam);
    OPERATION(SetEffectPath);
    OPERATION(SetSoundName);
#undef PROPERTY
#undef OPERATION
}

// For a kind K this defines offeredK for the class ZoDlgK under the name "ZoDialog.ZoDlgK". The
// class decides which instance of DescribeTweenKind is used, so a new kind in the list needs
// nothing more here.
#define OFFER_KIND(Kind) const script::Class<ZoDlg##Kind> offered##Kind("ZoDialog.ZoDlg" #Kind, DescribeTweenKind);
FOR_EACH_TWEEN_KIND(OFFER_KIND)
#undef OFFER_KIND

} // namespace
