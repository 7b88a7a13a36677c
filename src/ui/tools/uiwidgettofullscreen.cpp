#include "ui/tools/uiwidgettofullscreen.h"

#include "engine/core/fields.h"
#include "script/hook.h"
#include "ui/dialog/uiadapter.h"

namespace
{

const auto fullScreenType = engine::Register<UIWidgetToFullScreen>("UIWidgetToFullScreen").Base<engine::Component>();
const auto padScreenType =
    engine::Register<UIWidgetToFullScreenForPad>("UIWidgetToFullScreenForPad").Base<engine::Component>();
const auto editorScreenType = engine::Register<ShowScreenInEditor>("ShowScreenInEditor").Base<engine::Component>();

} // namespace

void UIWidgetToFullScreen::Created()
{
    HOOK_VOID(this);
    Fit();
}

void UIWidgetToFullScreen::EachFrame()
{
    HOOK_VOID(this);
    Fit();
}

void UIWidgetToFullScreen::Fit()
{
    using Source = engine::UIWidget::AspectRatioSource;
    engine::UIWidget* const widget = mWidget.Of(*this);
    if (!widget)
        return;
    const engine::vec2 screen = UIAdapter::ScreenInUIUnits();
    const engine::vec2 growth = screen / engine::vec2(widget->width(), widget->height());
    if (!(growth.x > 1 || growth.y > 1))
        return;
    const bool byWidth = growth.x >= growth.y;
    widget->keepAspectRatio(byWidth ? Source::BasedOnWidth : Source::BasedOnHeight);
    widget->SetDimensions(byWidth ? engine::Rounded(screen.x) : 0, byWidth ? 0 : engine::Rounded(screen.y));
}

void ShowScreenInEditor::Describe(engine::Fields& f)
{
    f("mMinPointScreen", mMinPointScreen);
    f("mMaxPointScreen", mMaxPointScreen);
    f("mCamera", mCamera);
    f("mScreenSize", mScreenSize);
    f("_screenColor", _screenColor);
}
