/*
 * Runs the post effects of one camera. Init builds a volume with the effects below the camera's
 * node and lists the own effects, which Update then ticks. The setters of the own effects record
 * what was asked for through Wish and pass on only what is supported, so that
 * ResetImageEffectBySupport can switch an effect when its support changes. Release takes
 * everything down, and the next Enabled builds it anew.
 */
#include "camera/postfx/zoimageeffect.h"

#include "camera/postfx/effects/zoimageeffectblendcolor.h"
#include "camera/postfx/effects/zoimageeffectblur.h"
#include "camera/postfx/effects/zoimageeffectcameraeffect.h"
#include "camera/postfx/effects/zoimageeffectcameraimagebase.h"
#include "camera/postfx/effects/zoimageeffectdistort.h"
#include "camera/postfx/effects/zoimageeffectfades.h"
#include "camera/postfx/effects/zoimageeffectloadingdungeon.h"
#include "camera/postfx/effects/zoimageeffecttimewalk.h"
#include "camera/zocamera.h"
#include "engine/physics/collider.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/post/posteffects.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

constexpr const char* VOLUME_NODE = "_Volume";

const auto imageEffectType = engine::Register<ZoImageEffect>("ZoImageEffect");

} // namespace

std::unordered_map<Ref<engine::Camera>, ZoImageEffect::OwnEffects> ZoImageEffect::CAMERA_IMAGE_EFFECT_DIC;

// Life

ZoImageEffect::ZoImageEffect()
{
    for (std::size_t type = 0; type < TYPES; ++type)
        SUPPORT_IMAGE_EFFECT_DIC.try_emplace(static_cast<Type>(type), true);
}

ZoImageEffect::~ZoImageEffect() = default;

ZoImageEffect* ZoImageEffect::Main()
{
    ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    return camera ? camera->ImageEffect() : nullptr;
}

void ZoImageEffect::Enabled()
{
    HOOK_VOID(this);
    Init();
}

void ZoImageEffect::Init()
{
    HOOK_VOID(this);
    // A second call keeps the volume and its effects, and only renews the list and the link to the
    // camera.
    if (!mVolume)
        MakeProfile();
    mVolumeComponents.clear();
    // The own effects are the types from BLEND_COLOR up to, but not including, BLOOM. The order of
    // the enum therefore matters, here and in ResetImageEffectBySupport.
    for (Type type = Type::BLEND_COLOR; type < Type::BLOOM; type = static_cast<Type>(static_cast<int>(type) + 1))
        mVolumeComponents.push_back(Find<ZoImageEffectVolumeComponent>(type));

    mCurCamera = Get<engine::Camera>();
    for (const auto& effect : OwnEffects(mVolumeComponents))
        effect->SetCamera(mCurCamera);
    if (mCurCamera)
    {
        if (engine::CameraPipelineData* const data = mCurCamera->PipelineData())
            data->postProcessing = true;
        CAMERA_IMAGE_EFFECT_DIC[mCurCamera] = mVolumeComponents;
    }
    // The exchange clears the flag, so a later Init applies these settings again only if the flag
    // has been set anew.
    if (std::exchange(mIsInitBloom, false))
        SetBloomSettings(true, bloomIntensity, bloomThreshold, bloomSoftKnee);
}

template <class Effect>
void ZoImageEffect::AddEffect(Type type)
{
    // The slot is the number of the type, where ResetImageEffectBySupport looks the effect up.
    // Effect must be the class that the setters ask for under the same type.
    mEffects[static_cast<std::size_t>(type)] = mVolumeProfile->Add<Effect>();
}

void ZoImageEffect::MakeProfile()
{
    mVolume = &VolumeBelow(*GetNode());
    mVolumeProfile = engine::Make<engine::VolumeProfile>();
    mVolume->Profile(mVolumeProfile);
    // Applies the value kept in mIsGlobal, since SetVolumeGlobal may have been called before there
    // was a volume.
    SetVolumeGlobal(mIsGlobal);

    AddEffect<engine::Bloom>(Type::BLOOM);
    AddEffect<engine::ChannelMixer>(Type::CHANNEL_MIXER);
    AddEffect<engine::DepthOfField>(Type::DEPTH_OF_FIELD);
    AddEffect<ZoImageEffectBlendColor>(Type::BLEND_COLOR);
    AddEffect<ZoImageEffectDeadGray>(Type::DEAD_GRAY);
    AddEffect<ZoImageEffectBadHurt>(Type::BAD_HURT);
    AddEffect<ZoImageEffectPoison>(Type::POISON);
    AddEffect<ZoImageEffectBlackFade>(Type::BLACK_FADE);
    AddEffect<ZoImageEffectBlur>(Type::BLUR);
    AddEffect<ZoImageEffectCameraEffect>(Type::CAMEAR_EFFECT);
    AddEffect<ZoImageEffectLoadingDungeon>(Type::LOADING_DUNGEON);
    AddEffect<ZoImageEffectTimeWalk>(Type::TIME_WALK);
    AddEffect<ZoImageEffectDistort>(Type::DISORT);
    AddEffect<engine::ColorAdjustments>(Type::COLOR_ADJUSTMENTS);
    AddEffect<engine::Vignette>(Type::VIGNETTE);
    AddEffect<engine::MotionBlur>(Type::MOTION_BLUR);
    AddEffect<engine::ColorLookup>(Type::COLOR_LOOKUP);
}

