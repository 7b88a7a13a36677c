#pragma once

#include "resources/assethold.h"
#include "scene/data/paths/zoscnbeziereffectman.h"
#include "scene/data/zodebugscndatamd5.h"
#include "scene/data/zoscndata.h"
#include "scene/data/zoscndataregion.h"
#include "scene/data/zoscnprecacheman.h"
#include "scene/environment/areasounds.h"
#include "scene/objects/mapmaterials.h"
#include "scene/objects/zoscnobject.h"
#include "world/navigation/zodetourman.h"
#include "world/terrain/zoterrain.h"
#include "world/zoareasman.h"
#include "world/zocollisioinman.h"

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <set>

class ZoCollide;
class ZoEffect;
class ZoEffectParam;
class ZoLightMan;
class ZoMaterialProperty;
class ZoScnDynBuilding;
class ZoScnGrassMan;
class ZoScnSkillAffectedObjParam;
class ZoSky;

enum class SCENE_LOAD_STATE
{
    LOADING_BEGIN = 0,
    LOADING_TRANSITION = 1, // a small scene between two maps
    LOADING_TRANSITION_LOADED = 2,
    LOADING_SCENE = 3,
    LOADING_SCENE_LOADED = 4,
    LOADING_SCENE_WAITINGFORGC = 5,
    LOADING_FINISHED = 6
};

/// The parts of a map, by the bits that tell which are done.
enum SceneLoadFlag
{
    TLF_SCENE = 0,
    TLF_HEIGHTMAP = 1,
    TLF_CONVEX = 2,
    TLF_NAVMESH = 3,
    TLF_BEZIER = 4,
    TLF_REGION = 5,
    TLF_DYNOBJ = 6,
    TLF_AREA = 7,
    TLF_CREATURE = 8,
    TLF_MAX = 9
};

struct ScnLoadParam
{
    explicit ScnLoadParam(std::string path = "") : Path(std::move(path)) {}

    std::string Path;          // "Assets&Resources&Scene&MapRes&town&town"
    std::uint32_t DataSet = 0; // the records that are active
    SCENE_LOAD_STATE LoadingState = SCENE_LOAD_STATE::LOADING_BEGIN;
    std::vector<engine::Ref<ZoPreCacheItem>> LstCache;
    bool SkipGC = false;
    LOAD_ASYNC LoadAsync = LOAD_ASYNC::ASYNC; // of the record files
    float BeginTime = 0;                      // of the wait before the end
};

/// Loads maps, one at a time, and keeps what the map holds: its ground and collision, its records and objects. Scripts
/// learn through OnEnterSceneCallBack that all of it is there.
class ZoScene : public engine::Watched
{
public:
    using ScnDataDict = std::map<std::uint32_t, engine::Ref<ZoScnData>>;
    using ScnObjDict = std::map<std::uint32_t, engine::Ref<ZoScnObject>>;
    using vec3 = engine::vec3;

    static constexpr float MAX_WAITING_COUNTDOWN_TIME = 1;

    ZoScene();
    ~ZoScene() override;

    /// The map before must be unloaded.
    void LoadScene(const ScnLoadParam& param);
    /// Makes the records of another data set active.
    void LoadScnDataAndCache(const ScnLoadParam& param);
    bool IsTheSameScenePath(const std::string& path) const;
    void UnLoadScene(bool skiprelease, float fadeouttime);
    /// Only the active records.
    void UnLoadSceneSimple(bool skiprelease);
    void UnLoadCache();
    void OnLeave();

    // For the engine root.
    /// The engine has loaded a scene.
    void OnEnterScene();
    void Update(float seconds);
    void LateUpdate();
    void Destroy();

    /// Called once, when the map is complete. Whatever is added meanwhile waits for the next map.
    engine::Event<> OnEnterSceneCallBack;
    engine::Event<> OnLeaveSceneCallBack;

