#pragma once

#include "engine/widgets/sprites/uibasicsprite.h"

namespace engine
{

/// A sprite that shows a texture of its own, or a part of it.
class UIBasicTexture : public UIBasicSprite
{
public:
    /// The part of the texture that is shown, from 0 to 1.
    const Rect& uvRect() const { return mRect; }
    void uvRect(const Rect& rect);
    /// The border in pixels of the texture.
    vec4 border() const override { return mBorder; }
    void border(const vec4& value) override;
    /// Whether the draw region is a share of the whole area. Otherwise the border always keeps its room.
    bool fixedAspect() const { return mFixedAspect; }
    void fixedAspect(bool value);
    /// The sprite's size in pixels of the screen.
    vec2 physicalResolution() const;

    using UIBasicSprite::shader;
    /// Its own texture, or else the material's.
    Texture* mainTexture() override;
    void mainTexture(Texture* value) override;
    /// The texture that its layout gave it.
    Texture* layoutTexture() const { return mLayoutTexture; }
    Shader* shader() override;
    vec4 drawingDimensions() const override;
    void MakePixelPerfect() override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;

    void Describe(Fields& f) override;

protected:
    /// The widget's area without the texture's empty pixels, cut by the draw region.
    vec4 DrawingArea(const vec4& padding) const;

    Ref<Texture> mTexture;

private:
    Ref<Texture> mLayoutTexture;
    Rect mRect{0, 0, 1, 1};
    vec4 mBorder{0};
    bool mFixedAspect = false;
};

/// Shows a texture. Without one it draws nothing.
class UITexture : public UIBasicTexture
{
};

/// Does the same as UITexture, under a name that some layouts use.
class UI2DSprite : public UIBasicTexture
{
};

} // namespace engine
