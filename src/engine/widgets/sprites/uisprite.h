#pragma once

#include "engine/widgets/sprites/uiatlas.h"
#include "engine/widgets/sprites/uibasicsprite.h"

namespace engine
{

/// Shows a picture of an atlas. While the atlas or the picture is missing it draws nothing. Its size changes only when
/// somebody sets it.
class UISprite : public UIBasicSprite
{
public:
    UIAtlas* atlas() const { return mAtlas; }
    void atlas(UIAtlas* value);
    const std::string& spriteName() const { return mSpriteName; }
    void spriteName(const std::string& name);
    /// The picture's data in the atlas; null when it is missing.
    const UISpriteData* GetAtlasSprite() const;

    using UIBasicSprite::border;
    using UIBasicSprite::mainTexture;
    using UIBasicSprite::material;
    /// Its own material, or else the atlas's.
    Material* material() override;
    Texture* mainTexture() override;
    vec4 border() const override;
    float pixelSize() const override;
    vec4 drawingDimensions() const override;
    void MakePixelPerfect() override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;

    void Describe(Fields& f) override;

private:
    Ref<UIAtlas> mAtlas;
    std::string mSpriteName;
    mutable std::size_t mSpriteHint = 0;
};

} // namespace engine
