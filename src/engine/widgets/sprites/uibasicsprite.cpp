/*
 * Holds the settings of a sprite and starts the drawing of its quads. Setters store a value and
 * mark the widget only if the value is a different one. For drawing, FillFromPixels turns pixels
 * into texture fractions, and Fill stores these and calls the method for the type. That method
 * comes back here for the flipped texture corners, the final colour and the gradient colours. The
 * size methods use the same borders in UI units, so layout and drawing agree.
 */
#include "engine/widgets/sprites/uibasicsprite.h"

#include "engine/core/fields.h"
#include "engine/services/text.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredBasicSprite = Register<UIBasicSprite>("UIBasicSprite").Base<UIWidget>();
// Fill uses the same numbers as an index into its table, so a new type needs the same place in the
// enum, in this list and in FILLS.
const auto spriteTypes = Enumeration::Enter<UIBasicSprite::Type>({{"Simple", 0},
                                                                  {"Sliced", 1},
                                                                  {"Tiled", 2},
                                                                  {"Filled", 3},
                                                                  {"Advanced", 4},
                                                                  {"Rect", 5},
                                                                  {"MirroredSimple", 6},
                                                                  {"MirroredSliced", 7},
                                                                  {"MirroredCrossSimple", 8},
                                                                  {"MirroredCrossSliced", 9}});
const auto fillDirections = Enumeration::Enter<UIBasicSprite::FillDirection>(
    {{"Horizontal", 0}, {"Vertical", 1}, {"Radial90", 2}, {"Radial180", 3}, {"Radial360", 4}});
const auto advancedTypes =
    Enumeration::Enter<UIBasicSprite::AdvancedType>({{"Invisible", 0}, {"Sliced", 1}, {"Tiled", 2}});
const auto flips =
    Enumeration::Enter<UIBasicSprite::Flip>({{"Nothing", 0}, {"Horizontally", 1}, {"Vertically", 2}, {"Both", 3}});
const auto effectTypes = Enumeration::Enter<UIBasicSprite::EffectType>(
    {{"None", 0}, {"LightMove", 1}, {"LightMoveZwrite", 2}, {"AlphaMove", 3}});

/// The colour with a tint. A marker keeps its red, green and blue, or the shader would not recognise it.
Color Tinted(const Color& color, const Color& tint)
{
    if (UIWidget::IsMarker(color))
        return {color.r, color.g, color.b, color.a * tint.a};
    return {color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a};
}

Rect RectOf(const vec4& area)
{
    return {area.x, area.y, area.z - area.x, area.w - area.y};
}

} // namespace

void UIBasicSprite::type(Type value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mType, value) != value)
        MarkAsChanged();
}

void UIBasicSprite::flip(Flip value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mFlip, value) != value)
        MarkAsChanged();
}

void UIBasicSprite::fillDirection(FillDirection value)
{
    HOOK_VOID(this, value);
    Change(mFillDirection, value);
}

void UIBasicSprite::invert(bool value)
{
    HOOK_VOID(this, value);
    Change(mInvert, value);
}

void UIBasicSprite::fillAmount(float value)
{
    HOOK_VOID(this, value);
    // The value goes through Fraction before Change compares it, so what is compared is what would
    // be stored.
    Change(mFillAmount, Fraction(value));
}

void UIBasicSprite::fillAmountXMin(float value)
{
    HOOK_VOID(this, value);
    Change(mFillAmountXMin, Fraction(value));
}

void UIBasicSprite::fillAmountXMax(float value)
{
    HOOK_VOID(this, value);
    Change(mFillAmountXMax, Fraction(value));
}

void UIBasicSprite::fillAmountYMin(float value)
{
    HOOK_VOID(this, value);
    Change(mFillAmountYMin, Fraction(value));
}

void UIBasicSprite::fillAmountYMax(float value)
{
    HOOK_VOID(this, value);
    Change(mFillAmountYMax, Fraction(value));
}

void UIBasicSprite::applyGradient(bool value)
{
    HOOK_VOID(this, value);
    Change(mApplyGradient, value);
}

void UIBasicSprite::gradientHorizontal(bool value)
{
    HOOK_VOID(this, value);
    Change(mGradientHorizontal, value);
}

void UIBasicSprite::gradientTop(const Color& value)
{
    HOOK_VOID(this, value);
    Change(mGradientTop, value);
}

void UIBasicSprite::gradientBottom(const Color& value)
{
    HOOK_VOID(this, value);
    Change(mGradientBottom, value);
}

// Size

