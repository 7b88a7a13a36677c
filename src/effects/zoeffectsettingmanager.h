#pragma once

#include "effects/zoeffectsetting.h"

/// Counts the life times of all effects in one frame callback. It lives on a node of its own, which outlives scenes.
class ZoEffectSettingManager : public engine::Component
{
public:
    /// The manager, which is made on first use.
    static ZoEffectSettingManager* Instance();
    static ZoEffectSettingManager* Existing() { return msInstance; }
    /// Removes the manager. Called when the engine root ends.
    static void ReleaseInstance();

    void AddEffectSetting(ZoEffectSetting* setting);
    void RemoveObject(ZoEffectSetting* setting);

    void EachFrame();

private:
    static inline engine::Ref<ZoEffectSettingManager> msInstance;

    // A removed setting leaves null behind until the end of the frame's walk.
    std::vector<engine::Ref<ZoEffectSetting>> mEffectSettingList;
};
