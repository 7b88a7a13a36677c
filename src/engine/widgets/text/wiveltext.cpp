/*
 * Breaks text with inline symbols into lines, places its characters and turns them into quads.
 * WrapText lets a LineBreaker fill a TextLayout; Place and Print then go over that layout with
 * WalkCharacters, which reads the symbols again and carries their state from line to line. Lines
 * hold byte offsets and no text, so both stages must be given the same text. Both also take widths
 * from StepOf, so a line is as wide when drawn as when it was broken.
 */
#include "engine/widgets/text/wiveltext.h"

#include "engine/services/encoding.h"
#include "engine/widgets/area.h"
#include "script/hook.h"

#include <charconv>

namespace engine
{

namespace
{

/// The longest link in bytes. It keeps the search for the end short in a text with nothing but beginnings.
constexpr std::size_t LONGEST_LINK = 2048;
constexpr float ITALIC_SLANT = 0.2f;

// Needs `place` to be inside the text and moves it behind the character. A byte below 0x80 is a
// whole character in UTF-8, so only the others go through NextCharacter.
char32_t ReadCharacter(std::string_view text, std::size_t& place)
{
    const auto first = static_cast<unsigned char>(text[place]);
    if (first < 0x80)
    {
        ++place;
        return first;
    }
    std::size_t behind = place; // the caller's own stays in a register
    const char32_t character = NextCharacter(text, behind);
    place = behind;
    return character;
}

/// How far the pen moves, in half units. It never goes back, and control characters take no room.
int StepOf(char32_t character, const TextFormat& format)
{
    // The spacing is in whole units, so it counts twice here. An advance of 15 with a spacing of
    // -2 gives 11, which is 5.5 units.
    return character < ' ' ? 0 : std::max(format.face->Advance(character, format.size) + 2 * format.spacingX, 0);
}

bool ParseColor(std::string_view digits, SymbolState* state)
{
    std::uint32_t value = 0;
    const char* end = digits.data() + digits.size();
    // Comparing with `end` rejects names that have hex digits only at the front. Eight digits just
    // fill the 32 bits, so the value cannot overflow.
    if ((digits.size() != 6 && digits.size() != 8) || std::from_chars(digits.data(), end, value, 16).ptr != end)
        return false;
    const bool hasAlpha = digits.size() == 8;
    // Six digits are shifted up so that red is at bit 24 in both forms: ff8000 becomes ff800000,
    // read as 255, 128 and 0. The alpha is then 0, and ColorOf ignores it because hasAlpha is
    // false.
    const auto channel = [rgba = hasAlpha ? value : value << 8](int shift) { return (rgba >> shift & 255) / 255.0f; };
    if (state)
        state->colors.push_back({{channel(24), channel(16), channel(8), channel(0)}, hasAlpha});
    return true;
}

bool ParseStyle(std::string_view name, SymbolState* state)
{
    // The order must match the letters in "bius" below, since the position of the letter picks the
    // flag.
    static constexpr std::array FLAGS{&SymbolState::isBold, &SymbolState::isItalic, &SymbolState::isUnderlined,
                                      &SymbolState::isStruck};
    const bool isEnd = name.starts_with('/');
    // The size check comes first, so back() is not called on an empty name, and a lone "/" is
    // turned down. An unknown letter gives npos, which is also beyond the flags.
    const std::size_t which = name.size() == 1u + isEnd ? std::string_view("bius").find(name.back()) : FLAGS.size();
    if (which >= FLAGS.size())
        return false;
    if (state)
        state->*FLAGS[which] = !isEnd;
    return true;
}

/// Breaks a text into lines, one by one.
class LineBreaker
{
public:
    // The limit is doubled because steps are in half units. It has 64 bits, so a width of INT_MAX
    // does not overflow.
    LineBreaker(std::string_view text, const TextFormat& format, int width)
        : mText(text), mFormat(format), mLimit(2 * std::int64_t(width))
    {
    }

