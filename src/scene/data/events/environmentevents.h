/*
 * Holds the data of the events that change the surroundings: weather, colours and sky, fog, and
 * background music. The classes only carry values, and each is tied to its event type by the base
 * template. Their Describe functions pass over what a file lacks, so a default here is also the
 * value that an older file yields.
 */
#pragma once

#include "engine/core/math.h"
#include "scene/data/events/zoscnregionevent.h"

#include <string>

/// Changes weather, colours and sky.
class ZoSREChangeEnvironment
    : public RegionEventKind<ZoSREChangeEnvironment, REGION_EVENT_TYPE::EVENT_CHANGE_ENVIRONMENT>
{
public:
    float TransSecond = 2;
    bool ChangeToDefault = false;
    bool IsRaining = false, IsThundering = false;
    std::string RainEffectPath;
    bool IsRainGround = false;
    bool IsChangeDiffuseColor = false;
    engine::Color DiffuseColor{0, 0, 0, 0}, DiffuseBackColor{0, 0, 0, 0};
    bool IsUseSceneColor = false;
    engine::Color SceneColor{0, 0, 0, 0};
    bool IsUseCameraEffect = false; // shows a texture in front of the camera
    std::int32_t TextureEffectType = 0;
    std::string CameraEffectPath;
    // A new event keeps these three values when it is read from a server file or from one before
    // version 14.
    float BiggestSize = 1.5f, SmallestSize = 0, TimeOfChange = 0;
    engine::Color TextureColor{0, 0, 0, 1};
    // These need version 15, one more than the sizes, so they can be at their defaults while the
    // sizes come from the file.
    float BiggestAlpha = 1, SmallestAlpha = 0;
    bool IsOverrideSkyMat = false;
    std::string SkyMatPath;

    void Describe(engine::Fields& f) override;
};

class ZoSREFog : public RegionEventKind<ZoSREFog, REGION_EVENT_TYPE::EVENT_FOG>
{
public:
    // Fog fields are described without a version check, so these defaults last only until the
    // event is read.
    float TransSecond = 0;
    bool ChangeToDefault = false;
    bool FogEnable = true;
    engine::Color FogColor{0.5f, 0.5f, 0.5f, 1};
    float FogStartDistance = 33, FogEndDistance = 600, FogSkyFactor = 0;

    void Describe(engine::Fields& f) override;
};

class ZoSREPlayBackMusic : public RegionEventKind<ZoSREPlayBackMusic, REGION_EVENT_TYPE::EVENT_PLAY_BACKMUSIC>
{
public:
    float TransSecond = 0;
    bool ChangeToDefault = false;
    std::string BackMusicName;

    void Describe(engine::Fields& f) override;
};
