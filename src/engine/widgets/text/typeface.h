#pragma once

#include "engine/core/math.h"

#include <array>
#include <memory>
#include <vector>

namespace engine
{

class Texture;

enum class FontStyle
{
    Normal,
    Bold,
    Italic,
    BoldAndItalic
};

/// A character's picture: its area around the pen on the baseline, and its area in the texture. One without width is
/// not drawn.
struct Glyph
{
    vec4 area{0}, uv{0};
};

/// The questions that laying out and printing ask of either kind of font.
class Typeface
{
public:
    virtual ~Typeface() = default;

    /// How far a character moves the pen, in half units, so that sums are exact in whatever order they are added up.
    int Advance(char32_t character, int size)
    {
        const std::size_t page = character / PAGE;
        float advance = page < mAdvances.size() && mAdvances[page] ? (*mAdvances[page])[character % PAGE] : UNKNOWN;
        if (advance == UNKNOWN) [[unlikely]]
            advance = LearnAdvance(character);
        return static_cast<int>(advance * static_cast<float>(2 * size) + 0.5f);
    }
    /// How far the baseline lies above the bottom of a line, in font sizes.
    virtual float Descent() = 0;
    /// The picture of a character.
    virtual Glyph GetGlyph(char32_t character, int size, bool isBold) = 0;
    /// A fully covered point of the texture, for lines below and through the text.
    virtual vec2 SolidSpot() = 0;
    virtual Texture* GlyphTexture() = 0;

    /// A number that changes when glyphs have moved in this font's texture.
    std::uint32_t Generation() const { return mGeneration; }
    /// A number that changes when glyphs have moved in the texture of any font.
    static std::uint32_t Rebuilds() { return sRebuilds; }

protected:
    /// How far a character moves the pen, in font sizes.
    virtual float MeasureAdvance(char32_t character) = 0;
    void ForgetAdvances() { mAdvances.clear(); }
    void GlyphsMoved() { mGeneration = ++sRebuilds; }

private:
    static constexpr std::size_t PAGE = 256;
    static constexpr float UNKNOWN = -1, WIDEST = 16;

    float LearnAdvance(char32_t character);

    std::vector<std::unique_ptr<std::array<float, PAGE>>> mAdvances;
    std::uint32_t mGeneration = 0;
    static inline std::uint32_t sRebuilds = 0;
};

} // namespace engine
