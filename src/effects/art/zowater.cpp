/*
 * Scrolls the waves of a water surface and, in the higher modes, draws a reflection and a
 * refraction of the scene for it. EachFrame writes the wave offset and scale to the shared
 * material. AboutToBeDrawn settles the mode, gets a camera for each pass the mode needs, draws the
 * passes and sets the shader keywords. FindHardwareWaterSupport gives Simple here, which caps the
 * mode, so both cameras stay null unless a hook changes that. The static s_InsideWater stops a
 * pass from starting the passes of another water.
 */
#include "effects/art/zowater.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/fields.h"
#include "engine/core/meanwhile.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>

namespace
{

const auto registeredZoWater = engine::Register<ZoWater>("ZoWater");
const bool waterModeNames =
    engine::Enumeration::Enter<ZoWater::WaterMode>({{"Simple", 0}, {"Reflective", 1}, {"Refractive", 2}});

} // namespace

void ZoWater::EachFrame()
{
    HOOK_VOID(this);
    const auto* const renderer = Get<engine::Renderer>();
    engine::Material* const material = renderer ? renderer->SharedMaterial() : nullptr;
    if (!material)
        return;
    // A _WaveScale of 0.1 gives (0.1, 0.1, 0.04, 0.045). The speed is multiplied by the same four
    // values, so a component with a smaller scale also scrolls more slowly.
    const engine::vec4 scale = material->Float("_WaveScale") * engine::vec4(1, 1, 0.4f, 0.45f);
    const engine::vec4 speed = material->Vector("WaveSpeed") * scale;
    engine::vec4 offset(0);
    // The remainder is taken to the nearest whole number, so the offset stays within -0.5 to 0.5
    // however long the scene runs. A speed of 1.8 after 30 seconds gives 1.8 * 1.5 = 2.7, and the
    // offset is -0.3.
    for (int i = 0; i < 4; ++i)
        offset[i] = static_cast<float>(std::remainder(speed[i] * (engine::Time::SinceSceneLoad() / 20), 1.0));
    ZoMaterialUtil::SetVector(material, "_WaveOffset", offset);
    ZoMaterialUtil::SetVector(material, "_WaveScale4", scale);
}

void ZoWater::AboutToBeDrawn()
{
    HOOK_VOID(this);
    const auto* const renderer = Get<engine::Renderer>();
    const engine::Ref<engine::Camera> viewer = engine::Camera::Main();
    if (!IsEnabled() || !renderer || !renderer->IsEnabled() || !renderer->SharedMaterial() || !viewer || s_InsideWater)
        return;
    const Meanwhile inside(s_InsideWater, true);
    // This must come before GetWaterMode, which reads the member, both here and inside
    // CreateWaterObjects.
    m_HardwareWaterSupport = FindHardwareWaterSupport();
    const WaterMode mode = GetWaterMode();
    engine::Ref<engine::Camera> reflection, refraction;
    CreateWaterObjects(viewer, reflection, refraction);

    using engine::RenderState;
    // Applies to both passes below; if the pixel lights are to stay, the present count is simply
    // set again.
    const Meanwhile lights(RenderState::pixelLights, m_DisablePixelLights ? 0 : RenderState::pixelLights);
    UpdateCameraModes(viewer, reflection);
    UpdateCameraModes(viewer, refraction);
    if (viewer && reflection)
        DrawReflection(*viewer, *reflection);
    if (viewer && refraction)
        DrawRefraction(*viewer, *refraction);

    // GetWaterMode takes the smaller value, so an m_WaterMode below 0 would get through. The
    // keywords then stay as they were.
    if (mode < WaterMode::Simple || mode > WaterMode::Refractive)
        return;
    // The keywords are global state, so all three are switched: the one of this mode goes on and
    // those left by another water go off.
    RenderState::keywords.Switch("WATER_SIMPLE", mode == WaterMode::Simple);
    RenderState::keywords.Switch("WATER_REFLECTIVE", mode == WaterMode::Reflective);
    RenderState::keywords.Switch("WATER_REFRACTIVE", mode == WaterMode::Refractive);
}

