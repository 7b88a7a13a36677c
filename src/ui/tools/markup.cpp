/*
 * Reads and edits texts that carry markup in square brackets, such as colours and links. Symbols
 * are recognised by WivelText::ParseSymbol, which moves a place behind the symbol it has read; the
 * link methods search for the fixed start and end instead. Offsets count bytes of UTF-8, so the
 * helpers that walk backwards step over whole characters. Texts chosen for a game are kept in a
 * cache that lives as long as the program.
 */
#include "ui/tools/zouitools.h"

#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "engine/widgets/text/wiveltext.h"
#include "script/hook.h"

#include <charconv>
#include <cstdio>
#include <unordered_map>

namespace
{

constexpr std::string_view LINK_START = "[url=", LINK_END = "[/url]";
constexpr std::size_t NOWHERE = std::string::npos;

std::unordered_map<std::string, std::string> msPlatfromTextCache;

/// The place behind the "[/url]" of the link that starts at a place; nowhere for a link that is not complete.
std::size_t EndOfLink(std::string_view text, std::size_t start)
{
    // A start of NOWHERE passes through both searches and comes out as NOWHERE, so callers can
    // hand in the result of a find unchecked. For "[url=a]b[/url]" from 0, the bracket is at 6,
    // the end mark at 8, and the result is 14.
    const std::size_t end = text.find(LINK_END, text.find(']', start));
    return end == NOWHERE ? NOWHERE : end + LINK_END.size();
}

/// Takes the prefix off, in whatever case it stands there.
bool TakePrefix(std::string_view& text, std::string_view prefix)
{
    if (!engine::EqualsIgnoringCase(text.substr(0, prefix.size()), prefix))
        return false;
    text.remove_prefix(prefix.size());
    return true;
}

std::string_view VariantFor(std::string_view variants, std::string_view gameId)
{
    std::string_view fallback;
    // An own variant that is empty still wins over the fallback, which a plain empty view could
    // not tell from a missing one. From "DEFAULT:Hi^GAME:Yo" the id "GAME:" gets "Yo" and the id
    // "X" gets "Hi".
    std::optional<std::string_view> own;
    for (const std::string_view part : engine::Split(variants, '^', true))
        if (std::string_view variant = engine::Trim(part); TakePrefix(variant, "DEFAULT:"))
            fallback = variant;
        else if (TakePrefix(variant, gameId))
            own = variant;
    return own.value_or(fallback);
}

/// Where the character before a place starts.
std::size_t CharacterBefore(std::string_view text, std::size_t place)
{
    // Bytes of the form 10xxxxxx continue a UTF-8 character, so the step back goes on until its
    // first byte.
    while (place > 0 && (text[--place] & 0xc0) == 0x80)
        ;
    return place;
}

/// Where the run of spaces and control characters before a place starts.
std::size_t BlanksBefore(std::string_view text, std::size_t place)
{
    while (place > 0)
    {
        const std::size_t before = CharacterBefore(text, place);
        std::size_t reader = before;
        const char32_t character = engine::NextCharacter(text, reader);
        if (character >= ' ' && !engine::WivelText::IsSpace(character))
            break;
        place = before;
    }
    return place;
}

} // namespace

std::vector<std::string> ZoUITools::GetSymbols(const std::string& text)
{
    HOOK(text);
    std::vector<std::string> symbols;
    // A bracket that opens no symbol is passed by one byte; the search would otherwise find it
    // again without end.
    for (std::size_t start = text.find('['), end; start != NOWHERE; start = text.find('[', end))
        if (end = start; engine::WivelText::ParseSymbol(text, end))
            symbols.push_back(text.substr(start, end - start));
        else
            end = start + 1;
    return symbols;
}

std::string ZoUITools::GetInheritSimbol(const std::string& text)
{
    HOOK(text);
    return engine::Join(GetSymbols(text), "");
}

std::string ZoUITools::StripSymbols(const std::string& text)
{
    HOOK(text);
    std::string stripped = engine::WivelText::StripSymbols(text);
    // What is left may have come together as further symbols. From the end, each is whole when its bracket is reached.
    std::size_t start = stripped.size();
    // Characters move to the right end of the same string, read at place and written at start.
    // When a "[" arrives, ParseSymbol moves start behind the symbol, which drops it. If
    // "x[ff0000]y" is left and holds a symbol, start goes from 1 to 9, the x lands at 8, and the
    // rest from there is "xy".
    for (std::size_t place = start; place > 0;)
        if ((stripped[--start] = stripped[--place]) == '[')
            engine::WivelText::ParseSymbol(stripped, start);
    return stripped.substr(start);
}

