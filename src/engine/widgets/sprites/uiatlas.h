#pragma once

#include "engine/core/component.h"
#include "engine/rendering/assets/material.h"

namespace engine
{

/// One picture of an atlas, in pixels from the texture's bottom left.
struct UISpriteData
{
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;
    // Left, bottom, right, top, in pixels.
    vec4 border{0};  // stays unstretched when the sprite is sliced
    vec4 padding{0}; // empty pixels that were cut off the picture

    void Describe(Fields& f);
};

/// Many pictures in the one texture of a material. It stands on an asset's node and has that node's name.
class UIAtlas : public Component
{
public:
    Ref<Material> spriteMaterial;
    std::vector<UISpriteData> spriteList;
    /// How many UI units one pixel is.
    float pixelSize = 1;

    Texture* texture() const;
    /// The first picture of that name; null when there is none.
    UISpriteData* GetSprite(const std::string& name);
    /// Like GetSprite, for callers that ask often: `hint` remembers where the picture was found.
    UISpriteData* FindSprite(const std::string& name, std::size_t& hint);

    void Describe(Fields& f) override;
};

} // namespace engine
