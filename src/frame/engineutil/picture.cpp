/*
 * Controls the render pipeline, post-processing volumes, global shader values and movies. Pipeline
 * setters do nothing when no pipeline is current, and the getters then return a fixed value. A
 * volume made here lives on its own node together with the hold on its profile, so it must be
 * released with the same layer mask it was registered with. Movies all go through the single
 * ZoMovie instance.
 */
#include "frame/zoengineutil.h"

#include "audio/video/zomovie.h"
#include "engine/core/console.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/volume.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/zostelletutil.h"
#include "platform/zoplatformutil.h"
#include "resources/assethold.h"
#include "script/hook.h"

using engine::Pipeline;
using engine::RenderState;

namespace
{

/// Holds a volume's profile on the volume's node, and gives it back with that. The node may also end with its scene.
struct HeldVolumeProfile : engine::Component
{
    // Ties the asset to the node's life: however the node ends, the profile is released with it.
    void Destroyed() { hold.Release(); }

    AssetHold hold;
};

// Calls act with the number of each set bit, from the lowest up. A mask of 5, binary 101, gives
// layers 0 and 2. Zero and negative masks give none, so -1 does not mean all layers. Bits at or
// above LAYERS are ignored.
template <class F>
void ForEachLayer(std::int64_t mask, F&& act)
{
    for (int layer = 0; mask > 0 && layer < engine::Camera::LAYERS; ++layer)
        if (mask >> layer & 1)
            act(layer);
}

} // namespace

void ZoEngineUtil::SetPipelineRenderScale(float renderScale)
{
    HOOK_VOID(renderScale);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->RenderScale(renderScale);
}

float ZoEngineUtil::GetPipelineRenderScale()
{
    HOOK();
    const Pipeline* pipeline = Pipeline::Current();
    // Without a pipeline the scale is 1, which means unscaled.
    return pipeline ? pipeline->RenderScale() : 1;
}

void ZoEngineUtil::SetMsaaSampleCount(int msaaSampleCount)
{
    HOOK_VOID(msaaSampleCount);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->samples = msaaSampleCount;
}

int ZoEngineUtil::GetMsaaSampleCount()
{
    HOOK();
    const Pipeline* pipeline = Pipeline::Current();
    // Without a pipeline the count is 0.
    return pipeline ? pipeline->samples : 0;
}

void ZoEngineUtil::SetSupportsCameraDepthTexture(bool isSupport)
{
    HOOK_VOID(isSupport);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->hasDepthTexture = isSupport;
}

void ZoEngineUtil::SetRendererFeatureActive(const std::string& featureName, bool isActive)
{
    HOOK_VOID(featureName, isActive);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->Activate(featureName, isActive);
}

void ZoEngineUtil::SetCameraMsaa(engine::Camera* camera, bool isAllow)
{
    HOOK_VOID(camera, isAllow);
    // Device support has the last word, so isAllow can switch multisampling off on any device but
    // on only where it is supported.
    if (camera)
        camera->isMultisampled = isAllow && ZoPlatformUtil::Get()->IsDeviceSupportMSAA();
}

// Makes a node with a volume, gives it the profile at the path and registers it on the layers in
// the mask. It also returns a volume when the profile is missing, but that one has no profile and
// is on no layer. A non-null result therefore does not prove that the profile was found.
engine::Volume* ZoEngineUtil::RegisterVolumeByPath(const std::string& path, std::int64_t layerMask)
{
    HOOK(path, layerMask);
    AssetHold hold;
    const auto profile = engine::Cast<engine::VolumeProfile>(hold.Load(path));
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("TempVolume");
    engine::Volume* const volume = node->Add<engine::Volume>();
    if (!profile)
    {
        engine::Console::Error("资源不存在：" + path);
        return volume;
    }
    volume->SharedProfile(profile);
    // The hold moves from the local variable to the node, so the profile stays loaded after this
    // function returns and for as long as the volume may use it.
    node->Add<HeldVolumeProfile>()->hold = std::move(hold);
    ForEachLayer(layerMask, [volume](int layer) { engine::Volume::Register(*volume, layer); });
    return volume;
}

void ZoEngineUtil::ReleaseVolume(engine::Volume* volume, std::int64_t layerMask)
{
    HOOK_VOID(volume, layerMask);
    if (!volume)
        return;
    // The volume leaves its layers before its node is destroyed, so that the layers are not left
    // with a volume that is gone. A bit missing from the mask leaves that layer registered.
    ForEachLayer(layerMask, [volume](int layer) { engine::Volume::Unregister(*volume, layer); });
    ZoStelletUtil::Destroy(volume->GetNode());
}

// Global shader values

void ZoEngineUtil::SetSunDirection(const engine::vec3& sunDir)
{
    HOOK_VOID(sunDir);
    // The fourth component is 0, which marks a direction rather than a position, so a translation
    // would not change it.
    RenderState::values.Vector("G_SunDir", engine::vec4(sunDir, 0));
}

void ZoEngineUtil::SetSunDirectionScene(const engine::vec3& sunDirSpecular)
{
    HOOK_VOID(sunDirSpecular);
    RenderState::values.Vector("G_SunDirScn", engine::vec4(sunDirSpecular, 0));
}

void ZoEngineUtil::SetSceneShadowColor(const engine::Color& sceneShadowColor)
{
    HOOK_VOID(sceneShadowColor);
    RenderState::values.Color("G_SceneShadowColor", sceneShadowColor);
}

void ZoEngineUtil::SetEnvironmentColor(const engine::Color& environmentColor)
{
    HOOK_VOID(environmentColor);
    RenderState::values.Color("G_EnvironmentColor", environmentColor);
}

void ZoEngineUtil::ResetEnvironmentColor()
{
    HOOK_VOID();
    // Resetting means setting all four components to 0, alpha included; an earlier colour is not
    // restored.
    SetEnvironmentColor({0, 0, 0, 0});
}

// Movies

bool ZoEngineUtil::PlayMovie(const std::string& videopath, const engine::Callback<void()>& playState, bool isSkipCG,
                             bool isPlayMovieSound)
{
    HOOK(videopath, playState, isSkipCG, isPlayMovieSound);
    return ZoMovie::GetInstance().BeginMovie(videopath, playState, isSkipCG, isPlayMovieSound);
}

void ZoEngineUtil::StopMovie()
{
    HOOK_VOID();
    ZoMovie::GetInstance().Release();
}

bool ZoEngineUtil::PlayTextureMovie(const std::string& videoname, engine::RenderTexture* renderTexture)
{
    HOOK(videoname, renderTexture);
    return ZoMovie::GetInstance().PlayInitMovie(videoname, renderTexture);
}
