/*
 * Keeps one pass for each of two points in the frame and queues a pass only when the frame's
 * camera has active effects for it. Until Init has made the passes, nothing is queued.
 */
#include "camera/postfx/zoimageeffectrenderfeature.h"

#include "script/hook.h"

void ZoImageEffectRenderFeature::Create()
{
    HOOK_VOID(this);
    Init();
}

void ZoImageEffectRenderFeature::Init()
{
    HOOK_VOID(this);
    afterOpaqueAndSky.emplace("ZoImageEffect PostProcess after Opaque and Sky",
                              ZoImageEffectInjectionPoint::AfterOpaqueAndSky);
    beforePostProcess.emplace("ZoImageEffect PostProcess before PostProcess",
                              ZoImageEffectInjectionPoint::BeforePostProcess);
}

void ZoImageEffectRenderFeature::AddRenderPasses(engine::PassQueue& queue, const engine::FrameData& frame)
{
    HOOK_VOID(this, queue, frame);
    if (!frame.hasPostProcessing || !afterOpaqueAndSky)
        return;
    for (ZoImageEffectRenderPass* const pass : {&*afterOpaqueAndSky, &*beforePostProcess})
        if (pass->SetupComponents(frame.camera))
        {
            // Source and destination may be the same target, because the pass draws into temporary
            // targets and copies the result back at the end.
            pass->Setup(frame.color, frame.color);
            queue.Add(*pass);
        }
}