    /// The next line, with as much text as fits. The last line is cut wherever it is full.
    TextLayout::Line Next(bool isLast)
    {
        const std::size_t begin = mPlace;
        const Stop full = Fill();
        hasMore = full.place < mText.size();
        Stop end = full;
        // The feed belongs to neither line. hasMore stays true even if nothing follows it, so
        // "a\n" gives a second, empty line.
        if (hasMore && mText[full.place] == '\n')
            mPlace = full.place + 1;
        else if (hasMore && !isLast && mHasCharacter)
            end = Break(full);
        else
            isStuck = hasMore;
        return {begin, end.place, static_cast<float>(end.width) / 2};
    }

    bool HasCharacter() const { return mHasCharacter; }

    bool hasMore = true;
    bool isStuck = false; // the rest fits on no further line

private:
    // A byte offset and the width of the line up to it, in half units.
    struct Stop
    {
        std::size_t place = 0;
        std::int64_t width = 0;
    };

    /// Goes on up to a line feed, the end of the text, or the first character that does not fit.
    Stop Fill()
    {
        const std::string_view text = mText;
        const TextFormat format = mFormat;
        Stop stop{mPlace, 0}, wordEnd;
        bool hasCharacter = false, isInWord = false;
        while (stop.place < text.size() && text[stop.place] != '\n')
        {
            if (const Stop behind = BehindLetters(stop, format); behind.place != stop.place)
            {
                stop = behind;
                hasCharacter = isInWord = true;
                continue;
            }
            if (std::size_t behind = stop.place;
                text[behind] == '[' && format.hasSymbols && WivelText::ParseSymbol(text, behind))
            {
                // A symbol takes no width, so it is accepted even in a full line.
                stop.place = behind;
                // Break drops the spaces behind the last word. Counting the symbol as part of a
                // word makes the word end lie behind it, so its effect is not lost between two
                // lines.
                isInWord = hasCharacter; // a break must not drop it
                continue;
            }
            std::size_t next = stop.place;
            const char32_t character = ReadCharacter(text, next);
            const bool isSpace = WivelText::IsSpace(character);
            // Noted before the width is checked, so a word that fills the line exactly still ends
            // there when the space behind it does not fit.
            if (isSpace && isInWord)
                wordEnd = stop;
            isInWord = !isSpace;
            const std::int64_t width = stop.width + StepOf(character, format);
            if (width > mLimit)
                break;
            stop = {next, width};
            hasCharacter = true;
        }
        mWordEnd = wordEnd;
        mHasCharacter = hasCharacter;
        return stop;
    }

    /// Goes on over plain Latin letters and signs, as far as they fit. Most text consists of them, and none needs a
    /// decision.
    Stop BehindLetters(Stop stop, const TextFormat& format) const
    {
        for (; stop.place < mText.size(); ++stop.place)
        {
            const auto byte = static_cast<unsigned char>(mText[stop.place]);
            if (byte <= ' ' || byte >= 0x80 || byte == '[')
                break;
            const std::int64_t width = stop.width + StepOf(byte, format);
            if (width > mLimit)
                break;
            stop.width = width;
        }
        return stop;
    }

    /// The place where a full line ends. The next line begins behind the spaces there.
    Stop Break(const Stop& full)
    {
        // True when the line became full within or right behind the spaces after its last word. It
        // then ends at that word, even in a text that may break anywhere.
        const bool isAtSpace = mWordEnd.place && BehindSpaces(mWordEnd.place) >= full.place;
        // In "ab cd" with room for four characters, `full` is at 4 and the word end at 2. The line
        // becomes "ab" and the next begins at 3. Without a word end, a long word is cut at `full`.
        const Stop end = isAtSpace || (mWordEnd.place && !BreaksAnywhere()) ? mWordEnd : full;
        mPlace = BehindSpaces(end.place);
        hasMore = mPlace < mText.size();
        // A feed right behind the dropped spaces is used up by this break. Otherwise it would add
        // an empty line.
        if (hasMore && mText[mPlace] == '\n')
            ++mPlace;
        return end;
    }

