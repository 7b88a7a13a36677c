/*
 * Blends the effects of the volumes that act on a camera and adds the passes for them to a command
 * list. The constructor gathers the settings and decides which blurs run; Draw then adds depth of
 * field, motion blur, bloom, colours and smoothed edges, in that order. Most steps go through
 * DrawPass, which moves mCurrent from target to target and counts mPassesLeft down, so that the
 * last pass can end in the picture. The steps set their values on the material from PostMaterial.
 * The edge texture stays taken until the destructor gives it back.
 */
#include "engine/rendering/post/posteffects.h"

#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/camera.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto registeredBloom = Register<Bloom>("Bloom").Base<VolumeEffect>();
const auto registeredMixer = Register<ChannelMixer>("ChannelMixer").Base<VolumeEffect>();
const auto registeredDepthOfField = Register<DepthOfField>("DepthOfField").Base<VolumeEffect>();
const auto registeredColors = Register<ColorAdjustments>("ColorAdjustments").Base<VolumeEffect>();
const auto registeredVignette = Register<Vignette>("Vignette").Base<VolumeEffect>();
const auto registeredMotionBlur = Register<MotionBlur>("MotionBlur").Base<VolumeEffect>();
const auto registeredLookup = Register<ColorLookup>("ColorLookup").Base<VolumeEffect>();
const auto depthOfFieldModes = Enumeration::Enter<DepthOfFieldMode>({{"Off", 0}, {"Bokeh", 1}});

/// The passes of the shader for effects, in its order.
enum Pass
{
    DEPTH_OF_FIELD,
    MOTION_BLUR,
    BLOOM_FIRST,
    BLOOM_DOWN,
    BLOOM_UP,
    BLOOM_ADD,
    COLORS,
    SMOOTH_EDGES,
    FIND_EDGES,
    BLEND_EDGES
};

const PropertyId SWAPPED[] = {"_PostA", "_PostB"};

template <class E>
void Apply(const VolumeProfile& profile, E& effect)
{
    // A missing or inactive effect leaves what earlier volumes have set.
    if (const E* found = profile.Get<E>(); found && found->isActive)
        effect.TakeOver(*found);
}

/// A percentage as the factor that the shader expects.
float FromPercent(float value)
{
    // So -100 gives 0, 0 gives 1 and 50 gives 1.5.
    return 1 + value / 100;
}

} // namespace

PostEffects::PostEffects(const Camera& camera)
{
    // Volumes are applied in the order of Volume::All(), so a later one acts on the result of
    // those before it.
    for (const Volume* volume : Volume::All())
        if (volume->ActsOn(camera))
        {
            const VolumeProfile& profile = *volume->SharedProfile();
            Apply(profile, mBloom);
            Apply(profile, mMixer);
            Apply(profile, mDepthOfField);
            Apply(profile, mColors);
            Apply(profile, mVignette);
            Apply(profile, mMotionBlur);
            Apply(profile, mLookup);
        }
    // The camera must have pipeline data here.
    mAntialiasing = camera.PipelineData()->antialiasing;
    mAntialiasingQuality = std::clamp(camera.PipelineData()->antialiasingQuality, 0, 2);
    mBlursDepth = mDepthOfField.isActive && mDepthOfField.mode.value != DepthOfFieldMode::Off;
    mBlursMotion = mMotionBlur.isActive && mMotionBlur.intensity.value > 0;
}

