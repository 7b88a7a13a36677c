#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "resources/assethold.h"

#include <array>
#include <map>
#include <unordered_map>

namespace engine
{
struct Bloom;
class Camera;
class Renderer;
class Volume;
class VolumeEffect;
class VolumeProfile;
} // namespace engine
class ZoImageEffectVolumeComponent;

/// All that changes the finished picture of a camera: ten effects of the client's own and seven of the engine's
/// pipeline, kept in a profile on the child node "_Volume". What was switched on is remembered, and shows if the device
/// supports that effect. Of the client's own only one shows at a time, beside the blur and the distortion. While the
/// component is disabled it has no effects, and every operation that switches one answers false.
class ZoImageEffect : public engine::Component
{
public:
    using Color = engine::Color;
    using OwnEffects = std::vector<engine::Ref<ZoImageEffectVolumeComponent>>;

    enum class IMAGE_EFFECT_TYPE
    {
        BLEND_COLOR = 0,
        DEAD_GRAY = 1,
        BAD_HURT = 2,
        POISON = 3,
        BLACK_FADE = 4,
        BLUR = 5,
        CAMEAR_EFFECT = 6,
        LOADING_DUNGEON = 7,
        TIME_WALK = 8,
        DISORT = 9,
        BLOOM = 10, // from here on effects of the engine's pipeline
        DEPTH_OF_FIELD = 11,
        CHANNEL_MIXER = 12,
        COLOR_ADJUSTMENTS = 13,
        VIGNETTE = 14,
        MOTION_BLUR = 15,
        COLOR_LOOKUP = 16,
        EFFECT_COUNT = 17
    };
    static constexpr float BLOOM_DEFAULT_INTENSITY = 0.3f;

    /// The effects of each camera, for the render pass.
    static std::unordered_map<engine::Ref<engine::Camera>, OwnEffects> CAMERA_IMAGE_EFFECT_DIC;
    /// Which effects the device supports. An effect without an entry is supported.
    static inline std::map<IMAGE_EFFECT_TYPE, bool> SUPPORT_IMAGE_EFFECT_DIC;

    ZoImageEffect();
    ~ZoImageEffect() override;
    /// The image effects of the game's camera; may be null.
    static ZoImageEffect* Main();

    // The client's own effects. What switches one, TimeWalk excepted, answers whether the effect is on now. A
    // `changeTime` is in seconds; a negative one stands for one second.
    bool SetBlendColor(bool isblend, const Color& color);
    bool SetDeadEffect(bool isDead, float changeTime = -1);
    bool SetBadHurt(bool isHurt);
    bool SetPoison(bool isPoison);
    bool SetBlackFade(bool isFadeInBlack, float changeTime = -1);
    /// `intensity` is how many times the picture is blurred.
    bool SetBlur(bool blur, std::int32_t intensity = 1);
    bool isBlur() const;
    std::int32_t blurIteration() const;
    /// Changes the colours. Hue 0.5, contrast 1 and 0 for the others leave them as they are.
    bool SetCameraEffect(bool start, float hue, float saturation, float value, float contrast, float temperature,
                         bool invertOn, bool temperOn);
    /// Ends by itself, as TimeWalk does.
    bool SetLoadingDungeon(bool isActive);
    bool LoadingDungeon();
    /// Freezes the picture and lets it rush into the dark, or with `blurToBlack` false out of it. It ends after two
    /// seconds.
    bool TimeWalk(bool isActive, bool blurToBlack = true);
    bool SetDistort(bool isActive);
    /// The distortion is on while any renderer asks for it.
    void AddDistortRender(engine::Renderer* renderer);
    void RemoveDistortRender(engine::Renderer* renderer);

