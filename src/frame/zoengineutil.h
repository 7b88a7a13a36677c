#pragma once

#include "engine/core/callback.h"
#include "engine/core/math.h"
#include "engine/core/object.h"
#include "engine/core/steps.h"
#include "platform/gameid.h"
#include "scene/data/zoscndataregion.h"
#include "script/table.h"

#include <optional>

namespace engine
{
class Camera;
class Component;
class Node;
class RenderTexture;
class Transform;
class Volume;
} // namespace engine
class IDetourSender;
class ZoActorEntity;
class ZoAim;
class ZoDynCollideData;
class ZoEffect;
class ZoEntity;
class ZoMaterialProperty;
struct ZoAimParam;
struct ZoEntityMessageParam;

/// The engine's managers for scripts, which need not hold them. The operations stand in engineutil/, with a file for
/// each subject.
class ZoEngineUtil
{
public:
    /// The number by which files name actions, animations, attacks, entities and bundles.
    static std::uint32_t GetStringHashCode(const std::string& str);

    // The map. Without a scene there are no regions, paths and creatures.
    /// Loads another map. When there is one already, ZoScene.UnLoadScene has to be called first. With `resetdata` the
    /// map stays, and only the records of another data set become active in it.
    static void LoadScene(const std::string& scenepathname, std::uint32_t dataset, bool resetdata, bool skipgc);
    static void ResetCollisionMap();
    /// The collision shape of a dynamic object of the map.
    static engine::Ref<ZoDynCollideData> GetCollideDataByID(std::uint32_t id);
    /// The collision shape out of a loaded asset, which is released: the caller's own reference to it is used up.
    static engine::Ref<ZoDynCollideData> LoadCollideFromConvexObj(const std::string& name,
                                                                  const engine::Ref<engine::Object>& obj);
    /// Sets a check for regions. BuildPosInRegions leaves out those that it refuses; nil removes it.
    static void SetBuildPosInRegionsReqCheck(const ZoScnDataRegion::RegionEventReqCheck& eventreq);
    /// The number of regions at a position. A single one is given by its id, several in a table that the next call uses
    /// again.
    static int BuildPosInRegions(const engine::vec3& pos, int& onlyRegion, script::Table& regions);
    /// The corners of the way from one position to another; nil when there is none.
    static script::Table FindStraightPath(IDetourSender* sender, const engine::vec3& start, const engine::vec3& end);
    /// The creatures of the map by their id; nil without a map.
    static script::Table GetCreatureDic();
    /// Lets go of the functions and tables that this class holds, before the script machine ends.
    static void ReleaseLuaReferences();

    // Characters
    /// Loads a character. Priority, stayType, loadType and asyncType are numbers of LOADPRIORITY, ASSET_STAY_TYPE,
    /// ZoENTITY_LOAD_TYPE and LOAD_ASYNC.
    static engine::Ref<ZoActorEntity> LoadActorEntity(
        const std::string& pathname, int priority, int stayType, int loadType,
        const engine::Callback<void(const ZoEntityMessageParam&)>& actionCallback, int layer, bool hangInPool,
        bool tryLoadRagdoll, bool skipRemovableComponents, int asyncType);
    static void ReleaseActorEntity(ZoActorEntity* entity);
    /// Tints the skin in one slot of a loaded actor. The second colour is only used from a count of 2 on.
    static void FashionDyeing(ZoActorEntity* entity, std::int32_t count, const engine::Color& color1,
                              const engine::Color& color2, std::int32_t type);
    /// The materials of an actor's skin, as copies that belong to this actor alone.
    static script::Table GetSkinInstanceMaterials(ZoActorEntity* entity, std::int32_t type);
    static void CleanUpUnusedEntity();
    static void SetEntityMaxRagdollNum(int num);
    /// Writes a list of the actor pool to "entity.txt".
    static void SaveEntity();

