/*
 * Enters the renderer of its node with the image effect while the component is enabled, and takes
 * it out again afterwards. The same two hooks fetch and drop the camera's transform, which
 * EachFrame uses to turn the node if IsViewCamera is set. Created has to run before Enabled, since
 * it looks up the renderer.
 */
#include "camera/postfx/zocommandbufferfordistortmask.h"

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"
#include "engine/core/fields.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/renderer.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{

const auto distortMaskType = engine::Register<ZoCommandBufferForDistortMask>("ZoCommandBufferForDistortMask");

} // namespace

ZoCommandBufferForDistortMask::ZoCommandBufferForDistortMask() = default;
ZoCommandBufferForDistortMask::~ZoCommandBufferForDistortMask() = default;

// The game's camera decides even if it has no image effect; the engine's main camera is asked only
// when there is no game camera.
ZoImageEffect* ZoCommandBufferForDistortMask::FindImageEffect()
{
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        return camera->ImageEffect();
    const engine::Camera* const main = engine::Camera::Main();
    return main ? main->Get<ZoImageEffect>() : nullptr;
}

void ZoCommandBufferForDistortMask::Created()
{
    HOOK_VOID(this);
    _renderer = Get<engine::Renderer>();
}

void ZoCommandBufferForDistortMask::Enabled()
{
    HOOK_VOID(this);
    if (ZoImageEffect* const effect = FindImageEffect())
        effect->AddDistortRender(_renderer);
    if (const ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        cameraTrans = camera->GetRealMainCameraTransform();
    // Used only if the game's camera gave no transform.
    if (const engine::Camera* const main = cameraTrans ? nullptr : engine::Camera::Main())
        cameraTrans = &main->GetTransform();
}

void ZoCommandBufferForDistortMask::Disabled()
{
    HOOK_VOID(this);
    if (ZoImageEffect* const effect = FindImageEffect())
        effect->RemoveDistortRender(_renderer.Identity()); // it may have been destroyed first
    cameraTrans = nullptr;
}

void ZoCommandBufferForDistortMask::EachFrame()
{
    HOOK_VOID(this);
    if (IsViewCamera && cameraTrans)
        GetTransform().LookAt(cameraTrans->Position());
}

void ZoCommandBufferForDistortMask::Describe(engine::Fields& f)
{
    f("IsViewCamera", IsViewCamera);
}
