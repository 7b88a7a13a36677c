/*
 * Passes light directions on to rendering, each taken from the way a node faces.
 * CreateRealtimeLights builds a setting node with two lights below it, and EachFrame then hands on
 * both directions anew, so turning a light's node is enough to move the sun. DichroismRoleDir does
 * the same for the two-coloured light, while ProjectorShadow acts just once, on the shader of its
 * camera.
 */
#include "effects/art/lighting.h"

#include "camera/zocamera.h"
#include "engine/core/fields.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "scene/environment/zolightman.h"
#include "scene/zoscene.h"
#include "script/hook.h"

namespace
{

const auto registeredRealtimeEnvironmentSetting =
    engine::Register<RealtimeEnvironmentSetting>("RealtimeEnvironmentSetting");
const auto registeredDichroismRoleDir = engine::Register<DichroismRoleDir>("DichroismRoleDir");
const auto registeredProjectorShadow = engine::Register<ProjectorShadow>("ProjectorShadow");

} // namespace

RealtimeEnvironmentSetting* RealtimeEnvironmentSetting::CreateRealtimeLights(const engine::vec3& sun,
                                                                             const engine::vec3& sceneSun)
{
    HOOK(sun, sceneSun);
    if (auto* const present = engine::Node::FindInWorld<RealtimeEnvironmentSetting>())
        return present;
    auto* const setting = ZoStelletUtil::NewStellet("_RealtimeEnvironmentSetting")->Add<RealtimeEnvironmentSetting>();
    engine::Light* const light = CreateLight("Light", sun);
    setting->Init(light, CreateLight("LightScene", sceneSun));
    return setting;
}

engine::Light* RealtimeEnvironmentSetting::CreateLight(const std::string& name, const engine::vec3& angles)
{
    HOOK(name, angles);
    const auto node = ZoStelletUtil::NewStellet(name);
    node->GetTransform().Euler(angles);
    return node->Add<engine::Light>();
}

// Either light may be null: its reference then stays empty, and EachFrame leaves that direction
// alone.
void RealtimeEnvironmentSetting::Init(engine::Light* light, engine::Light* sceneLight)
{
    HOOK_VOID(this, light, sceneLight);
    const auto adopt = [this](const engine::Light* one) -> engine::Transform*
    {
        if (!one)
            return nullptr;
        one->GetTransform().Parent(&GetTransform());
        return &one->GetTransform();
    };
    lightDir = adopt(light);
    lightDirScn = adopt(sceneLight);
}

void RealtimeEnvironmentSetting::EachFrame()
{
    HOOK_VOID(this);
    if (lightDirScn)
        ZoEngineUtil::SetSunDirectionScene(lightDirScn->Forward());
    if (!lightDir)
        return;
    // With a scene, its light manager gets the direction; the value is set through ZoEngineUtil
    // only when there is none. The scenery's direction above takes no such detour.
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->LightMan().SunDir(lightDir->Forward());
    else
        ZoEngineUtil::SetSunDirection(lightDir->Forward());
}

void RealtimeEnvironmentSetting::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("lightDir", lightDir);
    f("lightDirScn", lightDirScn);
}

void DichroismRoleDir::EachFrame()
{
    HOOK_VOID(this);
    const engine::vec3 forward = GetTransform().Forward();
    // While the engine root isn't running, the shader value is written directly, without the
    // pitch. If it runs but has no camera, nothing is written in this frame.
    if (!ZoEngineRoot::IsRunning())
        engine::RenderState::values.Vector("G_DichroismLightDir", {forward, 0});
    else if (const auto camera = ZoEngineRoot::ZoCamera())
    {
        camera->SetDichroismRoleDir(forward, false);
        camera->SetDichroismPitchDeg(LIGHT_PITCH_DEG);
    }
}

void DichroismRoleDir::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("LIGHT_PITCH_DEG", LIGHT_PITCH_DEG);
}

void ProjectorShadow::First()
{
    HOOK_VOID(this);
    engine::Shader* const shader = engine::Shader::Find("Custom/shadowcaster");
    // Without a camera on this node, or without the shader, nothing is replaced.
    if (auto* const camera = Get<engine::Camera>(); camera && shader)
        camera->Replacement(shader);
}
