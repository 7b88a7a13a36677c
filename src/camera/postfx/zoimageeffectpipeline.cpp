// ZoImageEffect: the effects that the pipeline draws.

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/post/posteffects.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

// The answer tells whether the effect exists, not whether it is on: an unsupported effect stays
// off and still gives true. While there are no effects Wish is not reached, so the request is not
// remembered here.
bool ZoImageEffect::SwitchPipelineEffect(Type type, bool on)
{
    const auto effect = Find<engine::VolumeEffect>(type);
    if (effect)
        effect->isActive = Wish(type, on);
    return effect != nullptr;
}

// Bloom

engine::Bloom* ZoImageEffect::Bloom() const
{
    return Find<engine::Bloom>(Type::BLOOM);
}

bool ZoImageEffect::SetBloom(bool isbloom)
{
    HOOK(this, isbloom);
    // Past this check the effect exists, which is why Bloom() can be used below without a test for
    // null.
    if (!SwitchPipelineEffect(Type::BLOOM, isbloom))
        return false;
    // Reads back what the effect became instead of copying the argument, because Wish may have
    // refused. On a device without support isBloom is then false, and HDR stays off as well.
    isBloom = Bloom()->isActive;
    if (mCurCamera)
        mCurCamera->isHdr = isBloom && ZoCamera::ZO_ALLOW_HDR;
    return true;
}

// Keeps the values in members first, then writes them into the effect if there is one, and leaves
// the switching to SetBloom. The values are also written when bloom goes off.
bool ZoImageEffect::SetBloomSettings(bool isbloom, float intensity, float threshold, float softKnee,
                                     std::int32_t diffusion)
{
    HOOK(this, isbloom, intensity, threshold, softKnee, diffusion);
    // An intensity of 0 or less leaves the stored one in force: after a call with 0.5, a call with
    // 0 writes 0.5 again. Threshold and softKnee have no such rule and are replaced by each call.
    if (intensity > 0)
        bloomIntensity = intensity;
    bloomThreshold = threshold;
    bloomSoftKnee = softKnee;
    // Without effects only the request is noted in mIsInitBloom, and SetBloom below answers false.
    if (engine::Bloom* const bloom = Bloom())
    {
        bloom->intensity.Override(bloomIntensity);
        bloom->threshold.Override(threshold);
        bloom->scatter.Override(softKnee);
    }
    else
        mIsInitBloom = isbloom;
    return SetBloom(isbloom);
}

void ZoImageEffect::SetBloomTintColor(const Color& tint)
{
    HOOK_VOID(this, tint);
    if (engine::Bloom* const bloom = Bloom())
        bloom->tint.Override(tint);
}

// Changes only the values in the effect. It stays switched as it was, and the members keep their
// numbers, so bloomIntensity still holds what SetBloomSettings last stored.
void ZoImageEffect::ResetBloomValue()
{
    HOOK_VOID(this);
    engine::Bloom* const bloom = Bloom();
    if (!bloom)
        return;
    bloom->intensity.Override(0);
    bloom->threshold.Override(0.9f);
    bloom->scatter.Override(0.8f);
}

// Copies the bloom as it is at this moment. Nothing ties the two cameras together afterwards, so a
// later change of the first one needs another call.
void ZoImageEffect::SyncImageEffectToOtherCamera(const ZoImageEffect* mainCameraEffect, engine::Camera* otherCamera,
                                                 bool enable)
{
    HOOK_VOID(mainCameraEffect, otherCamera, enable);
    if (!mainCameraEffect || !otherCamera || otherCamera->IsDestroyed())
        return;
    // Comes before the checks below, so a camera with effects of its own gets post-processing too.
    if (engine::CameraPipelineData* const data = otherCamera->PipelineData())
        data->postProcessing = true;
    if (otherCamera->Get<ZoImageEffect>()) // its "_Volume" holds all its effects
        return;
    const engine::Bloom* const bloom = mainCameraEffect->Bloom();
    // Bloom that is missing or off counts like `enable` being false: the other camera loses its
    // volume node.
    if (!enable || !bloom || !bloom->isActive)
        return ZoStelletUtil::Destroy(FindVolumeNode(*otherCamera->GetNode()));

    otherCamera->isHdr = ZoCamera::ZO_ALLOW_HDR;
    // Each call builds a new profile, so the values written here never reach the profile of the
    // first camera.
    const auto profile = engine::Make<engine::VolumeProfile>();
    engine::Bloom& copy = *profile->Add<engine::Bloom>();
    copy.isActive = true;
    copy.intensity.Override(bloom->intensity.value);
    copy.threshold.Override(bloom->threshold.value);
    copy.scatter.Override(bloom->scatter.value);
    VolumeBelow(*otherCamera->GetNode()).Profile(profile);
}