    ZoTerrain& Terrain() { return mTerrain; }
    ZoCollisioinMan& CollisioinMan() { return mCollisioinMan; }
    ZoDetourMan& DetourMan() { return mDetourMan; }
    ZoAreasMan& AreasMan() { return mAreasMan; }
    ZoScnBezierEffectMan& BezierEffectMan() { return mBezierEffectMan; }
    ZoScnGrassMan& GrassMan() { return *mGrassMan; }
    MapMaterials& Materials() { return mMaterials; }
    ZoLightMan& LightMan();
    /// None until a map is entered, and after it was left.
    ZoSky* Sky() const;
    engine::Ref<ZoScnPreCacheMan> PreCacheMan;
    /// Goes with the map, when somebody has set it.
    engine::Ref<engine::Node> TerrainObject;
    /// A drawing of the scripts', kept up to date.
    engine::Ref<ZoDebugRender> DebugRect;
    /// Notes the digests of the map's files when there is one.
    engine::Ref<ZoDebugScnDataMd5> ScnDataMd5;
    static inline bool IsDebug = false;

    std::uint32_t DatSet = 0;
    /// "Assets&Resources&Scene&MapRes&town&"
    std::string ScenePath;
    SCENE_LOAD_STATE LoadingState() const { return mParam.LoadingState; }

    // Records. Those of the active data set, or all that the map's files hold. Null for what is no kind.
    const ScnDataDict* GetScnDataDict(ScnDataType type, bool alldata) const;
    ScnDataDict GetCreatureDic() const;
    engine::Ref<ZoScnData> GetScnData(ScnDataType type, std::uint32_t id) const;
    /// The first one of an id stays.
    void AddScnData(const engine::Ref<ZoScnData>& data, bool addall);
    /// From the active ones.
    void RemoveScnData(ScnDataType type, std::uint32_t id);
    /// A spare record of the kind, else a new one.
    engine::Ref<ZoScnData> GetCachedScnDataByType(ScnDataType type);

    // Collision shapes. The last one of an id stays.
    const ZoTerrDataDict* GetTerrDataDict(TERRAINDATA_TYPE type) const;
    engine::Ref<ZoTerrData> GetTerrData(std::uint32_t id, TERRAINDATA_TYPE type) const;
    bool AddTerrData(const engine::Ref<ZoTerrData>& data);
    void RemoveTerrData(TERRAINDATA_TYPE type, std::uint32_t id);
    /// For one that belongs to a model or an object: it gets another id when somebody has its own.
    void AddOwnedTerrData(const engine::Ref<ZoTerrData>& data);
    /// Nothing that has taken its id meanwhile goes.
    void RemoveOwnedTerrData(const engine::Ref<ZoTerrData>& data);
    engine::Ref<ZoCollide> GetCachedZoCollide();

    // Objects. The first one of an id stays.
    const ScnObjDict* GetScnObjDict(ScnObjType type) const;
    engine::Ref<ZoScnObject> GetScnObject(ScnObjType type, std::uint32_t id) const;
    void AddScnObject(const engine::Ref<ZoScnObject>& object);
    void RemoveScnObject(ScnObjType type, std::uint32_t id);

    // A map's files, open for reading. False, with a line in the log, for a damaged one; what was read stays.
    bool LoadSceneData(ZoBinaryFile& file, const std::string& pathname);
    bool LoadConvexData(ZoBinaryFile& file, TERRAINDATA_TYPE type);

    // Ground, collision and ways: zoscenequeries.cpp
    /// The place's own height while there is no ground.
    float GetGroundHeight(const vec3& pos);
    float GetGroundHeight(const vec3& pos, vec3& normal);
    float GetGroundHeightFloat3(float x, float y, float z);
    /// Along the ray for its `traceDist`; its result tells which of the two was hit.
    bool RayTraceTerrain(ZoRayTrace& trace);
    bool RayTraceSceneObj(ZoRayTrace& trace);
    bool IsPointInBrush(const vec3& point, float offset);
    void GetNavPoints(std::vector<std::vector<vec3>>& points, bool flag);
    bool FindStraightPath(IDetourSender* sender, const vec3& start, const vec3& end, std::vector<vec3>& path);
    bool CheckPass(IDetourSender* sender, const vec3& start, const vec3& end);

