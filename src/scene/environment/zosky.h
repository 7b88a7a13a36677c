#pragma once

#include "resources/assethold.h"
#include "scene/environment/colorfade.h"
#include "scene/environment/zofoginfo.h"

#include <map>

namespace engine
{
class Material;
class Transform;
} // namespace engine
class ZoRain;

/// A sky that stands in for the map's own.
struct SkyMatInfo
{
    engine::Ref<engine::Material> SkyMat; // the map's own, which may be none
    bool MatInUsing = false;              // asked for, or shown
    bool IsShown = false;
    AssetHold Hold;

    const std::string& SkyMatPath() const { return Hold.Path(); }
    void Release();
};

/// The weather of a map: fog, sky, rain, and a tint over everything. Shaders read "_SceneColor" and "_XPSceneColor"
/// while "SCENE_COLOR_ON" is set, and "RAIN_ON" for wet ground. Times are seconds.
class ZoSky : public engine::Counted
{
public:
    using Color = engine::Color;

    static constexpr char RAIN_THUNDER_SOUND[] = "Audio&Sound&Rain_Thunder";

    ZoSky();
    ~ZoSky() override;

    /// Fog and sky as they are now count as the map's own.
    void Init();
    bool IsInitOver() const;
    void Update(float seconds);
    void UnLoadSky();
    /// Only the sky's material.
    void UnLoadSkySimple();

    /// To that tint, or back to none.
    void SetSceneColor(bool isUseSceneColor, const Color& sceneColorDst, float time, float delayTime);
    /// Down to half the brightness in that share of the time, and up again. The flag is not used.
    void ChangeSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale);
    static void EnableSceneColor(const Color& sceneColor, float sceneColorScale);
    static void DisableSceneColor();
    static void SetSceneColorAndColorScale(const Color& sceneColor, float sceneColorScale);

    /// A negative distance means the map's own.
    void SetFog(bool isUseFog, const Color& fogColorDst, float fogStartDst, float fogEndDst, float fogSkyFactor,
                float time);
    void ResetFog(float time, float delayTime);

    /// One at a time: a second one is ignored until the first has been taken off.
    void SetSkyMaterial(bool overrideMat, const std::string& matPath);
    void LoadSkyMatCallBack(const std::string& path, const engine::Ref<engine::Object>& asset);

    /// The effect follows the parent; without one no rain is shown.
    void SetRaining(bool isRaining, const std::string& effectPath, engine::Transform* parent, bool isThundering);
    void SetRainGround(bool isWet);
    void LoadRainObjCallBack(const std::string& path, const engine::Ref<engine::Object>& asset);

    /// Notes the region and the colour at which a running fog fade ends; it starts nothing.
    void ChangeEnvironment(const std::string& skyTex, const Color& fogDesColor, float fogStartDis, float fogEndDis,
                           float changeTime, std::uint32_t regionID);
    /// For that region: the fades jump on by that time.
    void ResumeEnvironment(float changeTime, std::uint32_t regionID, bool isForce);

    // Only there to be hooked.
    void SetSkySurroundRotate(bool isRotate, float speed);
    void ResetThunder();

private:
    struct Rain
    {
        AssetHold hold;
        engine::Ref<ZoRain> effect; // none while it is on its way
    };
    void ShowWantedRain();

    SkyMatInfo mSkyInfo;
    std::uint32_t _curEnvironmentReiongID = 0;
    bool _isInitOver = false, _isRaining = false, _isThundering = false;
    engine::Ref<engine::Transform> _rainParent;
    std::string mWantedRain; // empty for none
    std::map<std::string, Rain> _loadedRainEffects;
    ColorFade mColorFade;
    ZoFogInfo mFog;
};
