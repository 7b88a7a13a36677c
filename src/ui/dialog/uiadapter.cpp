/*
 * Sorts the screen by its ratio of width to height. The ratio and the phone flag stay as first
 * computed until InitUIAdapter is called again, while the side to scale by follows the present
 * size.
 */
#include "ui/dialog/uiadapter.h"

#include "engine/input/screen.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"

void UIAdapter::InitUIAdapter()
{
    HOOK_VOID();
    msIsInited = true;
    msWidthHeightRatio = engine::Screen::Size().x / engine::Screen::Size().y;
    msIsPhone = msWidthHeightRatio >= 1.59f; // 16:10 less the least difference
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
    return engine::Screen::Size().x / engine::Screen::Size().y >= 1.7677778f; // 16:9 less the least difference
}

engine::vec2 UIAdapter::ScreenInUIUnits()
{
    const engine::vec2 pixels = engine::Screen::Size();
    // On 2000 x 1000 pixels the ratio is 2, so the height becomes the standard height and the
    // width twice that.
    return pixels *
           (IsScaleByHeight() ? DlgRoot::UI_STANDARD_HEIGHT / pixels.y : DlgRoot::UI_STANDARD_WIDTH / pixels.x);
}
