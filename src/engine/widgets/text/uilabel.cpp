/*
 * Holds the settings of a label's text and answers questions about its layout. Setters that affect
 * the layout go through Reprocess or MarkAsChanged, which only mark it as stale; Layout() then
 * wraps the text when it is next needed and keeps the result in mLayout. Sizes, carets and hit
 * tests all read that one layout, while trials with other texts or limits use layouts of their
 * own. In the two resizing modes, FitSize carries the result back into the widget's size.
 */
#include "engine/widgets/text/uilabel.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredLabel = Register<UILabel>("UILabel").Base<UIWidget>();
// The numbers repeat the order of the enumerators, here and in the lists below, so a new
// enumerator needs its entry in step with it.
const auto overflows = Enumeration::Enter<UILabel::Overflow>(
    {{"ShrinkContent", 0}, {"ClampContent", 1}, {"ResizeFreely", 2}, {"ResizeHeight", 3}});
const auto labelEffects =
    Enumeration::Enter<UILabel::Effect>({{"None", 0}, {"Shadow", 1}, {"Outline", 2}, {"Outline8", 3}});
const auto secondEffects = Enumeration::Enter<UILabel::SecondEffect>({{"None", 0}, {"Shadow", 1}});
const auto alignments =
    Enumeration::Enter<UILabel::Alignment>({{"Automatic", 0}, {"Left", 1}, {"Center", 2}, {"Right", 3}});
const auto fontStyles =
    Enumeration::Enter<FontStyle>({{"Normal", 0}, {"Bold", 1}, {"Italic", 2}, {"BoldAndItalic", 3}});

constexpr int LARGEST_FONT_SIZE = 4096, LARGEST_SPACING = 10000;

float DistanceTo(const vec4& area, const vec2& point)
{
    // Being in the same line counts for more than anything else.
    const vec2 away = glm::abs(point - glm::clamp(point, LowOf(area), HighOf(area)));
    // A point inside the area has distance 0. One that is 300 to the side counts 300, but one that
    // is 1 above counts 10000.
    return away.x + away.y * 10000;
}

} // namespace

UILabel::UILabel()
{
    mIsSizeStale = true;
}

void UILabel::text(const std::string& value)
{
    HOOK_VOID(this, value);
    Reprocess(mText, value);
}

void UILabel::supportEncoding(bool value)
{
    HOOK_VOID(this, value);
    Reprocess(mEncoding, value);
}

void UILabel::fontSize(int value)
{
    HOOK_VOID(this, value);
    Reprocess(mFontSize, value);
}

void UILabel::fontStyle(FontStyle value)
{
    HOOK_VOID(this, value);
    Reprocess(mFontStyle, value);
}

void UILabel::spacingX(int value)
{
    HOOK_VOID(this, value);
    Reprocess(mSpacingX, value);
}

void UILabel::spacingY(int value)
{
    HOOK_VOID(this, value);
    Reprocess(mSpacingY, value);
}

void UILabel::overflowMethod(Overflow value)
{
    HOOK_VOID(this, value);
    Reprocess(mOverflow, value);
}

void UILabel::maxLineCount(int value)
{
    HOOK_VOID(this, value);
    Reprocess(mMaxLineCount, value);
}

void UILabel::alignment(Alignment value)
{
    HOOK_VOID(this, value);
    Reprocess(mAlignment, value);
}

void UILabel::multiLine(bool on)
{
    HOOK_VOID(this, on);
    // Only a real change touches the limit: switching on a label that is limited to 3 lines keeps
    // the 3. Switching off sets 1, and switching on again then gives any number, not the 3.
    if (on != multiLine())
        maxLineCount(on ? 0 : 1);
}

void UILabel::shownCharacters(int count)
{
    // This changes only what is drawn, so the layout stays valid and the text isn't wrapped again
    // for each typed character.
    if (std::exchange(mShownCharacters, count) != count)
        SetChanged();
}

