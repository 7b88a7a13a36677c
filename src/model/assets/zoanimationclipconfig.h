#pragma once

#include "engine/core/component.h"

namespace engine
{
class Clip;
}

/// The clips that a skeleton's asset brings along; stands on its root.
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
