/*
 * Keeps a background widget fitted to a label's printed text. SetText and Tick notice a changed
 * text and call SetWidget, which measures the label, sizes the background with the padding and
 * shows it. With autoWidth the width follows too, and both widgets are placed anew by a common
 * pivot. Hiding works through the alpha, whose earlier value is remembered for showing again.
 */
#include "ui/controls/text/dlgbglabel.h"

#include "engine/core/fields.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "ui/controls/forward.h"

using engine::UIWidget;

namespace
{
const auto registeredBgLabel = engine::Register<DlgBgLabel>("DlgBgLabel").Base<DlgViewBaseSetting>();
} // namespace

FORWARD_QUERY_AS(DlgBgLabel, bg.Get, int, GetHeight, (), height(), 0)
FORWARD_QUERY_AS(DlgBgLabel, bg.Get, int, GetWidth, (), width(), 0)
FORWARD_AS(DlgBgLabel, label.Get, ApplyMaxLength, (), width(maxLength))

void DlgBgLabel::SetText(const std::string& text)
{
    HOOK_VOID(this, text);
    // The same text again returns early, so it neither refits the background nor shows it.
    if (!label || label->text() == text)
        return;
    label->text(text);
    SetWidget();
}

void DlgBgLabel::SetWidget()
{
    HOOK_VOID(this);
    if (label)
        SetWidget(engine::Rounded(label->printedSize().x), engine::Rounded(label->printedSize().y));
}

void DlgBgLabel::SetWidget(int width, int height)
{
    HOOK_VOID(this, width, height);
    // The height follows the text in any case; the width does so only with autoWidth.
    if (bg && label)
        bg->height(height + mOffsetHeight);
    if (bg && label && autoWidth)
    {
        bg->width(width + mOffsetWidth);
        // Label and background share a pivot and the label sits at the origin, so the background's
        // offset depends on the padding alone.
        label->pivot(Pivot);
        TransformExtensions::SetLocalPosition(label->GetTransform(), engine::vec3(0));
        PlaceBg(Pivot);
    }
    ShowBg(true);
}

// Uses bg and label unchecked; the caller must have tested both.
void DlgBgLabel::PlaceBg(UIWidget::Pivot pivot)
{
    bg->pivot(pivot);
    TransformExtensions::SetLocalPosition(bg->GetTransform(), GetOffByPivot(pivot));
    TransformExtensions::SetLocalScale(bg->GetTransform(), label->GetTransform().LocalScale());
}

engine::vec3 DlgBgLabel::GetOffByPivot(UIWidget::Pivot pivot) const
{
    HOOK(this, pivot);
    // A pivot outside the enum's range gets no offset.
    if (pivot < UIWidget::Pivot::TopLeft || pivot > UIWidget::Pivot::BottomRight)
        return engine::vec3(0);
    const engine::vec2 side = engine::WivelMath::GetPivotOffset(pivot) - 0.5f;
    // The offset is half the padding on the pivot's side, and 0 on a centered axis. A side of
    // (-0.5, 0.5) with padLeft 20 and padTop 10 gives (-10, 5).
    return {side * engine::vec2(side.x < 0 ? padLeft : padRight, side.y < 0 ? padBottom : padTop), 0};
}

void DlgBgLabel::SetBgColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    if (!bg)
        return;
    bg->color(color);
    // Remembered so that the next ShowBg(true) keeps the new color's alpha instead of restoring
    // the old one.
    mOriAlpha = bg->alpha();
}

void DlgBgLabel::ShowBg(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (!bg)
        return;
    // Must be read before it is overwritten: an alpha of 0.8 is stored, set to 0, and comes back
    // on showing. If none was ever stored, showing leaves the alpha alone.
    if (!isShow)
        mOriAlpha = bg->alpha();
    bg->alpha(isShow ? mOriAlpha.value_or(bg->alpha()) : 0);
}

void DlgBgLabel::InitOffset()
{
    HOOK_VOID(this);
    // These sums are cached, so a later change of padding reaches the size only after another call
    // of this method.
    mOffsetHeight = padBottom + padTop;
    mOffsetWidth = padLeft + padRight;
}

void DlgBgLabel::Created()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Created(), this);
    DlgViewBaseSetting::Created();
    // The order matters. The label gets its width before it is measured, the background's width is
    // noted before a fit changes it, and the offsets exist before SetWidget adds them. Hiding
    // stores the layout's alpha, which SetWidget restores; without a label the background stays
    // hidden.
    ApplyMaxLength();
    mOriBgWidth = GetWidth();
    InitOffset();
    ShowBg(false);
    SetWidget();
}

void DlgBgLabel::Tick()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Tick(), this);
    // Catches texts set directly on the label. An empty text never counts as seen, so it is fitted
    // again in every frame.
    if (!label || (!mLastText.empty() && mLastText == label->text()))
        return;
    mLastText = label->text();
    SetWidget();
}

void DlgBgLabel::Describe(engine::Fields& f)
{
    DlgViewBaseSetting::Describe(f);
    f("bg", bg);
    f("label", label);
    f("padLeft", padLeft);
    f("padRight", padRight);
    f("padBottom", padBottom);
    f("padTop", padTop);
    f("maxLength", maxLength);
    f("autoWidth", autoWidth);
    f("Pivot", Pivot);
}
