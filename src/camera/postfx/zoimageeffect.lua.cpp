/*
 * Makes the camera's image effects usable from scripts. Each Describe overload lists, under the
 * names scripts use, what one C++ class offers, and the constants after it hand that list to the
 * script layer while the program's static objects are initialised. The strings are what scripts
 * depend on: a C++ member can be renamed freely, but a changed string breaks the scripts that use
 * it. The numbers of the effect types are entered by hand and have to agree with the enumeration
 * in the header.
 */
#include "camera/postfx/zoimageeffect.h"
#include "camera/postfx/zoimageeffectvolumecomponent.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/post/posteffects.h"
#include "engine/rendering/renderers/renderer.h"
#include "script/class.h"

namespace
{

// A pointer to a member function carries no default arguments, so Default repeats those of the
// header for the last parameters. Whoever changes a default there has to change it here too, or
// scripts and C++ get different values from the same short call.
void Describe(script::Members<ZoImageEffect>& c)
{
    using Effect = ZoImageEffect;
    using script::Default;
    c.Operation("SetBlendColor", &Effect::SetBlendColor);
    c.Operation("SetDeadEffect", &Effect::SetDeadEffect, Default(-1.0f));
    c.Operation("SetBadHurt", &Effect::SetBadHurt);
    c.Operation("SetPoison", &Effect::SetPoison);
    c.Operation("SetBlackFade", &Effect::SetBlackFade, Default(-1.0f));
    c.Operation("SetBlur", &Effect::SetBlur, Default(1));
    c.Operation("SetCameraEffect", &Effect::SetCameraEffect);
    c.Operation("SetLoadingDungeon", &Effect::SetLoadingDungeon);
    c.Operation("LoadingDungeon", &Effect::LoadingDungeon);
    c.Operation("TimeWalk", &Effect::TimeWalk, Default(true));
    c.Operation("SetDistort", &Effect::SetDistort);
    c.Operation("AddDistortRender", &Effect::AddDistortRender);
    c.Operation("RemoveDistortRender", &Effect::RemoveDistortRender);

    c.Operation("SetBloom", &Effect::SetBloom);
    // The four defaults stand for intensity, threshold, softKnee and diffusion, so a script may
    // pass isbloom alone.
    c.Operation("SetBloomSettings", &Effect::SetBloomSettings,
                Default(Effect::BLOOM_DEFAULT_INTENSITY, 0.86f, 0.8f, 1));
    c.Operation("SetBloomTintColor", &Effect::SetBloomTintColor);
    c.Operation("ResetBloomValue", &Effect::ResetBloomValue);
    c.Operation("DepthOfField", &Effect::DepthOfField, Default(0.0f, false, 50.0f));
    c.Operation("SetDepthOfFieldActive", &Effect::SetDepthOfFieldActive);
    c.Operation("SetPostProcessColorGrading", &Effect::SetPostProcessColorGrading);
    c.Operation("SetColorAdjustments", &Effect::SetColorAdjustments);
    c.Operation("SetColorAdjustmentsSettings", &Effect::SetColorAdjustmentsSettings);
    c.Operation("SetVignette", &Effect::SetVignette);
    c.Operation("SetVignetteSettings", &Effect::SetVignetteSettings);
    c.Operation("SetMotionBlur", &Effect::SetMotionBlur);
    c.Operation("SetMotionBlurSettings", &Effect::SetMotionBlurSettings);
    c.Operation("SetColorLookUp", &Effect::SetColorLookUp);
    c.Operation("SetColorLookUpSetting", &Effect::SetColorLookUpSetting);

    c.Operation("Reset", &Effect::Reset);
    c.Operation("ResetAllEffect", &Effect::ResetAllEffect, Default(true));
    c.Operation("ResetImageEffectBySupport", &Effect::ResetImageEffectBySupport);
    c.Operation("SetVolumeGlobal", &Effect::SetVolumeGlobal);
    // This one is static, so it works on no instance: the script passes the effect to copy from as
    // the first argument.
    c.Operation("SyncImageEffectToOtherCamera", &Effect::SyncImageEffectToOtherCamera);

    c.Property("CurCamera", &Effect::CurCamera);
    c.Property("Bloom", &Effect::Bloom);
    // The name stands for two overloads, one that reads the list and one that takes a new one.
    c.Property("VolumeComponents", &Effect::VolumeComponents);
    c.Property("isDepthOfField", &Effect::isDepthOfField);
    c.Property("depthOfFieldDistance", &Effect::depthOfFieldDistance);
    c.Property("isBlur", &Effect::isBlur);
    c.Property("blurIteration", &Effect::blurIteration);
    c.Field("isBloom", &Effect::isBloom);
    c.Field("bloomIntensity", &Effect::bloomIntensity);
    c.Field("isBlendColor", &Effect::isBlendColor);
    c.Field("blendColor", &Effect::blendColor);
    c.Field("isCameraEffect", &Effect::isCameraEffect);
    // Both tables are static, so there is one of each for all cameras, whichever effect a script
    // reaches them through.
    c.Field("CAMERA_IMAGE_EFFECT_DIC", &Effect::CAMERA_IMAGE_EFFECT_DIC);
    c.Field("SUPPORT_IMAGE_EFFECT_DIC", &Effect::SUPPORT_IMAGE_EFFECT_DIC);
}
const script::Class<ZoImageEffect> offeredImageEffect("ZoImageEffect", Describe);

// The names must be entered before the constant below offers the enumeration. Objects in one
// source file are initialised from top to bottom, so the two must keep this order.
const bool effectTypesEntered = engine::Enumeration::Enter<ZoImageEffect::IMAGE_EFFECT_TYPE>({
    {"BLEND_COLOR", 0},
    {"DEAD_GRAY", 1},
    {"BAD_HURT", 2},
    {"POISON", 3},
    {"BLACK_FADE", 4},
    {"BLUR", 5},
    {"CAMEAR_EFFECT", 6},
    {"LOADING_DUNGEON", 7},
    {"TIME_WALK", 8},
    {"DISORT", 9},
    {"BLOOM", 10},
    {"DEPTH_OF_FIELD", 11},
    {"CHANNEL_MIXER", 12},
    {"COLOR_ADJUSTMENTS", 13},
    {"VIGNETTE", 14},
    {"MOTION_BLUR", 15},
    {"COLOR_LOOKUP", 16},
    {"EFFECT_COUNT", 17},
});
const script::Enumeration<ZoImageEffect::IMAGE_EFFECT_TYPE> effectTypes("ZoImageEffect.IMAGE_EFFECT_TYPE");

// Offers scripts what they can see of single effects.

void Describe(script::Members<ZoImageEffectVolumeComponent>& c)
{
    c.Operation("IsActive", &ZoImageEffectVolumeComponent::IsActive);
    c.Property("Mask", &ZoImageEffectVolumeComponent::Mask);
}
const script::Class<ZoImageEffectVolumeComponent> offeredOwnEffect("ZoImageEffectVolumeComponent", Describe);

void Describe(script::Members<engine::Bloom>& c)
{
    c.Field("isActive", &engine::Bloom::isActive);
    // The engine wraps each of these in a parameter object. The getters hand out the bare number,
    // and having no setters they leave changes to SetBloomSettings.
    c.Property("intensity", [](engine::Bloom& bloom) { return bloom.intensity.value; });
    c.Property("threshold", [](engine::Bloom& bloom) { return bloom.threshold.value; });
    c.Property("scatter", [](engine::Bloom& bloom) { return bloom.scatter.value; });
}
const script::Class<engine::Bloom> offeredBloom("Bloom", Describe);

} // namespace
