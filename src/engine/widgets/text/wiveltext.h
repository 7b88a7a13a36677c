#pragma once

#include "engine/widgets/drawing/uigeometry.h"
#include "engine/widgets/text/typeface.h"

#include <cfloat>
#include <climits>
#include <optional>
#include <string_view>

namespace engine
{

/// What the symbols before a place in a text have switched on.
struct SymbolState
{
    struct Tint
    {
        Color color;
        bool hasAlpha;
    };
    std::vector<Tint> colors; // the last one is in force
    bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
    std::string_view link;
};

struct TextFormat
{
    Typeface* face = nullptr;
    int size = 0, spacingX = 0, spacingY = 0;
    bool hasSymbols = true;
};

struct TextRoom
{
    int width = INT_MAX, lines = INT_MAX;
};

/// Where the lines stand in an area: 0 is left or bottom, 1 is right or top.
struct TextPlacement
{
    vec4 area{0};
    vec2 alignment{0, 1};
};

/// A text broken into lines. Between two lines there are only spaces or a line feed.
struct TextLayout
{
    struct Line
    {
        std::size_t begin, end; // bytes
        float width;
    };
    TextFormat format;
    std::vector<Line> lines;
    bool isWhole = true; // nothing was cut off

    vec2 Size() const;
    /// The bottom left of a line. Without any lines it is the place of an empty one.
    vec2 LineOrigin(std::size_t line, const TextPlacement& placement) const;
};

struct PlacedCharacter
{
    char32_t character;
    std::size_t offset, end; // its bytes
    vec4 cell;               // as wide as its advance and as high as the line
    std::string_view link;   // points into the text
};

struct TextPaint
{
    static inline const vec2 EVERY_HEIGHT{-FLT_MAX, FLT_MAX};

    Color color = WHITE;
    float inheritedAlpha = 1; // for colour symbols that have an alpha of their own
    FontStyle style = FontStyle::Normal;
    std::optional<std::pair<Color, Color>> gradient; // bottom and top
    int characters = INT_MAX;
    vec2 heights = EVERY_HEIGHT; // lines below the first and above the second number are left out
};

/// Reads symbols, breaks lines and prints text. Measuring and drawing add up the same advances, so they agree.
class WivelText
{
public:
    /// Whether rich text moves whole words to the next line.
    static inline bool openRichLabelWordNewLine = true;
    /// Whether Chinese text breaks only at spaces.
    static inline bool openNotSplitWordNewLine = false;

    static bool IsSpace(char32_t character) { return character == ' ' || (character >= 0x2009 && character <= 0x200b); }

    /// Reads a symbol at `index` and moves `index` behind it. False when there is none. Symbols are [rrggbb],
    /// [rrggbbaa], [-], [b], [i], [u], [s], [url=target] and their ends such as [/b].
    static bool ParseSymbol(std::string_view text, std::size_t& index, SymbolState* state = nullptr);
    static std::string StripSymbols(const std::string& text);

    /// Breaks a text into lines. It needs no new memory once the layout's list is long enough.
    static void WrapText(std::string_view text, const TextFormat& format, const TextRoom& room, TextLayout& layout);
    static std::vector<PlacedCharacter> Place(std::string_view text, const TextLayout& layout,
                                              const TextPlacement& placement);
    /// Adds the quads of a text. A glyph has four vertices: top left, bottom left, bottom right, top right.
    static void Print(std::string_view text, const TextLayout& layout, const TextPlacement& placement,
                      const TextPaint& paint, UIGeometry& quads);
};

} // namespace engine