// Blurs

bool ZoImageEffect::DepthOfField(bool isOpen, float distance, bool bforce, float focalLength)
{
    HOOK(this, isOpen, distance, bforce, focalLength);
    const auto effect = Find<engine::DepthOfField>(Type::DEPTH_OF_FIELD);
    // Opening needs both kinds of blending. Where one is missing, `opens` is false and the call
    // acts as a closing: the memory check is passed over, the values stay untouched, the effect
    // goes off and the answer is true.
    const bool opens = isOpen && engine::Device::answers.blendsIntoOneChannel && engine::Device::answers.blendsIntoHalf;
    if (!effect || (opens && ZoEngineRoot::IsLowMemoryIphone() && !bforce))
        return false;
    // Written only on opening, so after closing depthOfFieldDistance still gives the last
    // distance.
    if (opens)
    {
        effect->mode.Override(engine::DepthOfFieldMode::Bokeh);
        effect->focusDistance.Override(distance);
        effect->focalLength.Override(focalLength);
    }
    return SetDepthOfFieldActive(opens);
}

// Switches with the values last set. The checks of blending and memory belong to DepthOfField and
// are not repeated here.
bool ZoImageEffect::SetDepthOfFieldActive(bool active)
{
    HOOK(this, active);
    return SwitchPipelineEffect(Type::DEPTH_OF_FIELD, active);
}

bool ZoImageEffect::isDepthOfField() const
{
    HOOK(this);
    const auto effect = Find<engine::DepthOfField>(Type::DEPTH_OF_FIELD);
    // Tells whether it is on now, which differs from what was asked for when the device lacks
    // support.
    return effect && effect->isActive;
}

float ZoImageEffect::depthOfFieldDistance() const
{
    HOOK(this);
    const auto effect = Find<engine::DepthOfField>(Type::DEPTH_OF_FIELD);
    // Gives the stored distance even while the effect is off, and 0 when there are no effects.
    return effect ? effect->focusDistance.value : 0;
}

bool ZoImageEffect::SetMotionBlur(bool isActive)
{
    HOOK(this, isActive);
    return SwitchPipelineEffect(Type::MOTION_BLUR, isActive);
}

bool ZoImageEffect::SetMotionBlurSettings(bool isActive, int quality, float intensity, float clamp)
{
    HOOK(this, isActive, quality, intensity, clamp);
    // The values are written whether the effect goes on or off, so a later SetMotionBlur(true)
    // shows those of the last call. The colour adjustments and the vignette work the same way.
    if (const auto effect = Find<engine::MotionBlur>(Type::MOTION_BLUR))
    {
        effect->quality.Override(quality);
        effect->intensity.Override(intensity);
        effect->clamp.Override(clamp);
    }
    return SetMotionBlur(isActive);
}

// Colours

bool ZoImageEffect::SetPostProcessColorGrading(bool isColorGrading, std::int32_t red, std::int32_t green,
                                               std::int32_t blue, float time)
{
    HOOK(this, isColorGrading, red, green, blue, time);
    if (const auto mixer = Find<engine::ChannelMixer>(Type::CHANNEL_MIXER))
    {
        // The percentages go in unscaled: 100 is handed on as 100.0f, not as 1.
        mixer->red.Override(static_cast<float>(red));
        mixer->green.Override(static_cast<float>(green));
        mixer->blue.Override(static_cast<float>(blue));
    }
    return SwitchPipelineEffect(Type::CHANNEL_MIXER, isColorGrading);
}