    // Regions. One with a controller counts only while it is valid, which lasts from map to map.
    void BuildPosInRegions(const vec3& pos, std::vector<std::uint32_t>& ids,
                           const ZoScnDataRegion::RegionEventReqCheck& check = nullptr);
    void SetDynRegionValid(std::uint32_t id, bool valid);
    bool IsDynRegionValid(std::uint32_t id) const;
    void ResetValidDynRegion();

    // Areas. Asking for a place also plays and stops the sounds there; the time is that since the last question.
    AreaTraceInfo GetAreaTraceInfo(const vec3& pos, std::int32_t milliseconds);
    void GetAreaTraceInfoByPos(const vec3& pos, std::int32_t milliseconds, bool& inShadow, bool& inWater,
                               std::string& effectPath, float& coolOnMove, float& coolOnStand, bool& playOnStand,
                               bool& usePersonHeight, float& waterHeight);
    /// Only the areas that list this number sound.
    void SetEnvSoundID(std::int32_t id);
    /// Not in a map's first second.
    void PlayAreaSounds(ZoSAEAudio* event, std::int32_t milliseconds);
    void StopAreaSound(ZoSAEAudio* event);
    void OnLeaveArea(ZoScnDataArea* area);

    // Buildings by their names, in any case: zoscenescenery.cpp. An unknown one is an error line, but for the first.
    engine::Ref<ZoScnDynBuilding> GetDynamicBuildingByName(const std::string& name) const;
    bool DissolveDynamicBuilding(const std::string& name, const std::string& materialPath,
                                 const std::string& endTexturePath, float time);
    bool FadeDynamicBuilding(const std::string& name, bool fadeIn, float time);
    bool ChangeDynamicBuildingMatProp(const std::string& name,
                                      const std::vector<engine::Ref<ZoMaterialProperty>>& properties, float time);
    bool PlayDynamicBuildingAnim(const std::string& name, const std::string& state);
    bool StopDynamicBuildingAnim(const std::string& name);
    void SetDynamicBuildingVisible(const std::string& name, bool visible);
    void SetDynamicBuildingPosition(const std::string& name, const vec3& position);
    vec3 GetDynamicBuildingPosition(const std::string& name) const;

    // All of the scenery
    /// A skill's hit, for grass and buildings.
    void OnSkillAffectedEvent(ZoScnSkillAffectedObjParam* param);
    /// Hides trees, grass, effects and the two groups "LowQuality".
    void SetLowQualityScene(bool isLow);
    void SetRainSplashVisible(bool visible);
    void ChangeSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale);

    // Drawings for developers; each call switches one on or off.
    bool DebugTerrainColliderLine(float size);
    void UpdateDebugColliderLine(const vec3& position);
    void DebugConvexCollision();
    void DebugAreasCollision();

    // Effects that stand free in the scene: zosceneeffects.cpp. None or 0 when nothing started.
    static ZoEffect* AddSceneEffect(ZoEffectParam param);
    static std::uint32_t AddSceneEffectReturnID(ZoEffectParam param);
    static void RemoveSceneEffect(ZoEffect* effect);
    /// By the request's path and id.
    static bool RemoveSceneEffect(const ZoEffectParam& param);

