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
    // Left, bottom, right, top.
    vec4 border{0};  // keeps its size when the sprite is sliced
    vec4 padding{0}; // empty pixels that were cut off

    void Describe(Fields& f);
};

/// Many pictures in the one texture of a material. It stands on an asset's node and has that node's name.
class UIAtlas : public Component
{
public:
    Ref<Material> spriteMaterial;
    std::vector<UISpriteData> spriteList;
    /// UI units for a pixel.
    float pixelSize = 1;

    Texture* texture() const;
    /// The first of that name; null when there is none.
    UISpriteData* GetSprite(const std::string& name);
    /// For those who ask again and again: the hint keeps the place where it was found.
    UISpriteData* FindSprite(const std::string& name, std::size_t& hint);

    void Describe(Fields& f) override;
};

} // namespace engine
