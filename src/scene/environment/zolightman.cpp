/*
 * Keeps a map's diffuse colours, its sun and the light for shadows, and passes them on to shader
 * globals and to that light. Update drives the colour fades and the turn of the sky. The map's
 * colours live in the fields, while a dialog's go straight to the shaders and UIDiffuseIsRunning
 * holds ShowColors back. mCurSunDir is stored without the sky's turn, which SunDir() adds when it
 * is read. Init makes the shadow light and UnLoad destroys it.
 */
#include "scene/environment/zolightman.h"

#include "engine/core/node.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderstate.h"
#include "entity/zorenderlayerdef.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineutil.h"
#include "platform/platforminternal.h"
#include "scene/environment/countdown.h"
#include "scene/zoshadowmanager.h"
#include "script/hook.h"

using engine::RenderState;

namespace
{

const engine::PropertyId DIFFUSE_COLOR = "_DiffuseColor", DIFFUSE_BACK_COLOR = "_DiffuseBackColor",
                         DIFFUSE_FACTOR = "_DiffuseFactor", SKY_ROTATION = "_rotateMat";

void ShowDiffuseLight(const engine::Color& front, const engine::Color& back, float factor)
{
    RenderState::values.Color(DIFFUSE_COLOR, front);
    RenderState::values.Color(DIFFUSE_BACK_COLOR, back);
    RenderState::values.Float(DIFFUSE_FACTOR, factor);
}

} // namespace

ZoLightMan::ZoLightMan() = default;
ZoLightMan::~ZoLightMan() = default;

void ZoLightMan::Init(const Color& difColor, const Color& difBackColor, float difFactor, const vec3& sunDir,
                      const vec3& sunDirScn, const Color& sceneShadowColor)
{
    HOOK_VOID(this, difColor, difBackColor, difFactor, sunDir, sunDirScn, sceneShadowColor);
    diffuseColor = mScene.front = difColor;
    diffuseBackColor = mScene.back = difBackColor;
    diffuseFactor = difFactor;
    // A second Init keeps the light that is there. It has to exist before SunDir, which turns it
    // through SetCurSunDir.
    if (!mScnShadowLight)
        CreateShadowLight();
    SunDir(sunDir);
    ShowColors();
    ZoEngineUtil::SetSunDirectionScene(sunDirScn);
    ZoEngineUtil::SetSceneShadowColor(sceneShadowColor);
}

void ZoLightMan::CreateShadowLight()
{
    using Layers = ZoRenderLayerDef;
    const bool hasShadows = ZoShadowManager::GetInstance().IsShowShadow();
    const auto node = ZoStelletUtil::NewStellet("_ShadowLight");
    ZoStelletUtil::DontDestroyOnLoad(node); // the map's scene may still be on its way
    engine::Light& light = *node->Add<engine::Light>();
    light.shadowStrength = 0.35f;
    light.cullingMask = 1u << Layers::RL_MATTER | 1u << Layers::RL_PLAYER | 1u << Layers::RL_NPC;
    light.shadows = hasShadows ? engine::LightShadows::Hard : engine::LightShadows::None;
    light.intensity = 0.8f;
    light.mode = engine::LightMode::PerVertex;
    mScnShadowLight = &light;
}

void ZoLightMan::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    if (_isDiffColorFade)
        FadeColors(seconds);
    // Without a sky the angle stands still, and goes on from there once there is one again.
    if (mIsRotate && RenderState::sky)
        TurnSky(seconds);
    if (!mScnShadowLight)
        return;
    // The sun follows a light that somebody else has turned.
    const vec3 forward = mScnShadowLight->GetTransform().Forward();
    // Compared with the unturned mCurSunDir, since that is what the light was given. mOriginSunDir
    // stays as it is, so RecoverCurSunDirToOrigin undoes this too.
    if (!engine::Near(forward, mCurSunDir))
        SetCurSunDir(forward);
}

void ZoLightMan::UnLoad()
{
    HOOK_VOID(this);
    // Cleared first, or ShowColors inside ResetDiffuseColor would show nothing. The time of 0
    // there also ends a running fade.
    UIDiffuseIsRunning = false;
    ResetDiffuseColor(0);
    mIsRotate = false;
    mCurAngle = 0;
    RenderState::values.Matrix(SKY_ROTATION, engine::mat4(1));
    // Emptied before the node is destroyed, so calls from then on find no light and do nothing.
    if (const auto light = std::exchange(mScnShadowLight, nullptr))
        ZoStelletUtil::Destroy(light->GetNode());
}

// Colours

void ZoLightMan::SetDiffuseColor(const Color& difColor, const Color& difBackColor, float time)
{
    HOOK_VOID(this, difColor, difBackColor, time);
    _isDiffColorFade = time > 0;
    if (_isDiffColorFade)
    {
        // Starts at the colours of this moment, so one fade can take over from another midway.
        // diffuseFactor does not fade.
        mSrc = {diffuseColor, diffuseBackColor};
        mDst = {difColor, difBackColor};
        _diffColorTimeScale = 1 / time;
        _diffColorFadeTime = time;
        return;
    }
    diffuseColor = difColor;
    diffuseBackColor = difBackColor;
    ShowColors();
}

