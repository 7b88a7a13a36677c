#pragma once

#include "ui/dialog/settings/dlgpanelsetting.h"

/// The blur and the depth of field that dialogs lay over the scene. If several dialogs ask for the same effect, the
/// newest one's value holds. When the last of them goes, the camera's own state comes back.
class SceneEffects
{
public:
    // Switching on an owner's effect twice does nothing, and neither does switching off one that is not on.
    static void SwitchOn(const void* owner, const DlgPanelSetting::BackgroundEffectSetting& setting);
    static void SwitchOff(const void* owner);

    static bool IsAvailable();
    /// How many dialogs blur the scene.
    static int dlgSettingBlurTimes();
};