engine::Node* ZoImageEffect::FindVolumeNode(const engine::Node& node)
{
    for (const Ref<engine::Node>& child : node.Children())
        if (child->Name() == VOLUME_NODE && !child->IsMarked()) // one that goes with this frame is of no use
            return child;
    return nullptr;
}

// Makes the child node and its volume only where they are missing, so a second call adds no second
// volume.
engine::Volume& ZoImageEffect::VolumeBelow(engine::Node& node)
{
    Ref<engine::Node> child = FindVolumeNode(node);
    if (!child)
    {
        child = ZoDraxTools::NewStellet(VOLUME_NODE);
        child->Parent(&node, false);
    }
    return *ZoDraxTools::GetOrAddComponent<engine::Volume>(child);
}

void ZoImageEffect::SetVolumeGlobal(bool isGlobal)
{
    HOOK_VOID(this, isGlobal);
    mIsGlobal = isGlobal;
    if (!mVolume)
        return;
    mVolume->isGlobal = isGlobal;
    if (isGlobal)
        return;
    // So small that only this camera stands inside.
    engine::BoxCollider& box = *ZoDraxTools::GetOrAddComponent<engine::BoxCollider>(mVolume->GetNode());
    box.size = engine::vec3(0.01f);
    box.isTrigger = true;
    box.GetTransform().LocalPosition(engine::vec3(0));
    box.GetTransform().LocalRotation(engine::IDENTITY);
}

void ZoImageEffect::Update()
{
    HOOK_VOID(this);
    if (const engine::Bloom* const bloom = Bloom(); bloom && bloom->isActive != isBloom)
        SetBloomSettings(isBloom, bloomIntensity, bloomThreshold, bloomSoftKnee);
    // Without support the two keep their settings for the time when it comes back.
    if (const auto blend = Find<ZoImageEffectBlendColor>(Type::BLEND_COLOR);
        blend && blend->IsActive() != (isBlendColor && IsSupported(Type::BLEND_COLOR)))
        SetBlendColor(isBlendColor, blendColor);
    // With isCameraEffect on but no support, the wanted state is false; an inactive effect matches
    // that and no call is made. When the states do differ, the effect gets these fixed values, not
    // those of an earlier SetCameraEffect.
    if (const auto colors = Find<ZoImageEffectCameraEffect>(Type::CAMEAR_EFFECT);
        colors && colors->IsActive() != (isCameraEffect && IsSupported(Type::CAMEAR_EFFECT)))
        SetCameraEffect(isCameraEffect, 0.5f, 0, 0, 1, 0, false, false);
    // The size is read afresh each round, so the loop stays valid even if a call changes the list.
    // Effects do call back from here: the time walk and the loading effect switch themselves off
    // through the main component.
    for (std::size_t i = 0; i < mVolumeComponents.size(); ++i)
        if (const auto effect = mVolumeComponents[i]; effect && effect->IsActive())
            effect->Update();
}

void ZoImageEffect::Disabled()
{
    HOOK_VOID(this);
    // Undoes what Init set on the camera. This must come before Release, which forgets mCurCamera.
    if (mCurCamera && mCurCamera->PipelineData())
        mCurCamera->PipelineData()->postProcessing = false;
    Release();
}

void ZoImageEffect::Destroyed()
{
    HOOK_VOID(this);
    Release();
}

// May run twice, as when Destroyed follows Disabled: the first run empties the members, so the
// second finds no effects and no volume.
void ZoImageEffect::Release()
{
    HOOK_VOID(this);
    mEffects = {};
    // The list is emptied before the effects are disposed of, so a call that comes back from
    // Dispose does not find them in it.
    for (const auto& effect : std::exchange(mVolumeComponents, {}))
        if (effect)
            effect->Dispose();
    if (const Ref<engine::Volume> volume = std::exchange(mVolume, nullptr))
    {
        volume->Profile(nullptr);
        ZoStelletUtil::Destroy(volume->GetNode());
    }
    mVolumeProfile = nullptr;
    // Forgets the camera and erases its entry in one step. Without a camera nothing is erased, as
    // Init enters none for null.
    CAMERA_IMAGE_EFFECT_DIC.erase(std::exchange(mCurCamera, nullptr));
    mColorLookupTexture.Release();
}

