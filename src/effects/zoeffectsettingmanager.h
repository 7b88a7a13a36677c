#pragma once

#include "effects/zoeffectsetting.h"

/// Counts the life times of all effects in one frame callback. It lives on a node of its own, which outlives scenes.
class ZoEffectSettingManager : public engine::Component
{
public:
    /// Found or made on first use.
    static ZoEffectSettingManager* Instance();
    static ZoEffectSettingManager* Existing() { return msInstance; }
    /// With the engine root.
    static void ReleaseInstance();

    void AddEffectSetting(ZoEffectSetting* setting);
    void RemoveObject(ZoEffectSetting* setting);

    void EachFrame();

private:
    static inline engine::Ref<ZoEffectSettingManager> msInstance;

    // One that is taken out leaves a gap until the walk is over.
    std::vector<engine::Ref<ZoEffectSetting>> mEffectSettingList;
};
