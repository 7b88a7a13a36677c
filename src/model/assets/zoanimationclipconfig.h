#pragma once

#include "engine/core/component.h"

namespace engine
{
class Clip;
}

/// The animation clips that come with a skeleton. It stands on the root node of the skeleton's asset.
class ZoAnimationClipConfig : public engine::Component
{
public:
    ZoAnimationClipConfig();
    ~ZoAnimationClipConfig() override;

    std::vector<engine::Ref<engine::Clip>> ClipArray;

    engine::Clip* GetAnimationClipByName(const std::string& name) const;
    void Destroyed();
    void Describe(engine::Fields& f) override;
};
