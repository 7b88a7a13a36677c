// The main frame's settings for resolution and frame rate.

#include "frame/zomainframe.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/preferences.h"
#include "engine/input/gui.h"
#include "engine/input/screen.h"
#include "frame/zoengineutil.h"
#include "ui/tools/zouitools.h"

namespace
{

// Rounds to the nearest whole pixel. A scale that is zero, negative or not a number gives 0, and
// the limit of a million keeps the cast to int in range.
int Scaled(int pixels, float scale)
{
    const float scaled = std::nearbyint(static_cast<float>(pixels) * scale);
    return scaled > 0 ? static_cast<int>(std::min(scaled, 1e6f)) : 0;
}

} // namespace

void ZoMainFrame::SetUpScreen()
{
    HOOK_VOID(this);
    CalcScreenScale();
    engine::Gui::fontPath = GUI_FONT;
    SetTargetFrameRate(false);
    engine::Application::backgroundLoadingPriority = 0;
    engine::Application::screenSleep = -1;

    const int level = engine::Preferences::GetInt("ScreenLevel", 0);
    float step = engine::Preferences::GetFloat("ResolutionScale", 1.2f);
    // Written this way round, the test also catches a stored value that is not a number. A step of
    // 0 would make the division below fail.
    if (!(step > 0))
        step = 1.2f;
    // Without a stored level from 1 to 3 the resolution stays as it is.
    if (level < 1 || level > 3)
        return;
    // Divides once for each level below 3. With a step of 1.2, level 3 gives 1, level 2 about
    // 0.833 and level 1 about 0.694, so a height of 1080 becomes 1080, 900 or 750.
    float scale = 1;
    for (int below = level; below < 3; ++below)
        scale /= step;
    SetUpResolution(scale);
}

void ZoMainFrame::CalcScreenScale()
{
    HOOK_VOID(this);
    const int height = engine::Screen::Height();
    // A height of 1536 gives 2. Without a known height the scale is 1, never 0.
    mScreenScale = height < 1 ? 1 : static_cast<float>(height) / 768;
}

void ZoMainFrame::SetTargetFrameRate(bool pause)
{
    HOOK_VOID(this, pause);
    ZoEngineUtil::SetTargetFrameRateMode(pause ? 5 : 0);
}

void ZoMainFrame::SetUpResolution(float scale)
{
    HOOK_VOID(this, scale);
    mResolutionScale = scale;
    const int height = Scaled(ZoUITools::GetScreenOriHeight(), scale);
    // An unknown screen size or a scale of 0 ends here, before a resolution without pixels is set.
    if (height == 0)
        return;
    const int width = Scaled(ZoUITools::GetScreenOriWidth(), scale);
    ZoLogMan::LogError({"SetUpResolution wantedWidth:", width, " wantedHeight:", height, " scale:", scale});
    engine::Screen::SetResolution(width, height);
}
