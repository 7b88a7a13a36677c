/*
 * Draws a mirror image into a texture, driven by the pipeline's beginCamera event. Enabled
 * subscribes if the renderer is on and has a material. When a camera begins, MyCameraRendering
 * looks up the viewer and the mirror's camera for it, and goes on if the beginning camera is that
 * one or draws into the mirror's texture. It then mirrors the view and gives the texture to the
 * renderer's own material. The static s_InsideWater is common to all mirrors and keeps one from
 * starting within another.
 */
#include "effects/art/zoreflectionobj.h"

#include "camera/zocamera.h"
#include "engine/core/fields.h"
#include "engine/core/meanwhile.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/renderer.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{

const auto registeredZoReflectionObj = engine::Register<ZoReflectionObj>("ZoReflectionObj");

// The main camera is the viewer while the engine root is not running. Once it runs, a missing game
// camera gives null, and the mirror skips that drawing.
engine::Camera* ViewerOfMirrors()
{
    if (!ZoEngineRoot::IsRunning())
        return engine::Camera::Main();
    return ZoEngineRoot::ZoCamera() ? ZoEngineRoot::ZoCamera()->GetCameraIncludeSeq() : nullptr;
}

} // namespace

void ZoReflectionObj::Enabled()
{
    HOOK_VOID(this);
    const auto* const renderer = Get<engine::Renderer>();
    // Contrary to its name, true means that the conditions hold and the mirror is subscribed.
    m_Invalide = isActive && IsEnabled() && renderer && renderer->SharedMaterial() && renderer->IsEnabled();
    if (m_Invalide)
        engine::Pipeline::beginCamera += {this, &ZoReflectionObj::MyCameraRendering};
}

void ZoReflectionObj::Disabled()
{
    HOOK_VOID(this);
    // MyCameraRendering may already have called Disabled itself; the exchange makes a second call
    // skip the unsubscribing.
    if (std::exchange(m_Invalide, false))
        engine::Pipeline::beginCamera -= {this, &ZoReflectionObj::MyCameraRendering};
    _new_mat = nullptr;
    mView.Clear();
}

void ZoReflectionObj::MyCameraRendering(engine::RenderContext& context, engine::Camera& camera)
{
    HOOK_VOID(this, context, camera);
    const engine::Ref<engine::Camera> viewer = ViewerOfMirrors();
    if (!viewer || s_InsideWater)
        return;
    // In the frame of a cut it is still the last viewer's camera that draws the texture.
    if (CreateWaterObjects(viewer) != &camera && camera.Target() != mView.Texture())
        return;
    const Meanwhile inside(s_InsideWater, true);
    if (!FindHardwareWaterSupport())
        return Disabled(); // until the next enabling
    UpdateCameraModes(viewer, &camera);
    if (!m_CustomCamera)
        SurfaceView::Mirror(*viewer, CalculateReflectionMatrix(SurfaceView::PlaneOf(GetTransform(), m_ClipPlaneOffset)),
                            camera);
    mView.Aim(camera, m_ReflectLayers);
    if (_new_mat)
        _new_mat->Texture("_ReflectionTex", mView.Texture());
}

// Runs before it is known whether the beginning camera is the mirror's. The turn of another camera
// therefore already makes the mirror's camera available and enabled.
engine::Camera* ZoReflectionObj::CreateWaterObjects(engine::Camera* viewer)
{
    HOOK(this, viewer);
    if (!viewer)
        return nullptr;
    const auto format = ZoEngineRoot::IsLowMemoryIphone() ? engine::TargetFormat::Bits4 : engine::TargetFormat::Bits8;
    engine::Camera& camera = mView.CameraFor(*this, *viewer, m_TextureSize, format);
    if (engine::CameraPipelineData* const data = camera.PipelineData())
        data->rendersShadows = false;
    mView.EnableOnly(camera); // they share the texture
    return &camera;
}

// Fetches the material anew for each drawing. False makes the caller end the subscription.
bool ZoReflectionObj::FindHardwareWaterSupport()
{
    HOOK(this);
    auto* const renderer = Get<engine::Renderer>();
    _new_mat = renderer ? renderer->Material() : nullptr;
    return static_cast<bool>(_new_mat);
}

void ZoReflectionObj::UpdateCameraModes(engine::Camera* source, engine::Camera* target)
{
    HOOK_VOID(this, source, target);
    if (!source || !target)
        return;
    SurfaceView::CopyLens(*source, *target);
    // Set after the lens is copied, so that the copy cannot replace it.
    if (!m_ReflectSkybox)
        target->clear = engine::ClearKind::Color;
}

engine::mat4 ZoReflectionObj::CalculateReflectionMatrix(const engine::vec4& plane)
{
    HOOK(plane);
    return SurfaceView::Reflection(plane);
}

void ZoReflectionObj::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("m_TextureSize", m_TextureSize);
    f("m_ClipPlaneOffset", m_ClipPlaneOffset);
    f("m_ReflectLayers", m_ReflectLayers);
    f("m_CustomCamera", m_CustomCamera);
    f("m_ReflectSkybox", m_ReflectSkybox);
}