void ZoWater::DrawReflection(const engine::Camera& viewer, engine::Camera& camera)
{
    const engine::vec3 eye = viewer.GetTransform().Position();
    SurfaceView::Mirror(viewer, CalculateReflectionMatrix(SurfaceView::PlaneOf(GetTransform(), m_ClipPlaneOffset)),
                        camera);
    mReflection.Aim(camera, m_ReflectLayers);
    // Mirroring reverses the winding of the triangles. Without the inverted culling the front
    // faces would vanish and the back faces would show.
    const Meanwhile inverted(engine::RenderState::isCullingInverted, true);
    camera.Render();
    // Once the image is drawn, the camera's node is put at the viewer's real position.
    if (camera.GetNode())
        camera.GetTransform().Position(eye);
    Show("_ReflectionTex", mReflection);
}

// Takes the viewer's matrix unmirrored, so the culling stays as it is, unlike in DrawReflection.
// The node gets the viewer's position and rotation as well, so that it agrees with the matrix.
void ZoWater::DrawRefraction(const engine::Camera& viewer, engine::Camera& camera)
{
    camera.WorldToCamera(viewer.WorldToCamera());
    mRefraction.Aim(camera, m_RefractLayers);
    camera.GetTransform().Position(viewer.GetTransform().Position());
    camera.GetTransform().Rotation(viewer.GetTransform().Rotation());
    camera.Render();
    Show("_RefractionTex", mRefraction);
}

// Writes to the shared material, so other surfaces with this material get the same texture.
void ZoWater::Show(const char* name, const SurfaceView& view)
{
    if (const auto* const renderer = Get<engine::Renderer>())
        ZoMaterialUtil::SetTexture(renderer->SharedMaterial(), name, view.Texture());
}

ZoWater::WaterMode ZoWater::FindHardwareWaterSupport() const
{
    HOOK(this);
    return WaterMode::Simple;
}

// The lesser of what is supported and what is wanted: support for Reflective (1) with a wish for
// Refractive (2) gives Reflective.
ZoWater::WaterMode ZoWater::GetWaterMode() const
{
    HOOK(this);
    return std::min(m_HardwareWaterSupport, m_WaterMode);
}

// Reflective fills in just the reflection camera, Refractive both, and Simple neither. Null tells
// UpdateCameraModes and AboutToBeDrawn to leave that pass out.
void ZoWater::CreateWaterObjects(engine::Camera* viewer, engine::Ref<engine::Camera>& reflection,
                                 engine::Ref<engine::Camera>& refraction)
{
    HOOK_VOID(this, viewer, reflection, refraction);
    const WaterMode mode = GetWaterMode();
    const auto cameraOf = [&](SurfaceView& view, WaterMode least)
    {
        return viewer && mode >= least ? &view.CameraFor(*this, *viewer, m_TextureSize, engine::TargetFormat::Device)
                                       : nullptr;
    };
    reflection = cameraOf(mReflection, WaterMode::Reflective);
    refraction = cameraOf(mRefraction, WaterMode::Refractive);
}

void ZoWater::UpdateCameraModes(engine::Camera* source, engine::Camera* target)
{
    HOOK_VOID(this, source, target);
    if (source && target)
        SurfaceView::CopyLens(*source, *target);
}

engine::mat4 ZoWater::CalculateReflectionMatrix(const engine::vec4& plane)
{
    HOOK(plane);
    return SurfaceView::Reflection(plane);
}

void ZoWater::Disabled()
{
    HOOK_VOID(this);
    mReflection.Clear();
    mRefraction.Clear();
}

void ZoWater::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("m_WaterMode", m_WaterMode);
    f("m_DisablePixelLights", m_DisablePixelLights);
    f("m_TextureSize", m_TextureSize);
    f("m_ClipPlaneOffset", m_ClipPlaneOffset);
    f("m_ReflectLayers", m_ReflectLayers);
    f("m_RefractLayers", m_RefractLayers);
}
