/*
 * Describes the stored fields of the events for weather, fog and background music. Fog and music
 * have one layout for all versions, while the environment event has grown: its newer fields are
 * asked for by version, and those of the texture effect belong to the client alone.
 */
#include "scene/data/events/environmentevents.h"

#include "engine/core/fields.h"
#include "scene/data/zoscndata.h"

void ZoSREChangeEnvironment::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("TransSecond", TransSecond);
    f("ChangeToDefault", ChangeToDefault);
    f("IsRaining", IsRaining);
    f("IsThundering", IsThundering);
    f("RainEffectPath", RainEffectPath);
    f("IsRainGround", IsRainGround);
    f("IsChangeDiffuseColor", IsChangeDiffuseColor);
    f("DiffuseColor", DiffuseColor);
    f("DiffuseBackColor", DiffuseBackColor);
    f("IsUseSceneColor", IsUseSceneColor);
    f("SceneColor", SceneColor);
    f("IsUseCameraEffect", IsUseCameraEffect);
    f("CameraEffectPath", CameraEffectPath);
    // This stands before the server's exit, so server files have the sky fields too from version
    // 11 on.
    if (f.Since(11))
    {
        f("IsOverrideSkyMat", IsOverrideSkyMat);
        f("SkyMatPath", SkyMatPath);
    }
    // Server data ends here even at version 15, so the texture effect and its alphas keep their
    // defaults in a new event.
    if (f.Form(ZoScnData::SERVER))
        return;
    if (f.Since(14))
    {
        f("TextureEffectType", TextureEffectType);
        f("BiggestSize", BiggestSize);
        f("SmallestSize", SmallestSize);
        f("TimeOfChange", TimeOfChange);
        f("TextureColor", TextureColor);
    }
    // A client file of version 14 sets the sizes above but leaves the alphas at 1 and 0.
    if (f.Since(15))
    {
        f("BiggestAlpha", BiggestAlpha);
        f("SmallestAlpha", SmallestAlpha);
    }
}

void ZoSREFog::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("TransSecond", TransSecond);
    f("ChangeToDefault", ChangeToDefault);
    f("FogEnable", FogEnable);
    f("FogColor", FogColor);
    f("FogStartDistance", FogStartDistance);
    f("FogEndDistance", FogEndDistance);
    f("FogSkyFactor", FogSkyFactor);
}

void ZoSREPlayBackMusic::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("TransSecond", TransSecond);
    f("ChangeToDefault", ChangeToDefault);
    f("BackMusicName", BackMusicName);
}
