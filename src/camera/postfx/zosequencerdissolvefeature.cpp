/*
 * Draws the picture of one chosen camera through a material and puts the result back in its place.
 * Other code starts and ends this by setting the two static values, which are read again for each
 * frame, so the pass itself keeps no state.
 */
#include "camera/postfx/zosequencerdissolvefeature.h"

#include "engine/rendering/camera.h"
#include "script/hook.h"

engine::Ref<engine::Camera> ZoSequencerDissolveFeature::targetCam;
engine::Ref<engine::Material> ZoSequencerDissolveFeature::sequencerDissolveMat;

void ZoSequencerDissolveFeature::Create()
{
    HOOK_VOID(this);
    m_ScriptablePass.point = engine::PassPoint::AfterPostProcessing;
}

void ZoSequencerDissolveFeature::AddRenderPasses(engine::PassQueue& queue, const engine::FrameData& frame)
{
    HOOK_VOID(this, queue, frame);
    if (targetCam && targetCam == frame.camera)
        queue.Add(m_ScriptablePass);
}

void ZoSequencerDissolveFeature::ZoSequencerDissolveRenderPass::Execute(engine::RenderContext& context,
                                                                        const engine::FrameData& frame)
{
    HOOK_VOID(this, context, frame);
    static const engine::PropertyId DISSOLVED = "_SequencerDissolve";
    // The pass is queued by camera alone, so the material may still be unset here. Leaving before
    // Take means there is no list to give back.
    if (!sequencerDissolveMat)
        return;
    engine::CommandList& list = engine::CommandList::Take("SequencerDissolve");
    // The draw reads the camera's picture, so it cannot write there as well. The result goes to a
    // temporary target of equal size and format and is then copied back.
    list.Allocate(DISSOLVED, {frame.target.width, frame.target.height, 0, frame.target.format});
    list.Draw(frame.color, DISSOLVED, *sequencerDissolveMat);
    list.Copy(DISSOLVED, frame.color);
    list.Release(DISSOLVED);
    context.Execute(list);
    engine::CommandList::GiveBack(list);
}