void UILabel::MarkAsChanged()
{
    HOOK_OVER_VOID(UIWidget::MarkAsChanged(), this);
    mIsLayoutStale = mIsSizeStale = true;
    SetChanged();
}

// Font

void UILabel::trueTypeFont(Font* font)
{
    HOOK_VOID(this, font);
    // Only a real font pushes out the other kind. Passing null leaves the other one in place,
    // which ambigiousFont depends on.
    if (font)
        mFont = nullptr;
    mTrueTypeFont = font;
    MarkAsChanged();
}

void UILabel::bitmapFont(UIFont* font)
{
    HOOK_VOID(this, font);
    if (font)
        mTrueTypeFont = nullptr;
    mFont = font;
    MarkAsChanged();
}

Object* UILabel::ambigiousFont() const
{
    return mFont ? static_cast<Object*>(mFont.Get()) : mTrueTypeFont.Get();
}

void UILabel::ambigiousFont(Object* font)
{
    HOOK_VOID(this, font);
    // At most one of the two calls gets a font. For a Font, the first call removes the bitmap font
    // and the second, with null, leaves the new font alone. For anything unsuitable both get null,
    // and the label ends up without a font.
    trueTypeFont(dynamic_cast<Font*>(font));
    bitmapFont(UIFont::Of(font));
}

Typeface* UILabel::Face() const
{
    return mFont ? static_cast<Typeface*>(mFont.Get()) : mTrueTypeFont.Get();
}

void UILabel::OnFontRebuilt()
{
    // OnFill noted the generation it printed with. When it still matches, the glyphs that moved
    // belong to another font, and the label needn't be filled again.
    if (const Typeface* face = Face(); !face || face->Generation() != mFontGeneration)
        SetChanged();
}

// Measures

TextFormat UILabel::Format(int size) const
{
    // The stored settings may be any number; the limits apply here, so that everything that wraps
    // text gets bounded values.
    return {Face(), std::clamp(size, 0, LARGEST_FONT_SIZE), std::clamp(mSpacingX, -LARGEST_SPACING, LARGEST_SPACING),
            std::clamp(mSpacingY, -LARGEST_SPACING, LARGEST_SPACING), mEncoding};
}

TextRoom UILabel::Room(const TextFormat& format) const
{
    TextRoom room;
    if (mOverflow != Overflow::ResizeFreely)
        room.width = mWidth;
    if (mMaxLineCount > 0)
        room.lines = mMaxLineCount;
    const int step = format.size + format.spacingY;
    // Without a positive step the height can't limit the lines, and the division below would fail
    // at 0.
    if (mOverflow != Overflow::ResizeFreely && mOverflow != Overflow::ResizeHeight && step > 0)
        room.lines = std::clamp((mHeight + format.spacingY) / step, 1, room.lines);
    // The limits of both kinds hold together: the smaller number of lines wins, but the height
    // leaves at least one.
    return room;
}

const TextLayout& UILabel::Layout() const
{
    // Comparing the face as well catches a font that went away or changed without a setter. The
    // returned reference leads to the shared mLayout, so a later call may rewrite what it shows.
    if (!std::exchange(mIsLayoutStale, false) && mLayout.format.face == Face())
        return mLayout;
    const auto fitsAt = [this](int size)
    {
        const TextFormat format = Format(size);
        WivelText::WrapText(mText, format, Room(format), mLayout);
        // Room grants one line even to a label that is too low for it, so the height of a single
        // line is checked here.
        return mLayout.isWhole && (mLayout.lines.empty() || format.size <= mHeight);
    };
    // Outside ShrinkContent the first attempt stands, even when the text was cut off. At size 1 or
    // without a font there is nothing to shrink.
    if (fitsAt(mFontSize) || mOverflow != Overflow::ShrinkContent || mLayout.format.size <= 1 || !Face())
        return mLayout;

    // Halves the range between a size taken as fitting and one known to be too large. From 16 with
    // 10 as the largest that fits, it tries 8, 12, 10 and 11, and ends with 10. Size 1 is accepted
    // without a trial.
    int fitting = 1, tooLarge = mLayout.format.size;
    while (tooLarge - fitting > 1)
    {
        const int size = (fitting + tooLarge) / 2;
        (fitsAt(size) ? fitting : tooLarge) = size;
    }
    // The last trial may have been a size that was too large, and mLayout holds whatever was tried
    // last, so the chosen size is laid out again.
    fitsAt(fitting);
    return mLayout;
}

