/*
 * Carries tween factors to a sprite's fill, a slider, a label's spacing and the scale of a list
 * cell. The first three mix from and to in OnUpdate and write through their value setters, which
 * look up the widget and skip the write when it is absent. The last leaves the scaling to its base
 * class and then has the grid above it lay out its cells again.
 */
#include "ui/anim/tweens/valuetweens.h"

#include "engine/services/text.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggridfitcontent.h"

namespace
{

const auto fillTweenType = engine::Register<TweenFillAmount>("TweenFillAmount").Base<engine::UITweener>();
const auto sliderTweenType = engine::Register<TweenUISlider>("TweenUISlider").Base<engine::UITweener>();
const auto spacingTweenType = engine::Register<TweenUILabelSpacing>("TweenUILabelSpacing").Base<engine::UITweener>();
const auto fitTweenType =
    engine::Register<TweenScaleForFitContent>("TweenScaleForFitContent").Base<engine::TweenScale>();
// The numbers must match the order of the enumerators in the header.
const bool spacingTypesAreNamed =
    engine::Enumeration::Enter<TweenUILabelSpacing::SpacingType>({{"spacingX", 0}, {"spacingY", 1}});

} // namespace

float TweenFillAmount::value() const
{
    HOOK(this);
    return cachedSprite() ? cachedSprite()->fillAmount() : 0;
}

void TweenFillAmount::value(float amount)
{
    HOOK_VOID(this, amount);
    if (engine::UIBasicSprite* sprite = cachedSprite())
        sprite->fillAmount(amount);
}

void TweenFillAmount::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(std::lerp(from, to, engine::Fraction(factor)));
}

float TweenUISlider::value() const
{
    HOOK(this);
    return cachedSlider() ? cachedSlider()->value() : 0;
}

void TweenUISlider::value(float progress)
{
    HOOK_VOID(this, progress);
    if (const engine::Ref<engine::UISlider> slider = cachedSlider())
        slider->value(progress);
}

void TweenUISlider::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(std::lerp(from, to, engine::Fraction(factor)));
}

TweenUILabelSpacing* TweenUILabelSpacing::Begin(engine::Node& node, float duration, float spacing)
{
    HOOK(node, duration, spacing);
    return ValueTweener::Begin(node, duration, engine::ToInt<int>(spacing));
}

int TweenUILabelSpacing::value() const
{
    HOOK(this);
    const engine::UILabel* const label = cachedLabel();
    // Whatever is not spacingX is taken as spacingY, here and in the setter.
    return !label ? 0 : spacingType == SpacingType::spacingX ? label->spacingX() : label->spacingY();
}

void TweenUILabelSpacing::value(int spacing)
{
    HOOK_VOID(this, spacing);
    if (engine::UILabel* label = cachedLabel())
    {
        if (spacingType == SpacingType::spacingX)
            label->spacingX(spacing);
        else
            label->spacingY(spacing);
    }
}

void TweenUILabelSpacing::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    // Mixed as floats and made whole only at the end, so the label moves in whole steps: 0 to 4
    // gives 2 at a fraction of 0.5. Mixing whole numbers would lose the steps between.
    value(engine::ToInt<int>(std::lerp(static_cast<float>(from), static_cast<float>(to), engine::Fraction(factor))));
}

void TweenUILabelSpacing::Describe(engine::Fields& f)
{
    ValueTweener::Describe(f);
    f("spacingType", spacingType);
}

TweenScaleForFitContent::TweenScaleForFitContent() = default;
TweenScaleForFitContent::~TweenScaleForFitContent() = default;

void TweenScaleForFitContent::OnUpdate(float factor, bool isFinished)
{
    HOOK_OVER_VOID(TweenScale::OnUpdate(factor, isFinished), this, factor, isFinished);
    // The new scale has to be in place before the grid is laid out below, or the neighbours would
    // lag one update behind.
    TweenScale::OnUpdate(factor, isFinished);
    // A search that finds no grid clears the flag, so a cell outside such a grid searches once and
    // not at every update. While there is no node the question stays open. A grid that was found
    // is kept, and the flag stays set.
    if (mIsUpdateFitContentGrid && !mFitContent && GetNode())
    {
        mFitContent = GetNode()->GetAbove<DlgGridFitContent>(true);
        mIsUpdateFitContentGrid = mFitContent != nullptr;
    }
    if (mFitContent)
        mFitContent->repositionNow(true);
}