    std::size_t BehindSpaces(std::size_t place) const
    {
        // ReadCharacter moves `next` on before the test, and `place` follows only if that
        // character was a space. A line feed is no space here, so it ends the search.
        for (std::size_t next = place; next < mText.size() && WivelText::IsSpace(ReadCharacter(mText, next));)
            place = next;
        return place;
    }

    /// In UTF-8 the characters from U+3000 on are those that begin with 0xe3 or more.
    bool BreaksAnywhere()
    {
        if (!mBreaksAnywhere)
        {
            unsigned char highest = 0;
            // Looks at the whole text, not just this line: one such character lets every line
            // break inside Latin words too. The answer is kept, so later lines do not search
            // again.
            for (const char byte : mText)
                highest = std::max(highest, static_cast<unsigned char>(byte));
            mBreaksAnywhere = highest >= 0xe3 && !WivelText::openNotSplitWordNewLine;
        }
        return *mBreaksAnywhere;
    }

    std::string_view mText;
    TextFormat mFormat;
    std::int64_t mLimit;
    std::size_t mPlace = 0;
    Stop mWordEnd; // the end of the last word in the line; at 0 for none
    bool mHasCharacter = false;
    std::optional<bool> mBreaksAnywhere;
};

/// Calls `visit` for every shown character, with the symbols that are in force there, until it gives false.
template <class Visit>
void WalkCharacters(std::string_view text, const TextLayout& layout, const TextPlacement& placement, Visit&& visit)
{
    SymbolState state;
    const auto size = static_cast<float>(layout.format.size);
    for (std::size_t i = 0; i < layout.lines.size(); ++i)
    {
        const TextLayout::Line& line = layout.lines[i];
        // The feed at the end of a line is visited as a character without width, so it has an
        // entry in Place and counts in Print. Spaces dropped at a break are not visited.
        const bool endsWithFeed = i + 1 < layout.lines.size() && text[line.end] == '\n';
        vec2 pen = layout.LineOrigin(i, placement);
        for (std::size_t place = line.begin; place < line.end + endsWithFeed;)
        {
            // A symbol moves `place` and changes the state but is not visited. A bracket that
            // starts no symbol goes on below as an ordinary character.
            if (text[place] == '[' && layout.format.hasSymbols && WivelText::ParseSymbol(text, place, &state))
                continue;
            const std::size_t offset = place;
            const char32_t character = ReadCharacter(text, place);
            const float right = pen.x + static_cast<float>(StepOf(character, layout.format)) / 2;
            if (!visit(PlacedCharacter{character, offset, place, {pen, right, pen.y + size}, state.link}, state))
                return;
            pen.x = right;
        }
    }
}

/// Makes the quads of one character after another.
class TextPrinter
{
public:
    // The paint and the quads are held by reference, so they must outlive the printer.
    TextPrinter(const TextFormat& format, const TextPaint& paint, UIGeometry& quads)
        : mFace(*format.face), mSize(static_cast<float>(format.size)), mDescent(std::round(mFace.Descent() * mSize)),
          mPaint(paint), mQuads(quads)
    {
    }

    void Print(const PlacedCharacter& placed, const SymbolState& state)
    {
        if (placed.character < ' ')
            return;
        // The colour and the line's bottom must be set before any quad is added, as ColorAt and
        // AddQuad read them.
        mColor = ColorOf(state);
        mLineBottom = placed.cell.y;
        const float baseline = placed.cell.y + mDescent;
        if (!WivelText::IsSpace(placed.character))
        {
            const bool isBold = state.isBold || Has(FontStyle::Bold),
                       isItalic = state.isItalic || Has(FontStyle::Italic);
            const Glyph glyph = mFace.GetGlyph(placed.character, static_cast<int>(mSize), isBold);
            // Advances can end on a half unit, so the pen is rounded down to a whole one for the
            // glyph. The cell keeps its exact place, so the rounding does not add up along the
            // line.
            const vec2 pen(std::floor(placed.cell.x), baseline);
            if (glyph.area.z > glyph.area.x)
                AddQuad(glyph.area + vec4(pen, pen), glyph.uv, isItalic ? ITALIC_SLANT : 0);
        }
        // Strokes are outside the check for spaces, so they run on between words.
        if (state.isUnderlined)
            AddStroke(placed.cell, baseline - std::round(mSize * 0.08f));
        if (state.isStruck)
            AddStroke(placed.cell, placed.cell.y + std::round(mSize * 0.5f));
    }

private:
    bool Has(FontStyle style) const { return mPaint.style == style || mPaint.style == FontStyle::BoldAndItalic; }