void UILabel::FitSize()
{
    if (mOverflow != Overflow::ResizeFreely && mOverflow != Overflow::ResizeHeight)
        return;
    // Rounding up keeps the whole text inside a size of whole units.
    const vec2 printed = glm::ceil(Layout().Size());
    Resize(mOverflow == Overflow::ResizeFreely ? Rounded(printed.x) : mWidth, Rounded(printed.y));
    mIsLayoutStale = mIsSizeStale = false; // the sides that changed are no limits
}

void UILabel::MakePixelPerfect()
{
    HOOK_OVER_VOID(UIWidget::MakePixelPerfect(), this);
    UIWidget::MakePixelPerfect();
    if (!Face())
        return;
    // Only the line limit applies, not the present width or height. The result goes to a local
    // layout, so mLayout keeps the one for the real size.
    TextRoom room;
    if (mMaxLineCount > 0)
        room.lines = mMaxLineCount;
    TextLayout natural;
    WivelText::WrapText(mText, Format(mFontSize), room, natural);
    const vec2 size = glm::ceil(natural.Size());
    Resize(Rounded(size.x), Rounded(size.y));
}

vec2 UILabel::printedSize() const
{
    HOOK(this);
    return Layout().Size();
}

std::string UILabel::processedText() const
{
    HOOK(this);
    std::string shown;
    for (const TextLayout::Line& line : Layout().lines)
    {
        // Layout() returns mLayout itself, so the address tells the first line from the others.
        if (&line != mLayout.lines.data())
            shown += '\n';
        shown.append(mText, line.begin, line.end - line.begin);
    }
    return shown;
}

int UILabel::finalFontSize() const
{
    HOOK(this);
    return Layout().format.size;
}

bool UILabel::Fits(const std::string& text) const
{
    HOOK(this, text);
    // Kept between calls and shared by all labels, so the result counts only until the next call.
    // The label's own layout isn't touched.
    static TextLayout trial;
    const TextFormat format = Format(mFontSize);
    WivelText::WrapText(text, format, Room(format), trial);
    return trial.isWhole;
}

TextLayout::Line UILabel::FitOnLine(std::string_view text, int width) const
{
    static TextLayout trial;
    WivelText::WrapText(text, Format(mFontSize), {width, 1}, trial);
    return trial.lines.empty() ? TextLayout::Line{} : trial.lines.front();
}

// Characters and links

TextPlacement UILabel::Placement() const
{
    const vec2 pivot = pivotOffset();
    // Left, Center and Right have the values 1, 2 and 3, which become 0, 0.5 and 1 of the width.
    // Reordering the enumerators would break this.
    const float across =
        mAlignment == Alignment::Automatic ? pivot.x : static_cast<float>(static_cast<int>(mAlignment) - 1) / 2;
    return {LocalArea(), {across, pivot.y}};
}

std::vector<PlacedCharacter> UILabel::PlaceCharacters() const
{
    const TextPlacement placement = Placement();
    return WivelText::Place(mText, Layout(), placement);
}

