/*
 * Turns tween factors into changes of a rectangle, widget or texture on the tween's node. OnUpdate
 * mixes `from` and `to` by the factor and hands the result to the value setter, which looks the
 * component up anew on each call and leaves things as they are when there is none. The getters
 * read the same property back, or give a fixed number without the component.
 */
#include "engine/widgets/tween/widgettweens.h"

#include "engine/widgets/sprites/uitexture.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto alphaTweenType = Register<TweenAlpha>("TweenAlpha").Base<UITweener>();
const auto widthTweenType = Register<TweenWidth>("TweenWidth").Base<UITweener>();
const auto heightTweenType = Register<TweenHeight>("TweenHeight").Base<UITweener>();
const auto intensityTweenType = Register<TweenIntensity>("TweenIntensity").Base<UITweener>();
const auto uvTweenType = Register<TweenUV>("TweenUV").Base<UITweener>();
// The numbers have to match the order of the enumerators in the header, which count up from 0.
const bool uvTweenTypesAreNamed =
    Enumeration::Enter<TweenUV::TweenUVType>({{"Offset_X", 0}, {"Offset_Y", 1}, {"Scale_X", 2}, {"Scale_Y", 3}});

// The factor is not limited here, so a size can pass its ends: from 100 to 200, 0.25 gives 125 and
// 1.1 gives 210.
int SizeBetween(int from, int to, float factor)
{
    return Rounded(glm::mix(static_cast<float>(from), static_cast<float>(to), factor));
}

} // namespace

float TweenAlpha::value() const
{
    HOOK(this);
    const UIRect* const rect = Get<UIRect>();
    return rect ? rect->alpha() : 1;
}

void TweenAlpha::value(float alpha)
{
    HOOK_VOID(this, alpha);
    if (UIRect* rect = Get<UIRect>())
        rect->alpha(alpha);
}

void TweenAlpha::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(glm::mix(from, to, Fraction(factor)));
}

int TweenWidth::value() const
{
    HOOK(this);
    const UIWidget* const widget = Get<UIWidget>();
    return widget ? widget->width() : 0;
}

void TweenWidth::value(int width)
{
    HOOK_VOID(this, width);
    if (UIWidget* widget = Get<UIWidget>())
        widget->width(width);
}

void TweenWidth::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(SizeBetween(from, to, factor));
}

int TweenHeight::value() const
{
    HOOK(this);
    const UIWidget* const widget = Get<UIWidget>();
    return widget ? widget->height() : 0;
}

void TweenHeight::value(int height)
{
    HOOK_VOID(this, height);
    if (UIWidget* widget = Get<UIWidget>())
        widget->height(height);
}

void TweenHeight::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(SizeBetween(from, to, factor));
}

float TweenIntensity::value() const
{
    HOOK(this);
    const UIWidget* const widget = Get<UIWidget>();
    return widget ? widget->intensity() : 5;
}

void TweenIntensity::value(float intensity)
{
    HOOK_VOID(this, intensity);
    if (UIWidget* widget = Get<UIWidget>())
        widget->intensity(intensity);
}

void TweenIntensity::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(glm::mix(from, to, Fraction(factor)));
}

// Both value methods go through this choice, so they read and write the same number. Offset_X and
// values outside the enumeration end in the default.
float Rect::*TweenUV::Number() const
{
    switch (UVTweenType)
    {
    case TweenUVType::Offset_Y:
        return &Rect::y;
    case TweenUVType::Scale_X:
        return &Rect::width;
    case TweenUVType::Scale_Y:
        return &Rect::height;
    default:
        return &Rect::x;
    }
}

float TweenUV::value() const
{
    HOOK(this);
    const UITexture* const texture = Get<UITexture>();
    return texture ? texture->uvRect().*Number() : 0;
}

void TweenUV::value(float number)
{
    HOOK_VOID(this, number);
    UITexture* const texture = Get<UITexture>();
    if (!texture)
        return;
    // The setter takes a whole rectangle, so the other three numbers are read first and written
    // back unchanged.
    Rect rect = texture->uvRect();
    rect.*Number() = number;
    texture->uvRect(rect);
}

void TweenUV::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(glm::mix(from, to, Fraction(factor)));
}

void TweenUV::Describe(Fields& f)
{
    ValueTweener::Describe(f);
    f("UVTweenType", UVTweenType);
}

} // namespace engine
