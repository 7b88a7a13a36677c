/*
 * Runs the weather of a map by turning calls for sky, fog, rain and tint into shader values,
 * materials and effect nodes. Update ticks mColorFade and mFog, which hold the fades. Skies and
 * rain effects arrive through callbacks, so the wish is noted first (MatInUsing, mWantedRain) and
 * checked again when the asset comes. A change of sky goes through mFog, which has to give the
 * outgoing material its own fog factor back. Init has to run when the map's fog and sky are in
 * place, since it takes them as the originals.
 */
#include "scene/environment/zosky.h"

#include "effects/art/zorain.h"
#include "engine/core/node.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

using engine::RenderState;

namespace
{

const engine::PropertyId SCENE_COLOR_ON = "SCENE_COLOR_ON", SCENE_COLOR = "_SceneColor",
                         SCENE_BRIGHTNESS = "_XPSceneColor";

} // namespace

void SkyMatInfo::Release()
{
    MatInUsing = IsShown = false;
    SkyMat = nullptr;
    Hold.Release();
}

ZoSky::ZoSky() = default;
ZoSky::~ZoSky() = default;

void ZoSky::Init()
{
    HOOK_VOID(this);
    // The map's own sky has to be back before the fog and the sky are read below.
    SetSkyMaterial(false, "");
    mColorFade = ColorFade();
    SetRaining(false, "", nullptr, false);
    SetRainGround(false);
    SetSceneColor(false, engine::WHITE, 0, 0);
    const engine::Fog& fog = RenderState::fog;
    // Has to come before the reset: mFog holds the material's own factor, which is then read as
    // OriginalSkyFactor.
    mFog.FreeSky();
    mFog = {};
    mFog.SetOriginalInfo(fog.on, fog.color, fog.start, fog.end);
    if (RenderState::sky)
        mFog.OriginalSkyFactor = RenderState::sky->Float("_fogFactor");
    _isInitOver = true;
}

bool ZoSky::IsInitOver() const
{
    HOOK(this);
    return _isInitOver;
}

void ZoSky::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    // A NaN would stay in the timers: mCurResetTime, for one, would never reach its delay again.
    if (std::isnan(seconds))
        return;
    mColorFade.Update(seconds);
    mFog.Update(seconds);
}

void ZoSky::UnLoadSky()
{
    HOOK_VOID(this);
    mColorFade = ColorFade();
    DisableSceneColor();
    SetRaining(false, "", nullptr, false);
    SetRainGround(false);
    ResumeEnvironment(0, 0, true);
    // The map is already empty when the nodes are destroyed, while the old entries and their holds
    // live until the loop ends.
    for (const auto& [path, rain] : std::exchange(_loadedRainEffects, {}))
        if (rain.effect)
            ZoStelletUtil::Destroy(rain.effect->GetNode());
    ResetThunder();
    SetSkyMaterial(false, "");
    // Comes after SetSkyMaterial, because ChangeSky in there may just have written the fog factor
    // into the map's own sky.
    mFog.FreeSky();
}

void ZoSky::UnLoadSkySimple()
{
    HOOK_VOID(this);
    SetSkyMaterial(false, "");
}

// The tint

void ZoSky::SetSceneColor(bool isUseSceneColor, const Color& sceneColorDst, float time, float delayTime)
{
    HOOK_VOID(this, isUseSceneColor, sceneColorDst, time, delayTime);
    FadeInfo tint(time, false, false, FadeType::SceneColor);
    // 4 seconds give 0.25. A time of 0 gives 0 instead of a division by zero.
    tint.timeScale = time > 0 ? 1 / time : 0;
    tint.colorSrc = mColorFade.sceneColorCur;
    tint.colorDst = isUseSceneColor ? sceneColorDst : engine::WHITE;
    mColorFade.isUseSceneColor = isUseSceneColor;
    mColorFade.SetDelayTime(delayTime);
    mColorFade.AddFadeEvent(tint);
}

void ZoSky::ChangeSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale)
{
    HOOK_VOID(this, isUseSceneColor, time, timeScale);
    FadeInfo dip(time, false, false, FadeType::Intensity);
    // With 2 seconds and a part of 0.25 the scene gets darker for 0.5 seconds and brighter for
    // 1.5. intensityScale keeps its default.
    dip.timeScale = timeScale;
    mColorFade.AddFadeEvent(dip);
}

void ZoSky::EnableSceneColor(const Color& sceneColor, float sceneColorScale)
{
    HOOK_VOID(sceneColor, sceneColorScale);
    RenderState::keywords.Switch(SCENE_COLOR_ON, true);
    SetSceneColorAndColorScale(sceneColor, sceneColorScale);
}

void ZoSky::DisableSceneColor()
{
    HOOK_VOID();
    RenderState::keywords.Switch(SCENE_COLOR_ON, false);
    // Neutral values go in as well, so that no old tint stays behind in the shader globals.
    SetSceneColorAndColorScale(engine::WHITE, 1);
}

void ZoSky::SetSceneColorAndColorScale(const Color& sceneColor, float sceneColorScale)
{
    HOOK_VOID(sceneColor, sceneColorScale);
    RenderState::values.Vector(SCENE_COLOR, engine::PropertyHolder::AsVector(sceneColor));
    RenderState::values.Float(SCENE_BRIGHTNESS, sceneColorScale);
}

// Fog

void ZoSky::SetFog(bool isUseFog, const Color& fogColorDst, float fogStartDst, float fogEndDst, float fogSkyFactor,
                   float time)
{
    HOOK_VOID(this, isUseFog, fogColorDst, fogStartDst, fogEndDst, fogSkyFactor, time);
    mFog.SetFog(isUseFog, fogColorDst, fogStartDst, fogEndDst, fogSkyFactor, time);
}