private:
    /// Visits a table that the visits may change.
    template <class Table, class Visit>
    static void EachOf(const Table& table, Visit visit)
    {
        for (auto at = table.begin(); at != table.end();)
        {
            const auto [id, entry] = *at;
            visit(entry);
            at = table.upper_bound(id);
        }
    }

    // Loading
    void LoadTransitionScene();
    void LoadScnResource();
    void LoadScnData(std::uint32_t dataSet, LOAD_ASYNC mode);
    void Request(SceneLoadFlag part, LOAD_ASYNC mode);
    static std::string GetConvexPathByScenePath(const std::string& folder);
    void OnNavmeshAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void OnHeightMapAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void OnConvexDataAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void OnSceneDataAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    template <class Read>
    void TakeFile(const std::string& path, engine::Object* asset, const char* what, Read read);
    void SceneCollect();
    void CollectGarbage();
    void SetFlag(SceneLoadFlag part) { mLoadFlag |= 1 << part; }
    bool TestFlag(SceneLoadFlag part) const;
    bool IsDataLoaded() const;
    void SendCallBack();
    SceneLoadFlag GetLoadFlagByPathName(const std::string& path) const;
    ScnDataType GetScnDataTypeByPathName(const std::string& path) const;
    static SceneLoadFlag GetLoadFlagByScnDataType(ScnDataType type);

    // The scene's nodes: zoscenescenery.cpp
    engine::Ref<engine::Node> FindSceneObjRoot() const;
    static bool EqualsObjectName(const engine::Node* node, const std::string& name);
    /// One that others look for by its name.
    bool IsSceneNode(const engine::Node* node) const;
    void InitSky();
    void InitScnObject();
    void ProcessScnObject();
    void InitDynamicBuilding();
    void InitGrass();
    engine::Ref<ZoScnDynBuilding> NeededBuilding(const std::string& name) const;

    // Frames
    void UpdateScnObject(float seconds);
    void UpdateTerrData();
    void UpdateLoading();
    bool FlipDebug(DEBUG_FLAG flag);
    bool HasGround() { return mTerrain.CollideHMap().GetColVertNum() > 1; }

    // Records: zoscenedata.cpp
    bool LoadDataInner(ZoBinaryFile& file, ScnDataType type, const std::string& pathname);
    bool IsActiveData(const ZoScnData& data) const;
    void ResetScnData(std::uint32_t dataSet);
    static void SetFootStep(std::int32_t id);

    // Unloading
    void GiveBack(const engine::Ref<ZoCollide>& shape);
    void UnLoadScnData();
    void UnLoadScnDataAndCache();
    void UnLoadScnResource();
    void UnLoadAreaSound();
    void WithdrawRequests();

    ScnLoadParam mParam;
    std::string mSceneName;
    std::array<std::string, TLF_MAX> mDataPaths; // of the map's files, by their flags
    std::array<AssetHold, TLF_MAX> mRequests;
    std::int32_t mLoadFlag = 0;
    std::int32_t mArrived = 0; // record files whose records are here
    double mRequestTime = 0;   // of the scene; 0 once it came or was missed
    bool mIsLeftEarly = false; // while its scene was on the way

    std::array<ScnDataDict, static_cast<std::size_t>(ScnDataType::SDT_NUMBER)> mLstAllDataMap, mLstDataMap;
    std::array<std::deque<engine::Ref<ZoScnData>>, static_cast<std::size_t>(ScnDataType::SDT_NUMBER)> mCachedLstDataMap;
    ZoTerrDataDicts mLstTerrData;
    std::deque<engine::Ref<ZoCollide>> mCachedLstZoCollideData;
    std::array<ScnObjDict, static_cast<std::size_t>(ScnObjType::SOT_NUMBER)> mLstObjMap;

    engine::Ref<engine::Node> mRainSplash, mStaticBuilding, mDynamicBuilding, mLight, mEffect, mTree, mGrass, mWater;
    engine::Ref<engine::Node> mLowQuality, mLowQualityDynamic;

    std::int32_t mIsDebug = 0; // DEBUG_FLAG
    std::set<std::uint32_t> mDictValidDynRegion;
    std::int32_t mCurSoundDataID = 0;
    AreaSounds mAreaSounds;
    MapMaterials mMaterials;

    engine::Ref<ZoSky> mSky;
    engine::Ref<ZoLightMan> mLightMan;
    std::unique_ptr<ZoScnGrassMan> mGrassMan;
    ZoTerrain mTerrain;
    ZoCollisioinMan mCollisioinMan{mLstTerrData};
    ZoDetourMan mDetourMan{mCollisioinMan};
    ZoAreasMan mAreasMan{
        mLstDataMap[static_cast<std::size_t>(ScnDataType::SDT_AREA)], {this, &ZoScene::OnLeaveArea}, &SetFootStep};
    ZoScnBezierEffectMan mBezierEffectMan{*this};
};
