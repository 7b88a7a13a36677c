#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

enum class RichTextInfoType
{
    Invalid = -1,
    Text,
    ResizeText,
    Sprite
};

/// One stretch of a rich text: a run of text, a picture's name, or a line break and nothing else.
struct RichTextStruct
{
    bool isNewLine = false;
    std::string info = {};
    RichTextInfoType type = RichTextInfoType::Invalid;
    int fontSize = 0; // of resized text
};

/// The colours, styles and link that the symbols of a text have left switched on, to be put before its next piece. It
/// points into the texts that it has read.
class CarriedSymbols
{
public:
    void Read(std::string_view text);
    /// A piece of text with the symbols before it that can show in it. Of nested colours these are the current one, and
    /// one more for each colour that the piece ends.
    std::string Before(std::string_view piece) const;

private:
    struct Symbol
    {
        std::string_view text;
        std::size_t number = 0; // they are written in the order in which they came
    };

    void Take(std::string_view symbol);

    std::vector<Symbol> mColors;
    std::array<Symbol, 5> mSwitches; // bold, italic, underlined, struck, link
    std::size_t mCount = 0;
};

/// Rich text is plain text with segments in it: "*#img=coin#*" is a picture, "*#size=30:Big#*" resized text, "*#%%%#*"
/// and a line feed a line break. What fits no form is shown as it stands. The texts come from other players, so any of
/// them takes a time in proportion to its length.
class RichMarkup
{
public:
    static constexpr int LARGEST_FONT_SIZE = 500;

    static std::vector<RichTextStruct> Analyze(const std::string& text);
    /// How many bytes the symbols at the start of a text take.
    static std::size_t LeadingSymbols(std::string_view text);
    /// Where to cut a text of which `fitting` bytes fit on the line, so that no word is split; 0 when its first word is
    /// too long.
    static std::size_t WordBreak(std::string_view text, std::size_t fitting);
};