    Color ColorOf(const SymbolState& state) const
    {
        if (state.colors.empty())
            return mPaint.color;
        const auto& [color, hasAlpha] = state.colors.back();
        // A symbol without alpha takes that of the paint. One with alpha is multiplied: [ff000080]
        // at an inherited alpha of 0.5 gives about 0.25.
        return {color.r, color.g, color.b, hasAlpha ? color.a * mPaint.inheritedAlpha : mPaint.color.a};
    }

    Color ColorAt(float y) const
    {
        if (!mPaint.gradient)
            return mColor;
        const Color tint = Mix(mPaint.gradient->first, mPaint.gradient->second, Fraction((y - mLineBottom) / mSize));
        return {mColor.r * tint.r, mColor.g * tint.g, mColor.b * tint.b, mColor.a * tint.a};
    }

    void AddStroke(const vec4& cell, float top)
    {
        const vec2 spot = mFace.SolidSpot();
        // Both corners have the same texture spot, so the stroke is evenly filled. Cells touch
        // each other, so the strokes of neighbours join. At size 20 a stroke is 1 high, which is
        // also the least.
        AddQuad({cell.x, top - std::max(std::round(mSize / 14), 1.0f), cell.z, top}, {spot, spot}, 0);
    }

    void AddQuad(const vec4& area, const vec4& uv, float slant)
    {
        // Slants around the middle of the line, so the text does not drift sideways. At size 20
        // and a slant of 0.2, a corner at the top of the line moves 2 to the right and one at the
        // bottom 2 to the left.
        const float middle = mLineBottom + mSize / 2, above = (area.w - middle) * slant,
                    below = (area.y - middle) * slant;
        const Color top = ColorAt(area.w), bottom = ColorAt(area.y);
        // The three lists get four entries each in the same corner order. They must stay in step,
        // or corners get the colour or texture place of others.
        mQuads.verts.insert(mQuads.verts.end(), {{area.x + above, area.w, 0},
                                                 {area.x + below, area.y, 0},
                                                 {area.z + below, area.y, 0},
                                                 {area.z + above, area.w, 0}});
        mQuads.uvs.insert(mQuads.uvs.end(), {{uv.x, uv.w}, {uv.x, uv.y}, {uv.z, uv.y}, {uv.z, uv.w}});
        mQuads.cols.insert(mQuads.cols.end(), {top, bottom, bottom, top});
    }

