#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Draws a camera's own effects of one point in the frame, one after the other through two temporary targets.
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

    // From the set-up to the end of Execute: the pass outlives a restart of the game, and must keep nothing of it.
    std::vector<engine::Ref<ZoImageEffectVolumeComponent>> activeComponents;
    std::int32_t mask = 0;
    engine::TargetId source, destination;
};
