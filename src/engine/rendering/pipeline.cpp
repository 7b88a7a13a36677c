/*
 * Draws a frame by clearing the screen, sorting the base cameras and drawing each one, followed by
 * its overlays into the same target. DrawFrame takes its cameras from BaseCameras and hands each
 * to Draw, which leaves the actual work to CameraDrawing. Without a current device both return at
 * once, and the frame isn't counted either.
 */
#include "engine/rendering/pipeline.h"

#include "engine/core/type.h"
#include "engine/rendering/assets/rendertexturepool.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/cameradrawing.h"
#include "engine/rendering/debuglines.h"
#include "engine/rendering/device.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto registeredPipeline = Register<RenderFeature>("RenderFeature");

/// The cameras that are drawn by themselves: first those with a target texture, then by depth and time of creation.
std::vector<Ref<Camera>>& BaseCameras()
{
    // Shared by all calls: the result is valid until the next call, which empties it first.
    static std::vector<Ref<Camera>> cameras;
    cameras.clear();
    for (Camera* camera : Camera::All())
        if (!camera->PipelineData() || camera->PipelineData()->kind == CameraKind::Base)
            cameras.push_back(camera);
    // A camera that another one lists as its overlay is dropped here even if its own kind is Base,
    // so it isn't drawn twice.
    for (const Camera* owner : Camera::All())
        if (const CameraPipelineData* data = owner->PipelineData())
            for (const Ref<Camera>& overlay : data->overlays)
                std::erase(cameras, overlay);

    std::sort(cameras.begin(), cameras.end(),
              [](const Ref<Camera>& a, const Ref<Camera>& b)
              {
                  // True when just one of the two has a target texture; that one goes first.
                  if (!a->Target() != !b->Target())
                      return a->Target() != nullptr;
                  // Equal depths fall back to the id, which keeps the order the same from frame to
                  // frame.
                  return a->depth != b->depth ? a->depth < b->depth : a->InstanceId() < b->InstanceId();
              });
    return cameras;
}

} // namespace

std::unique_ptr<Pipeline> Pipeline::sCurrent = std::make_unique<Pipeline>();

void RenderContext::Execute(const CommandList& list)
{
    if (Device* device = Device::Current())
        device->Run(list);
}

void Pipeline::RenderScale(float scale)
{
    // NaN would pass through the clamp, as its comparisons are false, so it becomes 1. A scale of
    // 5 becomes 2.
    mRenderScale = std::isnan(scale) ? 1 : std::clamp(scale, 0.1f, 2.0f);
}

void Pipeline::Add(const Ref<RenderFeature>& feature)
{
    // Entered before Create runs, so the feature is already among Features() by then.
    mFeatures.push_back(feature);
    feature->Create();
}

bool Pipeline::Activate(std::string_view feature, bool on)
{
    for (const Ref<RenderFeature>& one : mFeatures)
        if (one->Name() == feature)
        {
            one->isActive = on;
            return true;
        }
    return false;
}

void Pipeline::DrawFrame()
{
    if (!Device::Current())
        return;
    ++sLastFrame;
    DropIdleRenderTextures();
    CommandList& start = CommandList::Take("Frame"); // where no camera draws, nothing old shows
    start.Target(Ref<RenderTexture>());
    start.ClearTarget(true, BLACK);
    start.DropDepth();
    Device::Current()->Run(start);
    CommandList::GiveBack(start);

    std::vector<Ref<Camera>>& cameras = BaseCameras();
    // Handlers that run while one camera is drawn may destroy another, so each is tested just
    // before its turn.
    for (const Ref<Camera>& camera : cameras)
        if (camera)
            Draw(*camera);
    cameras.clear();
    DebugLines::Clear();
}

void Pipeline::Draw(Camera& camera, const Shader* replacement)
{
    if (!Device::Current())
        return;
    // Handlers may destroy the camera while it is drawn. This reference shows whether it still
    // exists, and the loop tests it before each use of data and camera.
    const Ref<Camera> base = &camera;
    const CameraPipelineData* data = camera.PipelineData();
    const bool isOverlay = data && data->kind == CameraKind::Overlay;
    if (!CameraDrawing::Draw(camera, camera.Target(), isOverlay, replacement) || !data || isOverlay)
        return;
    // Counts by index and asks for the size each time, as drawing may change the list of overlays.
    for (std::size_t i = 0; base && i < data->overlays.size(); ++i)
        if (const Ref<Camera> overlay = data->overlays[i]; overlay && overlay->IsActiveAndEnabled())
            CameraDrawing::Draw(*overlay, camera.Target(), true, replacement);
}

} // namespace engine
