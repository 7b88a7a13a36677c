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
    LOADING_TRANSITION = 1, // a small scene between two maps, for devices with little memory
    LOADING_TRANSITION_LOADED = 2,
    LOADING_SCENE = 3,
    LOADING_SCENE_LOADED = 4,
    LOADING_SCENE_WAITINGFORGC = 5,
    LOADING_FINISHED = 6
};

/// The parts of a map. Each is the number of the bit that tells whether the part has been loaded.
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

/// What to load with ZoScene.LoadScene.
struct ScnLoadParam
{
    explicit ScnLoadParam(std::string path = "") : Path(std::move(path)) {}

    std::string Path;          // "Assets&Resources&Scene&MapRes&town&town"
    std::uint32_t DataSet = 0; // only records that list this data set become active
    SCENE_LOAD_STATE LoadingState = SCENE_LOAD_STATE::LOADING_BEGIN;
    std::vector<engine::Ref<ZoPreCacheItem>> LstCache; // only stored; ZoScnPreCacheMan loads such a list
    bool SkipGC = false;                               // does not clean up unused memory after loading
    LOAD_ASYNC LoadAsync = LOAD_ASYNC::ASYNC;          // how the record files are loaded
    float BeginTime = 0;                               // when the wait before the end of loading began
};

/// Loads maps, one at a time, and keeps what the map holds: its ground and collision, its records and objects.
/// OnEnterSceneCallBack tells scripts when all of it is there.
class ZoScene : public engine::Watched
{
public:
    using ScnDataDict = std::map<std::uint32_t, engine::Ref<ZoScnData>>;
    using ScnObjDict = std::map<std::uint32_t, engine::Ref<ZoScnObject>>;
    using vec3 = engine::vec3;

    static constexpr float MAX_WAITING_COUNTDOWN_TIME = 1;

    ZoScene();
    ~ZoScene() override;

    /// Loads a map. When there is one already, call UnLoadScene first: otherwise the records, buildings and sky of the
    /// old map stay. OnEnterSceneCallBack tells when the new map is there.
    void LoadScene(const ScnLoadParam& param);
    /// Stays in this map and makes the records of another data set active.
    void LoadScnDataAndCache(const ScnLoadParam& param);
    /// Whether this is the path of the current map.
    bool IsTheSameScenePath(const std::string& path) const;
    /// Leaves the map, which must happen before the next LoadScene. Sounds fade out within `fadeouttime` seconds; music
    /// goes on. `skiprelease` is not used.
    void UnLoadScene(bool skiprelease, float fadeouttime);
    /// Drops only the active records, and puts the map's own sky back.
    void UnLoadSceneSimple(bool skiprelease);
    void UnLoadCache();
    /// Calls OnLeaveSceneCallBack and unloads the map.
    void OnLeave();

    // Called by the engine root.
    /// To be called when the engine has loaded a scene.
    void OnEnterScene();
    void Update(float seconds);
    void LateUpdate();
    void Destroy();

    /// Functions to call when the map is complete. They are called once and then forgotten; one that is added during
    /// that call waits for the next map.
    engine::Event<> OnEnterSceneCallBack;
    /// These never come: maps are left with UnLoadScene, which does not call them.
    engine::Event<> OnLeaveSceneCallBack;

    ZoTerrain& Terrain() { return mTerrain; }
    ZoCollisioinMan& CollisioinMan() { return mCollisioinMan; }
    ZoDetourMan& DetourMan() { return mDetourMan; }
    ZoAreasMan& AreasMan() { return mAreasMan; }
    ZoScnBezierEffectMan& BezierEffectMan() { return mBezierEffectMan; }
    ZoScnGrassMan& GrassMan() { return *mGrassMan; }
    MapMaterials& Materials() { return mMaterials; }
    ZoLightMan& LightMan();
    /// Sky and weather. Null until a map is entered, and after it was left.
    ZoSky* Sky() const;
    engine::Ref<ZoScnPreCacheMan> PreCacheMan; // a place where scripts can keep one; the client does not use it
    /// A node that is destroyed with the map, when somebody has set it.
    engine::Ref<engine::Node> TerrainObject;
    /// A drawing for developers that scripts may set. It is updated in each frame.
    engine::Ref<ZoDebugRender> DebugRect;
    /// Set this to collect the digests of the map's files while they are loaded.
    engine::Ref<ZoDebugScnDataMd5> ScnDataMd5;
    static inline bool IsDebug = false;

    /// The data set whose records are active.
    std::uint32_t DatSet = 0;
    /// The folder of the map, such as "Assets&Resources&Scene&MapRes&town&".
    std::string ScenePath;
    SCENE_LOAD_STATE LoadingState() const { return mParam.LoadingState; }

