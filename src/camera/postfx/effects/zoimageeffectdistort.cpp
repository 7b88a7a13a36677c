/*
 * Distorts the picture for as long as some renderer asks for it. Adding or removing a renderer
 * updates the list and then tells the main image effect to switch distortion on or off, depending
 * on whether the list is empty. SetDistort can also set the switch and the strength values
 * directly. The noise texture is put into the material during Setup, while the numbers are written
 * by SetValues.
 */
#include "camera/postfx/effects/zoimageeffectdistort.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/renderer.h"
#include "script/hook.h"

ZoImageEffectDistort::ZoImageEffectDistort()
    : ZoImageEffectVolumeComponent(DISTORT, "Assets&Resources&shader&ImageEffect&Distortion.shader")
{
}

ZoImageEffectDistort::~ZoImageEffectDistort() = default;

bool ZoImageEffectDistort::SetDistort(bool isdistort, float timeFactor, float strength, float xDensity, float yDensity)
{
    HOOK(this, isdistort, timeFactor, strength, xDensity, yDensity);
    // If this returns false, the stored values stay unchanged.
    if (!Switch(isdistort))
        return false;
    DistortTimeFactor.value = timeFactor;
    DistortStrength.value = strength;
    DistortYDensity.value = xDensity;
    DistortXDensity.value = yDensity;
    return IsActive();
}

// A renderer is listed once however often it is added, so a single RemoveRenderer is enough to
// take it out.
void ZoImageEffectDistort::AddRenderer(engine::Renderer* renderer)
{
    HOOK_VOID(this, renderer);
    if (!std::ranges::count(mDistortMaskRenderers, renderer, &engine::Ref<engine::Renderer>::Identity))
        mDistortMaskRenderers.emplace_back(renderer);
    resetDistortMaskRender();
}

void ZoImageEffectDistort::RemoveRenderer(engine::Renderer* renderer)
{
    HOOK_VOID(this, renderer);
    std::erase(mDistortMaskRenderers, renderer);
    resetDistortMaskRender();
}

// The first renderer turns the distortion on and removing the last one turns it off. Without a
// camera, or without a main image effect, only the list changes.
void ZoImageEffectDistort::resetDistortMaskRender()
{
    HOOK_VOID(this);
    if (ZoImageEffect* const main = mCurCamera ? ZoImageEffect::Main() : nullptr)
        main->SetDistort(!mDistortMaskRenderers.empty());
}

bool ZoImageEffectDistort::Update()
{
    HOOK_OVER(ZoImageEffectVolumeComponent::Update(), this);
    // Drops references that have become null, so a renderer that vanished without RemoveRenderer
    // doesn't keep the effect on. The switch is only touched when something was dropped.
    if (IsActive() && std::erase(mDistortMaskRenderers, nullptr) > 0)
        resetDistortMaskRender();
    // Asked again here, because the reset above may have changed the state.
    return IsActive();
}

void ZoImageEffectDistort::Setup(engine::Camera* camera)
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::Setup(camera), this, camera);
    static const engine::PropertyId NOISE = "_NoiseTex";
    ZoImageEffectVolumeComponent::Setup(camera);
    // An inactive effect loads neither material nor noise texture here.
    if (engine::Material* const material = IsActive() ? GetMaterial() : nullptr)
        material->Texture(NOISE,
                          LoadAsset<engine::Texture>("Assets&Resources&Texture&TexForShader&HeatDistortion.png"));
}

bool ZoImageEffectDistort::CanRender(std::int32_t mask)
{
    HOOK_OVER(ZoImageEffectVolumeComponent::CanRender(mask), this, mask);
    // As with the blur, 0 replaces the mask, so other active effects don't keep this one from
    // being drawn.
    return ZoImageEffectVolumeComponent::CanRender(0);
}

void ZoImageEffectDistort::SetValues(engine::Material& material)
{
    static const engine::PropertyId SPEED = "_DistortTimeFactor", STRENGTH = "_DistortStrength", Y = "_YDensity",
                                    X = "_XDensity";
    material.Float(SPEED, DistortTimeFactor.value);
    material.Float(STRENGTH, DistortStrength.value);
    material.Float(Y, DistortYDensity.value);
    material.Float(X, DistortXDensity.value);
}

void ZoImageEffectDistort::Release()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::Release(), this);
    ZoImageEffectVolumeComponent::Release();
    // Only empties the list; the main image effect is not told, unlike in RemoveRenderer.
    mDistortMaskRenderers.clear();
}