    // Effects. With `canrelease` the effect is left to end itself, which its asset must allow.
    /// Adds an effect to an actor and gives its id, or 0. The numbers are those of ASSET_STAY_TYPE, EffectLV and
    /// ZoMODEL_TYPE. With `canrelease` the effect ends by itself, which its asset must allow.
    static std::uint32_t AddEntityEffect(ZoActorEntity* entity, const std::string& pathname, int staytype,
                                         engine::Transform* bindtrans, bool followbindpoint, bool canrelease,
                                         int effectlv, int relativemodeltype, const engine::vec3& localPosition,
                                         const engine::vec3& scale, const std::string& bindpoint,
                                         const std::string& subattacher, bool hanginpool);
    static ZoEffect* AddSceneEffect(const std::string& pathname, int staytype, const engine::vec3& position,
                                    const engine::quat& rotation, bool canrelease, bool hanginpool);
    static ZoEffect* AddCameraEffect(const std::string& pathname, int staytype, const engine::vec3& scale);
    /// Loads an effect. It begins to play at once, and the caller places it.
    static ZoEffect* LoadEffect(const std::string& pathName, int stayType, bool canRelease, bool hangInPool,
                                const engine::Callback<void(const ZoEntityMessageParam&)>& callback, int asyncType);
    static void CacheEffect(ZoEntity* effect);
    /// Destroys all effects, both playing and idle ones.
    static void ReleaseEffectPool();
    /// Sets how many effects entities of a kind show, by numbers of ENTITY_TYPE and EffectLV. For monsters "less" means
    /// none.
    static void SetEffectLvBySetting(int type, int lv);
    static void EnableMaterial(bool enable);
    static inline bool IS_CLOSE_EFFECT = false; // entities play no effects
    /// Switches IS_CLOSE_EFFECT on or off: while it is on, entities play no effects.
    static void CloseEffect();
    static void SetDebugEffectType(int debugEffectType);
    static void SetReflectObjActive(bool isActive);
    /// Writes a list of the effect pool to "effect.txt".
    static void SaveEffect();

    // Actions, and clips on plain nodes
    /// Plays an action, or queues it. The values are those of ZoActionParam; the total time is in milliseconds.
    static bool PlayOrQueueAction(ZoActorEntity* entity, std::uint32_t acthashcode, std::uint32_t spcacthashcode,
                                  std::uint32_t lastacthashcode, std::int32_t playtotaltime, float clipinnormal,
                                  float speedratio, bool restart, std::uint32_t targetid, const engine::vec3& targetpos,
                                  bool shakecamera, float shakedistance, std::string attaudiopathname,
                                  float soundplaydistance, std::int32_t effectlv, bool showeffect, bool hidehiteffect,
                                  bool hideroleeffect, float hitlimittime, bool queue);
    /// How many seconds an action lasts, whether it plays or not. It is 0 when the entity's model has no such action.
    static float GetActionLiftTime(ZoActorEntity* entity, const std::string& actName);
    /// Switches the animations of all actions off, or on again.
    static void ChangeDebugNoAction();
    static bool PlayAnimByPathName(const std::string& clippath, engine::Node* obj, bool restart);
    static bool StopAnimByPathName(const std::string& clippath, engine::Node* obj);
    static bool IsAnimationPlay(engine::Node* obj, const std::string& clippath);

    // Attacks and aim
    /// Plays an attack by the name of its file in "AttackAction", and gives its id, or -1.
    static std::int32_t PlayAttackActionByName(ZoActorEntity* entity, const std::string& attPathName,
                                               const engine::vec3& targetpos, std::uint32_t targetid,
                                               std::int32_t effectlv, const std::string& attaudiopathname,
                                               bool showeffect, float soundplaydistance);
    static void RemoveAttackAction(std::int32_t idAtt);
    static engine::Ref<ZoAim> GetAim(const ZoAimParam& param);

    // The picture. Without a pipeline the setters do nothing, and the getters give 1 and 0.
    static void SetPipelineRenderScale(float renderScale); // kept within 0.1 to 2
    static float GetPipelineRenderScale();
    static void SetMsaaSampleCount(int msaaSampleCount); // 1, 2, 4, 8
    static int GetMsaaSampleCount();
    static void SetSupportsCameraDepthTexture(bool isSupport);
    /// Allows multisampling for a camera, on devices that support it.
    static void SetCameraMsaa(engine::Camera* camera, bool isAllow);
    static void SetRendererFeatureActive(const std::string& featureName, bool isActive);
    /// Makes a volume with that profile on each layer of the mask. A missing profile gives an error line.
    static engine::Volume* RegisterVolumeByPath(const std::string& path, std::int64_t layerMask);
    static void ReleaseVolume(engine::Volume* volume, std::int64_t layerMask);

