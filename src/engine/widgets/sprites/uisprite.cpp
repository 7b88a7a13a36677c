/*
 * Draws one named picture of an atlas. The setters mark the widget as changed only for a new
 * value. Measuring and filling ask GetAtlasSprite for the picture's data each time, so the widget
 * keeps no copy of it. The padding counts for the widget's size and drawing area, while OnFill
 * takes only the picture's own rectangle from the texture.
 */
#include "engine/widgets/sprites/uisprite.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredSprite = Register<UISprite>("UISprite").Base<UIBasicSprite>();

// A width of 30 with a padding of 4 at the low side and 6 at the high side gives 40.
vec2 SizeWithPadding(const UISpriteData& sprite)
{
    return vec2(sprite.width, sprite.height) + LowOf(sprite.padding) + HighOf(sprite.padding);
}

} // namespace

void UISprite::atlas(UIAtlas* value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mAtlas, value) != value)
        MarkAsChanged();
}

void UISprite::spriteName(const std::string& name)
{
    HOOK_VOID(this, name);
    if (name == mSpriteName)
        return;
    mSpriteName = name;
    MarkAsChanged();
}

const UISpriteData* UISprite::GetAtlasSprite() const
{
    return mAtlas ? mAtlas->FindSprite(mSpriteName, mSpriteHint) : nullptr;
}

Material* UISprite::material()
{
    HOOK_OVER(UIBasicSprite::material(), this);
    return mMat ? mMat.Get() : mAtlas ? mAtlas->spriteMaterial.Get() : nullptr;
}

Texture* UISprite::mainTexture()
{
    HOOK_OVER(UIBasicSprite::mainTexture(), this);
    Texture* own = UIBasicSprite::mainTexture();
    // The atlas's texture is used only when the base class gives none.
    return own || !mAtlas ? own : mAtlas->texture();
}

vec4 UISprite::border() const
{
    HOOK_OVER(UIBasicSprite::border(), this);
    const UISpriteData* sprite = GetAtlasSprite();
    return sprite ? sprite->border : vec4(0);
}

float UISprite::pixelSize() const
{
    return mAtlas ? mAtlas->pixelSize : 1;
}

vec4 UISprite::drawingDimensions() const
{
    HOOK_OVER(UIBasicSprite::drawingDimensions(), this);
    const UISpriteData* sprite = GetAtlasSprite();
    if (!sprite)
        return UIBasicSprite::drawingDimensions();
    // The border is in atlas pixels and the area in the widget's units. With borders of 10 and 6
    // across and a pixelSize of 0.5, they take 8 units.
    const vec2 borders = (LowOf(sprite->border) + HighOf(sprite->border)) * pixelSize();
    return CutByDrawRegion(PaddedArea(SizeWithPadding(*sprite), sprite->padding), borders);
}

void UISprite::MakePixelPerfect()
{
    HOOK_OVER_VOID(UIBasicSprite::MakePixelPerfect(), this);
    UIBasicSprite::MakePixelPerfect();
    // Without a picture there is no size to snap to, and only the base class's step counts.
    if (const UISpriteData* sprite = GetAtlasSprite())
        SnapToPixels(SizeWithPadding(*sprite));
}

void UISprite::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_OVER_VOID(UIBasicSprite::OnFill(verts, uvs, cols), this, verts, uvs, cols);
    const Texture* texture = mainTexture();
    const UISpriteData* sprite = GetAtlasSprite();
    if (!texture || !sprite)
        return;
    const vec2 low(sprite->x, sprite->y);
    FillFromPixels(verts, uvs, cols, {low, low + vec2(sprite->width, sprite->height)}, sprite->border,
                   vec2(texture->Width(), texture->Height()));
}

void UISprite::Describe(Fields& f)
{
    UIBasicSprite::Describe(f);
    f("atlas", mAtlas);
    f("spriteName", mSpriteName);
}

} // namespace engine
