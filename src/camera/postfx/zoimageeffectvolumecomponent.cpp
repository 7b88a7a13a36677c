/*
 * The common part of a single effect: whether it is on, which camera it serves and the material it
 * draws with. The render pass calls Setup with the camera first, then asks IsActive and CanRender,
 * and finally Render, which sets the material's values and draws from one target into the other.
 */
#include "camera/postfx/zoimageeffectvolumecomponent.h"

#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

ZoImageEffectVolumeComponent::ZoImageEffectVolumeComponent(Id id, const char* shaderName)
    : mMask(id), mMaterial(shaderName)
{
}

ZoImageEffectVolumeComponent::~ZoImageEffectVolumeComponent() = default;

// Switching

bool ZoImageEffectVolumeComponent::IsActive() const
{
    HOOK(this);
    return activeEffect.value;
}

// Does not ask for support, which is left to Switch. OnSwitchedOff runs at each call with false,
// even if the effect was off before.
void ZoImageEffectVolumeComponent::SetActive(bool on)
{
    activeEffect.Override(on);
    if (!on)
        OnSwitchedOff();
}

// False means that nothing was changed: the effect was to go on but has no usable shader.
// Switching off always answers true.
bool ZoImageEffectVolumeComponent::Switch(bool on)
{
    // One that was forced on, or has lost its shader, must still go off.
    const bool canSwitch = !on || IsSupported();
    if (canSwitch)
        SetActive(on);
    return canSwitch;
}

std::int32_t ZoImageEffectVolumeComponent::GetMask() const
{
    HOOK(this);
    // An active effect with number 3 gives 8, an inactive one 0.
    return IsActive() ? 1 << mMask : 0;
}

bool ZoImageEffectVolumeComponent::Update()
{
    HOOK(this);
    return IsActive();
}

void ZoImageEffectVolumeComponent::ResetParam()
{
    HOOK_VOID(this);
}

// Drawing

int ZoImageEffectVolumeComponent::OrderInPass() const
{
    HOOK(this);
    return 0;
}

bool ZoImageEffectVolumeComponent::IsTileCompatible() const
{
    HOOK(this);
    return false;
}

void ZoImageEffectVolumeComponent::SetCamera(engine::Camera* camera)
{
    HOOK_VOID(this, camera);
    mCurCamera = camera;
}

void ZoImageEffectVolumeComponent::Setup(engine::Camera* camera)
{
    HOOK_VOID(this, camera);
    if (mCurCamera.Identity() != camera)
        mCurCamera = camera;
}

bool ZoImageEffectVolumeComponent::CanRender(std::int32_t mask)
{
    HOOK(this, mask);
    // Sets the bits of all smaller numbers. For number 3 that is 8 - 1 = 7. If number 1 is active
    // too, the mask is 2 + 8 = 10, and 10 & 7 = 2 holds this effect back. With a mask of 8 the
    // result is 0 and it may draw. IsSupported is asked last, so that an effect that is off does
    // not fetch its material.
    const std::int32_t lowerIds = (1 << mMask) - 1;
    return IsActive() && mCurCamera && !(mask & lowerIds) && IsSupported();
}

void ZoImageEffectVolumeComponent::Render(engine::CommandList& list, const engine::FrameData& frame,
                                          const engine::TargetId& source, const engine::TargetId& destination,
                                          std::int32_t mask)
{
    HOOK_VOID(this, list, frame, source, destination, mask);
    // If it may not draw, the destination is left untouched, so the caller must not take it for a
    // finished picture.
    engine::Material* const material = CanRender(mask) ? GetMaterial() : nullptr;
    if (!material)
        return;
    // The values have to be in the material before the draw is recorded.
    SetValues(*material);
    list.Draw(source, destination, *material);
}

// What it draws with

engine::Material* ZoImageEffectVolumeComponent::GetMaterial()
{
    HOOK(this);
    return mMaterial.Get();
}

bool ZoImageEffectVolumeComponent::IsSupported()
{
    HOOK(this);
    const engine::Material* const material = GetMaterial();
    // A missing material or shader counts as unsupported, so Switch refuses to turn such an effect
    // on.
    return material && material->Shader() && material->Shader()->IsSupported();
}

void ZoImageEffectVolumeComponent::ReleaseTexture()
{
    HOOK_VOID(this);
    mTexture.Release();
}

void ZoImageEffectVolumeComponent::Release()
{
    HOOK_VOID(this);
    ReleaseTexture();
    mMaterial.Release();
}

void ZoImageEffectVolumeComponent::Dispose()
{
    HOOK_VOID(this);
    Release();
}

bool ZoImageEffectVolumeComponent::IgnoreInLowMemory()
{
    HOOK();
    return ZoEngineRoot::IsLowMemoryIphone();
}

engine::TargetFormat ZoImageEffectVolumeComponent::GetHighFormat()
{
    HOOK();
    return engine::Device::answers.rendersToBits8 ? engine::TargetFormat::Bits8 : engine::TargetFormat::Device;
}