    // The map's records.
    /// With `alldata` all that the map's files hold, otherwise only the active ones. Null for an unknown kind.
    const ScnDataDict* GetScnDataDict(ScnDataType type, bool alldata) const;
    ScnDataDict GetCreatureDic() const;
    engine::Ref<ZoScnData> GetScnData(ScnDataType type, std::uint32_t id) const;
    /// Adds a record, to all or to the active ones. When its id is taken, the earlier record stays.
    void AddScnData(const engine::Ref<ZoScnData>& data, bool addall);
    /// Takes a record out of the active ones.
    void RemoveScnData(ScnDataType type, std::uint32_t id);
    /// An empty record of this kind: a spare one or a new one.
    engine::Ref<ZoScnData> GetCachedScnDataByType(ScnDataType type);

    // Collision shapes. When an id is taken, the later shape replaces the earlier one; an owned one gets another id.
    const ZoTerrDataDict* GetTerrDataDict(TERRAINDATA_TYPE type) const;
    engine::Ref<ZoTerrData> GetTerrData(std::uint32_t id, TERRAINDATA_TYPE type) const;
    bool AddTerrData(const engine::Ref<ZoTerrData>& data);
    void RemoveTerrData(TERRAINDATA_TYPE type, std::uint32_t id);
    /// Adds a shape that belongs to a model or an object. When its id is taken, it gets another one.
    void AddOwnedTerrData(const engine::Ref<ZoTerrData>& data);
    /// Takes that shape out again, but no other shape that has its id by now.
    void RemoveOwnedTerrData(const engine::Ref<ZoTerrData>& data);
    engine::Ref<ZoCollide> GetCachedZoCollide();

    // Objects. When an id is taken, the earlier object stays.
    const ScnObjDict* GetScnObjDict(ScnObjType type) const;
    engine::Ref<ZoScnObject> GetScnObject(ScnObjType type, std::uint32_t id) const;
    void AddScnObject(const engine::Ref<ZoScnObject>& object);
    void RemoveScnObject(ScnObjType type, std::uint32_t id);

    // These read a map's files, which must be open for reading. False, and a line in the log, for a damaged file; what
    // was read until then stays.
    bool LoadSceneData(ZoBinaryFile& file, const std::string& pathname);
    bool LoadConvexData(ZoBinaryFile& file, TERRAINDATA_TYPE type);

    // Ground, collision and paths, in zoscenequeries.cpp
    /// The height of the ground below or above a position; the position's own height while there is no ground.
    float GetGroundHeight(const vec3& pos);
    float GetGroundHeight(const vec3& pos, vec3& normal);
    /// The height of the ground below or above a position; `y` while there is no ground.
    float GetGroundHeightFloat3(float x, float y, float z);
    /// Whether a ray hits the ground within its `traceDist`. `trace.traceRt` then holds the hit, if it is nearer than
    /// the one before.
    bool RayTraceTerrain(ZoRayTrace& trace);
    /// Whether a ray hits an object of the scene; otherwise like RayTraceTerrain.
    bool RayTraceSceneObj(ZoRayTrace& trace);
    /// Whether a point lies inside an object, or less than the offset away.
    bool IsPointInBrush(const vec3& point, float offset);
    /// The outlines of all polygons of the navigation mesh; with `flag`, only of those that are open.
    void GetNavPoints(std::vector<std::vector<vec3>>& points, bool flag);
    /// Finds the corners of the shortest way, without its start. When the end cannot be reached, the way leads as near
    /// to it as possible. False without a way.
    bool FindStraightPath(IDetourSender* sender, const vec3& start, const vec3& end, std::vector<vec3>& path);
    /// Whether there is a way from start to end.
    bool CheckPass(IDetourSender* sender, const vec3& start, const vec3& end);

    // Regions
    /// Lists the ids of the regions that a position lies in. A region with a controller counts only after
    /// SetDynRegionValid. `check` may refuse regions.
    void BuildPosInRegions(const vec3& pos, std::vector<std::uint32_t>& ids,
                           const ZoScnDataRegion::RegionEventReqCheck& check = nullptr);
    /// Switches a region that has a controller on or off. This outlasts the map; ResetValidDynRegion switches all of
    /// them off.
    void SetDynRegionValid(std::uint32_t id, bool valid);
    bool IsDynRegionValid(std::uint32_t id) const;
    void ResetValidDynRegion();

    // Areas
    /// The shadow or water area that a position lies in. This also plays the sounds of the areas there and stops those
    /// of areas that were left, so call it regularly; the time is that since the last call.
    AreaTraceInfo GetAreaTraceInfo(const vec3& pos, std::int32_t milliseconds);
    /// Like GetAreaTraceInfo, but with single values as results.
    void GetAreaTraceInfoByPos(const vec3& pos, std::int32_t milliseconds, bool& inShadow, bool& inWater,
                               std::string& effectPath, float& coolOnMove, float& coolOnStand, bool& playOnStand,
                               bool& usePersonHeight, float& waterHeight);
    /// From now on only areas that list this number sound.
    void SetEnvSoundID(std::int32_t id);
    /// Plays the sound of an area, but not in the first second of a map.
    void PlayAreaSounds(ZoSAEAudio* event, std::int32_t milliseconds);
    void StopAreaSound(ZoSAEAudio* event);
    void OnLeaveArea(ZoScnDataArea* area);

