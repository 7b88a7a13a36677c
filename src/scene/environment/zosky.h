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

/// A sky that is shown in place of the map's own.
struct SkyMatInfo
{
    engine::Ref<engine::Material> SkyMat; // the map's own sky; null if it has none
    bool MatInUsing = false;              // the other sky was asked for, or is shown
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

    /// Starts without rain and tint. The fog and sky that are there now count as the map's own.
    void Init();
    bool IsInitOver() const;
    void Update(float seconds);
    /// Ends rain, tint and fades, and puts the map's own sky back.
    void UnLoadSky();
    /// Only puts the map's own sky back.
    void UnLoadSkySimple();

    /// Fades to this tint within `time` seconds, after a delay. With false it fades back to no tint.
    void SetSceneColor(bool isUseSceneColor, const Color& sceneColorDst, float time, float delayTime);
    /// Makes the scene darker, down to half its brightness, and bright again, all within `time` seconds. `timeScale` is
    /// the part of the time in which it gets darker. The first parameter is not used.
    void ChangeSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale);
    /// Shows a tint and a brightness at once.
    static void EnableSceneColor(const Color& sceneColor, float sceneColorScale);
    static void DisableSceneColor();
    static void SetSceneColorAndColorScale(const Color& sceneColor, float sceneColorScale);

    /// Changes the fog within `time` seconds, or at once for 0. `fogSkyFactor` tells how much of it lies over the sky.
    /// A negative distance means the map's own.
    void SetFog(bool isUseFog, const Color& fogColorDst, float fogStartDst, float fogEndDst, float fogSkyFactor,
                float time);
    /// Goes back to the map's own fog within `time` seconds, after a delay.
    void ResetFog(float time, float delayTime);

    /// Shows another sky, or with false the map's own again. While one is shown or loads, a second one is ignored.
    void SetSkyMaterial(bool overrideMat, const std::string& matPath);
    void LoadSkyMatCallBack(const std::string& path, const engine::Ref<engine::Object>& asset);

    /// Starts or ends the rain. The effect follows the parent; without a parent no rain is shown. An actor's Transform
    /// goes with its model, so start the rain again after its LoadModel.
    void SetRaining(bool isRaining, const std::string& effectPath, engine::Transform* parent, bool isThundering);
    /// Makes the ground look wet, or dry again.
    void SetRainGround(bool isWet);
    void LoadRainObjCallBack(const std::string& path, const engine::Ref<engine::Object>& asset);

    /// Notes a region, and the colour at which a fog fade that runs will end. It starts nothing.
    void ChangeEnvironment(const std::string& skyTex, const Color& fogDesColor, float fogStartDis, float fogEndDis,
                           float changeTime, std::uint32_t regionID);
    /// Moves all fades ahead by `changeTime` seconds, if this region was noted last or with `isForce`.
    void ResumeEnvironment(float changeTime, std::uint32_t regionID, bool isForce);

    // These do nothing by themselves; a hot fix may attach to them.
    void SetSkySurroundRotate(bool isRotate, float speed);
    void ResetThunder();

private:
    struct Rain
    {
        AssetHold hold;
        engine::Ref<ZoRain> effect; // null while it loads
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