bool UIBasicSprite::IsSliced() const
{
    // The virtual getter is asked and not mType, so a derived class that overrides it gets the
    // matching size rules.
    const Type kind = type();
    return kind == Type::Sliced || kind == Type::Advanced || kind == Type::MirroredSliced ||
           kind == Type::MirroredCrossSliced;
}

bool UIBasicSprite::IsStretchedWhole() const
{
    const Type kind = type();
    return kind == Type::Simple || kind == Type::Filled || kind == Type::MirroredSimple ||
           kind == Type::MirroredCrossSimple;
}

vec4 UIBasicSprite::Borders() const
{
    return border() * pixelSize();
}

bool UIBasicSprite::hasBorder() const
{
    HOOK(this);
    return border() != vec4(0);
}

int UIBasicSprite::minWidth() const
{
    HOOK_OVER(UIWidget::minWidth(), this);
    const vec4 borders = IsSliced() ? Borders() : vec4(0);
    // The borders can't be squeezed, so they set the least width: 7 and 8 units make 15, which is
    // raised to 16. Types that don't slice leave it to UIWidget.
    return std::max(RaisedToEven(Rounded(borders.x + borders.z)), UIWidget::minWidth());
}

int UIBasicSprite::minHeight() const
{
    HOOK_OVER(UIWidget::minHeight(), this);
    const vec4 borders = IsSliced() ? Borders() : vec4(0);
    return std::max(RaisedToEven(Rounded(borders.y + borders.w)), UIWidget::minHeight());
}

int UIBasicSprite::curWidth() const
{
    HOOK(this);
    // Fill amounts from 0.25 to 0.75 leave 100 of a width of 200.
    return type() == Type::Rect ? ToInt<int>((mFillAmountXMax - mFillAmountXMin) * static_cast<float>(width()))
                                : width();
}

int UIBasicSprite::curHeight() const
{
    HOOK(this);
    return type() == Type::Rect ? ToInt<int>((mFillAmountYMax - mFillAmountYMin) * static_cast<float>(height()))
                                : height();
}

vec4 UIBasicSprite::PaddedArea(const vec2& pixels, const vec4& padding) const
{
    if (type() == Type::Tiled || padding == vec4(0))
        return LocalArea();
    const bool isStretched = IsStretchedWhole() && pixels.x > 0 && pixels.y > 0;
    // A stretched picture stretches its padding too: 5 empty pixels of a picture 50 wide take up
    // 20 units when the widget is 200 wide. Otherwise a pixel keeps its normal size.
    const vec2 scale = isStretched ? vec2(width(), height()) / pixels : vec2(pixelSize());
    vec2 low = LowOf(padding) * scale, high = HighOf(padding) * scale;
    // The empty pixels move to the other side together with the flipped picture.
    if (IsFlipped(Flip::Horizontally))
        std::swap(low.x, high.x);
    if (IsFlipped(Flip::Vertically))
        std::swap(low.y, high.y);
    return LocalArea() + vec4(low, -high);
}

void UIBasicSprite::SnapToPixels(const vec2& pixels)
{
    // A tiled or bordered sprite may have any size without distorting its picture, so it keeps the
    // one it has.
    if (type() != Type::Tiled && (IsStretchedWhole() || !hasBorder()))
        SetDimensions(RaisedToEven(Rounded(pixels.x * pixelSize())), RaisedToEven(Rounded(pixels.y * pixelSize())));
}

// What all fills share

bool UIBasicSprite::premultipliedAlpha()
{
    HOOK(this);
    return IsPremultiplied();
}

vec4 UIBasicSprite::drawingUVs() const
{
    HOOK(this);
    vec4 uv = AreaOf(mOuterUV);
    if (IsFlipped(Flip::Horizontally))
        std::swap(uv.x, uv.z);
    if (IsFlipped(Flip::Vertically))
        std::swap(uv.y, uv.w);
    return uv;
}

Color UIBasicSprite::drawingColor()
{
    HOOK(this);
    // The intensity changes red, green and blue but not the alpha. A marker is kept out of the
    // premultiplication as well, since that would change the values that make it a marker.
    const Color drawn =
        Tinted({color().r, color().g, color().b, finalAlpha()}, {intensity(), intensity(), intensity(), 1});
    return !IsMarker(drawn) && premultipliedAlpha() ? WivelTools::ApplyPMA(drawn) : drawn;
}

void UIBasicSprite::AddVertexColours(Cols& cols, const Color& color, int x, int y, bool isReverse) const
{
    HOOK_VOID(this, cols, color, x, y, isReverse);
    const int index = mGradientHorizontal ? x : y;
    if (index < 0 || index > 3)
        return;
    const bool isTop = (index >= 2) != (mGradientHorizontal != isReverse);
    cols.push_back(Tinted(color, isTop ? mGradientTop : mGradientBottom));
}