void ZoSky::ResetFog(float time, float delayTime)
{
    HOOK_VOID(this, time, delayTime);
    mFog.ResetFog(time, delayTime);
}

void ZoSky::ChangeEnvironment(const std::string& skyTex, const Color& fogDesColor, float fogStartDis, float fogEndDis,
                              float changeTime, std::uint32_t regionID)
{
    HOOK_VOID(this, skyTex, fogDesColor, fogStartDis, fogEndDis, changeTime, regionID);
    _curEnvironmentReiongID = regionID;
    // ZoFogInfo::Fade reads this anew on each tick, so a running fade heads for the new colour
    // from its next tick on. The next SetFog with a time overwrites it.
    mFog.FadeEndColor = fogDesColor;
}

void ZoSky::ResumeEnvironment(float changeTime, std::uint32_t regionID, bool isForce)
{
    HOOK_VOID(this, changeTime, regionID, isForce);
    if (isForce || regionID == _curEnvironmentReiongID)
        Update(changeTime);
}

// The sky's material

void ZoSky::SetSkyMaterial(bool overrideMat, const std::string& matPath)
{
    HOOK_VOID(this, overrideMat, matPath);
    if (overrideMat == mSkyInfo.MatInUsing)
        return;
    if (overrideMat)
    {
        // Set before the request, since the callback drops a material that arrives while this is
        // false.
        mSkyInfo.MatInUsing = true;
        mSkyInfo.Hold.Request(matPath, {this, &ZoSky::LoadSkyMatCallBack});
        return;
    }
    // While the other sky still loads, IsShown is false and there is nothing to put back.
    // ChangeSky comes before Release, which lets go of SkyMat.
    if (mSkyInfo.IsShown)
        mFog.ChangeSky(mSkyInfo.SkyMat);
    mSkyInfo.Release();
}

void ZoSky::LoadSkyMatCallBack(const std::string& path, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    const auto material = engine::Cast<engine::Material>(asset);
    if (!material) // another may be asked for
        return mSkyInfo.Release();
    // If the material is already the sky, MatInUsing stays true but IsShown false, so the way back
    // later leaves the sky alone.
    if (!mSkyInfo.MatInUsing || material.Get() == RenderState::sky.Get())
        return mSkyInfo.Hold.Release();
    mSkyInfo.SkyMat = RenderState::sky;
    mSkyInfo.IsShown = true;
    mFog.ChangeSky(material);
}

void ZoSky::SetSkySurroundRotate(bool isRotate, float speed)
{
    HOOK_VOID(this, isRotate, speed);
}

// Rain

void ZoSky::SetRaining(bool isRaining, const std::string& effectPath, engine::Transform* parent, bool isThundering)
{
    HOOK_VOID(this, isRaining, effectPath, parent, isThundering);
    _isRaining = isRaining;
    _isThundering = isThundering;
    _rainParent = parent;
    mWantedRain = isRaining && parent ? effectPath : "";
    // Drops entries without an effect, unless it is the wanted one and still loads. Loaded effects
    // stay for reuse and are merely switched off.
    std::erase_if(_loadedRainEffects,
                  [this](const auto& one)
                  {
                      const auto& [path, rain] = one;
                      return !rain.effect && !(path == mWantedRain && rain.hold.IsWaiting());
                  });
    // Returning here keeps an empty path out of the map, so ShowWantedRain finds no match and
    // switches the effects off.
    if (mWantedRain.empty())
        return ShowWantedRain();
    // What falls now goes on until the other has come.
    if (Rain& rain = _loadedRainEffects[mWantedRain]; rain.effect)
        ShowWantedRain();
    else if (!rain.hold.IsWaiting())
        rain.hold.Request(effectPath, {this, &ZoSky::LoadRainObjCallBack});
    if (isThundering)
        ResetThunder();
}

void ZoSky::LoadRainObjCallBack(const std::string& path, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    // Goes by what is wanted now: rain that was ended meanwhile has no entry, and one that has its
    // effect needs no second.
    const auto found = _loadedRainEffects.find(mWantedRain);
    if (found == _loadedRainEffects.end() || found->second.effect)
        return;
    const auto node = ZoStelletUtil::Instantiate(engine::Cast<engine::Node>(asset));
    if (!node)
        return _loadedRainEffects[mWantedRain].hold.Release();
    // Looked up again by path, since an iterator would not survive if its entry were erased while
    // the node was made.
    _loadedRainEffects[mWantedRain].effect = node->Add<ZoRain>();
    ShowWantedRain();
}

void ZoSky::ShowWantedRain()
{
    // The copied references keep the loop below valid even if such a script calls SetRaining,
    // which changes the map.
    std::vector<std::pair<engine::Ref<ZoRain>, bool>> effects; // showing one may end in a script
    for (const auto& [path, rain] : _loadedRainEffects)
        effects.emplace_back(rain.effect, path == mWantedRain);
    for (const auto& [effect, isWanted] : effects)
        if (effect)
        {
            // Set before Activate, so that the effect has its parent when it starts.
            effect->parent = _rainParent;
            effect->GetNode()->Activate(isWanted);
        }
}

void ZoSky::SetRainGround(bool isWet)
{
    HOOK_VOID(this, isWet);
    RenderState::keywords.Switch("RAIN_ON", isWet);
}

void ZoSky::ResetThunder()
{
    HOOK_VOID(this);
}
