#pragma once

#include "engine/widgets/sprites/uiatlas.h"
#include "engine/widgets/text/typeface.h"

namespace engine
{

/// A font of ready-made pictures, which lie together in one sprite of an atlas. It stands on the node of an asset. A
/// character that it lacks shows as its '?', or not at all.
class UIFont : public Component, public Typeface
{
public:
    /// A character's picture, in pixels from the sprite's bottom left. The offset leads from the pen to the picture's
    /// bottom left.
    struct Character
    {
        std::string character;
        int x = 0, y = 0, width = 0, height = 0;
        int offsetX = 0, offsetY = 0, advance = 0;

        void Describe(Fields& f);
    };

    Ref<UIAtlas> atlas;
    /// The sprite with the pictures. When empty, they are placed in the whole texture.
    std::string spriteName;
    /// The font size at which a pixel is one unit, and how many pixels lie below the baseline.
    int defaultSize = 16, descent = 0;

    /// The object as a bitmap font, or the bitmap font on it when it is a node.
    static UIFont* Of(Object* object);

    const std::vector<Character>& Characters() const { return mCharacters; }
    void Characters(std::vector<Character> characters);
    Material* material() const { return atlas ? atlas->spriteMaterial.Get() : nullptr; }

    float Descent() override { return static_cast<float>(descent) / Size(); }
    Glyph GetGlyph(char32_t character, int size, bool isBold) override;
    vec2 SolidSpot() override;
    Texture* GlyphTexture() override { return atlas ? atlas->texture() : nullptr; }

    void Describe(Fields& f) override;

protected:
    float MeasureAdvance(char32_t character) override;

private:
    float Size() const { return static_cast<float>(std::max(defaultSize, 1)); }
    const Character* Find(char32_t character) const;

    std::vector<Character> mCharacters; // by character
    std::size_t mSpriteHint = 0;
};

} // namespace engine
