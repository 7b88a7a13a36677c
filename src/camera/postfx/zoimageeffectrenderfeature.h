#pragma once

#include "camera/postfx/zoimageeffectrenderpass.h"

#include <optional>

/// Adds the client's own effects to the frame of each camera that has post-processing and an active effect.
class ZoImageEffectRenderFeature : public engine::RenderFeature
{
public:
    void Create() override;
    void Init();
    void AddRenderPasses(engine::PassQueue& queue, const engine::FrameData& frame) override;

private:
    std::optional<ZoImageEffectRenderPass> afterOpaqueAndSky, beforePostProcess;
};
