/*
 * Draws a texture, or the part of it that uvRect names. The widget's own texture goes before the
 * material's, and both OnFill and MakePixelPerfect measure the one that mainTexture returns.
 * Setters mark the widget as changed only when the value differs, while Describe fills the fields
 * directly and so passes by the setters.
 */
#include "engine/widgets/sprites/uitexture.h"

#include "engine/core/fields.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"
#include "script/hotfix.h"

namespace engine
{

namespace
{

const auto registeredBasicTexture = Register<UIBasicTexture>("UIBasicTexture").Base<UIBasicSprite>();
const bool enteredBasicTexture = script::HotFix::EnterSharedOverrides(typeid(UIBasicTexture));
const auto registeredTexture = Register<UITexture>("UITexture").Base<UIBasicTexture>();
const auto registered2DSprite = Register<UI2DSprite>("UI2DSprite").Base<UIBasicTexture>();

constexpr int WIDTH_WITHOUT_ROOT = 1280;

vec2 SizeOf(const Texture& texture)
{
    return vec2(texture.Width(), texture.Height());
}

} // namespace

void UIBasicTexture::uvRect(const Rect& rect)
{
    HOOK_VOID(this, rect);
    if (std::exchange(mRect, rect) != rect)
        MarkAsChanged();
}

void UIBasicTexture::border(const vec4& value)
{
    HOOK_OVER_VOID(UIBasicSprite::border(value), this, value);
    // A nearly equal border is dropped altogether, so mBorder keeps its old value and nothing is
    // filled again.
    if (Near(value, mBorder))
        return;
    mBorder = value;
    MarkAsChanged();
}

void UIBasicTexture::fixedAspect(bool value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mFixedAspect, value) == value)
        return;
    // The draw region cuts differently in the two modes, so a switch goes back to the whole area.
    // Describe sets the field without this reset.
    drawRegion({0, 0, 1, 1});
    MarkAsChanged();
}

vec2 UIBasicTexture::physicalResolution() const
{
    HOOK(this);
    const UIRoot* top = root();
    const int designWidth = top ? std::max(top->manualWidth, 1) : WIDTH_WITHOUT_ROOT;
    // The ratio of the widths scales both axes. On a screen 1920 wide with a design width of 1280,
    // a sprite of 100 by 50 covers 150 by 75 pixels.
    return WivelTools::screenSize().x / static_cast<float>(designWidth) * vec2(width(), height());
}

Texture* UIBasicTexture::mainTexture()
{
    HOOK_OVER(UIBasicSprite::mainTexture(), this);
    return mTexture ? mTexture.Get() : mMat ? mMat->MainTexture() : nullptr;
}

void UIBasicTexture::mainTexture(Texture* value)
{
    HOOK_OVER_VOID(UIBasicSprite::mainTexture(value), this, value);
    if (std::exchange(mTexture, value) != value)
        MarkAsChanged();
}

Shader* UIBasicTexture::shader()
{
    HOOK_OVER(UIBasicSprite::shader(), this);
    Shader* own = UIBasicSprite::shader();
    return own ? own : WidgetHost::Current().FindShader(DEFAULT_SHADER);
}

vec4 UIBasicTexture::drawingDimensions() const
{
    HOOK_OVER(UIBasicSprite::drawingDimensions(), this);
    return DrawingArea(vec4(0));
}

vec4 UIBasicTexture::DrawingArea(const vec4& padding) const
{
    // Only the widget's own texture counts here: with one from the material, the padding is
    // ignored and the whole local area is used.
    const vec4 area = mTexture ? PaddedArea(SizeOf(*mTexture), padding) : LocalArea();
    return CutByDrawRegion(area, mFixedAspect ? vec2(0) : LowOf(mBorder) + HighOf(mBorder));
}

void UIBasicTexture::MakePixelPerfect()
{
    HOOK_OVER_VOID(UIBasicSprite::MakePixelPerfect(), this);
    UIBasicSprite::MakePixelPerfect();
    if (const Texture* texture = mainTexture())
        SnapToPixels(SizeOf(*texture));
}

void UIBasicTexture::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_OVER_VOID(UIBasicSprite::OnFill(verts, uvs, cols), this, verts, uvs, cols);
    if (const Texture* texture = mainTexture())
    {
        const vec2 size = SizeOf(*texture);
        // uvRect holds shares of the texture, but FillFromPixels takes pixels: an edge at 0.5 lies
        // at pixel 128 of a texture 256 wide.
        FillFromPixels(verts, uvs, cols, AreaOf(mRect) * vec4(size, size), mBorder, size);
    }
}

void UIBasicTexture::Describe(Fields& f)
{
    // Taken before any field is read, because mainTexture also depends on mMat and a change there
    // has to count as well.
    const Texture* const before = mainTexture();
    UIBasicSprite::Describe(f);
    f("texture", mTexture);
    if (mainTexture() != before) // else a clip only fades what a script has given it
        mLayoutTexture = mainTexture();
    f("layoutTexture", mLayoutTexture); // no layout has it, but a copy of one that shows another texture needs it
    f("uvRect", mRect);
    f("border", mBorder);
    f("fixedAspect", mFixedAspect);
}

} // namespace engine