engine::Camera* ZoImageEffect::CurCamera() const
{
    return mCurCamera;
}

void ZoImageEffect::VolumeComponents(OwnEffects effects)
{
    mVolumeComponents = std::move(effects);
}

// Wishes and support

bool ZoImageEffect::IsSupported(Type type)
{
    const auto support = SUPPORT_IMAGE_EFFECT_DIC.find(type);
    return support == SUPPORT_IMAGE_EFFECT_DIC.end() || support->second;
}

// Records the wish even without support, and returns what may be switched on now. For an
// unsupported blur, Wish(Type::BLUR, true) stores true and returns false; the blur stays off until
// ResetImageEffectBySupport finds the stored true.
bool ZoImageEffect::Wish(Type type, bool on)
{
    mEffectCacheActiveState[static_cast<std::size_t>(type)] = on;
    return on && IsSupported(type);
}

// Combines the last recorded wish with the support passed in. SUPPORT_IMAGE_EFFECT_DIC is not
// changed here, so isSupport counts for this call alone.
void ZoImageEffect::ResetImageEffectBySupport(IMAGE_EFFECT_TYPE effectType, bool isSupport)
{
    HOOK_VOID(this, effectType, isSupport);
    const auto index = static_cast<std::size_t>(effectType);
    // Types out of range are ignored, and so are effects that are not made yet or already
    // released.
    if (index >= TYPES || !mEffects[index])
        return;
    const bool on = mEffectCacheActiveState[index] && isSupport;
    if (effectType < Type::BLOOM)
        Find<ZoImageEffectVolumeComponent>(effectType)->SetActive(on);
    else if (effectType == Type::BLOOM && on)
        SetBloom(true); // this also sets isBloom, which each frame follows
    else
        mEffects[index]->isActive = on;
}

// For the own effects named here this clears the recorded wish as well, so support that comes back
// later does not start them. Poison and the distortion are left as they are, and the loading
// effect is ended only on request.
void ZoImageEffect::ResetAllEffect(bool resetLoaingDungeon)
{
    HOOK_VOID(this, resetLoaingDungeon);
    SetBlendColor(false, engine::BLACK);
    SetBlackFade(false);
    SetBadHurt(false);
    SetBloom(false);
    SetBlur(false);
    SetCameraEffect(false, 0, 0, 0, 0, 0, false, false);
    SetDeadEffect(false);
    DepthOfField(false);
    TimeWalk(false);
    if (resetLoaingDungeon)
        SetLoadingDungeon(false);
    SetColorAdjustments(false);
    SetVignette(false);
    SetMotionBlur(false);
    SetColorLookUpSetting(false, "", 0);
}

// The own effects

bool ZoImageEffect::SetBlendColor(bool isblend, const Color& color)
{
    HOOK(this, isblend, color);
    const auto effect = Find<ZoImageEffectBlendColor>(Type::BLEND_COLOR);
    if (!effect)
        return false;
    // The flag keeps the bare wish, while the effect gets it only with support. Update compares
    // the two each frame and would revert a change made to the effect alone.
    isBlendColor = isblend;
    effect->isActive = Wish(Type::BLEND_COLOR, isblend);
    effect->blendColor.Override(color);
    return effect->SetBlendColorEffect(effect->isActive, color);
}

bool ZoImageEffect::SetDeadEffect(bool isDead, float changeTime)
{
    HOOK(this, isDead, changeTime);
    const auto effect = Find<ZoImageEffectDeadGray>(Type::DEAD_GRAY);
    if (!effect || !effect->SetDeadEffect(Wish(Type::DEAD_GRAY, isDead), changeTime))
        return false;
    // Reached only when the gray effect reports itself active; a call that leaves it off returns
    // above and does not touch the hurt effect.
    SetBadHurt(false);
    return true;
}

bool ZoImageEffect::SetBadHurt(bool isHurt)
{
    HOOK(this, isHurt);
    const auto effect = Find<ZoImageEffectBadHurt>(Type::BAD_HURT);
    return effect && effect->ActiveEffect(Wish(Type::BAD_HURT, isHurt));
}

