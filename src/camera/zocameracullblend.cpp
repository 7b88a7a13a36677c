/*
 * Keeps a small picture of the sky up to date for shaders, drawn by a second camera that sees
 * nothing else. SetCullType(Sky) makes the texture and that camera below the main one, draws once
 * and then switches the shaders over; other types take it all down again. In between, Update has
 * to be called for each new picture. The range goes to the shaders on its own path, whether or not
 * a sky is drawn.
 */
#include "camera/zocameracullblend.h"

#include "camera/postfx/zoimageeffectvolumecomponent.h"
#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{

/// Gives the picture of the sky to the shaders. Null switches the fading off.
void GiveSkyToShaders(engine::Texture* sky)
{
    engine::RenderState::values.Texture("_skyTex", sky);
    engine::RenderState::keywords.Switch("CULL_LIGHT_ON", false);
    engine::RenderState::keywords.Switch("CULL_BLEND_ON", sky != nullptr);
}

} // namespace

ZoCameraCullBlend::ZoCameraCullBlend() = default;
ZoCameraCullBlend::~ZoCameraCullBlend() = default;

ZoCameraCullBlend& ZoCameraCullBlend::GetInstance()
{
    HOOK_REF();
    static ZoCameraCullBlend* const instance = new ZoCameraCullBlend;
    return *instance;
}

void ZoCameraCullBlend::SetCullType(CullBlendType type)
{
    HOOK_VOID(this, type);
    if (std::exchange(mCullBlendType, type) == type)
        return;
    if (type == CullBlendType::Sky)
        SetUp();
    else
        TearDown();
}

void ZoCameraCullBlend::SetUp()
{
    mainCam = ZoEngineRoot::ZoCamera() ? ZoEngineRoot::ZoCamera()->MainCamera() : nullptr;
    // The type is Sky by now even so, and asking for Sky again does nothing: a new try needs
    // another type in between.
    if (!mainCam)
        return;
    createSkyRenderTexture(*mainCam);

    const engine::Ref<engine::Node> node = ZoDraxTools::NewStellet("skyCam");
    node->Parent(mainCam->GetNode(), false);
    skyBoxCam = node->Add<engine::Camera>();
    skyBoxCam->Enable(false); // Update draws it
    skyBoxCam->clear = engine::ClearKind::Sky;
    // No layer is drawn, so what remains is the clearing itself: the sky alone.
    skyBoxCam->cullingMask = 0;
    skyBoxCam->isMultisampled = false;
    skyBoxCam->Target(skyTexture);
    Update(); // the first picture needs the sky already
    GiveSkyToShaders(skyTexture);
}

void ZoCameraCullBlend::TearDown()
{
    if (skyBoxCam)
        ZoStelletUtil::Destroy(skyBoxCam->GetNode());
    ZoStelletUtil::Destroy(std::exchange(skyTexture, nullptr));
    skyBoxCam = mainCam = nullptr;
    GiveSkyToShaders(nullptr);
}

void ZoCameraCullBlend::createSkyRenderTexture(const engine::Camera& camera)
{
    HOOK_VOID(this, camera);
    if (skyTexture)
        return;
    // The division drops fractions: 1920 x 1080 gives 960 x 540 with 2, and 120 x 67 with 16.
    const int shrink = ZoEngineRoot::IsLowMemoryIphone() ? 16 : 2;
    skyTexture = engine::Make<engine::RenderTexture>(engine::TargetInfo{
        camera.PixelWidth() / shrink, camera.PixelHeight() / shrink, 0, ZoImageEffectVolumeComponent::GetHighFormat()});
    skyTexture->Name("SkyTex");
}

void ZoCameraCullBlend::Update()
{
    HOOK_VOID(this);
    if (!skyBoxCam)
        return;
    if (mainCam)
    {
        skyBoxCam->fieldOfView = mainCam->fieldOfView;
        skyBoxCam->Aspect(mainCam->Aspect());        // the screen may have changed its shape
        skyBoxCam->background = mainCam->background; // what a scene without a sky shows
    }
    skyBoxCam->Render();
}

void ZoCameraCullBlend::SetCullBlendRange(float near, float far)
{
    HOOK_VOID(this, near, far);
    Near = near;
    Far = far;
    // The third number turns a distance into a share of the range: from 960 to 1000 it is 1 / 40 =
    // 0.025, so 980 gives 20 * 0.025 = 0.5. An empty range gives 0 instead of a division by zero.
    engine::RenderState::values.Vector("_cullBlendRange", {near, far, far != near ? 1 / (far - near) : 0, 0});
}

float ZoCameraCullBlend::GetFarClipPlane() const
{
    HOOK(this);
    return mCullBlendType != CullBlendType::None ? 100 : 0;
}

void ZoCameraCullBlend::OnSkyChange()
{
    HOOK_VOID(this);
}

void ZoCameraCullBlend::Destroy()
{
    HOOK_VOID(this);
    SetCullType(CullBlendType::None);
}
