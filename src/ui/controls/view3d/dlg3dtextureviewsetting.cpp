/*
 * Places and trims the widget that shows a 3D view so that it covers just the window between two
 * corner nodes. InitTexture sizes the widget, then Tick repeats the fitting unless freeMode is
 * set. The fitting reads the corner nodes, limits them to the screen, shifts the widget over them
 * if needed and turns the result into fill fractions of the widget.
 */
#include "ui/controls/view3d/dlg3dtextureviewsetting.h"

#include "engine/core/fields.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/uiadapter.h"

namespace
{

const auto registeredTextureView =
    engine::Register<Dlg3DTextureViewSetting>("Dlg3DTextureViewSetting").Base<DlgCustomObjectSetting>();

} // namespace

engine::vec2 Dlg3DTextureViewSetting::GetRendererTextureSize() const
{
    HOOK(this);
    // Without a texture widget there is no resolution to read, so the screen size stands in.
    return keepScreenRatio || !texture ? engine::Screen::Size() : texture->physicalResolution();
}

engine::vec2 Dlg3DTextureViewSetting::GetUITextureSize() const
{
    HOOK(this);
    return keepScreenRatio ? UIAdapter::ScreenInUIUnits()
                           : vec2(DlgRoot::UI_STANDARD_WIDTH, DlgRoot::UI_STANDARD_HEIGHT);
}

void Dlg3DTextureViewSetting::InitTexture()
{
    HOOK_VOID(this);
    if (!texture)
        return;
    // The aspect ratio is freed first, so that SetDimensions can set width and height
    // independently.
    texture->keepAspectRatio(engine::UIWidget::AspectRatioSource::Free);
    texture->type(engine::UIBasicSprite::Type::Rect);
    const vec2 size = GetUITextureSize();
    texture->SetDimensions(engine::Rounded(size.x), engine::Rounded(size.y));
    // The fitting reads the widget's world corners, so it has to follow the resizing.
    if (!freeMode)
        KeepViewInTexture();
}

void Dlg3DTextureViewSetting::GetViewPoint(vec3& min, vec3& max) const
{
    HOOK_VOID(this, min, max);
    // A missing corner node counts as the world origin.
    min = bottomLeft ? bottomLeft->GetTransform().Position() : vec3(0);
    max = topRight ? topRight->GetTransform().Position() : vec3(0);
}

void Dlg3DTextureViewSetting::KeepViewValid(vec3& min, vec3& max) const
{
    HOOK_VOID(this, min, max);
    const engine::Camera* const camera = DlgRoot::Existing() ? DlgRoot::Existing()->Camera2D.Get() : nullptr;
    if (!camera)
        return;
    // Screen point 0 is the bottom left corner and Screen::Size the top right, so this takes the
    // overlap of window and screen.
    min = glm::max(min, camera->ScreenToWorld(vec3(0)));
    max = glm::min(max, camera->ScreenToWorld(vec3(engine::Screen::Size(), 0)));
}

bool Dlg3DTextureViewSetting::KeepViewInTexture(vec3& minPointTexture, vec3& maxPointTexture, const vec3& minPointView,
                                                const vec3& maxPointView, float widthTexture, float heightTexture)
{
    HOOK(this, minPointTexture, maxPointTexture, minPointView, maxPointView, widthTexture, heightTexture);
    const vec2 size(widthTexture, heightTexture);
    // A window larger than the widget cannot be covered by moving it, so the widget stays put.
    if (!texture || glm::any(glm::lessThan(size, vec2(maxPointView - minPointView))))
        return false;
    vec3 position = texture->GetTransform().Position();
    bool isInside = true;
    for (const int axis : {0, 1})
        if (const bool isBeyond = maxPointView[axis] > maxPointTexture[axis];
            isBeyond || minPointView[axis] < minPointTexture[axis])
        {
            // The position is taken as the widget's centre. With a widget from -50 to 50 and a
            // window from 30 to 80, the right edge sticks out, so the centre goes to 80 - 50 = 30
            // and the widget spans -20 to 80.
            position[axis] = isBeyond ? maxPointView[axis] - size[axis] / 2 : minPointView[axis] + size[axis] / 2;
            isInside = false;
        }
    if (isInside)
        return true;
    TransformExtensions::SetPosition(texture->GetTransform(), position);
    // The corners are read again after the move, since the caller measures its fractions from
    // them.
    const engine::Corners corners = texture->worldCorners();
    minPointTexture = corners[0];
    maxPointTexture = corners[2];
    return false;
}

void Dlg3DTextureViewSetting::KeepViewInTexture()
{
    HOOK_VOID(this);
    if (!texture)
        return;
    vec3 minView, maxView;
    GetViewPoint(minView, maxView);
    KeepViewValid(minView, maxView);
    engine::Corners corners = texture->worldCorners();
    const vec2 size = corners[2] - corners[0];
    // The first two arguments are references, so corners holds the moved widget's corners
    // afterwards, while a move leaves size as it was.
    KeepViewInTexture(corners[0], corners[2], minView, maxView, size.x, size.y);
    if (size.x == 0 || size.y == 0) // a dialog that scales up from nothing
        return;
    // For a widget from -20 to 80 and a window from 30 to 80, low is (30 + 20) / 100 = 0.5 and
    // high is (80 + 20) / 100 = 1, which keeps the right half.
    const vec2 low = vec2(minView - corners[0]) / size, high = vec2(maxView - corners[0]) / size;
    texture->fillAmountXMin(low.x);
    texture->fillAmountXMax(high.x);
    texture->fillAmountYMin(low.y);
    texture->fillAmountYMax(high.y);
}

void Dlg3DTextureViewSetting::Tick()
{
    HOOK_OVER_VOID(DlgCustomObjectSetting::Tick(), this);
    DlgCustomObjectSetting::Tick();
    if (!freeMode)
        KeepViewInTexture();
}

void Dlg3DTextureViewSetting::Describe(engine::Fields& f)
{
    DlgCustomObjectSetting::Describe(f);
    f("texture", texture);
    f("bottomLeft", bottomLeft);
    f("topRight", topRight);
    f("freeMode", freeMode);
    f("isOpaque", isOpaque);
    f("keepScreenRatio", keepScreenRatio);
    f("customLight", customLight);
}
