#pragma once

#include "engine/rendering/assets/texture.h"
#include "engine/widgets/text/typeface.h"

#include <optional>
#include <unordered_map>

namespace engine
{

/// A font that draws its glyphs when they are first needed, into one texture that grows. Its kinds say how a character
/// looks.
class Font : public Asset, public Typeface
{
public:
    /// Boxes that are half the font size wide, and from U+3000 on the whole: exact measures without any file.
    static Ref<Font> ForTests();

    void RequestCharactersInTexture(std::string_view characters, int size, FontStyle style);

    Glyph GetGlyph(char32_t character, int size, bool isBold) override;
    vec2 SolidSpot() override;
    Texture* GlyphTexture() override;

    /// Labels that use it get their glyphs again when they are next drawn.
    void Unload() override;
    Ref<Object> Copied() const override { return const_cast<Font*>(this); }

protected:
    /// One channel, and where its bottom left lies from the pen.
    struct Bitmap
    {
        Picture picture;
        glm::ivec2 offset{0};
    };
    virtual Bitmap Draw(char32_t character, int size, bool isBold) = 0;

    void Dead() override;

private:
    /// In pixels.
    struct Stored
    {
        glm::ivec2 place{0}, size{0}, offset{0};
    };
    struct Shelf
    {
        int bottom, height, used;
    };

    /// None when there is no room. What has nothing to show has no size.
    std::optional<Stored> Store(const Bitmap& bitmap);
    std::optional<glm::ivec2> FindRoom(const glm::ivec2& size);
    bool MakeRoom();
    void StartOver(int side);

    Ref<Texture2D> mTexture;
    std::unordered_map<std::uint64_t, Stored> mGlyphs;
    std::vector<Shelf> mShelves; // none while it is unloaded
    int mStartedOverInFrame = -1;
};

} // namespace engine
