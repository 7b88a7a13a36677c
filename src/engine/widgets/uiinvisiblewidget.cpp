#include "engine/widgets/uiinvisiblewidget.h"

#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredInvisible = Register<UIInvisibleWidget>("UIInvisibleWidget").Base<UIWidget>();

} // namespace

/// Adds a quad. Without a shader, its draw call never reaches the device.
void UIInvisibleWidget::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_OVER_VOID(UIWidget::OnFill(verts, uvs, cols), this, verts, uvs, cols);
    const std::size_t first = verts.size();
    verts.insert(verts.end(), 4, vec3(0));
    uvs.insert(uvs.end(), 4, vec2(0));
    cols.insert(cols.end(), 4, Color());
    PostFill(first);
}

} // namespace engine
