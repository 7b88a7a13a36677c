#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "ui/controls/view3d/dlgcustomobjectsetting.h"

/// A window of a dialog through which models are seen. The widget is as large as the screen and shows all that the
/// UI's texture camera draws, but is cut down to the window between two corner nodes.
class Dlg3DTextureViewSetting : public DlgCustomObjectSetting
{
public:
    using vec2 = engine::vec2;
    using vec3 = engine::vec3;

    engine::Ref<engine::UITexture> texture;
    engine::Ref<engine::Node> bottomLeft, topRight;
    /// With this, the widget is neither moved nor cut down.
    bool freeMode = false;
    bool isOpaque = false;
    bool keepScreenRatio = false;
    bool customLight = false;

    /// The size of the render texture, in pixels.
    vec2 GetRendererTextureSize() const;
    /// The size of the widget, in UI units.
    vec2 GetUITextureSize() const;
    void InitTexture();

    // All points below are points in the world.
    void GetViewPoint(vec3& min, vec3& max) const;
    /// Leaves of the window what is on the screen. Its corners stay, since a dialog may slide in from outside.
    void KeepViewValid(vec3& min, vec3& max) const;
    /// Moves the widget over the window and cuts it down to that.
    void KeepViewInTexture();
    /// Only moves the widget over the window, and then reads the widget's two corners again. True when the window lay
    /// inside it already.
    bool KeepViewInTexture(vec3& minPointTexture, vec3& maxPointTexture, const vec3& minPointView,
                           const vec3& maxPointView, float widthTexture, float heightTexture);

    void Tick() override;
    void Describe(engine::Fields& f) override;
};
