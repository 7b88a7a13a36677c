#pragma once

#include "engine/widgets/sprites/uibasicsprite.h"

namespace engine
{

/// A sprite on a texture of its own, or a part of it.
class UIBasicTexture : public UIBasicSprite
{
public:
    /// The part that is shown, 0 to 1.
    const Rect& uvRect() const { return mRect; }
    void uvRect(const Rect& rect);
    /// In pixels of the texture.
    vec4 border() const override { return mBorder; }
    void border(const vec4& value) override;
    /// The border takes no room of the draw region.
    bool fixedAspect() const { return mFixedAspect; }
    void fixedAspect(bool value);
    /// Its size in pixels of the screen.
    vec2 physicalResolution() const;

    using UIBasicSprite::shader;
    /// Its own, else the material's.
    Texture* mainTexture() override;
    void mainTexture(Texture* value) override;
    Shader* shader() override;
    vec4 drawingDimensions() const override;
    void MakePixelPerfect() override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;

    void Describe(Fields& f) override;

protected:
    /// The widget's area less empty pixels of the texture, cut by the draw region.
    vec4 DrawingArea(const vec4& padding) const;

    Ref<Texture> mTexture;

private:
    Rect mRect{0, 0, 1, 1};
    vec4 mBorder{0};
    bool mFixedAspect = false;
};

/// Shows a texture; nothing without one.
class UITexture : public UIBasicTexture
{
};

/// The same, under the name that some layouts use.
class UI2DSprite : public UIBasicTexture
{
};

} // namespace engine
