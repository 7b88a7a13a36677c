/*
 * Passes heat settings and a noise texture to the material of the base class. The setters write
 * straight to the material, while LoadResources requests the texture and LoadTextureCallBack binds
 * it when it arrives.
 */
#include "camera/postfx/legacy/heatdistortion.h"

#include "script/hook.h"

namespace
{

const auto heatDistortionType = engine::Register<HeatDistortion>("HeatDistortion");

} // namespace

HeatDistortion::HeatDistortion() : ImageEffectBase("Assets&Resources&shader&ImageEffect&HeatDistortion.shader") {}

void HeatDistortion::HeatTime(float speed)
{
    HOOK_VOID(this, speed);
    Set("_HeatTime", speed);
}

void HeatDistortion::HeatForce(float force)
{
    HOOK_VOID(this, force);
    Set("_HeatForce", force);
}

void HeatDistortion::HeatScale(float scale)
{
    HOOK_VOID(this, scale);
    Set("_HeatScale", scale);
}

void HeatDistortion::RealTime(float seconds)
{
    HOOK_VOID(this, seconds);
    Set("_RealTime", seconds);
}

void HeatDistortion::LoadResources()
{
    HOOK_OVER_VOID(ImageEffectBase::LoadResources(), this);
    if (mNoise.Path().empty() && !IsDestroyed())
        mNoise.Request("Assets&Resources&Texture&TexForShader&HeatDistortion.png",
                       {this, &HeatDistortion::LoadTextureCallBack});
}

void HeatDistortion::LoadTextureCallBack(const std::string& name, const engine::Ref<engine::Object>& obj)
{
    HOOK_VOID(this, name, obj);
    // A null object is ignored, and the material keeps what it had.
    if (obj)
        Set("_NoiseTex", engine::Cast<engine::Texture>(obj));
}

// Gives up the texture first, then lets the base class release the material and end the component.
void HeatDistortion::Dead()
{
    mNoise.Release();
    ImageEffectBase::Dead();
}
