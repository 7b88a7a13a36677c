#pragma once

#include "engine/core/component.h"
#include "resources/assethold.h"

#include <map>

/// Stands on a layout and holds the sounds that the tweeners below it will play, so that they come without a delay.
class DlgPreloadSound : public engine::Component
{
public:
    /// Does nothing unless a hot fix gives it work.
    void OnSoundLoaded(const std::string& name, const engine::Ref<engine::Object>& obj);

    void First();
    void Destroyed();

private:
    std::map<std::string, AssetHold> mSoundPaths;
};
