#include "ui/dialog/uiadapter.h"

#include "engine/input/screen.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"

void UIAdapter::InitUIAdapter()
{
    HOOK_VOID();
    msIsInited = true;
    msWidthHeightRatio = engine::Screen::Size().x / engine::Screen::Size().y;
    // 16:10 and 16:9, each less the least difference
    msIsPhone = msWidthHeightRatio >= 1.59f;
    msIsScaleByHeight = msWidthHeightRatio >= 1.7677778f;
}

float UIAdapter::GetScreenWidthHeightRatio()
{
    HOOK();
    if (!msIsInited)
        InitUIAdapter();
    return msWidthHeightRatio;
}

bool UIAdapter::IsPhone()
{
    HOOK();
    GetScreenWidthHeightRatio();
    return msIsPhone;
}

bool UIAdapter::IsScaleByHeight()
{
    HOOK();
    GetScreenWidthHeightRatio();
    return msIsScaleByHeight;
}

engine::vec2 UIAdapter::ScreenInUIUnits()
{
    const engine::vec2 pixels = engine::Screen::Size();
    return pixels * std::max(DlgRoot::UI_STANDARD_WIDTH / pixels.x, DlgRoot::UI_STANDARD_HEIGHT / pixels.y);
}
