#include "ui/tools/zouitools.h"

#include "diagnostics/zologman.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/uirect.h"
#include "platform/zoplatformutil.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"

namespace
{

// Negative until measured.
int msScreenOriWidth = -1, msScreenOriHeight = -1;
int mScreenSafeWidth = -1, mScreenSafeHeight = -1;

/// A phone's panel keeps its size for the run, and is measured once. A window's does not.
void ForgetResizedPanel()
{
    static glm::ivec2 measured{0};
    const glm::ivec2 panel{engine::Screen::panel.width, engine::Screen::panel.height};
    if (std::exchange(measured, panel) != panel)
        msScreenOriWidth = msScreenOriHeight = mScreenSafeWidth = mScreenSafeHeight = -1;
}

} // namespace

void ZoUITools::InitScreenWidthAndHeight()
{
    HOOK_VOID();
    ForgetResizedPanel();
    GetScreenOriWidth();
    GetScreenOriHeight();
}

int ZoUITools::GetScreenOriHeight()
{
    HOOK();
    if (msScreenOriHeight >= 0)
        return msScreenOriHeight;
    const int height = ZoPlatformUtil::Get()->GetDeviceScreenHeight();
    const int width = ZoPlatformUtil::Get()->GetDeviceScreenWidth();
    msScreenOriHeight = std::min(height, width);
    ZoLogMan::LogError(
        {height < width ? "GetScreenOriHeight < android " : "GetScreenOriHeight > android ", msScreenOriHeight});
    return msScreenOriHeight;
}

int ZoUITools::GetScreenOriWidth()
{
    HOOK();
    if (msScreenOriWidth < 0)
        msScreenOriWidth = engine::Rounded(GetScreenRate() * static_cast<float>(GetScreenOriHeight()));
    return msScreenOriWidth;
}

float ZoUITools::GetScreenRate()
{
    HOOK();
    return GetScreenOrAspectRatio(engine::Screen::Width(), engine::Screen::Height());
}

float ZoUITools::GetScreenOrAspectRatio(int width, int height)
{
    HOOK(width, height);
    return static_cast<float>(width) / static_cast<float>(height);
}

float ZoUITools::GetScreenSize()
{
    HOOK();
    const float dotsPerInch = engine::Screen::panel.dotsPerInch;
    return dotsPerInch == 0 ? -1 : glm::length(engine::Screen::Size()) / dotsPerInch;
}

float ZoUITools::GetScreenStandardWidthRadio()
{
    HOOK();
    return engine::Screen::Size().x / DlgRoot::UI_STANDARD_WIDTH;
}

float ZoUITools::GetScreenStandardHeightRadio()
{
    HOOK();
    return engine::Screen::Size().y / DlgRoot::UI_STANDARD_HEIGHT;
}

int ZoUITools::GetScreenSafeWidth()
{
    HOOK();
    if (mScreenSafeWidth < 0)
        mScreenSafeWidth = ZoPlatformUtil::Get()->GetScreenSafeWidth();
    return mScreenSafeWidth < 0 ? engine::Screen::Width() : mScreenSafeWidth;
}

int ZoUITools::GetScreenSafeHeight()
{
    HOOK();
    if (mScreenSafeHeight < 0)
        mScreenSafeHeight = ZoPlatformUtil::Get()->GetScreenSafeHeight();
    return mScreenSafeHeight < 0 ? engine::Screen::Height() : mScreenSafeHeight;
}

void ZoUITools::ResetScreenSafeWidthHeight()
{
    HOOK_VOID();
    ForgetResizedPanel();
    if (mScreenSafeWidth > 0 || mScreenSafeHeight > 0)
        mScreenSafeWidth = mScreenSafeHeight = -1;
}

engine::vec3 ZoUITools::ScreenToWorldPoint(const vec2& screenPos)
{
    HOOK(screenPos);
    const engine::Camera* const camera = GetUICamera();
    return camera ? camera->ScreenToWorld({screenPos, 0}) : vec3(0);
}

engine::vec2 ZoUITools::WorldToScreenPoint(const vec3& worldPos)
{
    HOOK(worldPos);
    const engine::Camera* const camera = GetUICamera();
    return camera ? vec2(camera->WorldToScreen(worldPos)) : vec2(0);
}

bool ZoUITools::IsScreenPosOnUIRect(const vec2& screenPos, engine::UIRect* uiRect)
{
    HOOK(screenPos, uiRect);
    if (!uiRect || !uiRect->GetNode())
        return false;
    const vec3 point = ScreenToWorldPoint(screenPos);
    const engine::Corners corners = uiRect->worldCorners();
    return corners[0].x < point.x && point.x < corners[2].x && corners[0].y < point.y && point.y < corners[2].y;
}

engine::vec2 ZoUITools::GetTouchScreenPosition()
{
    HOOK();
    vec2 position{0};
    for (const engine::Touch& touch : engine::Input::Touches())
        if (!touch.IsDown())
            position = touch.position;
    return position;
}
