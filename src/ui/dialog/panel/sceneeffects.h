#pragma once

#include "ui/dialog/settings/dlgpanelsetting.h"

/// The blur and the depth of field that dialogs lay over the scene. Of each the newest dialog's value holds, and the
/// camera's own state comes back when the last one goes, in whatever order they do.
class SceneEffects
{
public:
    /// Nothing happens for an owner whose effect is on already, or is not.
    static void SwitchOn(const void* owner, const DlgPanelSetting::BackgroundEffectSetting& setting);
    static void SwitchOff(const void* owner);

    static bool IsAvailable();
    /// How many dialogs blur the scene.
    static int dlgSettingBlurTimes();
};