void UIBasicSprite::AddVertexColoursHalf(Cols& cols, const Color& color, int x, int y, bool isTopHalf,
                                         bool isReverse) const
{
    HOOK_VOID(this, cols, color, x, y, isTopHalf, isReverse);
    if (y < 0 || y > 3)
        return;
    const bool isOuterEdge = (y >= 2) == (isTopHalf || isReverse);
    const Color& outer = isTopHalf ? mGradientTop : mGradientBottom;
    cols.push_back(Tinted(color, isOuterEdge ? outer : Mix(mGradientTop, mGradientBottom, 0.5f)));
}

void UIBasicSprite::FillFromPixels(Verts& verts, UVs& uvs, Cols& cols, const vec4& area, const vec4& border,
                                   const vec2& size)
{
    // PostFill gets the old vertex count, which tells it where this sprite's vertices begin.
    const std::size_t first = verts.size();
    // The lower limit of 1 prevents a division by 0 for an empty size. In a texture 256 wide, an
    // area from 64 to 128 with borders of 8 gives 0.25 to 0.5 outside and 72 / 256 to 120 / 256
    // inside.
    const vec4 whole = glm::max(vec4(size, size), 1.0f), inner = area + vec4(LowOf(border), -HighOf(border));
    Fill(verts, uvs, cols, RectOf(area / whole), RectOf(inner / whole));
    PostFill(first);
}

void UIBasicSprite::Fill(Verts& verts, UVs& uvs, Cols& cols, const Rect& outer, const Rect& inner)
{
    HOOK_VOID(this, verts, uvs, cols, outer, inner);
    static constexpr std::array FILLS{&UIBasicSprite::SimpleFill,
                                      &UIBasicSprite::SlicedFill,
                                      &UIBasicSprite::TiledFill,
                                      &UIBasicSprite::FilledFill,
                                      &UIBasicSprite::AdvancedFill,
                                      &UIBasicSprite::RectFill,
                                      &UIBasicSprite::MirroredSimpleFill,
                                      &UIBasicSprite::MirroredSlicedFill,
                                      &UIBasicSprite::MirroredCrossSimpleFill,
                                      &UIBasicSprite::MirroredCrossSlicedFill};
    // Both have to be stored before the call, because the fill methods take no texture part and
    // read these fields instead.
    mOuterUV = outer;
    mInnerUV = inner;
    // A type outside the table, such as a wrong number cast to the enum, draws nothing.
    if (const auto index = static_cast<std::size_t>(type()); index < FILLS.size())
        (this->*FILLS[index])(verts, uvs, cols);
}

void UIBasicSprite::Fill(Verts& verts, UVs& uvs, Cols& cols, float left, float right, float bottom, float top,
                         float uLeft, float uRight, float vBottom, float vTop, const Color& color)
{
    HOOK_VOID(verts, uvs, cols, left, right, bottom, top, uLeft, uRight, vBottom, vTop, color);
    // The parameters come in pairs for each axis, but Add takes the low corner first and then the
    // high one.
    QuadLists{verts, uvs, cols}.Add({left, bottom, right, top}, {uLeft, vBottom, uRight, vTop}, color);
}

void UIBasicSprite::Describe(Fields& f)
{
    // The fields are handed over directly, so no setter runs for a value that is read into them
    // and no light flag is raised.
    UIWidget::Describe(f);
    f("spriteType", mType); // "type" names the component's class
    f("fillDirection", mFillDirection);
    f("fillAmount", mFillAmount);
    f("invert", mInvert);
    f("flip", mFlip);
    f("applyGradient", mApplyGradient);
    f("gradientHorizontal", mGradientHorizontal);
    f("isSigleGradient", mIsSigleGradient);
    f("gradientTop", mGradientTop);
    f("gradientBottom", mGradientBottom);
    f("fillAmountXMin", mFillAmountXMin);
    f("fillAmountXMax", mFillAmountXMax);
    f("fillAmountYMin", mFillAmountYMin);
    f("fillAmountYMax", mFillAmountYMax);
    f("moveLightTexPath", mMoveLightTexPath);
    f("effectType", mEffectType);
    f("lightProcess", mLightProcess);
    f("lightRotate", mLightRotate);
    f("lightWidth", mLightWidth);
    f("lightColor", mLightColor);
    f("lightIntensity", mLightIntensity);
    f("lightUse01Alpha", mLightUse01Alpha);
    f("centerType", centerType);
    f("leftType", leftType);
    f("rightType", rightType);
    f("bottomType", bottomType);
    f("topType", topType);
}

} // namespace engine
