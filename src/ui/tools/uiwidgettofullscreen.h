#pragma once

#include "engine/core/sibling.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/uiwidget.h"

/// Lets its node's widget grow, in its own shape, until it covers the screen. It never makes it smaller.
class UIWidgetToFullScreen : public engine::Component
{
public:
    void Created();
    void EachFrame();

private:
    void Fit();

    engine::Sibling<engine::UIWidget> mWidget;
};

/// A UIWidgetToFullScreen under the name that some layouts use.
class UIWidgetToFullScreenForPad : public UIWidgetToFullScreen
{
};

/// What the layout editor keeps of the screen that it shows. It does nothing in the game.
class ShowScreenInEditor : public engine::Component
{
public:
    engine::vec3 mMinPointScreen{0}, mMaxPointScreen{0};
    engine::Ref<engine::Camera> mCamera;
    engine::vec2 mScreenSize{1920, 1080};
    engine::Color _screenColor = engine::BLACK;

    void Describe(engine::Fields& f) override;
};