std::string ZoUITools::RemoveNewLine(const std::string& str)
{
    HOOK(str);
    return engine::Replace(engine::Replace(str, "\\n", ""), "\n", "");
}

std::string ZoUITools::GetColorString(const engine::Color32& col)
{
    HOOK(col);
    char symbol[sizeof "[rrggbb]"];
    std::snprintf(symbol, sizeof symbol, "[%02x%02x%02x]", col.r, col.g, col.b);
    return symbol;
}

engine::Color32 ZoUITools::CovertStringToColor32(const std::string& clr)
{
    HOOK(clr);
    const std::string_view digits = std::string_view(clr).substr(clr.starts_with('['), 8);
    std::uint32_t rgba = 0;
    const auto count = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16).ptr - digits.data();
    // Six digits get full alpha: "[ff8000]" becomes 0xff8000ff, that is 255, 128, 0, 255. A count
    // other than 6 or 8 gives opaque white. No more than eight digits are read, so the number fits
    // into 32 bits.
    if (count != 8)
        rgba = count == 6 ? rgba << 8 | 0xff : ~0u;
    const auto channel = [rgba](int shift) { return static_cast<std::uint8_t>(rgba >> shift); };
    return {channel(24), channel(16), channel(8), channel(0)};
}

engine::Color ZoUITools::CovertStringToColor(const std::string& clr)
{
    HOOK(clr);
    return CovertStringToColor32(clr).ToColor();
}

std::string ZoUITools::GetTextByPlatfrom(const std::string& src, const std::string& gameIDName)
{
    HOOK(src, gameIDName);
    std::string_view variants = engine::Trim(src);
    if (gameIDName.empty() || !TakePrefix(variants, "##"))
        return src;
    const auto [choice, isNew] = msPlatfromTextCache.try_emplace(src);
    if (isNew)
        choice->second = VariantFor(variants, gameIDName);
    return choice->second;
}

int ZoUITools::GetUrlNumInString(const std::string& text)
{
    HOOK(text);
    int count = 0;
    for (std::size_t end = 0; (end = EndOfLink(text, text.find(LINK_START, end))) != NOWHERE;)
        ++count;
    return count;
}

std::optional<std::string> ZoUITools::GetUrl(const std::string& text)
{
    HOOK(text);
    // Just the last link start counts; if that link is incomplete, an earlier complete one is not
    // returned.
    const std::size_t start = text.rfind(LINK_START);
    if (EndOfLink(text, start) == NOWHERE)
        return std::nullopt;
    const std::size_t target = start + LINK_START.size();
    return text.substr(target, text.find(']', start) - target);
}

std::string ZoUITools::GetStartUrl(const std::string& text)
{
    HOOK(text);
    const std::size_t end = text.starts_with(LINK_START) ? text.find(LINK_END) : NOWHERE;
    return end == NOWHERE ? "" : text.substr(0, end + LINK_END.size());
}

std::string ZoUITools::RemoveLastSpaceNearBySymbol(const std::string& text)
{
    HOOK(text);
    std::string trimmed(engine::Trim(text));
    // Goes back over the symbols at the end, one per round, until blanks stand before one; those
    // are cut out. In "Hi [A][B]", if both are symbols, the first round moves the end to 6, the
    // second finds the blank at 2, and "Hi[A][B]" results.
    for (std::size_t end = trimmed.size(); end > 0 && trimmed[end - 1] == ']';)
    {
        const std::size_t start = trimmed.rfind('[', end - 1);
        std::size_t parsed = start;
        if (start == NOWHERE || CharacterBefore(trimmed, start) == 0 ||
            !engine::WivelText::ParseSymbol(trimmed, parsed) || parsed != end)
            break;
        if (const std::size_t blanks = BlanksBefore(trimmed, start); blanks < start)
            return trimmed.erase(blanks, start - blanks);
        end = start;
    }
    return trimmed;
}

bool ZoUITools::IsSpace(int ch)
{
    HOOK(ch);
    return engine::WivelText::IsSpace(static_cast<char32_t>(ch));
}

void ZoUITools::CopyText(const std::string& text)
{
    HOOK_VOID(text);
}