void PostEffects::Draw(CommandList& list, const TargetId& picture, const TargetInfo& info, const View& view,
                       const mat4& toLastClip)
{
    const bool changesColors = mMixer.isActive || mColors.isActive || mVignette.isActive || mLookup.isActive;
    mPicture = mCurrent = picture;
    // Must equal the number of DrawPass calls below, or the last pass misses the picture. Bloom
    // isn't counted, as it adds its light to the current target in place.
    mPassesLeft = mBlursDepth + mBlursMotion + changesColors + (mAntialiasing > 0);
    // One or two passes need one temporary target, three or more need both. Three passes go from
    // the picture to _PostA, to _PostB and back to the picture.
    const int swapped = std::min(mPassesLeft, 1 + (mPassesLeft > 2));
    for (int i = 0; i < swapped; ++i)
        list.Allocate(SWAPPED[i], {info.width, info.height, 0, info.format});

    if (mBlursDepth)
        DrawDepthOfField(list, view);
    if (mBlursMotion)
        DrawMotionBlur(list, toLastClip);
    if (mBloom.isActive && mBloom.intensity.value > 0)
        DrawBloom(list, mCurrent, info);
    if (changesColors)
        DrawColors(list);
    if (mAntialiasing > 1)
        DrawFollowedEdges(list, info);
    else if (mAntialiasing > 0)
        DrawPass(list, SMOOTH_EDGES);

    // Happens after a single pass: it can't draw into the picture that it reads, so its result is
    // still in _PostA.
    if (mCurrent != picture)
        list.Copy(mCurrent, picture);
    for (int i = 0; i < swapped; ++i)
        list.Release(SWAPPED[i]);
}

/// Adds one pass. A pass can't read what it draws into, so the passes swap between two temporary targets, and the last
/// one draws into the picture.
void PostEffects::DrawPass(CommandList& list, int pass)
{
    // Counts this pass off, then goes home only if it is the last and doesn't read the picture
    // itself.
    const bool goesHome = --mPassesLeft == 0 && mCurrent != mPicture;
    // Picks _PostB when _PostA is being read, and _PostA otherwise.
    const TargetId next = goesHome ? mPicture : SWAPPED[mCurrent == SWAPPED[0]];
    list.Draw(std::exchange(mCurrent, next), next, PostMaterial(), pass);
}

void PostEffects::DrawDepthOfField(CommandList& list, const View& view)
{
    constexpr float SENSOR_HEIGHT = 24, APERTURE = 5.6f, LARGEST_BLUR = 0.015f;
    // The focus is in metres and the focal length in millimetres, hence the factor of 1000 below.
    // A focus of 10 and a length of 50 give 2500 / (5.6 * 9950) / 24, about 0.0019.
    const float focus = std::max(mDepthOfField.focusDistance.value, 0.1f);
    const float length = std::clamp(mDepthOfField.focalLength.value, 1.0f, 300.0f);
    // The size of the circle that a point at twice the distance makes on the film, as a share of the picture's height.
    const float strength = length * length / (APERTURE * (focus * 1000 - length)) / SENSOR_HEIGHT;
    Material& material = PostMaterial();
    // The two terms of the projection that turn a depth in view space into one in clip space.
    material.Vector("_Depth", {view.projection[2][2], view.projection[3][2], 0, 0});
    // The strength is negative when the focus is nearer than the focal length, such as 100 mm
    // against 300 mm, so only its size is passed on.
    material.Vector("_Focus", {focus, std::abs(strength), LARGEST_BLUR, 0});
    DrawPass(list, DEPTH_OF_FIELD);
}

void PostEffects::DrawMotionBlur(CommandList& list, const mat4& toLastClip)
{
    static const PropertyId COLUMNS[] = {"_Motion0", "_Motion1", "_Motion2", "_Motion3"};
    Material& material = PostMaterial();
    // Indexing a glm matrix gives a column, not a row.
    for (int i = 0; i < 4; ++i)
        material.Vector(COLUMNS[i], toLastClip[i]);
    // Qualities 0, 1 and 2 give 4, 8 and 12 samples.
    const float samples = 4.0f * static_cast<float>(std::clamp(mMotionBlur.quality.value, 0, 2) + 1);
    material.Vector("_Motion", {mMotionBlur.intensity.value, mMotionBlur.clamp.value, samples, 0});
    DrawPass(list, MOTION_BLUR);
}