bool ZoImageEffect::SetColorAdjustments(bool isActive)
{
    HOOK(this, isActive);
    return SwitchPipelineEffect(Type::COLOR_ADJUSTMENTS, isActive);
}

bool ZoImageEffect::SetColorAdjustmentsSettings(bool isActive, float postExposure, float contrast,
                                                const Color& colorFilter, float hueShift, float saturation)
{
    HOOK(this, isActive, postExposure, contrast, colorFilter, hueShift, saturation);
    // All five values are replaced by each call. A 0 is written as 0 and does not mean "keep the
    // last one", as it does for the intensity of bloom.
    if (const auto effect = Find<engine::ColorAdjustments>(Type::COLOR_ADJUSTMENTS))
    {
        effect->postExposure.Override(postExposure);
        effect->contrast.Override(contrast);
        effect->filter.Override(colorFilter);
        effect->hueShift.Override(hueShift);
        effect->saturation.Override(saturation);
    }
    return SetColorAdjustments(isActive);
}

bool ZoImageEffect::SetVignette(bool isActive)
{
    HOOK(this, isActive);
    return SwitchPipelineEffect(Type::VIGNETTE, isActive);
}

bool ZoImageEffect::SetVignetteSettings(bool isActive, const Color& color, float centerX, float centerY,
                                        float intensity, float smoothness, bool rounded)
{
    HOOK(this, isActive, color, centerX, centerY, intensity, smoothness, rounded);
    if (const auto effect = Find<engine::Vignette>(Type::VIGNETTE))
    {
        effect->color.Override(color);
        effect->centre.Override({centerX, centerY});
        effect->intensity.Override(intensity);
        effect->smoothness.Override(smoothness);
        effect->isRounded.Override(rounded);
    }
    return SetVignette(isActive);
}

bool ZoImageEffect::SetColorLookUp(bool isActive)
{
    HOOK(this, isActive);
    return SwitchPipelineEffect(Type::COLOR_LOOKUP, isActive);
}

bool ZoImageEffect::SetColorLookUpSetting(bool isActive, const std::string& texPath, float cb)
{
    HOOK(this, isActive, texPath, cb);
    const auto lookup = Find<engine::ColorLookup>(Type::COLOR_LOOKUP);
    if (!lookup)
        return false;
    // Switching off, or an empty path, takes the route of a load that brought nothing: the
    // callback clears the texture, switches the effect off and lets go of the hold.
    if (!isActive || texPath.empty())
    {
        OnLoadColorLookUpTexture(texPath, nullptr);
        return true;
    }
    lookup->contribution.Override(cb);
    Wish(Type::COLOR_LOOKUP, true); // it may be switched off before the texture has come
    // There are three cases. A new path is requested, and the callback finishes the work. A path
    // whose texture is already held is applied at once. A path that is still loading needs
    // neither, because the callback of the first request is yet to come and will find the wish and
    // contribution set above.
    if (texPath != mColorLookupTexture.Path())
        mColorLookupTexture.Request(texPath, {this, &ZoImageEffect::OnLoadColorLookUpTexture});
    else if (mColorLookupTexture.IsHeld())
        OnLoadColorLookUpTexture(texPath, mColorLookupTexture.Get());
    return true;
}

void ZoImageEffect::OnLoadColorLookUpTexture(const std::string& name, const engine::Ref<engine::Object>& obj)
{
    HOOK_VOID(this, name, obj);
    const auto texture = engine::Cast<engine::Texture>(obj);
    if (const auto lookup = Find<engine::ColorLookup>(Type::COLOR_LOOKUP))
        lookup->texture.Override(texture);
    // Asks the remembered wish, since SetColorLookUp(false) may have been called during loading.
    // The texture is then stored but stays unseen, and SetColorLookUp(true) can show it later
    // without loading again.
    SetColorLookUp(texture && mEffectCacheActiveState[static_cast<std::size_t>(Type::COLOR_LOOKUP)]);
    // Comes last, when the effect no longer refers to the old texture.
    if (!texture)
        mColorLookupTexture.Release();
}
