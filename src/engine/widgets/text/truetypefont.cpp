/*
 * Measures and draws the glyphs of an outline font through FreeType, from the file's bytes in
 * memory. Face opens the font when it is needed, and again after Unload; measuring and drawing
 * both go through it. Advances are shares of the font size, read in unscaled units, so they don't
 * depend on the pixel size that Draw last set on the face.
 */
#include "engine/widgets/text/truetypefont.h"

#include "engine/assets/assetkind.h"
#include "engine/core/type.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

namespace engine
{

namespace
{

Ref<Object> LoadFont(AssetFile& file)
{
    return Make<TrueTypeFont>(file.Content());
}

const auto registeredTrueType = Register<TrueTypeFont>("TrueTypeFont").Base<Font>();
const bool enteredFonts = AssetKind::Enter("font", {".ttf", ".ttc", ".otf"}, LoadFont);

/// The font library. It stays for the whole run, since fonts may end after all statics.
FT_Library FontLibrary()
{
    static FT_Library library = nullptr;
    if (!library)
        FT_Init_FreeType(&library);
    return library;
}

} // namespace

// Opens the font at once, so that bad bytes fail here and not at the first glyph. An ascender of
// 800 and a descender of -200 in an em of 1000 give a descent of 0.5 - 0.3 = 0.2.
TrueTypeFont::TrueTypeFont(Ref<SharedBytes> file) : mFile(std::move(file))
{
    const FT_Face face = Face();
    if (!face)
        throw std::runtime_error("the file is no font of outlines");
    // A line is one font size high, with the font's ascent and descent centred on it.
    mDescent = 0.5f - static_cast<float>(face->ascender + face->descender) / 2 / face->units_per_EM;
}

TrueTypeFont::~TrueTypeFont()
{
    FT_Done_Face(mFace);
}

// FreeType reads from these bytes without copying them, so mFile has to outlive the face. Once
// Dead has dropped the file, this returns null.
FT_Face TrueTypeFont::Face()
{
    if (mFace || !mFile)
        return mFace;
    const auto* bytes = reinterpret_cast<const FT_Byte*>(mFile->Data());
    if (FT_New_Memory_Face(FontLibrary(), bytes, static_cast<FT_Long>(mFile->Size()), 0, &mFace))
        mFace = nullptr;
    else if (!FT_IS_SCALABLE(mFace) || mFace->units_per_EM == 0)
        FT_Done_Face(std::exchange(mFace, nullptr));
    return mFace;
}

float TrueTypeFont::MeasureAdvance(char32_t character)
{
    const FT_Face face = Face();
    if (!face)
        return 0;
    const FT_UInt index = FT_Get_Char_Index(face, character);
    // Only when the font lacks them: U+2009 gets 0.2, U+200A gets 0.1 and U+200B gets 0.
    if (index == 0 && character >= 0x2009 && character <= 0x200b) // the thin, the hair and the empty space
        return 0.1f * static_cast<float>(0x200b - character);
    FT_Fixed advance = 0;
    FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &advance);
    return static_cast<float>(advance) / face->units_per_EM;
}

Font::Bitmap TrueTypeFont::Draw(char32_t character, int size, bool isBold)
{
    // Light hinting moves outlines only up and down, so that they keep the advances measured without it.
    const FT_Face face = Face();
    // FreeType returns 0 for success. The empty bitmap becomes a stored glyph without size, so a
    // failed character isn't tried again until the glyphs are cleared.
    if (!face || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size)) ||
        FT_Load_Char(face, character, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT))
        return {};
    const FT_GlyphSlot slot = face->glyph;
    if (isBold)
    {
        // Outlines count in 64ths of a pixel: at size 24 the strength is 64, one pixel wider and
        // half a pixel higher. The shift to the left spreads the extra width over both sides.
        const FT_Pos strength = size * 64 / 24;
        FT_Outline_EmboldenXY(&slot->outline, strength, strength / 2);
        FT_Outline_Translate(&slot->outline, -strength / 2, 0);
    }
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) || slot->bitmap.pixel_mode != FT_PIXEL_MODE_GRAY)
        return {};

    const int width = static_cast<int>(slot->bitmap.width), height = static_cast<int>(slot->bitmap.rows);
    if (width == 0 || height == 0)
        return {};
    // FreeType gives the top edge from the baseline, but the offset is that of the bottom: a top
    // of 12 and a height of 15 give -3.
    Bitmap bitmap{Picture::OfAlpha(width, height), {slot->bitmap_left, slot->bitmap_top - height}};
    // The rows are turned over, so the first one from FreeType becomes the last. Its rows may be
    // longer than the width, hence the pitch.
    for (int row = 0; row < height; ++row)
        std::copy_n(slot->bitmap.buffer + row * slot->bitmap.pitch, width,
                    bitmap.picture.pixels.begin() + (height - 1 - row) * width);
    return bitmap;
}

void TrueTypeFont::Unload()
{
    FT_Done_Face(std::exchange(mFace, nullptr));
    Font::Unload();
}

void TrueTypeFont::Dead()
{
    // This calls Unload, which closes the face, so it comes before the bytes are let go.
    Font::Dead();
    mFile = nullptr;
}

} // namespace engine