int UILabel::CharacterAt(const std::vector<PlacedCharacter>& all, const vec2& point, bool precise) const
{
    const auto nearest =
        std::ranges::min_element(all, {}, [&](const PlacedCharacter& one) { return DistanceTo(one.cell, point); });
    // Without characters the search returns the end, which must be ruled out before it is read.
    if (nearest == all.end() || (precise && !Contains(nearest->cell, point)))
        return -1;
    return static_cast<int>(nearest - all.begin());
}

int UILabel::GetCharacterIndexAtPosition(const vec3& worldPoint, bool precise) const
{
    HOOK(this, worldPoint, precise);
    return CharacterAt(PlaceCharacters(), GetTransform().ToLocal(worldPoint), precise);
}

std::string UILabel::GetUrlAtPosition(const vec3& worldPoint) const
{
    HOOK(this, worldPoint);
    const std::vector<PlacedCharacter> all = PlaceCharacters();
    const int index = CharacterAt(all, GetTransform().ToLocal(worldPoint), true);
    return index < 0 ? "" : std::string(all[index].link);
}

vec2 UILabel::CaretPosition(std::size_t offset) const
{
    const TextPlacement placement = Placement();
    const TextLayout& layout = Layout();
    // Finds the first line that begins after the offset; the caret's line is the one before. With
    // lines beginning at 0, 6 and 12, offset 6 finds the third and so gives the second. Without
    // lines the result is held at 0.
    const auto after = std::ranges::upper_bound(layout.lines, offset, {}, &TextLayout::Line::begin);
    const std::size_t line = std::max<std::ptrdiff_t>(after - layout.lines.begin() - 1, 0);
    vec2 foot = layout.LineOrigin(line, placement);
    // The caret stands at the right edge of the last character before it in the same line, or at
    // the line's origin when there is none.
    for (const PlacedCharacter& one : PlaceCharacters())
        if (one.offset < offset && one.offset >= layout.lines[line].begin)
            foot.x = one.cell.z;
    return foot;
}

std::size_t UILabel::CaretOffsetAt(const vec2& localPoint) const
{
    const std::vector<PlacedCharacter> all = PlaceCharacters();
    const int index = CharacterAt(all, localPoint, false);
    if (index < 0)
        return 0;
    const PlacedCharacter& nearest = all[index];
    // In a cell from 10 to 20, a point at 16 puts the caret behind the character and one at 14
    // before it. Behind a line feed would be the next line, so there it stays in front.
    const bool isBehind = localPoint.x > (nearest.cell.x + nearest.cell.z) / 2 && nearest.character != '\n';
    return isBehind ? nearest.end : nearest.offset;
}

void UILabel::Describe(Fields& f)
{
    UIWidget::Describe(f);
    f("text", mText);
    f("font", mTrueTypeFont);
    f("bitmapFont", mFont);
    f("supportEncoding", mEncoding);
    f("overflowMethod", mOverflow);
    f("fontSize", mFontSize);
    f("fontStyle", mFontStyle);
    f("spacingX", mSpacingX);
    f("spacingY", mSpacingY);
    f("maxLineCount", mMaxLineCount);
    f("alignment", mAlignment);
    f("applyGradient", mApplyGradient);
    f("gradientTop", mGradientTop);
    f("gradientBottom", mGradientBottom);
    f("effectStyle", mEffectStyle);
    f("effectColor", mEffectColor);
    f("effectDistance", mEffectDistance);
    f("applyGradientEffect", mApplyGradientEffect);
    f("effectColorBottom", mEffectColorBottom);
    f("secondEffectStyle", mSecondEffectStyle);
    f("secondEffectColor", mSecondEffectColor);
    f("secondEffectDistance", mSecondEffectDistance);
    f("thirdEffectStyle", mThirdEffectStyle);
    f("thirdEffectColor", mThirdEffectColor);
    f("thirdEffectDistance", mThirdEffectDistance);
    // Reading writes the fields past their setters, so nothing else has marked the layout and
    // size.
    if (f.IsReading())
        mIsLayoutStale = mIsSizeStale = true;
}

} // namespace engine
