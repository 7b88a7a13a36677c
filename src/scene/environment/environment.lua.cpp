/*
 * Offers ZoLightMan and ZoSky to scripts, which can then make them, tick them and change a map's
 * light and weather. For either class a function lists the members under the names that scripts
 * use, and a constant at namespace scope hands that function to script::Class. Members that are
 * not listed, such as ZoSky's load callbacks, are not offered here.
 */
#include "engine/core/transform.h"
#include "engine/rendering/light.h"
#include "scene/environment/zolightman.h"
#include "scene/environment/zosky.h"
#include "script/class.h"

namespace
{

void DescribeLightMan(script::Members<ZoLightMan>& c)
{
    using T = ZoLightMan;
    c.Constructor<>();
    c.Field("diffuseColor", &T::diffuseColor);
    c.Field("diffuseBackColor", &T::diffuseBackColor);
    // Outside a dialog, a factor written here reaches the shaders with the next ShowColors, for
    // example through SetDiffuseColor with time 0.
    c.Field("diffuseFactor", &T::diffuseFactor);
    c.Operation("Init", &T::Init);
    c.Operation("Update", &T::Update);
    c.Operation("UnLoad", &T::UnLoad);
    c.Operation("SetDiffuseColor", &T::SetDiffuseColor);
    c.Operation("ResetDiffuseColor", &T::ResetDiffuseColor);
    c.Operation("SetUIDiffuseParam", &T::SetUIDiffuseParam);
    c.Operation("RecoverDiffuseParamFromUI", &T::RecoverDiffuseParamFromUI);
    // SunDir is overloaded: the parameter types of Property pick the getter for one and the setter
    // for the other.
    c.Property("SunDir", &T::SunDir, &T::SunDir);
    c.Operation("SetRotateSky", &T::SetRotateSky);
    c.Property("ScnLight", &T::ScnLight);
    c.Operation("SetShadowLightDir", &T::SetShadowLightDir);
    c.Operation("SetShadowLightColor", &T::SetShadowLightColor);
    c.Operation("SwitchShadow", &T::SwitchShadow);
}
const script::Class<ZoLightMan> offeredLightMan("ZoLightMan", DescribeLightMan);

void DescribeSky(script::Members<ZoSky>& c)
{
    c.Constructor<>();
    c.Operation("Init", &ZoSky::Init);
    c.Operation("IsInitOver", &ZoSky::IsInitOver);
    c.Operation("Update", &ZoSky::Update);
    c.Operation("UnLoadSky", &ZoSky::UnLoadSky);
    c.Operation("UnLoadSkySimple", &ZoSky::UnLoadSkySimple);
    c.Operation("SetSceneColor", &ZoSky::SetSceneColor);
    c.Operation("ChangeSceneColorFadeInOut", &ZoSky::ChangeSceneColorFadeInOut);
    c.Operation("SetFog", &ZoSky::SetFog);
    c.Operation("ResetFog", &ZoSky::ResetFog);
    // The way back to the map's own sky, with false, does not read the path.
    c.Operation("SetSkyMaterial", &ZoSky::SetSkyMaterial, script::Default(std::string()));
    c.Operation("SetRaining", &ZoSky::SetRaining);
    c.Operation("SetRainGround", &ZoSky::SetRainGround);
    c.Operation("ChangeEnvironment", &ZoSky::ChangeEnvironment);
    c.Operation("ResumeEnvironment", &ZoSky::ResumeEnvironment);
    c.Operation("SetSkySurroundRotate", &ZoSky::SetSkySurroundRotate);
}
const script::Class<ZoSky> offeredSky("ZoSky", DescribeSky);

} // namespace
