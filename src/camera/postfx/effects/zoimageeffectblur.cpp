/*
 * Blurs the camera picture by drawing it back and forth between two half-size textures, with one
 * material for each direction. SetBlur stores the switch and the number of rounds, which Render
 * reads. The textures are taken from the pool when drawing first needs them, and go back when the
 * effect is switched off.
 */
#include "camera/postfx/effects/zoimageeffectblur.h"

#include "engine/rendering/camera.h"
#include "script/hook.h"

namespace
{

constexpr const char* BLUR_SHADER = "Assets&Resources&shader&ImageEffect&DepthOfField.shader";

} // namespace

ZoImageEffectBlur::ZoImageEffectBlur() : ZoImageEffectVolumeComponent(BLUR, BLUR_SHADER), mSideways(BLUR_SHADER) {}

bool ZoImageEffectBlur::SetBlur(bool blur, std::int32_t iteration)
{
    HOOK(this, blur, iteration);
    // Low memory only blocks switching on; switching off always gets through.
    if (blur && IgnoreInLowMemory())
        return false;
    SetActive(blur);
    BlurIteration.value = iteration;
    return IsActive();
}

bool ZoImageEffectBlur::CanRender(std::int32_t mask)
{
    HOOK_OVER(ZoImageEffectVolumeComponent::CanRender(mask), this, mask);
    // Passes 0 in place of the mask, so active effects in the mask don't hold the blur back.
    return ZoImageEffectVolumeComponent::CanRender(0);
}

void ZoImageEffectBlur::Render(engine::CommandList& list, const engine::FrameData& frame,
                               const engine::TargetId& source, const engine::TargetId& destination, std::int32_t mask)
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::Render(list, frame, source, destination, mask), this, list, frame,
                   source, destination, mask);
    constexpr std::int32_t MOST_ITERATIONS = 32;
    static const engine::PropertyId OFFSETS = "_offsets";
    engine::Material* const upright = CanRender(mask) ? GetMaterial() : nullptr;
    engine::Material* const sideways = upright ? mSideways.Get() : nullptr;
    if (!sideways)
        return;
    upright->Vector(OFFSETS, {0, 1, 0, 0});
    sideways->Vector(OFFSETS, {1, 0, 0, 0});

    // A view of 1920 by 1080 is blurred at 960 by 540, which leaves a quarter of the pixels to
    // draw.
    const engine::TargetInfo half{mCurCamera->PixelWidth() / 2, mCurCamera->PixelHeight() / 2, 0, GetHighFormat()};
    const engine::TargetId first = mBlurRT1.Take("blur1", half), second = mBlurRT2.Take("blur2", half);
    list.Copy(source, first);
    // A count of 100 is cut to 32 rounds, or 64 draws. With 0 or less the loop is skipped, and the
    // picture only goes through the half-size copy.
    for (std::int32_t i = 0; i < std::min(BlurIteration.value, MOST_ITERATIONS); ++i)
    {
        list.Draw(first, second, *upright, 0);
        // Each round ends in the first texture, so that is the one to copy out whatever the count.
        list.Draw(second, first, *sideways, 0);
    }
    list.Copy(first, destination);
}

void ZoImageEffectBlur::ResetParam()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::ResetParam(), this);
    BlurRadius.value = 1;
    BlurIteration.value = 1;
}

void ZoImageEffectBlur::ReleaseTexture()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::ReleaseTexture(), this);
    mBlurRT1.Release();
    mBlurRT2.Release();
}

void ZoImageEffectBlur::Release()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::Release(), this);
    ZoImageEffectVolumeComponent::Release();
    // The second material belongs to this class alone, so the base class can't release it.
    mSideways.Release();
}
