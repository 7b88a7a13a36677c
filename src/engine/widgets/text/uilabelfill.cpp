/*
 * Turns a label's layout into coloured quads and adds its shadows. OnFill prints the text into a
 * shared buffer, appends that to the widget's lists and lets ApplyEffects layer the shadows, each
 * of which leaves the text itself at the end of the lists. Very long texts are printed only around
 * the panel's clip region; OnFill remembers the printed heights, and IsClipPastFill compares them
 * with the present region. Colour setters ask for a new fill only when their colour is in use.
 */
#include "engine/widgets/text/uilabel.h"

#include "engine/core/finite.h"
#include "engine/widgets/area.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/widgethost.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

// The look of a label: its colours, its shadows, and the quads for both.
namespace engine
{

namespace
{

constexpr char TEXT_SHADER[] = "Unlit/Text";
constexpr float SHADOW_DEPTH = 0.1f;
/// A text with more lines than this is printed only near its panel's clip region, and again once that has scrolled on.
constexpr std::size_t MOST_LINES_PRINTED_WHOLE = 200;
// Added on both sides of the region: a clip from 0 to 600 prints from -1500 to 2100, so small
// scrolling steps need no new fill.
constexpr float PRINTED_AROUND_CLIP = 1500;

/// The places of the main effect's shadows, in effect distances.
std::span<const vec2> ShadowsOf(UILabel::Effect effect)
{
    // The order matters, as the effects take their steps from the front: Shadow the first, Outline
    // the four diagonals, Outline8 all of them.
    static const vec2 STEPS[] = {{1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {-1, 0}, {1, 0}, {0, 1}, {0, -1}};
    switch (effect)
    {
    case UILabel::Effect::Shadow:
        return {STEPS, 1};
    case UILabel::Effect::Outline:
        return {STEPS, 4};
    case UILabel::Effect::Outline8:
        return STEPS;
    default:
        return {};
    }
}

} // namespace

void UILabel::applyGradient(bool value)
{
    HOOK_VOID(this, value);
    Reprocess(mApplyGradient, value);
}

void UILabel::gradientTop(const Color& value)
{
    HOOK_VOID(this, value);
    Recolor(mGradientTop, value, mApplyGradient);
}

void UILabel::gradientBottom(const Color& value)
{
    HOOK_VOID(this, value);
    Recolor(mGradientBottom, value, mApplyGradient);
}

void UILabel::effectStyle(Effect value)
{
    HOOK_VOID(this, value);
    Reprocess(mEffectStyle, value);
}

void UILabel::effectColor(const Color& value)
{
    HOOK_VOID(this, value);
    Recolor(mEffectColor, value, mEffectStyle != Effect::None);
}

void UILabel::effectDistance(const vec2& value)
{
    HOOK_VOID(this, value);
    Reprocess(mEffectDistance, value);
}

void UILabel::applyGradientEffect(bool value)
{
    HOOK_VOID(this, value);
    Reprocess(mApplyGradientEffect, value);
}

void UILabel::effectColorBottom(const Color& value)
{
    HOOK_VOID(this, value);
    Recolor(mEffectColorBottom, value, mApplyGradientEffect);
}

void UILabel::secondEffectStyle(SecondEffect value)
{
    HOOK_VOID(this, value);
    Reprocess(mSecondEffectStyle, value);
}

void UILabel::secondEffectColor(const Color& value)
{
    HOOK_VOID(this, value);
    Recolor(mSecondEffectColor, value, mSecondEffectStyle != SecondEffect::None);
}

void UILabel::secondEffectDistance(const vec2& value)
{
    HOOK_VOID(this, value);
    Reprocess(mSecondEffectDistance, value);
}

void UILabel::thirdEffectStyle(SecondEffect value)
{
    HOOK_VOID(this, value);
    Reprocess(mThirdEffectStyle, value);
}

void UILabel::thirdEffectColor(const Color& value)
{
    HOOK_VOID(this, value);
    Recolor(mThirdEffectColor, value, mThirdEffectStyle != SecondEffect::None);
}

void UILabel::thirdEffectDistance(const vec2& value)
{
    HOOK_VOID(this, value);
    Reprocess(mThirdEffectDistance, value);
}

void UILabel::Recolor(Color& field, const Color& value, bool isInUse)
{
    // A colour that is nearly the same is dropped, and the field keeps its old value.
    if (Near(field, value))
        return;
    field = value;
    // Colours never move a character, so the layout stays valid. A colour that isn't in use is
    // just stored and appears with the next fill after its effect is switched on.
    if (isInUse)
        SetChanged();
}

Color UILabel::GetGrayColor() const
{
    HOOK_OVER(UIWidget::GetGrayColor(), this);
    return msLabelGrayColor;
}

Color UILabel::GetHighlightColor() const
{
    HOOK_OVER(UIWidget::GetHighlightColor(), this);
    return msLabelHighlightColor;
}

// What it is drawn with

Material* UILabel::material()
{
    HOOK_OVER(UIWidget::material(), this);
    // The label's own material goes first, then that of the bitmap font. With a font from a file
    // and no own material the result is null.
    return mMat ? mMat.Get() : mFont ? mFont->material() : nullptr;
}

Texture* UILabel::mainTexture()
{
    HOOK_OVER(UIWidget::mainTexture(), this);
    Typeface* face = Face();
    return face ? face->GlyphTexture() : nullptr;
}

Shader* UILabel::shader()
{
    HOOK_OVER(UIWidget::shader(), this);
    Shader* own = UIWidget::shader();
    return own ? own : WidgetHost::Current().FindShader(TEXT_SHADER);
}

// Quads

std::optional<vec2> UILabel::HeightsInClip() const
{
    if (Layout().lines.size() <= MOST_LINES_PRINTED_WHOLE || !panel() || !panel()->HasClipping())
        return std::nullopt;
    // The panel's corners are brought into the label's space, where the printed heights are
    // measured. If that gives no finite numbers, the text is printed whole.
    const vec4 clip = AreaOf(Transformed(GetTransform().WorldToLocal(), panel()->worldCorners()));
    return IsFinite(clip) ? std::optional(vec2(clip.y, clip.w)) : std::nullopt;
}

bool UILabel::IsClipPastFill() const
{
    // The whole text was printed, so no scrolling can uncover a missing part.
    if (!mPrintedHeights)
        return false;
    // When the clip region no longer limits the text, all heights are needed. With -1500 to 2100
    // printed, a clip from 1600 to 2200 asks for a new fill, as 2200 lies past the end.
    const vec2 needed = HeightsInClip().value_or(TextPaint::EVERY_HEIGHT);
    return needed.x < mPrintedHeights->x || needed.y > mPrintedHeights->y;
}

void UILabel::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_OVER_VOID(UIWidget::OnFill(verts, uvs, cols), this, verts, uvs, cols);
    Typeface* face = Face();
    if (!face)
        return;
    mFontGeneration = face->Generation(); // before printing, which may move the glyphs that it began with
    TextPaint paint;
    paint.color = {color().r, color().g, color().b, finalAlpha()};
    paint.inheritedAlpha = parent() ? parent()->finalAlpha() : 1;
    paint.style = mFontStyle;
    if (mApplyGradient && !IsMarker(color()))
        paint.gradient = {mGradientBottom, mGradientTop};
    // A negative count leaves the paint's own setting, which draws all characters.
    if (mShownCharacters >= 0)
        paint.characters = mShownCharacters;
    // The widened heights are kept in the member, since IsClipPastFill must compare with what was
    // really printed and not with the bare clip region.
    mPrintedHeights = HeightsInClip();
    if (mPrintedHeights)
    {
        *mPrintedHeights += vec2(-PRINTED_AROUND_CLIP, PRINTED_AROUND_CLIP);
        paint.heights = *mPrintedHeights;
    }

