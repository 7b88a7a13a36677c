#include "engine/widgets/text/font.h"

#include "engine/core/time.h"
#include "engine/core/type.h"
#include "engine/services/encoding.h"

namespace engine
{

namespace
{

const auto registeredFont = Register<Font>("Font").Base<Asset>();

constexpr int FIRST_SIDE = 256, LARGEST_TEXTURE_SIDE = 4096;
/// The largest size in which glyphs are drawn. Larger ones are stretched.
constexpr int LARGEST_DRAWN_SIZE = 192;
/// Empty pixels between glyphs. A quad takes in one of them all round, so that its edges stay smooth when scaled.
constexpr int GAP = 2;
constexpr int SOLID_SIDE = 4;

Picture SolidPicture(int width, int height)
{
    Picture picture = Picture::OfAlpha(width, height);
    std::ranges::fill(picture.pixels, 255);
    return picture;
}

class BoxFont : public Font
{
public:
    float Descent() override { return 0; }

protected:
    float MeasureAdvance(char32_t character) override { return character < 0x3000 ? 0.5f : 1; }
    /// Makes a box that is, with the empty pixel around it, exactly as large as its cell.
    Bitmap Draw(char32_t character, int size, bool) override
    {
        return {SolidPicture(std::max(Advance(character, size) / 2 - 2, 1), std::max(size - 2, 1)), {1, 1}};
    }
};

} // namespace

Ref<Font> Font::ForTests()
{
    return Make<BoxFont>();
}

void Font::RequestCharactersInTexture(std::string_view characters, int size, FontStyle style)
{
    for (std::size_t place = 0; place < characters.size();)
        GetGlyph(NextCharacter(characters, place), size, style == FontStyle::Bold || style == FontStyle::BoldAndItalic);
}

Glyph Font::GetGlyph(char32_t character, int size, bool isBold)
{
    GlyphTexture();
    const int drawnSize = std::clamp(size, 1, LARGEST_DRAWN_SIZE);
    const std::uint64_t key = std::uint64_t(drawnSize) << 33 | std::uint64_t(isBold) << 32 | character;
    auto found = mGlyphs.find(key);
    if (found == mGlyphs.end())
    {
        const std::optional<Stored> stored = Store(Draw(character, drawnSize, isBold));
        if (!stored)
            return {};
        found = mGlyphs.emplace(key, *stored).first;
    }
    const Stored& stored = found->second;
    if (stored.size.x == 0)
        return {};
    const vec4 extent(-1, -1, stored.size + 1);
    return {(vec4(stored.offset, stored.offset) + extent) * (static_cast<float>(size) / static_cast<float>(drawnSize)),
            (vec4(stored.place, stored.place) + extent) / static_cast<float>(mTexture->Width())};
}

vec2 Font::SolidSpot()
{
    return vec2(SOLID_SIDE / 2) / static_cast<float>(GlyphTexture()->Width());
}

Texture* Font::GlyphTexture()
{
    if (!mTexture)
    {
        mTexture = Make<Texture2D>(1, 1, false);
        mTexture->Name(Name());
        mTexture->Wrap(Wrap::Clamp);
        mShelves.clear();
    }
    if (mShelves.empty())
        StartOver(FIRST_SIDE);
    return mTexture;
}

// Room in the texture

void Font::StartOver(int side)
{
    mTexture->Picture(Picture::OfAlpha(side, side));
    mTexture->Write(0, 0, SolidPicture(SOLID_SIDE, SOLID_SIDE));
    mShelves = {{0, SOLID_SIDE + GAP, LARGEST_TEXTURE_SIDE}};
    if (!std::exchange(mGlyphs, {}).empty())
        GlyphsMoved();
}

std::optional<Font::Stored> Font::Store(const Bitmap& bitmap)
{
    const glm::ivec2 size(bitmap.picture.width, bitmap.picture.height);
    if (size.x <= 0 || size.y <= 0 || std::max(size.x, size.y) > LARGEST_TEXTURE_SIDE / 4)
        return Stored{};
    std::optional<glm::ivec2> place = FindRoom(size + GAP);
    while (!place && MakeRoom())
        place = FindRoom(size + GAP);
    if (!place)
        return {};
    mTexture->Write(place->x, place->y, bitmap.picture);
    return Stored{*place, size, bitmap.offset};
}

/// Finds room for a glyph. Glyphs of about the same height stand side by side on a shelf.
std::optional<glm::ivec2> Font::FindRoom(const glm::ivec2& size)
{
    const int side = mTexture->Width(), height = (size.y + 3) / 4 * 4;
    for (Shelf& shelf : mShelves)
        if (shelf.height == height && shelf.used + size.x <= side)
            return glm::ivec2(std::exchange(shelf.used, shelf.used + size.x), shelf.bottom);
    const int bottom = mShelves.back().bottom + mShelves.back().height;
    if (bottom + height > side || GAP + size.x > side)
        return {};
    mShelves.push_back({bottom, height, GAP + size.x});
    return glm::ivec2(GAP, bottom);
}

/// Doubles the texture. The largest one is emptied instead, but only once a frame: glyphs for which there is no room
/// then are left out.
bool Font::MakeRoom()
{
    const int side = mTexture->Width();
    if (side < LARGEST_TEXTURE_SIDE)
    {
        const Picture before = mTexture->Picture();
        mTexture->Picture(Picture::OfAlpha(2 * side, 2 * side));
        mTexture->Write(0, 0, before);
        GlyphsMoved();
        return true;
    }
    if (std::exchange(mStartedOverInFrame, Time::FrameNumber()) == Time::FrameNumber())
        return false;
    StartOver(side);
    return true;
}

void Font::Unload()
{
    if (mTexture)
        mTexture->Picture(Picture::OfAlpha(1, 1));
    mGlyphs = {};
    mShelves = {};
    ForgetAdvances();
    GlyphsMoved();
}

void Font::Dead()
{
    Unload();
    mTexture = nullptr;
    Asset::Dead();
}

} // namespace engine
