#pragma once

#include "engine/rendering/pipeline.h"

/// Fades from one camera of a cut-scene to the next. While both values are set, the finished picture of `targetCam` is
/// drawn once more, through the material.
class ZoSequencerDissolveFeature : public engine::RenderFeature
{
public:
    class ZoSequencerDissolveRenderPass : public engine::RenderPass
    {
    public:
        void Execute(engine::RenderContext& context, const engine::FrameData& frame) override;
    };

    static engine::Ref<engine::Camera> targetCam;
    static engine::Ref<engine::Material> sequencerDissolveMat;

    void Create() override;
    void AddRenderPasses(engine::PassQueue& queue, const engine::FrameData& frame) override;

private:
    ZoSequencerDissolveRenderPass m_ScriptablePass;
};
