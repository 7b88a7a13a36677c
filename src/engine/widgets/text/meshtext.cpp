/*
 * Lays out and prints a plain text with one font. OnFill wraps the text for the widget's present
 * size, prints it into geometry of its own and appends that to the caller's lists. Nothing of the
 * layout is kept between fills.
 */
#include "engine/widgets/text/meshtext.h"

#include "engine/core/fields.h"
#include "engine/widgets/text/wiveltext.h"
#include "engine/widgets/widgethost.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto meshTextType = Register<MeshText>("MeshText").Base<UIWidget>();

constexpr int LARGEST_MESH_TEXT = 4096;

} // namespace

void MeshText::text(const std::string& value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mText, value) != value)
        SetChanged();
}

Texture* MeshText::mainTexture()
{
    HOOK_OVER(UIWidget::mainTexture(), this);
    return font ? font->GlyphTexture() : nullptr;
}

Shader* MeshText::shader()
{
    HOOK_OVER(UIWidget::shader(), this);
    Shader* const own = UIWidget::shader();
    return own ? own : WidgetHost::Current().FindShader("Unlit/Text");
}

void MeshText::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_OVER_VOID(UIWidget::OnFill(verts, uvs, cols), this, verts, uvs, cols);
    if (!font)
        return;
    // At least 1, since the height is divided by it below.
    const int size = std::clamp(fontSize, 1, LARGEST_MESH_TEXT);
    TextLayout layout;
    // The second limit is the number of whole lines that fit, but at least one: a height of 50 at
    // size 16 gives 3.
    WivelText::WrapText(mText, {font, size}, {width(), std::max(height() / size, 1)}, layout);
    TextPaint paint;
    paint.color = {color().r, color().g, color().b, finalAlpha()};
    paint.inheritedAlpha = parent() ? parent()->finalAlpha() : 1;

    UIGeometry printed;
    WivelText::Print(mText, layout, {LocalArea(), pivotOffset()}, paint, printed);
    const std::size_t first = verts.size();
    verts.insert(verts.end(), printed.verts.begin(), printed.verts.end());
    uvs.insert(uvs.end(), printed.uvs.begin(), printed.uvs.end());
    cols.insert(cols.end(), printed.cols.begin(), printed.cols.end());
    // The lists may already hold other vertices, so PostFill learns where the ones added here
    // begin.
    PostFill(first);
}

void MeshText::Describe(Fields& f)
{
    UIWidget::Describe(f);
    f("text", mText);
    f("font", font);
    f("fontSize", fontSize);
}

} // namespace engine