    // The game's camera; see ZoCamera.
    static void SetCameraCullAndDistance(bool cull, float cullDistance);
    static void SetScnEffectCull(bool open);
    static void SetCullLayer(int layer, bool open);
    static void SetBloomBySetting(bool isbloom);
    static void SetAntialiasingMode(int antialiasingMode);
    static int GetAntialiasingMode();
    static void SetAntialiasingQuality(int antialiasingQuality);
    static int GetAntialiasingQuality();
    static void AllowMSAA(bool allowMSAA);
    static bool IsAllowMSAA();
    /// Sets the distance from which the things of each layer are hidden. 0 hides them always.
    static void SetCullBySetting(bool iscameracull, float ornamentdistance, float secondornamentdis,
                                 float thirdornamentdis, float grassDis, float effectdis);
    /// Allows an image effect or not. The type is a number of ZoImageEffect::IMAGE_EFFECT_TYPE.
    static void SetSupportImageEffect(int effectType, bool isSupport);
    static void SetZoCameraAllowHDR(bool hdr);
    static bool GetZoCameraAllowHDR();

    // The scenery
    static bool ChangeDynamicBuildingMatProp(const std::string& buildname, const script::Table& propertys,
                                             float matPropTransTime);
    /// The material properties in a table; nothing without a table. Throws for an entry that is not a property.
    static std::optional<std::vector<engine::Ref<ZoMaterialProperty>>> GetMatChangePropertyLst(
        const script::Table& table);
    /// Sets the shadows: 0 for none, 1 low, 2 high. A device with little memory always has none.
    static void SetShadowLvBySetting(std::int32_t shadowlv, std::int32_t shadowCount, float shadowRadius);
    static void SetLowQualityScene(bool isSet);
    static void SetShadowLightColor(const engine::Color& lightColor);
    static void SetSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale);

    // Global shader values
    static void SetSunDirection(const engine::vec3& sunDir);
    static void SetSunDirectionScene(const engine::vec3& sunDirSpecular);
    static void SetSceneShadowColor(const engine::Color& sceneShadowColor);
    static void SetEnvironmentColor(const engine::Color& environmentColor);
    static void ResetEnvironmentColor();

    // Movies; see ZoMovie
    static bool PlayMovie(const std::string& videopath, const engine::Callback<void()>& playState, bool isSkipCG,
                          bool isPlayMovieSound);
    static void StopMovie();
    static bool PlayTextureMovie(const std::string& videoname, engine::RenderTexture* renderTexture);

    // The match-3 mini-game
    /// Opens the mini-game, and closes one that is open. The callback gets the score, or -1. False for a layout without
    /// a level manager.
    static bool OpenMatch3Game(std::int32_t level, const std::string& prefabPath,
                               const engine::Callback<void(std::int32_t)>& callback, bool isMuteMusic,
                               bool isMuteSound);
    /// Closes the mini-game without calling back.
    static void CloseMatch3Game();
    static inline std::string lastMatch3PrefabPath;

    // World and time
    /// Shows or hides all root nodes of that name in the active scene.
    static void VisibleSceneNode(const std::string& nodeName, bool isVisible);
    static float GetTimeScale();
    static void SetTimeScale(float scale);
    static void SetGravity(float gx, float gy, float gz);
    static void SetDynamicBoneEnable(bool isEnable);
    /// Sets the standard frame rate and uses it at once.
    static void SetEngineTargetFrameRate(int targetFrameRate);
    /// Sets the frame rate. 0 goes back to the standard rate.
    static void SetTargetFrameRateMode(int targetFrameRateMode);
    static void Internal_SetTargetFrameRate(int targetFrameRate);

    // The device
    static bool Is64BitMachine();
    /// The number of pixels of the whole screen.
    static int GetPPI();
    static int GetMaxCpuFreq();
    static int GetIphoneDeviceGeneration();
    static int GetMemoryLv(); // 1 to 4
    static std::string GetGpuType();
    static std::string GetDeviceModel();
    static bool GetHasDeviceSimulator();
    static void SetLowBrightness();
    static void RecoverBrightness();
    static void StopOrResumeJPush(bool stop);
    static void CopyTextToSystemClipboard(const std::string& msg);
    static double GetBatterLevel(); // 0 to 1
    static bool IsUseMobileDevice();

    // The edition; NONE stands for the one that runs.
    static int GetCurGameID();
    static bool IsUseChannelSDK();
    static bool IsOstrevanEditorOrPC();
    static bool IsOstrevanChannel(GAME_ID gameid = GAME_ID::NONE);
    /// Whether this is the overseas edition with its channel SDK, which then names its servers and its language.
    static bool IsOstrevanWithSDK() { return IsUseChannelSDK() && IsOstrevanChannel(); }
    static bool IsZMChannel(GAME_ID gameid = GAME_ID::NONE);
    static bool IsDravikChannel();
    static bool IsInReview();
    static bool IsMultiPackage();
    static bool IsIOSMultiPackageInReview();
    static bool IsShowReviewBackground();
    /// Whether configuration tables are read from databases that came in bundles.
    static bool IsLoadDBFromBundle();
    static bool SkipNotice();
    static bool IsForceVarneLog();

    // What players do, for the publishers' statistics: the home edition's, and the overseas edition's.
    static void KalmireBISubmitData(const std::string& value, const std::string& eventName);
    static void SubmitKalmireBIData(const std::string& data);
    static void OstrevanBALogEventActivation(const std::string& trigger, int result, const std::string& type,
                                             const std::string& duration);
    static void OstrevanBALogEventFPS(int fps, int mapId, int activityId);
    static void OstrevanBALogEventDelay(int ping, int mapId, int activityId);
    static void OstrevanBALogEventActive(const std::string& account, const std::string& server,
                                         const std::string& roleName, const std::string& roleID, int deviceRank);
    static void OstrevanBALogEventLogin(const std::string& account, const std::string& server,
                                        const std::string& roleName, const std::string& roleID, int deviceRank);
    static void OstrevanBALogEventLevelUp(const std::string& account, const std::string& server,
                                          const std::string& roleName, const std::string& roleID,
                                          const std::string& level, int deviceRank);

    // Files
    static std::string GetStreamingAssetsPath();
    /// The content of a file in its newest copy; empty when there is none.
    static std::string LoadFileFromStreamingAssets(const std::string& filename);
    static bool SignatureVerifyFile(const std::string& filepathname);
    /// Deletes everything in a folder, but not the folder itself. Links are deleted, and what they lead to stays.
    static void DeleteTargetDirContent(const std::string& path);

    // The update
    /// The installed version, such as "2.1.57"; empty when it is unknown.
    static std::string GetVersionFromLocal();
    /// Asks whether the server has a newer version, and whether the player has to take it.
    static void CheckUpdate(const engine::Callback<void(bool needUpdate, bool forceUpdate)>& action);
    /// Downloads a bundle that a small package lacks. The game stands still meanwhile.
    static bool DownloadBundleInRunningSynchronous(const std::string& bundlepathname);

    // The bundles that the small package needs, found out by playing.
    static void StartRecordBundle();
    static void StopRecordBundle();
    static std::string GetRecordBundleStr();

    // For developers
    static void ReloadDebugConf();
    static bool ChangeRecordEffectState(bool isStart);
    static void DrawPosByCube(const engine::quat& qua, const engine::vec3& pos, const engine::Color& color,
                              float scale);
    static void DestroyPosCube();
    static void VarneDebugLog(const std::string& msg);
    // These two do nothing, but scripts may hook them.
    static void SetHelpIntPoint(const engine::vec2& p);
    static void SubmitBIData(const std::string& key, const std::string& value, const std::string& serverid,
                             const std::string& roleid, const std::string& level, const std::string& vipLevel,
                             const std::string& timestamp);

    using Done = engine::Callback<void(const std::optional<std::string>& error)>;
    /// Runs steps on a component and calls `done` at their end: without a text, or with that of the error that ended
    /// them. The error goes no further.
    static engine::Ref<engine::RunningSteps> StartThrowingCoroutine(engine::Component& host, engine::Steps enumerator,
                                                                    const Done& done);
    /// Steps that call `done` at their end. They can be run only once.
    struct ThrowingIterator : engine::Counted
    {
        explicit ThrowingIterator(engine::Steps wrapped) : steps(std::move(wrapped)) {}
        engine::Steps steps;
    };
    static engine::Ref<ThrowingIterator> RunThrowingIterator(engine::Steps enumerator, const Done& done);

private:
    static engine::Steps RunAndReport(engine::Steps enumerator, Done done);

    static inline script::Table msCachedPosLuaTable;
    static ZoScnDataRegion::RegionEventReqCheck msEventReq;
    static inline int msStandardTargetFrameRate = 30;
    static std::vector<engine::Ref<engine::Node>> CacheCube;
};
