#pragma once

#include "engine/rendering/assets/texture.h"
#include "engine/widgets/text/typeface.h"

#include <optional>
#include <unordered_map>

namespace engine
{

/// A font that draws each glyph when it is first needed, into one texture that grows. Derived classes draw the
/// characters.
class Font : public Asset, public Typeface
{
public:
    /// A font without a file, whose measures are exact: each character is a box half as wide as the font size, or as
    /// wide from U+3000 on.
    static Ref<Font> ForTests();

    void RequestCharactersInTexture(std::string_view characters, int size, FontStyle style);

    Glyph GetGlyph(char32_t character, int size, bool isBold) override;
    vec2 SolidSpot() override;
    Texture* GlyphTexture() override;

    /// Frees the texture and the glyphs. Labels with this font get their glyphs again when they are next drawn.
    void Unload() override;
    Ref<Object> Copied() const override { return const_cast<Font*>(this); }

protected:
    /// The picture of a character in one channel, and the place of its bottom left from the pen.
    struct Bitmap
    {
        Picture picture;
        glm::ivec2 offset{0};
    };
    virtual Bitmap Draw(char32_t character, int size, bool isBold) = 0;

    void Dead() override;

private:
    /// A glyph's place in the texture, in pixels.
    struct Stored
    {
        glm::ivec2 place{0}, size{0}, offset{0};
    };
    struct Shelf
    {
        int bottom, height, used;
    };

    /// Puts a picture into the texture. Nothing when there is no room. An empty picture gives a glyph without size.
    std::optional<Stored> Store(const Bitmap& bitmap);
    std::optional<glm::ivec2> FindRoom(const glm::ivec2& size);
    bool MakeRoom();
    void StartOver(int side);

    Ref<Texture2D> mTexture;
    std::unordered_map<std::uint64_t, Stored> mGlyphs;
    std::vector<Shelf> mShelves; // empty while the font is unloaded
    int mStartedOverInFrame = -1;
};

} // namespace engine