    // The order matters: mDescent is computed from mFace and mSize, so both must be declared
    // before it.
    Typeface& mFace;
    float mSize, mDescent;
    const TextPaint& mPaint;
    UIGeometry& mQuads;
    Color mColor;
    float mLineBottom = 0;
};

} // namespace

// Symbols

bool WivelText::ParseSymbol(std::string_view text, std::size_t& index, SymbolState* state)
{
    if (index >= text.size() || text[index] != '[')
        return false;
    const std::string_view rest = text.substr(index + 1);
    const bool isLink = rest.starts_with("url=");
    // The closing bracket must be among the first 9 bytes, enough for eight colour digits and the
    // bracket. A stray "[" therefore costs only a short search.
    const std::size_t length = rest.substr(0, isLink ? LONGEST_LINK : 9).find(']');
    if (length == std::string_view::npos)
        return false;

    const std::string_view name = rest.substr(0, length);
    if (isLink || name == "/url")
    {
        // "url=" and "/url" are both four bytes long, so the same cut gives the target or, at the
        // end symbol, an empty link.
        if (state)
            state->link = name.substr(4);
    }
    else if (name == "-")
    {
        // With no colour left to take away, [-] is still a symbol and is skipped.
        if (state && !state->colors.empty())
            state->colors.pop_back();
    }
    else if (!ParseStyle(name, state) && !ParseColor(name, state))
        return false;
    index += length + 2;
    return true;
}

std::string WivelText::StripSymbols(const std::string& text)
{
    HOOK(text);
    std::string plain;
    // Brackets that form no symbol are kept: "[b]a[x]" becomes "a[x]".
    for (std::size_t place = 0; place < text.size();)
        if (!ParseSymbol(text, place))
            plain += text[place++];
    return plain;
}

// Lines

vec2 TextLayout::Size() const
{
    if (lines.empty())
        return vec2(0);
    const auto count = static_cast<float>(lines.size());
    return {std::ranges::max(lines, {}, &Line::width).width,
            count * static_cast<float>(format.size) + (count - 1) * static_cast<float>(format.spacingY)};
}

vec2 TextLayout::LineOrigin(std::size_t line, const TextPlacement& placement) const
{
    const auto size = static_cast<float>(format.size), step = size + static_cast<float>(format.spacingY);
    const float further = lines.empty() ? 0 : static_cast<float>(lines.size() - 1);
    // The width is that of this line, so each line is aligned by itself, while the height is that
    // of all lines. Three lines of size 20 with spacing 4 make 68, and their bottoms are 48, 24
    // and 0 above the block's.
    const vec2 block(line < lines.size() ? lines[line].width : 0, size + further * step);
    const vec2 low = LowOf(placement.area), spare = HighOf(placement.area) - low - block;
    // Rounding comes before the whole steps are added, so the lines stay evenly spaced.
    return glm::floor(low + spare * placement.alignment) + vec2(0, (further - static_cast<float>(line)) * step);
}

void WivelText::WrapText(std::string_view text, const TextFormat& format, const TextRoom& room, TextLayout& layout)
{
    layout.format = format;
    layout.lines.clear();
    layout.isWhole = text.empty();
    if (text.empty() || !format.face || format.size <= 0)
        return;

    LineBreaker breaker(text, format, room.width);
    bool showsAnything = false;
    while (breaker.hasMore && !breaker.isStuck && std::ssize(layout.lines) < room.lines)
    {
        const TextLayout::Line line = breaker.Next(std::ssize(layout.lines) + 1 == room.lines);
        showsAnything |= breaker.HasCharacter();
        // A line is left out if not even its first character fits.
        if (breaker.HasCharacter() || !breaker.isStuck)
            layout.lines.push_back(line);
    }
    layout.isWhole = !breaker.hasMore;
    // A text of symbols alone, such as "[b]", gives one empty line and is treated as showing
    // nothing. "\n" gives two and keeps them, so it still has a height.
    if (!showsAnything && (!layout.isWhole || layout.lines.size() == 1))
        layout.lines.clear();
}

// Characters

std::vector<PlacedCharacter> WivelText::Place(std::string_view text, const TextLayout& layout,
                                              const TextPlacement& placement)
{
    std::vector<PlacedCharacter> all;
    WalkCharacters(text, layout, placement,
                   [&](const PlacedCharacter& placed, const SymbolState&)
                   {
                       all.push_back(placed);
                       return true;
                   });
    return all;
}

void WivelText::Print(std::string_view text, const TextLayout& layout, const TextPlacement& placement,
                      const TextPaint& paint, UIGeometry& quads)
{
    if (layout.lines.empty())
        return;
    TextPrinter printer(layout.format, paint, quads);
    int left = paint.characters;
    WalkCharacters(text, layout, placement,
                   [&](const PlacedCharacter& placed, const SymbolState& state)
                   {
                       // Line feeds and characters outside the heights use up the count too, so
                       // the heights do not change which characters are reached.
                       if (left-- <= 0)
                           return false;
                       if (placed.cell.w >= paint.heights.x && placed.cell.y <= paint.heights.y)
                           printer.Print(placed, state);
                       return true;
                   });
}

} // namespace engine
