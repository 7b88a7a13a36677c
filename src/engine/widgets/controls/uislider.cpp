/*
 * Turns touches on a slider's own node, its widgets and its thumb into a value. First() puts a
 * SliderGrip on those nodes, and the grips pass presses and drags on to Press() and Drag().
 * ValueAt() maps the touched share of the bar to a value; a scroll bar overrides it, since its
 * foreground has a length of its own.
 */
#include "engine/widgets/controls/uislider.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace engine
{

/// Hands the touches on one of a slider's nodes to the slider.
class SliderGrip : public Component, public TouchHandler
{
public:
    Ref<UISlider> slider;

    void OnPress(bool pressed) override
    {
        if (const Ref<UISlider> own = slider; own && own->IsActiveAndEnabled())
            own->Press(pressed, own->thumb == &GetTransform());
    }
    void OnDrag(const vec2&) override
    {
        if (const Ref<UISlider> own = slider; own && own->IsActiveAndEnabled())
            own->Drag();
    }
    void Describe(Fields& f) override { f("slider", slider); }
};

namespace
{

const auto sliderType = Register<UISlider>("UISlider").Base<UIProgressBar>();
const auto scrollBarType = Register<UIScrollBar>("UIScrollBar").Base<UISlider>();
const auto sliderGripType = Register<SliderGrip>("SliderGrip").Base<Component>();

/// The length at which a scroll bar is shown. Even that of a very long list must be easy to see and catch.
float ShownSizeOf(const UIScrollBar& bar)
{
    return std::max(bar.barSize(), 0.05f);
}

} // namespace

void UISlider::First()
{
    HOOK_OVER_VOID(UIProgressBar::First(), this);
    // Parts that are not set are skipped. A node that already has a grip keeps it and gets no
    // second one, which would handle each touch twice.
    for (const Component* part : std::initializer_list<Component*>{this, backgroundWidget(), foregroundWidget(), thumb})
        if (part && part->GetNode())
            (part->Get<SliderGrip>() ? part->Get<SliderGrip>() : part->GetNode()->Add<SliderGrip>())->slider = this;
    UIProgressBar::First();
}

std::optional<float> UISlider::ValueUnderTouch() const
{
    const std::optional<float> share = ShareAt(UICamera::lastEventPosition);
    return share ? std::optional(ValueAt(*share)) : std::nullopt;
}

void UISlider::Press(bool pressed, bool onThumb)
{
    HOOK_VOID(this, pressed, onThumb);
    if (!mHold.Follows(pressed))
        return;
    if (!pressed)
        return onDragFinished();
    // With the value at 0.5 and a touch at 0.53 the offset is -0.03, so the first Drag() gives 0.5
    // again.
    mThumbOffset = onThumb ? value() - ValueUnderTouch().value_or(value()) : 0;
    if (!onThumb)
        Drag();
}

void UISlider::Drag()
{
    HOOK_VOID(this);
    if (const std::optional<float> touched = mHold.IsCurrent() ? ValueUnderTouch() : std::nullopt)
        value(*touched + mThumbOffset);
}

void UIScrollBar::barSize(float size)
{
    HOOK_VOID(this, size);
    mIsDirty |= std::exchange(mSize, Fraction(size)) != Fraction(size);
}

void UIScrollBar::ForceUpdate()
{
    HOOK_OVER_VOID(UISlider::ForceUpdate(), this);
    mIsDirty = false;
    // The value moves the stretch only within the room it leaves free: size 0.2 and value 0.75
    // give 0.6 to 0.8, with the thumb at 0.7.
    const float size = ShownSizeOf(*this), start = value() * (1 - size);
    ShowStretch(start, start + size);
    PlaceThumb(start + size / 2);
}

float UIScrollBar::ValueAt(float share) const
{
    const float size = ShownSizeOf(*this);
    // The reverse of ForceUpdate(): share 0.7 at size 0.2 gives 0.6 / 0.8 = 0.75. A bar of full
    // length has no room to move and would divide by zero, so it keeps its value.
    return size < 1 ? (share - size / 2) / (1 - size) : value();
}

void UIScrollBar::Describe(Fields& f)
{
    UISlider::Describe(f);
    f("barSize", mSize);
    mSize = Fraction(mSize);
}

} // namespace engine
