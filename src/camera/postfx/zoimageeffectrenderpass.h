#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Draws those of the client's own effects that belong to one point in a camera's frame. Each effect draws from one
/// temporary target into another, in turn.
class ZoImageEffectRenderPass : public engine::RenderPass
{
public:
    ZoImageEffectRenderPass(std::string profilerTag, ZoImageEffectInjectionPoint injectionPoint);

    /// Collects the camera's active effects; false when there are none.
    bool SetupComponents(engine::Camera* camera);
    void Setup(const engine::TargetId& source, const engine::TargetId& destination);
    void Execute(engine::RenderContext& context, const engine::FrameData& frame) override;

private:
    void Write(engine::CommandList& list, const engine::FrameData& frame);

    std::string profilerTag;
    ZoImageEffectInjectionPoint mInjectionPoint;

    // These are only set from SetupComponents to the end of Execute: the pass outlives a restart of the game and must
    // not keep anything of it.
    std::vector<engine::Ref<ZoImageEffectVolumeComponent>> activeComponents;
    std::int32_t mask = 0;
    engine::TargetId source, destination;
};