void ZoLightMan::ResetDiffuseColor(float time)
{
    HOOK_VOID(this, time);
    SetDiffuseColor(mScene.front, mScene.back, time);
}

void ZoLightMan::FadeColors(float seconds)
{
    // The flag falls one Update after the time is used up, when the final colours are already set.
    _isDiffColorFade = _diffColorFadeTime > 0;
    if (!_isDiffColorFade)
        return;
    // With 2 seconds the scale is 0.5, and ticks of 0.5 give 0, 0.25, 0.5 and then 1.
    const float progress = CountDown(_diffColorFadeTime, _diffColorTimeScale, seconds);
    diffuseColor = engine::Mix(mSrc.front, mDst.front, progress);
    diffuseBackColor = engine::Mix(mSrc.back, mDst.back, progress);
    ShowColors();
}

void ZoLightMan::ShowColors() const
{
    if (!UIDiffuseIsRunning)
        ShowDiffuseLight(diffuseColor, diffuseBackColor, diffuseFactor);
}

void ZoLightMan::SetUIDiffuseParam(const Color& difColor, const Color& difBackColor, float difFactor,
                                   const vec3& sunDir)
{
    HOOK_VOID(this, difColor, difBackColor, difFactor, sunDir);
    // Set before SetCurSunDir, whose SunDir() then leaves out the turn of the sky. The map's
    // colour fields stay untouched for the way back.
    UIDiffuseIsRunning = true;
    ShowDiffuseLight(difColor, difBackColor, difFactor);
    SetCurSunDir(sunDir);
}

void ZoLightMan::RecoverDiffuseParamFromUI()
{
    HOOK_VOID(this);
    // Both calls below need the cleared flag: ShowColors shows the map's colours again, which may
    // have faded on meanwhile, and SunDir() turns with the sky again.
    UIDiffuseIsRunning = false;
    ShowColors();
    RecoverCurSunDirToOrigin();
}

// The sun

engine::vec3 ZoLightMan::SunDir() const
{
    return mIsRotate && !UIDiffuseIsRunning ? engine::AngleAxis(mCurAngle, mAxis) * mCurSunDir : mCurSunDir;
}

void ZoLightMan::SunDir(const vec3& direction)
{
    HOOK_VOID(this, direction);
    // Noted even during a dialog, so that RecoverDiffuseParamFromUI goes back to the newest
    // direction.
    mOriginSunDir = direction;
    if (!UIDiffuseIsRunning)
        SetCurSunDir(direction);
}

void ZoLightMan::SetCurSunDir(const vec3& sunDir)
{
    HOOK_VOID(this, sunDir);
    mCurSunDir = sunDir;
    // The shaders get the turned direction and the shadow light the unturned one, so the shadows
    // do not wander with the sky.
    ZoEngineUtil::SetSunDirection(SunDir());
    SetShadowLightDir(sunDir);
}

void ZoLightMan::RecoverCurSunDirToOrigin()
{
    HOOK_VOID(this);
    SetCurSunDir(mOriginSunDir);
}

void ZoLightMan::SetRotateSky(bool isRotate, const vec3& axis, float rotateSpeed, const vec3& axisForAxis,
                              float rotateSpeedForAxis)
{
    HOOK_VOID(this, isRotate, axis, rotateSpeed, axisForAxis, rotateSpeedForAxis);
    // mCurAngle is kept: a turn that is stopped and started again goes on from its last angle.
    mIsRotate = isRotate;
    mAxis = axis;
    mRotateSpeed = rotateSpeed;
}

// An angle of 359 after 1 second at 2 degrees a second is 361, stored as 1. A speed that is
// infinite or NaN leaves the last finite angle in place.
void ZoLightMan::TurnSky(float seconds)
{
    // Kept small, so that a slow turn still counts after hours.
    if (const float angle = std::fmod(mCurAngle + seconds * mRotateSpeed, 360.0f); std::isfinite(angle))
        mCurAngle = angle;
    RenderState::values.Matrix(SKY_ROTATION, engine::Matrix(vec3(0), engine::AngleAxis(mCurAngle, mAxis), vec3(1)));
    ZoEngineUtil::SetSunDirection(SunDir());
}

// The light

engine::Light* ZoLightMan::ScnLight() const
{
    return mScnShadowLight;
}

void ZoLightMan::SetShadowLightDir(const vec3& dir)
{
    HOOK_VOID(this, dir);
    if (mScnShadowLight)
        mScnShadowLight->GetTransform().Forward(dir);
}

void ZoLightMan::SetShadowLightColor(const Color& lightColor)
{
    HOOK_VOID(this, lightColor);
    if (mScnShadowLight)
        mScnShadowLight->color = lightColor;
}

void ZoLightMan::SwitchShadow(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    using enum engine::LightShadows;
    // CreateShadowLight chooses between hard shadows and none; soft ones come in here.
    if (mScnShadowLight)
        mScnShadowLight->shadows = !isEnable ? None : PlatformInternal::LoadNewPbrSkin ? Soft : Hard;
}
