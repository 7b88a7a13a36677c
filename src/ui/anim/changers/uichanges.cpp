/*
 * Turns the share `t` from the base class into an alpha, a position, a scale, a slider value or a
 * number in a label. Each ChangeTarget mixes its start and end values by `t` and writes the result
 * to the target; a reverse run comes from a falling `t`, not from swapped values. The label's
 * number is written through a format, and GetCurrentNumber undoes that format to read it back.
 */
#include "ui/anim/changers/uichanges.h"

#include "engine/services/text.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/tween/transformtweens.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

#include <ranges>

namespace
{

const auto alphaChangeType = engine::Register<UIChangeAlpha>("UIChangeAlpha").Base<UIChangeBase>();
const auto positionChangeType = engine::Register<UIChangePosition>("UIChangePosition").Base<UIChangeBase>();
const auto scaleChangeType = engine::Register<UIChangeScale>("UIChangeScale").Base<UIChangeBase>();
const auto sliderChangeType = engine::Register<UIChangeSlider>("UIChangeSlider").Base<UIChangeBase>();
const auto numberChangeType = engine::Register<UIChangeLabelNumber>("UIChangeLabelNumber").Base<UIChangeBase>();

} // namespace

void UIChangeAlpha::ChangeTarget(float t)
{
    HOOK_OVER_VOID(UIChangeBase::ChangeTarget(t), this, t);
    if (!target)
        return;
    if (auto* widget = ZoDraxTools::GetOrAddComponent<engine::UIWidget>(target->GetNode()))
        widget->alpha(glm::mix(from, to, engine::Fraction(t)));
    else
        ZoLogMan::LogWarning("no widget !!!");
}

void UIChangePosition::ChangeTarget(float t)
{
    HOOK_OVER_VOID(UIChangeBase::ChangeTarget(t), this, t);
    if (!target)
        return ZoLogMan::LogWarning("target is null !");
    const engine::vec3 position = glm::mix(from, to, engine::Fraction(t));
    // The exact comparison works because StopToEnd hands over a progress of exactly 1, which is a
    // `t` of 1 forward and of 1 - 1 = 0 in reverse.
    const bool hasArrived = t == (changeDirection == ChangeDirection::Forward ? 1 : 0);
    // Until the last step a seated target is moved through TweenPosition::Place; only the arrival
    // sets its position itself.
    if (target->IsSeated() && !hasArrived)
        engine::TweenPosition::Place(*target->GetNode(), position, !isLocal); // it still belongs where it was
    else if (isLocal)
        TransformExtensions::SetLocalPosition(*target, position);
    else
        TransformExtensions::SetPosition(*target, position);
}

void UIChangePosition::Describe(engine::Fields& f)
{
    UIChangeBetween::Describe(f);
    f("isLocal", isLocal);
}

void UIChangeScale::ChangeTarget(float t)
{
    HOOK_OVER_VOID(UIChangeBase::ChangeTarget(t), this, t);
    if (target)
        TransformExtensions::SetLocalScale(*target, glm::mix(from, to, engine::Fraction(t)));
}

void UIChangeSlider::ChangeTarget(float t)
{
    HOOK_OVER_VOID(UIChangeBase::ChangeTarget(t), this, t);
    // `t` is used as it comes, without engine::Fraction, so a share outside 0 to 1 would be
    // extrapolated.
    if (const engine::Ref<engine::UISlider> slider = OfTarget<engine::UISlider>())
        slider->value(glm::mix(from, to, t));
}

void UIChangeLabelNumber::ChangeTarget(float t)
{
    HOOK_OVER_VOID(UIChangeBase::ChangeTarget(t), this, t);
    engine::UILabel* const label = OfTarget<engine::UILabel>();
    if (!label)
        return;
    const float number = std::lerp(fromValue, toValue, t);
    const std::string digits = isShowInt ? engine::Text(engine::ToInt<std::int64_t>(number)) : engine::Text(number);
    // Backwards, so `%d` is looked for before `%s` and `{0}`, and the first kind found ends the
    // search. With "253{0}adf" and 7 the label shows "2537adf"; a format without a flag leaves the
    // label as it is.
    for (const std::string_view flag : NUMBER_FLAGS | std::views::reverse)
        if (numberFormat.find(flag) != std::string::npos)
            return label->text(engine::Replace(numberFormat, flag, digits));
}

float UIChangeLabelNumber::GetCurrentNumber() const
{
    HOOK(this);
    const engine::UILabel* const label = OfTarget<engine::UILabel>();
    if (!label)
        return 0;
    constexpr char CUT = '\x1f';
    std::string pattern = numberFormat, text = label->text();
    // The kinds of flag all become the same cut mark, so "253{0}adf" splits into "253" and "adf".
    // Taking these out of "2537adf" leaves "7".
    for (const std::string_view flag : NUMBER_FLAGS)
        pattern = engine::Replace(pattern, flag, {&CUT, 1});
    const std::vector<std::string_view> pieces = engine::Split(pattern, CUT);
    // Only the texts before and after the first flag are taken out. One of them is empty when the
    // format begins or ends with the flag.
    for (const std::string_view around : pieces | std::views::take(2))
        if (!around.empty())
            text = engine::Replace(text, around, "");
    return engine::Read<float>(text).value_or(0);
}

void UIChangeLabelNumber::Describe(engine::Fields& f)
{
    UIChangeBase::Describe(f);
    f("fromValue", fromValue);
    f("toValue", toValue);
    f("numberFormat", numberFormat);
    f("isShowInt", isShowInt);
}
