#pragma once

#include "engine/widgets/drawing/uigeometry.h"
#include "engine/widgets/text/typeface.h"

#include <cfloat>
#include <climits>
#include <optional>
#include <string_view>

namespace engine
{

/// What the symbols up to a place in a text have switched on.
struct SymbolState
{
    struct Tint
    {
        Color color;
        bool hasAlpha;
    };
    std::vector<Tint> colors; // the last one holds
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

/// Where in an area the lines stand: left and bottom 0, right and top 1.
struct TextPlacement
{
    vec4 area{0};
    vec2 alignment{0, 1};
};

/// A text broken into lines. Only spaces and a line feed lie between two of them.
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
    /// The bottom left of a line; without any, where an empty one would be.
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
    float inheritedAlpha = 1; // for colour symbols that bring an alpha of their own
    FontStyle style = FontStyle::Normal;
    std::optional<std::pair<Color, Color>> gradient; // bottom and top
    int characters = INT_MAX;
    vec2 heights = EVERY_HEIGHT; // lines below the first and above the second are left out
};

/// Symbols, line breaking and printing. Measuring and drawing add up the same advances, so they agree.
class WivelText
{
public:
    /// Rich labels move whole words to the next line.
    static inline bool openRichLabelWordNewLine = true;
    /// Chinese text breaks only at spaces too.
    static inline bool openNotSplitWordNewLine = false;

    static bool IsSpace(char32_t character) { return character == ' ' || (character >= 0x2009 && character <= 0x200b); }

    /// [rrggbb], [rrggbbaa], [-], [b], [i], [u], [s], [url=target] and their ends [/b] ... Where one stands at `index`,
    /// that moves behind it.
    static bool ParseSymbol(std::string_view text, std::size_t& index, SymbolState* state = nullptr);
    static std::string StripSymbols(const std::string& text);

    /// Needs no memory once the layout's list has grown.
    static void WrapText(std::string_view text, const TextFormat& format, const TextRoom& room, TextLayout& layout);
    static std::vector<PlacedCharacter> Place(std::string_view text, const TextLayout& layout,
                                              const TextPlacement& placement);
    /// Four vertices a glyph: top left, bottom left, bottom right, top right.
    static void Print(std::string_view text, const TextLayout& layout, const TextPlacement& placement,
                      const TextPaint& paint, UIGeometry& quads);
};

} // namespace engine
