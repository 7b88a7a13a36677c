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
    /// Gives a character back to its pool. The script must not use it any more.
    static void ReleaseActorEntity(ZoActorEntity* entity);
    /// Tints the skin in one slot of a loaded actor. The second colour is only used from a count of 2 on.
    static void FashionDyeing(ZoActorEntity* entity, std::int32_t count, const engine::Color& color1,
                              const engine::Color& color2, std::int32_t type);
    /// The materials of an actor's skin, as copies that belong to this actor alone.
    static script::Table GetSkinInstanceMaterials(ZoActorEntity* entity, std::int32_t type);
    static void CleanUpUnusedEntity();
    /// Sets how many ragdolls there may be. Further characters come without one.
    static void SetEntityMaxRagdollNum(int num);
    /// Writes a list of the actor pool to "entity.txt".
    static void SaveEntity();

    // Effects
    /// Adds an effect to an actor and gives its id, or 0. The numbers are those of ASSET_STAY_TYPE, EffectLV and
    /// ZoMODEL_TYPE. It plays at `bindtrans`, else at the bind point `bindpoint`, else at the actor's feet. Its
    /// particles may be born on a part of the actor, `relativemodeltype`, and there on the attachment at the hanger
    /// `subattacher`; NONE is for none. With `canrelease` it ends by itself, which its asset must allow.
    static std::uint32_t AddEntityEffect(ZoActorEntity* entity, const std::string& pathname, int staytype,
                                         engine::Transform* bindtrans, bool followbindpoint, bool canrelease,
                                         int effectlv, int relativemodeltype, const engine::vec3& localPosition,
                                         const engine::vec3& scale, const std::string& bindpoint,
                                         const std::string& subattacher, bool hanginpool);
    /// Plays an effect in the world; null when it can't be played. With `canrelease` the effect ends by itself, which
    /// its asset must allow; otherwise CacheEffect ends it. `staytype` is a number of ASSET_STAY_TYPE.
    static ZoEffect* AddSceneEffect(const std::string& pathname, int staytype, const engine::vec3& position,
                                    const engine::quat& rotation, bool canrelease, bool hanginpool);
    /// Hangs an effect on the camera. It ends by itself, which its asset must allow. `staytype` is a number of
    /// ASSET_STAY_TYPE.
    static ZoEffect* AddCameraEffect(const std::string& pathname, int staytype, const engine::vec3& scale);
    /// Loads an effect. It begins to play at once, and the caller places it. The numbers are those of ASSET_STAY_TYPE
    /// and LOAD_ASYNC.
    static ZoEffect* LoadEffect(const std::string& pathName, int stayType, bool canRelease, bool hangInPool,
                                const engine::Callback<void(const ZoEntityMessageParam&)>& callback, int asyncType);
    /// Ends an effect and gives it back to its pool.
    static void CacheEffect(ZoEntity* effect);
    /// Destroys all effects, both playing and idle ones.
    static void ReleaseEffectPool();
    /// Sets how many effects entities of a kind show, by numbers of ENTITY_TYPE and EffectLV. For monsters "less" means
    /// none.
    static void SetEffectLvBySetting(int type, int lv);
    /// Allows the material effects of all entities, such as Fade and Highlight, or forbids new ones.
    static void EnableMaterial(bool enable);
    static inline bool IS_CLOSE_EFFECT = false; // entities play no effects
    /// Switches IS_CLOSE_EFFECT on or off: while it is on, entities play no effects.
    static void CloseEffect();
    static void SetDebugEffectType(int debugEffectType); // a number of DEBUG_EFFECT_TYPE
    /// Whether mirrors that are switched on from now on work.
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
    /// Plays a clip on a node, and loads it first when the node lacks it. True also while it is still loading. With
    /// `restart` a clip that plays already begins anew.
    static bool PlayAnimByPathName(const std::string& clippath, engine::Node* obj, bool restart);
    /// Stops a clip. True only when it was still loading.
    static bool StopAnimByPathName(const std::string& clippath, engine::Node* obj);
    /// Whether a clip plays or is still loading. An empty path asks whether any clip plays.
    static bool IsAnimationPlay(engine::Node* obj, const std::string& clippath);

    // Attacks and aim
    /// Plays an attack by the name of its file in "AttackAction", and gives its id, or -1.
    static std::int32_t PlayAttackActionByName(ZoActorEntity* entity, const std::string& attPathName,
                                               const engine::vec3& targetpos, std::uint32_t targetid,
                                               std::int32_t effectlv, const std::string& attaudiopathname,
                                               bool showeffect, float soundplaydistance);
    /// Ends an attack by the id that PlayAttackActionByName has given.
    static void RemoveAttackAction(std::int32_t idAtt);
    /// Shows an aim on the ground until its Stop is called.
    static engine::Ref<ZoAim> GetAim(const ZoAimParam& param);

    // The picture. Without a pipeline the setters do nothing, and the getters give 1 and 0.
    static void SetPipelineRenderScale(float renderScale); // kept within 0.1 to 2
    static float GetPipelineRenderScale();
    static void SetMsaaSampleCount(int msaaSampleCount); // 1, 2, 4, 8
    static int GetMsaaSampleCount();
    /// Whether cameras also draw a texture of the distances, which some shaders read.
    static void SetSupportsCameraDepthTexture(bool isSupport);
    /// Allows multisampling for a camera, on devices that support it.
    static void SetCameraMsaa(engine::Camera* camera, bool isAllow);
    /// Switches a step of the pipeline on or off, by its name there.
    static void SetRendererFeatureActive(const std::string& featureName, bool isActive);
    /// Makes a volume with that profile on each layer of the mask. A missing profile gives an error line.
    static engine::Volume* RegisterVolumeByPath(const std::string& path, std::int64_t layerMask);
    /// Ends a volume of RegisterVolumeByPath, which was given the same mask.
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
    /// Changes properties of the materials of a dynamic building within that many seconds. The table is a list of
    /// ZoMaterialProperty.
    static bool ChangeDynamicBuildingMatProp(const std::string& buildname, const script::Table& propertys,
                                             float matPropTransTime);
    /// The material properties in a table; nothing without a table. Throws for an entry that is not a property.
    static std::optional<std::vector<engine::Ref<ZoMaterialProperty>>> GetMatChangePropertyLst(
        const script::Table& table);
    /// Sets the shadows: 0 for none, 1 low, 2 high. A device with little memory always has none.
    static void SetShadowLvBySetting(std::int32_t shadowlv, std::int32_t shadowCount, float shadowRadius);
    /// Hides trees, grass, effects and the two groups "LowQuality", or shows them again.
    static void SetLowQualityScene(bool isSet);
    static void SetShadowLightColor(const engine::Color& lightColor); // of the light that casts the shadows
    /// Makes the scene darker and then bright again, all within `time` seconds. `timeScale`, 0 to 1, is the part of the
    /// time in which it gets darker. The first parameter is not used.
    static void SetSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale);

    // Global shader values. A direction is the one in which the sun shines.
    static void SetSunDirection(const engine::vec3& sunDir);
    static void SetSunDirectionScene(const engine::vec3& sunDirSpecular);
    static void SetSceneShadowColor(const engine::Color& sceneShadowColor);
    static void SetEnvironmentColor(const engine::Color& environmentColor);
    static void ResetEnvironmentColor();

    // Movies; see ZoMovie
    /// Plays a movie over the whole screen and calls `playState` when it has ended or failed. False, without that call,
    /// when it can't begin. With `isPlayMovieSound` the movie is heard and the game is muted. `isSkipCG` is not used.
    static bool PlayMovie(const std::string& videopath, const engine::Callback<void()>& playState, bool isSkipCG,
                          bool isPlayMovieSound);
    static void StopMovie();
    /// Plays a movie into a texture, again and again, until StopMovie.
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
    /// 1 is the usual speed; at 0 animations, physics and the scripts' clocks stand still. Attacks, flocks and weather
    /// always go on at their own speed.
    static void SetTimeScale(float scale);
    /// How much faster falling things get, in metres a second every second; (0, -9.81, 0) at first.
    static void SetGravity(float gx, float gy, float gz);
    /// The switch is only stored: it changes nothing.
    static void SetDynamicBoneEnable(bool isEnable);
    /// Sets the standard frame rate and uses it at once.
    static void SetEngineTargetFrameRate(int targetFrameRate);
    /// Sets the frame rate. 0 goes back to the standard rate.
    static void SetTargetFrameRateMode(int targetFrameRateMode);
    /// Sets the frame rate as it is; SetTargetFrameRateMode also knows the standard rate.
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
    /// Stops notifications or lets them come again. So far it only writes a line into the log.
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
    /// Whether a text file ends with a valid signature of what stands before.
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
    /// Starts or ends a recording of how often each effect plays. Its end writes the counts into a file.
    static bool ChangeRecordEffectState(bool isStart);
    /// Marks a position with a coloured cube until DestroyPosCube is called. `scale` is its edge in metres.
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
    /// Wraps steps, which the caller runs, so that `done` is called at their end as in StartThrowingCoroutine.
    static engine::Ref<ThrowingIterator> RunThrowingIterator(engine::Steps enumerator, const Done& done);

private:
    static engine::Steps RunAndReport(engine::Steps enumerator, Done done);

    static inline script::Table msCachedPosLuaTable;
    static ZoScnDataRegion::RegionEventReqCheck msEventReq;
    static inline int msStandardTargetFrameRate = 30;
    static std::vector<engine::Ref<engine::Node>> CacheCube;
};
