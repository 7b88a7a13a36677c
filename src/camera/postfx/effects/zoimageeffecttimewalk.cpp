/*
 * Shows a still of the world while a factor runs over SHOWTIME seconds of game time. SetTimeWalk
 * switches the effect off, lets Capture draw the camera once into mCurWorldTexture, and switches
 * it on again; SetValues then gives the still and the factor to the shader. Update ends the effect
 * when the time is up, and the texture is given back when the effect is switched off or reset.
 */
#include "camera/postfx/effects/zoimageeffecttimewalk.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "script/hook.h"

ZoImageEffectTimeWalk::ZoImageEffectTimeWalk()
    : ZoImageEffectVolumeComponent(TIME_WALK, "Assets&Resources&shader&ImageEffect&TimeWalk.shader")
{
}

bool ZoImageEffectTimeWalk::SetTimeWalk(bool isActive, bool blurToBlack)
{
    HOOK(this, isActive, blurToBlack);
    SetActive(false); // during the capture it must not read the texture that is being drawn
    if (!mCurCamera || !IsSupported())
        return false;
    if (!isActive)
        return true;
    mStartTime = engine::Time::Game();
    IsForward.value = blurToBlack;
    Capture();
    SetActive(true);
    return true;
}

// Takes a texture of screen size only when none is held, so Capture, Setup and SetValues share the
// same one until ReleaseTexture.
engine::RenderTexture* ZoImageEffectTimeWalk::FreezeTexture()
{
    // With a depth buffer: the whole scene is drawn straight into it.
    return mCurWorldTexture.Get()
               ? mCurWorldTexture.Get()
               : mCurWorldTexture.Take("timeWalk", {engine::Screen::Width(), engine::Screen::Height()});
}

void ZoImageEffectTimeWalk::Capture()
{
    const engine::Ref<engine::Camera> camera = mCurCamera;
    const engine::Ref<engine::RenderTexture> target = camera->Target();
    engine::CameraPipelineData* const data = camera->PipelineData();
    // A full copy, because the changes below must not outlast this one render.
    const engine::CameraPipelineData before = data ? *data : engine::CameraPipelineData();
    if (data)
    {
        data->overlays.clear(); // the dialogs are no part of the frozen world
        data->volumeMask = 0;   // the pipeline's effects change the frozen picture whenever it is shown
    }
    camera->Target(FreezeTexture());
    camera->Render();
    // Without this the camera would go on drawing into the still.
    camera->Target(target);
    if (data)
        *data = before;
}

float ZoImageEffectTimeWalk::Progress() const
{
    return static_cast<float>(engine::Time::Game() - mStartTime) / SHOWTIME;
}

bool ZoImageEffectTimeWalk::Update()
{
    HOOK_OVER(ZoImageEffectVolumeComponent::Update(), this);
    if (!IsActive() || Progress() <= 1)
        return IsActive();
    if (ZoImageEffect* const main = ZoImageEffect::Main())
        main->TimeWalk(false);
    SetActive(false); // it may belong to another camera
    ResetParam();
    return false;
}

void ZoImageEffectTimeWalk::Setup(engine::Camera* camera)
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::Setup(camera), this, camera);
    ZoImageEffectVolumeComponent::Setup(camera);
    if (IsActive())
        FreezeTexture();
}

void ZoImageEffectTimeWalk::SetValues(engine::Material& material)
{
    static const engine::PropertyId FROZEN = "_FreezeTex", FACTOR = "_TimeFactor";
    material.Texture(FROZEN, FreezeTexture());
    // Half a second into the two, the factor is 0.25 forward and 0.75 backward.
    material.Float(FACTOR, IsForward.value ? Progress() : 1 - Progress());
}

void ZoImageEffectTimeWalk::ResetParam()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::ResetParam(), this);
    IsForward.value = true;
    mStartTime = 0;
    ReleaseTexture();
}

void ZoImageEffectTimeWalk::ReleaseTexture()
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::ReleaseTexture(), this);
    mCurWorldTexture.Release();
}
