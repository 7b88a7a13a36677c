/*
 * Passes text, font and effect properties on to the wrapped UILabel, and the typewriter calls to a
 * TypewriterEffect on the same node. That component is fetched or added on first use and
 * remembered until OnRelease. The number setters go through text, but skip the formatting when the
 * number is the one they were given last.
 */
#include "ui/controls/widgets/zodlglabel.h"

#include "engine/services/text.h"
#include "engine/widgets/text/typewritereffect.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::UILabel;

namespace
{
const auto labelWrappers = WrapperClass<ZoDlgLabel, ZoDlgWidget>("ZoDialog.ZoDlgLabel").OfComponent<UILabel>();
} // namespace

// Defined here, where TypewriterEffect is a complete type, because the header only
// forward-declares it for its Ref member.
ZoDlgLabel::ZoDlgLabel() = default;
ZoDlgLabel::~ZoDlgLabel() = default;

FORWARD_QUERY(ZoDlgLabel, mLabel, std::optional<std::string>, text, std::nullopt)
FORWARD(ZoDlgLabel, mLabel, text, (const std::string& value), value)
FORWARD(ZoDlgLabel, mLabel, fontSize, (int value), value)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, UILabel::Overflow, overflowMethod, Label::Overflow::ShrinkContent)
FORWARD_QUERY(ZoDlgLabel, mLabel, engine::vec2, printedSize, vec2(0))

FORWARD_PROPERTY(ZoDlgLabel, mLabel, engine::Color, gradientTop, engine::WHITE)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, engine::Color, gradientBottom, engine::WHITE)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, UILabel::Effect, effectStyle, Label::Effect::None)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, engine::Color, effectColor, engine::WHITE)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, UILabel::SecondEffect, secondEffectStyle, Label::SecondEffect::None)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, engine::Color, secondEffectColor, engine::WHITE)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, UILabel::SecondEffect, thirdEffectStyle, Label::SecondEffect::None)
FORWARD_PROPERTY(ZoDlgLabel, mLabel, engine::Color, thirdEffectColor, engine::WHITE)

FORWARD_AS(ZoDlgLabel, Typewriter, SetTypewriterEffectSpeed, (int speed), charsPerSecond = speed, speed)
FORWARD_AS(ZoDlgLabel, Typewriter, BeginTypewriterEffect, (), ResetToBeginning())
FORWARD_AS(ZoDlgLabel, Typewriter, FinishTypewriterEffect, (), Finish())
FORWARD_AS(ZoDlgLabel, Typewriter, SetTypewriterFinishCallBack, (const Action& done), onFinished.Set(done), done)

void ZoDlgLabel::textFloat(float value)
{
    HOOK_VOID(this, value);
    // mFloat starts at FLT_MAX, so a first 0 is shown and not taken for a repeat. NaN differs from
    // itself and is written each time.
    if (std::exchange(mFloat, value) != value)
        text(engine::Text(value));
}

void ZoDlgLabel::textInt(int value)
{
    HOOK_VOID(this, value);
    // This memory is separate from textFloat's: after textInt(5) and textFloat(7), another
    // textInt(5) is skipped and the label still shows 7.
    if (std::exchange(mInt, value) != value)
        text(engine::Text(value));
}

engine::TypewriterEffect* ZoDlgLabel::Typewriter()
{
    if (!mTypewriterEffect)
        mTypewriterEffect = GetOrAddComponent<engine::TypewriterEffect>();
    return mTypewriterEffect;
}

void ZoDlgLabel::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgWidget::OnRelease(), this);
    ZoDlgWidget::OnRelease();
    if (mTypewriterEffect) // it stays on the node, and types again when the layout is shown again
        mTypewriterEffect->onFinished.Clear();
    mTypewriterEffect = nullptr;
}