    // Dynamic buildings, in zoscenescenery.cpp. They are found by name; upper and lower case do not matter. An unknown
    // name writes an error into the log, except in GetDynamicBuildingByName. Times are in seconds.
    engine::Ref<ZoScnDynBuilding> GetDynamicBuildingByName(const std::string& name) const;
    /// Dissolves a building with the material at that path. `endTexturePath`, which may be empty, is its texture
    /// afterwards. Its shadow stays until it is hidden. A change of "_DissolveRandFactor" to 1 builds it up again.
    bool DissolveDynamicBuilding(const std::string& name, const std::string& materialPath,
                                 const std::string& endTexturePath, float time);
    bool FadeDynamicBuilding(const std::string& name, bool fadeIn, float time);
    /// Changes properties of a building's materials. Each begins at 0, so a colour begins with black.
    bool ChangeDynamicBuildingMatProp(const std::string& name,
                                      const std::vector<engine::Ref<ZoMaterialProperty>>& properties, float time);
    /// Plays a state of the building's animator, and shows the building.
    bool PlayDynamicBuildingAnim(const std::string& name, const std::string& state);
    bool StopDynamicBuildingAnim(const std::string& name);
    /// When a building is shown again, its animator begins anew.
    void SetDynamicBuildingVisible(const std::string& name, bool visible);
    void SetDynamicBuildingPosition(const std::string& name, const vec3& position);
    vec3 GetDynamicBuildingPosition(const std::string& name) const;

    // The scenery as a whole
    /// Lets grass and buildings react to a hit of a skill.
    void OnSkillAffectedEvent(ZoScnSkillAffectedObjParam* param);
    /// Hides trees, grass, effects and the two groups "LowQuality", or shows them again.
    void SetLowQualityScene(bool isLow);
    void SetRainSplashVisible(bool visible);
    /// See ZoSky.ChangeSceneColorFadeInOut.
    void ChangeSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale);

    // Drawings for developers. Each call switches a drawing on or off.
    /// The ground, within `size` metres of the position that UpdateDebugColliderLine has got.
    bool DebugTerrainColliderLine(float size);
    void DebugConvexCollision();
    void DebugAreasCollision();

    /// Moves the drawing of the ground to another position.
    void UpdateDebugColliderLine(const vec3& position);

    // Effects that stand free in the scene: zosceneeffects.cpp. Null or 0 when no effect has started.
    static ZoEffect* AddSceneEffect(ZoEffectParam param);
    static std::uint32_t AddSceneEffectReturnID(ZoEffectParam param);
    static void RemoveSceneEffect(ZoEffect* effect);
    /// Removes the effect that was started with this request, found by its path and id.
    static bool RemoveSceneEffect(const ZoEffectParam& param);

private:
    /// Visits all entries of a table. The visits may change the table.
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
    /// Whether others look for the node by its name, so that it must stay.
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
    /// Whether the client has no use for the record, whatever the data set.
    bool SkipSceneData(const engine::Ref<ZoScnData>& data) const;
    bool IsActiveData(const engine::Ref<ZoScnData>& data) const;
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
    std::array<std::string, TLF_MAX> mDataPaths; // the paths of the map's files, by SceneLoadFlag
    std::array<AssetHold, TLF_MAX> mRequests;
    std::int32_t mLoadFlag = 0;
    std::int32_t mArrived = 0; // the record files whose records are here, as bits
    double mRequestTime = 0;   // when the scene was asked for; 0 once it has come or was reported missing
    bool mIsLeftEarly = false; // the map was left while its scene was still loading

    std::array<ScnDataDict, static_cast<std::size_t>(ScnDataType::SDT_NUMBER)> mLstAllDataMap, mLstDataMap;
    std::array<std::deque<engine::Ref<ZoScnData>>, static_cast<std::size_t>(ScnDataType::SDT_NUMBER)> mCachedLstDataMap;
    ZoTerrDataDicts mLstTerrData;
    std::deque<engine::Ref<ZoCollide>> mCachedLstZoCollideData;
    std::array<ScnObjDict, static_cast<std::size_t>(ScnObjType::SOT_NUMBER)> mLstObjMap;

    engine::Ref<engine::Node> mRainSplash, mStaticBuilding, mDynamicBuilding, mLight, mEffect, mTree, mGrass, mWater;
    engine::Ref<engine::Node> mLowQuality, mLowQualityDynamic;

    std::int32_t mIsDebug = 0; // bits of DEBUG_FLAG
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
