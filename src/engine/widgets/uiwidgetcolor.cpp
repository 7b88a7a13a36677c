/*
 * Keeps two colours for a widget: mColor, the current one, and mUnmarkedColor, to which it returns
 * when its modes end. A mode setter first saves the colour, then sets its flag, then either shows
 * its marker or lets Recover choose what shows next. Changes of mColor here go through color(),
 * which also reports a new alpha and marks the widget as changed.
 */
#include "engine/widgets/uiwidget.h"

#include "script/hook.h"

// The colour of a widget, and the modes that replace it by a marker for a while.
namespace engine
{

namespace
{

bool HasSameTint(const Color& a, const Color& b)
{
    return Near(vec3(a.r, a.g, a.b), vec3(b.r, b.g, b.b));
}

} // namespace

bool UIWidget::IsMarker(const Color& color)
{
    // The highest marker has a red of 3 / 255, about 0.012, so this test spares brighter reds the
    // three comparisons.
    return color.r < 0.02f && (HasSameTint(color, msGrayColor) || HasSameTint(color, msHighlightColor) ||
                               HasSameTint(color, msLowlightColor));
}

void UIWidget::color(const Color& value)
{
    HOOK_VOID(this, value);
    if (Near(value, mColor))
        return;
    // A marker must not replace the remembered tint, or the end of a mode would bring the marker
    // back. The virtual getters are asked, since a kind of widget may have markers of its own.
    if (!IsGrayColor(value) && !IsHighlightColor(value) && !HasSameTint(value, GetLowlightColor()))
        mUnmarkedColor = value;
    mUnmarkedColor.a = value.a; // a widget may fade while it is gray
    if (!mOriColor)
        mOriColor = mColor;
    if (std::exchange(mColor, value).a != value.a)
        AlphaChanged();
    SetChanged();
}

void UIWidget::alpha(float value)
{
    HOOK_VOID(this, value);
    color({mColor.r, mColor.g, mColor.b, value});
}

void UIWidget::intensity(float value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mIntensity, value) != value)
        SetChanged();
}

const Color& UIWidget::OwnColor() const
{
    return mIsGray || mIsHighlight || mIsLowlight ? mUnmarkedColor : mColor;
}

void UIWidget::OwnColor(const Color& value)
{
    color(value);
    mUnmarkedColor = value; // also one that looks like a marker
    Recover();
}

Color UIWidget::GetOriColor()
{
    HOOK(this);
    if (!mOriColor)
        mOriColor = mColor;
    return *mOriColor;
}

// While one of its modes is on, a widget's colour is a marker, which must not be remembered as its own colour.

void UIWidget::RememberColor()
{
    if (!mIsGray && !mIsHighlight && !mIsLowlight)
        mUnmarkedColor = mColor;
}

void UIWidget::SetGray(bool isGray)
{
    HOOK_VOID(this, isGray);
    // Must come before the flag changes, as RememberColor does nothing while a mode is on.
    RememberColor();
    mIsGray = isGray;
    if (isGray)
        ShowMarker(GetGrayColor());
    else
        Recover();
}

void UIWidget::SetHighlight(bool isHighlight)
{
    HOOK_VOID(this, isHighlight);
    RememberColor();
    mIsHighlight = isHighlight;
    if (isHighlight)
        ShowMarker(GetHighlightColor());
    else
        Recover();
}

void UIWidget::SetLowlight(bool isLowlight)
{
    HOOK_VOID(this, isLowlight);
    RememberColor();
    mIsLowlight = isLowlight;
    if (isLowlight)
        ShowMarker(GetLowlightColor());
    else
        Recover();
}

void UIWidget::ShowMarker(Color marker)
{
    // The marker replaces only the tint, so a half faded widget stays half faded.
    marker.a = mColor.a;
    color(marker);
}

// With several modes on, gray goes before highlight, and highlight before lowlight: a gray widget
// turns gray again after SetHighlight(false). Passing true leads to ShowMarker and not back here,
// so the calls end.
void UIWidget::Recover()
{
    if (mIsGray)
        SetGray(true);
    else if (mIsHighlight)
        SetHighlight(true);
    else if (mIsLowlight)
        SetLowlight(true);
    else
        color(mUnmarkedColor);
}

bool UIWidget::IsGray() const
{
    HOOK(this);
    return mIsGray;
}

bool UIWidget::IsHighlight() const
{
    HOOK(this);
    return mIsHighlight;
}

bool UIWidget::IsLowlight() const
{
    HOOK(this);
    return mIsLowlight;
}

Color UIWidget::GetGrayColor() const
{
    HOOK(this);
    return msGrayColor;
}

Color UIWidget::GetHighlightColor() const
{
    HOOK(this);
    return msHighlightColor;
}

Color UIWidget::GetLowlightColor() const
{
    HOOK(this);
    return msLowlightColor;
}

bool UIWidget::IsGrayColor(const Color& color) const
{
    HOOK(this, color);
    return HasSameTint(color, GetGrayColor());
}

bool UIWidget::IsHighlightColor(const Color& color) const
{
    HOOK(this, color);
    return HasSameTint(color, GetHighlightColor());
}

} // namespace engine