bool ZoImageEffect::SetPoison(bool isPoison)
{
    HOOK(this, isPoison);
    const auto effect = Find<ZoImageEffectPoison>(Type::POISON);
    return effect && effect->ActiveEffect(Wish(Type::POISON, isPoison));
}

bool ZoImageEffect::SetBlackFade(bool isFadeInBlack, float changeTime)
{
    HOOK(this, isFadeInBlack, changeTime);
    const auto effect = Find<ZoImageEffectBlackFade>(Type::BLACK_FADE);
    return effect && effect->SetBlackFadeEffect(Wish(Type::BLACK_FADE, isFadeInBlack), changeTime);
}

bool ZoImageEffect::SetBlur(bool blur, std::int32_t intensity)
{
    HOOK(this, blur, intensity);
    const auto effect = Find<ZoImageEffectBlur>(Type::BLUR);
    return effect && effect->SetBlur(Wish(Type::BLUR, blur), intensity);
}

bool ZoImageEffect::isBlur() const
{
    HOOK(this);
    const auto effect = Find<ZoImageEffectBlur>(Type::BLUR);
    return effect && effect->IsActive();
}

std::int32_t ZoImageEffect::blurIteration() const
{
    HOOK(this);
    const auto effect = Find<ZoImageEffectBlur>(Type::BLUR);
    return effect ? effect->BlurIteration.value : 1;
}

bool ZoImageEffect::SetCameraEffect(bool start, float hue, float saturation, float value, float contrast,
                                    float temperature, bool invertOn, bool temperOn)
{
    HOOK(this, start, hue, saturation, value, contrast, temperature, invertOn, temperOn);
    const auto effect = Find<ZoImageEffectCameraEffect>(Type::CAMEAR_EFFECT);
    if (!effect)
        return false;
    // Must follow the call, or the next Update would see a difference and set the effect back.
    isCameraEffect = start;
    return effect->SetCameraEffect(Wish(Type::CAMEAR_EFFECT, start), hue, saturation, value, contrast, temperature,
                                   invertOn, temperOn);
}

bool ZoImageEffect::SetLoadingDungeon(bool isActive)
{
    HOOK(this, isActive);
    const auto effect = Find<ZoImageEffectLoadingDungeon>(Type::LOADING_DUNGEON);
    return effect && effect->SetLoadingDungeon(Wish(Type::LOADING_DUNGEON, isActive));
}

bool ZoImageEffect::LoadingDungeon()
{
    HOOK(this);
    return SetLoadingDungeon(true);
}

bool ZoImageEffect::TimeWalk(bool isActive, bool blurToBlack)
{
    HOOK(this, isActive, blurToBlack);
    const auto effect = Find<ZoImageEffectTimeWalk>(Type::TIME_WALK);
    // A wish without support arrives as false, and so ends a time walk instead of starting one.
    return effect && effect->SetTimeWalk(Wish(Type::TIME_WALK, isActive), blurToBlack);
}

bool ZoImageEffect::SetDistort(bool isActive)
{
    HOOK(this, isActive);
    const auto effect = Find<ZoImageEffectDistort>(Type::DISORT);
    return effect && effect->SetDistort(Wish(Type::DISORT, isActive));
}

void ZoImageEffect::AddDistortRender(engine::Renderer* renderer)
{
    HOOK_VOID(this, renderer);
    const auto effect = Find<ZoImageEffectDistort>(Type::DISORT);
    // Null and renderers already entered are ignored, so each stands in the list once and one
    // removal is enough.
    if (!effect || !renderer || std::ranges::count(mDistortRenderTmpList, renderer, &Ref<engine::Renderer>::Identity))
        return;
    mDistortRenderTmpList.emplace_back(renderer);
    // While the distortion runs, further renderers need no new start. If it is off for lack of
    // support, each one added asks again.
    if (!effect->IsActive())
        SetDistort(true);
}

void ZoImageEffect::RemoveDistortRender(engine::Renderer* renderer)
{
    HOOK_VOID(this, renderer);
    // Drops empty references along with the renderer asked for. With two entries, one of them
    // empty, removing the other erases both and switches the distortion off; if a live one is
    // left, the distortion is set again with its default values.
    const auto isGone = [=](const Ref<engine::Renderer>& one) { return !one || one.Identity() == renderer; };
    if (std::erase_if(mDistortRenderTmpList, isGone) > 0)
        SetDistort(!mDistortRenderTmpList.empty());
}

void ZoImageEffect::Reset()
{
    HOOK_VOID(this);
    // Acts only if renderers had been entered; a distortion switched on directly through
    // SetDistort stays on.
    if (!std::exchange(mDistortRenderTmpList, {}).empty())
        SetDistort(false);
}