    // Shared by all labels to reuse its memory, so it is emptied before each print and copied out
    // below.
    static UIGeometry printed;
    printed.Clear();
    const TextPlacement placement = Placement();
    WivelText::Print(mText, Layout(), placement, paint, printed);
    if (IsPremultiplied())
        for (Color& one : printed.cols)
            one = IsMarker(one) ? one : WivelTools::ApplyPMA(one);

    // Space for the text and one copy per step of the main effect: 400 vertices with Outline need
    // 2000.
    const std::size_t needed = printed.verts.size() * (1 + ShadowsOf(mEffectStyle).size());
    if (geometry.verts.capacity() < needed)
        CachedGeometries::PullFromCachedGeometries(static_cast<int>(needed), geometry);
    // The lists may already hold vertices; the effects and PostFill start from here and leave
    // those alone.
    const std::size_t first = verts.size();
    verts.insert(verts.end(), printed.verts.begin(), printed.verts.end());
    uvs.insert(uvs.end(), printed.uvs.begin(), printed.uvs.end());
    cols.insert(cols.end(), printed.cols.begin(), printed.cols.end());
    ApplyEffects(verts, uvs, cols, first);
    PostFill(first);
}

void UILabel::ApplyEffects(Verts& verts, UVs& uvs, Cols& cols, std::size_t first)
{
    // Taken before any shadow is added. Each pass works on the newest block of this length, which
    // is the plain text, turns it into a shadow and appends the text anew. With 4 vertices and
    // Outline, the shadows fill 0 to 15 and the text ends up at 16 to 19.
    const std::size_t count = verts.size() - first;
    const auto shadowOfNewest = [&](const vec2& offset, const Color& top, const Color& bottom)
    { ApplyShadow(verts, uvs, cols, verts.size() - count, verts.size(), offset.x, offset.y, top, bottom); };

    for (const vec2& step : ShadowsOf(mEffectStyle))
        shadowOfNewest(step * mEffectDistance, mEffectColor, mApplyGradientEffect ? mEffectColorBottom : mEffectColor);
    // A positive distance leads to the right and down: (2, 3) moves the shadow by (2, -3).
    if (mSecondEffectStyle == SecondEffect::Shadow)
        shadowOfNewest(mSecondEffectDistance * vec2(1, -1), mSecondEffectColor, mSecondEffectColor);
    if (mThirdEffectStyle == SecondEffect::Shadow)
        shadowOfNewest(mThirdEffectDistance * vec2(1, -1), mThirdEffectColor, mThirdEffectColor);
}

void UILabel::ApplyShadow(Verts& verts, UVs& uvs, Cols& cols, std::size_t start, std::size_t end, float x, float y,
                          const Color& top, const Color& bottom)
{
    HOOK_VOID(this, verts, uvs, cols, start, end, x, y, top, bottom);
    std::array<Color, 2> layer{top, bottom};
    for (Color& one : layer)
    {
        one.a *= finalAlpha();
        if (IsPremultiplied())
            one = WivelTools::ApplyPMA(one);
    }
    // Bounded by the shortest list, so that each index is valid in all three. The bound is fixed
    // before the loop, which lengthens the lists as it goes.
    end = std::min({end, verts.size(), uvs.size(), cols.size()});
    for (std::size_t i = start; i < end; ++i)
    {
        // The copies are taken before the originals change, as they are the text that is drawn on
        // top.
        verts.push_back(verts[i]);
        uvs.push_back(uvs[i]);
        cols.push_back(cols[i]);
        verts[i] += vec3(x, y, SHADOW_DEPTH);
        // Vertices come in fours, and the second and third of each four take the bottom colour.
        // This holds only if `start` is the first vertex of a quad.
        const std::size_t corner = (i - start) % 4;
        Color shadow = layer[corner == 1 || corner == 2];
        shadow.a *= cols[i].a;
        cols[i] = shadow;
    }
}

} // namespace engine
