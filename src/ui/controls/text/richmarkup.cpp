/*
 * Cuts a rich text into runs of text, pictures and line breaks, and finds where a line may break.
 * Analyze goes through the text once from the left. A plain run becomes a segment of its own, so
 * CarriedSymbols remembers the colours and styles that earlier runs have left open and writes them
 * before the next. It keeps views into the text, which must outlive it.
 */
#include "ui/controls/text/richmarkup.h"

#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "engine/widgets/text/wiveltext.h"
#include "script/hook.h"

#include <algorithm>

using engine::WivelText;

namespace
{

constexpr std::string_view OPENER = "*#", CLOSER = "#*", NEW_LINE_MARK = "%%%", COLOR_END = "[-]";
constexpr std::size_t NOWHERE = std::string_view::npos;

template <class Visit>
void ForEachSymbol(std::string_view text, Visit&& visit)
{
    for (std::size_t begin = text.find('['); begin != NOWHERE;)
    {
        std::size_t end = begin;
        if (WivelText::ParseSymbol(text, end))
            visit(text.substr(begin, end - begin));
        // A bracket that begins no symbol is stepped over by one byte, so the search always moves
        // on.
        begin = text.find('[', std::max(end, begin + 1));
    }
}

void AddResizedText(std::vector<RichTextStruct>& segments, std::string_view value)
{
    // "30:Big" gives Big at size 30, and "900:Big" is held to 500. Without a readable size, or
    // with nothing behind the colon, no segment is added.
    const std::size_t colon = value.find(':');
    if (colon == NOWHERE || colon + 1 == value.size())
        return;
    if (const std::optional<int> size = engine::Read<int>(value.substr(0, colon)))
        segments.push_back({.info = std::string(value.substr(colon + 1)),
                            .type = RichTextInfoType::ResizeText,
                            .fontSize = std::min(*size, RichMarkup::LARGEST_FONT_SIZE)});
}

void AddSegment(std::vector<RichTextStruct>& segments, std::string_view body)
{
    constexpr std::string_view IMAGE = "img=", SIZE = "size=";
    // The mark counts anywhere in the body and goes before the other forms. The type stays
    // Invalid, so isNewLine is what tells a break.
    if (body.find(NEW_LINE_MARK) != NOWHERE)
        segments.push_back({.isNewLine = true});
    else if (body.starts_with(IMAGE))
        segments.push_back({.info = std::string(body.substr(IMAGE.size())), .type = RichTextInfoType::Sprite});
    else if (body.starts_with(SIZE))
        AddResizedText(segments, body.substr(SIZE.size()));
    else if (!body.empty())
        segments.push_back({.info = std::string(body), .type = RichTextInfoType::Text});
}

} // namespace

// Symbols

void CarriedSymbols::Read(std::string_view text)
{
    ForEachSymbol(text, [this](std::string_view symbol) { Take(symbol); });
}

void CarriedSymbols::Take(std::string_view symbol)
{
    constexpr std::size_t LINK = 4;
    const bool isEnd = symbol[1] == '/';
    // Cuts off the brackets and the slash, so "[/b]" leaves "b". A switch that is ended keeps an
    // empty text, which adds nothing in Before.
    const std::string_view name = symbol.substr(1 + isEnd, symbol.size() - 2 - isEnd);
    const std::size_t which = name.starts_with("url") ? LINK
                              : name.size() == 1      ? std::string_view("bius").find(name)
                                                      : NOWHERE;
    if (which != NOWHERE)
        mSwitches[which] = {isEnd ? "" : symbol, ++mCount};
    else if (symbol != COLOR_END)
        mColors.push_back({symbol, ++mCount});
    else if (!mColors.empty())
        mColors.pop_back();
}

std::string CarriedSymbols::Before(std::string_view piece) const
{
    if (mCount == 0)
        return std::string(piece);
    // With three colours open and one "[-]" in the piece, needed is 2 and the last two are
    // written; the first could not show.
    std::ptrdiff_t needed = 1;
    ForEachSymbol(piece, [&needed](std::string_view symbol) { needed += symbol == COLOR_END; });

    std::vector<Symbol> symbols(mColors.end() - std::min(needed, std::ssize(mColors)), mColors.end());
    symbols.insert(symbols.end(), mSwitches.begin(), mSwitches.end());
    std::ranges::sort(symbols, {}, &Symbol::number);
    std::string text;
    for (const Symbol& symbol : symbols)
        text += symbol.text;
    return text += piece;
}

// Markup

std::vector<RichTextStruct> RichMarkup::Analyze(const std::string& text)
{
    HOOK(text);
    const std::string marked = engine::Replace(text, "\n", "*#%%%#*");
    std::vector<RichTextStruct> segments;
    CarriedSymbols carried; // only from one plain run to the next
    for (std::string_view rest = marked; !rest.empty();)
    {
        if (const std::string_view run = rest.substr(0, rest.find(OPENER)); !run.empty())
        {
            // Before comes ahead of Read, or the run would get its own symbols twice.
            // "[b]a*#img=coin#*c" gives "[b]a", the picture coin and "[b]c".
            segments.push_back({.info = carried.Before(run), .type = RichTextInfoType::Text});
            carried.Read(run);
            rest.remove_prefix(run.size());
            continue;
        }
        const std::size_t closer = rest.find(CLOSER);
        // In "*#*" the closer shares its middle character with the opener and does not count. The
        // rest is then one text, and the loop ends instead of searching it again for each later
        // opener.
        if (closer == NOWHERE || closer < OPENER.size())
        {
            segments.push_back({.info = std::string(rest), .type = RichTextInfoType::Text});
            break;
        }
        AddSegment(segments, rest.substr(OPENER.size(), closer - OPENER.size()));
        rest.remove_prefix(closer + CLOSER.size());
    }
    return segments;
}

std::size_t RichMarkup::LeadingSymbols(std::string_view text)
{
    std::size_t place = 0;
    while (WivelText::ParseSymbol(text, place))
        ;
    return place;
}

// Cuts behind the last blank that fits, unless a cut at fitting splits no word. For "Hello big
// world" and 12 the answer is 10, behind the second blank; for 9 it is 9, as a blank comes next.
// fitting must lie between two characters.
std::size_t RichMarkup::WordBreak(std::string_view text, std::size_t fitting)
{
    // Chinese has no blanks between its words, and may break anywhere, as in a plain label.
    const auto isWord = [](char32_t character) { return character >= 0x3000 && !WivelText::openNotSplitWordNewLine; };
    std::size_t next = fitting;
    const char32_t first = next < text.size() ? engine::NextCharacter(text, next) : U' ';
    if (WivelText::IsSpace(first) || isWord(first))
        return fitting;
    std::size_t behindBlank = 0;
    char32_t last = 0;
    for (std::size_t place = 0; place < fitting;)
    {
        // A symbol is passed as a whole and counts as no blank, so its letters are not taken for
        // text.
        last = WivelText::ParseSymbol(text, place) ? U']' : engine::NextCharacter(text, place);
        if (last == ' ' || isWord(last))
            behindBlank = place;
    }
    return WivelText::IsSpace(last) ? fitting : behindBlank;
}