    // The pipeline's effects. What switches one answers true, whether on or off.
    /// Switches bloom on or off. Nothing glows until SetBloomSettings has set an intensity.
    bool SetBloom(bool isbloom);
    /// Switches bloom on or off and sets its values. An intensity of 0 keeps the last one; `diffusion` is not used.
    bool SetBloomSettings(bool isbloom, float intensity = BLOOM_DEFAULT_INTENSITY, float threshold = 0.86f,
                          float softKnee = 0.8f, std::int32_t diffusion = 1);
    void SetBloomTintColor(const Color& tint);
    void ResetBloomValue();
    engine::Bloom* Bloom() const;
    /// Blurs what is nearer or farther than `distance`. On a device with little memory only with `bforce`.
    bool DepthOfField(bool isOpen, float distance = 0, bool bforce = false, float focalLength = 50);
    bool SetDepthOfFieldActive(bool active);
    bool isDepthOfField() const;
    float depthOfFieldDistance() const;
    /// Mixes the colour channels anew, given in percent. `time` is not used.
    bool SetPostProcessColorGrading(bool isColorGrading, std::int32_t red, std::int32_t green, std::int32_t blue,
                                    float time);
    bool SetColorAdjustments(bool isActive);
    /// Exposure is in stops (1 is twice as bright), contrast and saturation are -100 to 100, and the hue is in degrees.
    bool SetColorAdjustmentsSettings(bool isActive, float postExposure, float contrast, const Color& colorFilter,
                                     float hueShift, float saturation);
    bool SetVignette(bool isActive);
    /// Darkens the picture towards its edges. The centre is 0 to 1, from the lower left.
    bool SetVignetteSettings(bool isActive, const Color& color, float centerX, float centerY, float intensity,
                             float smoothness, bool rounded);
    bool SetMotionBlur(bool isActive);
    /// The quality is 0 to 2. `clamp` is the longest blur, as a part of the picture.
    bool SetMotionBlurSettings(bool isActive, int quality, float intensity, float clamp);
    bool SetColorLookUp(bool isActive);
    /// Replaces colours by those of a lookup texture, as soon as it has loaded. `cb` sets how strongly.
    bool SetColorLookUpSetting(bool isActive, const std::string& texPath, float cb);
    void OnLoadColorLookUpTexture(const std::string& name, const engine::Ref<engine::Object>& obj);

    /// Switches off all effects but poison, the distortion and the colour grading.
    void ResetAllEffect(bool resetLoaingDungeon = true);
    /// To be called when a scene is left: its renderers no longer want the distortion.
    void Reset();
    /// Tells whether an effect is supported now. Without support it is off; with support it is as it was last switched.
    void ResetImageEffectBySupport(IMAGE_EFFECT_TYPE effectType, bool isSupport);
    /// Sets whether the pipeline's effects change the picture of every camera with post-processing, or only of this
    /// one.
    void SetVolumeGlobal(bool isGlobal);
    /// Gives another camera the same bloom, or takes it away again.
    static void SyncImageEffectToOtherCamera(const ZoImageEffect* mainCameraEffect, engine::Camera* otherCamera,
                                             bool enable);

    engine::Camera* CurCamera() const;
    const OwnEffects& VolumeComponents() const { return mVolumeComponents; }
    void VolumeComponents(OwnEffects effects);

    void Init();
    void Update();
    void Release();
    void Enabled();
    void EachFrame() { Update(); }
    void Disabled();
    void Destroyed();

    // Scripts may also write these. The next frame follows them.
    bool isBloom = false;
    float bloomIntensity = BLOOM_DEFAULT_INTENSITY;
    bool isBlendColor = false;
    Color blendColor{0, 0, 0, 0};
    bool isCameraEffect = false;

private:
    using Type = IMAGE_EFFECT_TYPE;
    static constexpr auto TYPES = static_cast<std::size_t>(Type::EFFECT_COUNT);

    /// The effect of this type; null while the component has no effects.
    template <class Effect>
    engine::Ref<Effect> Find(Type type) const
    {
        return static_cast<Effect*>(mEffects[static_cast<std::size_t>(type)].Get());
    }
    template <class Effect>
    void AddEffect(Type type);
    void MakeProfile();
    static bool IsSupported(Type type);
    /// Remembers whether an effect is wanted, and answers whether it is to be on now.
    bool Wish(Type type, bool on);
    bool SwitchPipelineEffect(Type type, bool on);
    /// The volume on the child "_Volume", which is made when there is none.
    static engine::Volume& VolumeBelow(engine::Node& node);
    static engine::Node* FindVolumeNode(const engine::Node& node);

    engine::Ref<engine::Camera> mCurCamera;
    engine::Ref<engine::Volume> mVolume;
    engine::Ref<engine::VolumeProfile> mVolumeProfile;
    std::array<engine::Ref<engine::VolumeEffect>, TYPES> mEffects; // by type
    OwnEffects mVolumeComponents;
    std::array<bool, TYPES> mEffectCacheActiveState{};
    bool mIsGlobal = false;

    std::vector<engine::Ref<engine::Renderer>> mDistortRenderTmpList;
    float bloomThreshold = 0.86f, bloomSoftKnee = 0.8f;
    bool mIsInitBloom = false; // bloom was asked for before there were effects
    AssetHold mColorLookupTexture;
};
