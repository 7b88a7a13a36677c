/*
 * Looks up ready-made pictures for characters and turns their pixel measures into font sizes and
 * texture coordinates. The character list is kept sorted by the setter, which Find relies on, and
 * both the advances and the glyphs go through Find with its fallback to '?'.
 */
#include "engine/widgets/text/uifont.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/services/encoding.h"
#include "engine/widgets/area.h"

namespace engine
{

namespace
{

const auto registeredBitmapFont = Register<UIFont>("UIFont").Base<Component>();

} // namespace

void UIFont::Character::Describe(Fields& f)
{
    f("character", character);
    f("x", x);
    f("y", y);
    f("width", width);
    f("height", height);
    f("offsetX", offsetX);
    f("offsetY", offsetY);
    f("advance", advance);
}

UIFont* UIFont::Of(Object* object)
{
    const Node* node = dynamic_cast<Node*>(object);
    return node ? node->Get<UIFont>() : dynamic_cast<UIFont*>(object);
}

void UIFont::Characters(std::vector<Character> characters)
{
    mCharacters = std::move(characters);
    // Find searches by halves and needs this order. Of two entries for the same character, the
    // stable sort keeps the earlier one first, and that one is found.
    std::ranges::stable_sort(mCharacters, {}, &Character::character);
    // Advances learned from the old list are void, and the new generation tells labels to fill
    // again.
    ForgetAdvances();
    GlyphsMoved();
}

const UIFont::Character* UIFont::Find(char32_t character) const
{
    std::string wanted;
    AppendCharacter(wanted, character);
    const auto found = std::ranges::lower_bound(mCharacters, wanted, {}, &Character::character);
    if (found != mCharacters.end() && found->character == wanted)
        return &*found;
    // This ends after one more call, since a missing '?' gives null. A missing space leaves a gap
    // of no width instead of showing a question mark.
    return character == '?' || character == ' ' ? nullptr : Find('?');
}

float UIFont::MeasureAdvance(char32_t character)
{
    const Character* found = Find(character);
    // An advance of 12 pixels at a default size of 16 is 0.75 font sizes.
    return found ? static_cast<float>(found->advance) / Size() : 0;
}

Glyph UIFont::GetGlyph(char32_t character, int size, bool)
{
    const Character* found = Find(character);
    const Texture* texture = GlyphTexture();
    if (!found || !texture)
        return {};
    const UISpriteData* sprite = atlas->FindSprite(spriteName, mSpriteHint);
    // A sprite that is named but missing draws nothing, as its pictures can't be placed.
    if (!sprite && !spriteName.empty())
        return {};
    const vec2 extent(found->width, found->height), offset(found->offsetX, found->offsetY);
    // Places count from the sprite's corner including its padding: x 10 in a sprite at 100 with a
    // low padding of 4 lies at 106.
    const vec2 place =
        vec2(found->x, found->y) + (sprite ? vec2(sprite->x, sprite->y) - LowOf(sprite->padding) : vec2(0));
    const vec2 pixels(texture->Width(), texture->Height());
    return {vec4(offset, offset + extent) * (static_cast<float>(size) / Size()),
            {place / pixels, (place + extent) / pixels}};
}

vec2 UIFont::SolidSpot()
{
    const vec4 uv = GetGlyph('_', defaultSize, false).uv;
    return (LowOf(uv) + HighOf(uv)) * 0.5f;
}

void UIFont::Describe(Fields& f)
{
    f("atlas", atlas);
    f("spriteName", spriteName);
    f("defaultSize", defaultSize);
    f("descent", descent);
    f("characters", mCharacters);
    // Reading fills the list directly, so it goes through the setter to be sorted.
    if (f.IsReading())
        Characters(std::move(mCharacters));
}

} // namespace engine