void PostEffects::DrawBloom(CommandList& list, const TargetId& picture, const TargetInfo& info)
{
    static const PropertyId LEVELS[] = {"_Bloom1", "_Bloom2", "_Bloom3", "_Bloom4", "_Bloom5"};
    Material& material = PostMaterial();
    material.Vector("_Bloom", {mBloom.threshold.value, mBloom.scatter.value, mBloom.intensity.value, 0});
    material.Color("_BloomTint", mBloom.tint.value);

    TargetInfo level{info.width, info.height, 0, info.format};
    int count = 0;
    for (const PropertyId name : LEVELS)
    {
        // Each level has half the size of the one before: 1920 x 1080 starts with 960 x 540 and
        // ends with 60 x 33.
        level.width /= 2;
        level.height /= 2;
        // Small pictures get fewer levels: 64 x 36 stops after 8 x 4, with three. If even the
        // first is too small, count stays 0 and nothing is drawn or released.
        if (std::min(level.width, level.height) < 4)
            break;
        list.Allocate(name, level);
        list.Draw(count ? TargetId(LEVELS[count - 1]) : picture, name, material, count ? BLOOM_DOWN : BLOOM_FIRST);
        ++count;
    }
    // Goes back up from the smallest level, each drawn into the next larger one. With five levels,
    // i runs from 4 to 1.
    for (int i = count; i-- > 1;)
        list.Draw(LEVELS[i], LEVELS[i - 1], material, BLOOM_UP);
    if (count)
        list.Draw(LEVELS[0], picture, material, BLOOM_ADD);
    for (int i = 0; i < count; ++i)
        list.Release(LEVELS[i]);
}

void PostEffects::DrawColors(CommandList& list)
{
    Material& material = PostMaterial();
    Texture* lookup = mLookup.texture.value;
    // Without an active lookup and a texture the share is 0, whatever the contribution says.
    const float share = mLookup.isActive && lookup ? std::clamp(mLookup.contribution.value, 0.0f, 1.0f) : 0;
    material.Texture("_LookupTex", lookup);
    material.Vector("_Mixer", {mMixer.red.value / 100, mMixer.green.value / 100, mMixer.blue.value / 100, share});
    // Exposure counts in stops: 1 doubles the light and -1 halves it.
    material.Vector("_Adjust", {std::exp2(mColors.postExposure.value), FromPercent(mColors.contrast.value),
                                FromPercent(mColors.saturation.value), glm::radians(mColors.hueShift.value)});
    material.Color("_Filter", mColors.filter.value);
    material.Color("_VignetteColor", mVignette.color.value);
    // The sign carries the shape: a rounded vignette of 0.4 is passed as -0.4.
    const float intensity = mVignette.isActive ? mVignette.intensity.value : 0;
    material.Vector("_Vignette", {mVignette.centre.value, mVignette.isRounded.value ? -intensity : intensity,
                                  mVignette.smoothness.value});
    DrawPass(list, COLORS);
}

/// Smooths each edge by its whole length.
void PostEffects::DrawFollowedEdges(CommandList& list, const TargetInfo& info)
{
    static const PropertyId EDGES = "_EdgeTex";
    mEdges = RenderTexture::Take({info.width, info.height, 0, TargetFormat::Bits8});
    Material& material = PostMaterial();
    material.Texture(EDGES, mEdges);
    // Qualities 0, 1 and 2 give 8, 16 and 32; the constructor's clamp keeps the shift in that
    // range.
    material.Float("_EdgeReach", static_cast<float>(8 << mAntialiasingQuality));
    // Bypasses DrawPass because edges are no picture: mCurrent must stay as it is for the blending
    // pass, and mPassesLeft counts both draws as one.
    list.Draw(mCurrent, mEdges, material, FIND_EDGES);
    DrawPass(list, BLEND_EDGES);
}

PostEffects::~PostEffects()
{
    if (!mEdges)
        return;
    // The material outlives this object, so it must let go of the texture before others can take
    // it.
    PostMaterial().Texture("_EdgeTex", nullptr);
    RenderTexture::GiveBack(mEdges);
}

} // namespace engine
