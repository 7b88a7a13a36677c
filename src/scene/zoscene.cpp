/*
 * Loads a map, drives it frame by frame and takes it down again. LoadScene requests the engine
 * scene and the data files, on some devices after a detour through an empty scene. The answers
 * come one by one, files through TakeFile and the scene through OnEnterScene, and each sets its
 * bit in mLoadFlag. When the last bit is there, SendCallBack ends the load and runs the enter
 * callback. mParam.LoadingState decides how an arriving scene is treated, so it has to be set
 * before the step that reads it.
 */
#include "scene/zoscene.h"

#include "attack/zoattackactionman.h"
#include "audio/zoaudioman.h"
#include "camera/zocamera.h"
#include "diagnostics/zologman.h"
#include "effects/zoeffectpool.h"
#include "engine/assets/textasset.h"
#include "engine/core/enumname.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/core/type.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "entity/pool/zoactorentitypool.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoluamanager.h"
#include "resources/zoasset.h"
#include "resources/zoresourceman.h"
#include "scene/environment/zolightman.h"
#include "scene/environment/zosky.h"
#include "scene/objects/zoscngrassman.h"
#include "script/hook.h"
#include "ui/tools/zouitools.h"
#include "world/collision/zocollide.h"
#include "world/zocollision.h"

using engine::Ref;

namespace
{

// Enters the names that EnumName writes into the log; the constant itself is not read here.
const bool enteredScene = engine::Enumeration::Enter<SCENE_LOAD_STATE>({{"LOADING_BEGIN", 0},
                                                                        {"LOADING_TRANSITION", 1},
                                                                        {"LOADING_TRANSITION_LOADED", 2},
                                                                        {"LOADING_SCENE", 3},
                                                                        {"LOADING_SCENE_LOADED", 4},
                                                                        {"LOADING_SCENE_WAITINGFORGC", 5},
                                                                        {"LOADING_FINISHED", 6}});

/// After this many seconds a missing scene is reported in the log.
constexpr double LONGEST_LOAD = 60;

/// The empty scene that small devices go through, so that they never hold two maps.
constexpr const char* TRANSITION = "Transition";

/// The names of the files, by SceneLoadFlag.
constexpr const char* DATA_NAMES[] = {"",       "heightmap", "convexdata", "navmesh", "bezier",
                                      "region", "dynobjgen", "areas",      "creature"};

// Ties a data file to the type of its records. The two lookups further down search this table in
// either direction, so a part without a row has no record type.
struct RecordFile
{
    SceneLoadFlag part;
    ScnDataType type;
};
constexpr RecordFile RECORD_FILES[] = {{TLF_BEZIER, ScnDataType::SDT_BEZIER},
                                       {TLF_REGION, ScnDataType::SDT_REGION},
                                       {TLF_DYNOBJ, ScnDataType::SDT_DYNOBJ},
                                       {TLF_AREA, ScnDataType::SDT_AREA},
                                       {TLF_CREATURE, ScnDataType::SDT_CREATURE}};

} // namespace

ZoScene::ZoScene() : mLightMan(engine::Make<ZoLightMan>()), mGrassMan(std::make_unique<ZoScnGrassMan>())
{
    ZoCollision::CollisionMap(mCollisioinMan);
    ZoCollision::Terrain(mTerrain);
}
ZoScene::~ZoScene() = default;

ZoLightMan& ZoScene::LightMan()
{
    return *mLightMan;
}

ZoSky* ZoScene::Sky() const
{
    return mSky;
}

// Requests

void ZoScene::LoadScene(const ScnLoadParam& param)
{
    HOOK_VOID(this, param);
    ZoLogMan::LogMsg({"begin load scene LoadScene() : ", param.Path});
    const ScnLoadParam request = param; // it may be our own
    mParam = request;
    // A folder "a/b" becomes "a&b&". The closing sign lets file names be appended directly.
    ScenePath = engine::Replace(ZoEngineFileUtil::GetFileDirByPathName(mParam.Path), "/", "&") + "&";
    // Bits left from the map before would make this one count as loaded too early.
    mLoadFlag = 0;
    mArrived = 0;
    mIsLeftEarly = false;

    // Only a fresh request takes the detour. SceneCollect comes back with
    // LOADING_TRANSITION_LOADED and passes this line, so the empty scene is not loaded again and
    // again.
    if (mParam.LoadingState == SCENE_LOAD_STATE::LOADING_BEGIN && ZoEngineRoot::IsLowMemoryIphone())
        return LoadTransitionScene();
    // Other states are kept. A request that comes with LOADING_SCENE_WAITINGFORGC stays in it, and
    // UpdateLoading ends that wait.
    if (mParam.LoadingState == SCENE_LOAD_STATE::LOADING_BEGIN ||
        mParam.LoadingState == SCENE_LOAD_STATE::LOADING_TRANSITION_LOADED)
        mParam.LoadingState = SCENE_LOAD_STATE::LOADING_SCENE;
    // Has to run first, because it fills mDataPaths, which the requests of LoadScnData read.
    LoadScnResource();
    LoadScnData(mParam.DataSet, mParam.LoadAsync);
}

void ZoScene::LoadTransitionScene()
{
    HOOK_VOID(this);
    mParam.LoadingState = SCENE_LOAD_STATE::LOADING_TRANSITION;
    if (!engine::Scenes::IsLoading(TRANSITION)) // one more would come after the map
        engine::Scenes::Load(TRANSITION);
    ZoLogMan::LogMsg({"begin load scene LoadTransitionScene(): ", engine::EnumName(mParam.LoadingState)});
}

void ZoScene::LoadScnResource()
{
    HOOK_VOID(this);
    constexpr const char* EXTENSION = ContentLayout::VarneExt;
    ZoResourceMan& resources = *ZoEngineRoot::ResMgr();
    std::string asset = mParam.Path + EXTENSION;
    // A path to the low version falls back to the ordinary one when the low asset does not exist.
    if (asset.find(ContentLayout::PATH_LOW) != asset.npos && !resources.HasAsset(asset))
        asset = engine::Replace(asset, ContentLayout::PATH_LOW, "");
    mSceneName = engine::Replace(CommonUtility::GetFileName(asset, true), EXTENSION, "");
    ZoLogMan::LogMsg({"LoadScnResource - scene name : ", mSceneName});
    // Starts the clock by which UpdateLoading reports a scene that does not come.
    mRequestTime = engine::Time::Real();
    resources.GetScene(asset, nullptr);

    const std::string folder = engine::Replace(ScenePath, ContentLayout::msScenePath, "");
    // With the folder "a&b&", the navmesh gets "a&b&data&navmesh" and the extension. The part is
    // the index into both arrays, so the order of DATA_NAMES has to follow SceneLoadFlag.
    for (int part = TLF_HEIGHTMAP; part < TLF_MAX; ++part)
        mDataPaths[static_cast<std::size_t>(part)] = folder + "data&" + DATA_NAMES[part] + ContentLayout::BytesExt;
    // Replaces the path that the loop has just set, and has to do so before the requests below
    // read it.
    mDataPaths[TLF_CONVEX] = GetConvexPathByScenePath(folder);
    // These three are requested with SYNC whatever the caller's mode is. Even if they answer at
    // once, the load cannot end yet, because TLF_SCENE is still missing.
    for (const SceneLoadFlag part : {TLF_NAVMESH, TLF_HEIGHTMAP, TLF_CONVEX})
        Request(part, LOAD_ASYNC::SYNC);
}

void ZoScene::LoadScnData(std::uint32_t dataSet, LOAD_ASYNC mode)
{
    HOOK_VOID(this, dataSet, mode);
    DatSet = dataSet;
    for (const SceneLoadFlag part : {TLF_BEZIER, TLF_REGION, TLF_DYNOBJ, TLF_AREA, TLF_CREATURE})
        Request(part, mode);
}

void ZoScene::Request(SceneLoadFlag part, LOAD_ASYNC mode)
{
    // The parts without a case of their own are the record files, which share one handler.
    const auto arrived = part == TLF_NAVMESH     ? &ZoScene::OnNavmeshAssetLoaded
                         : part == TLF_HEIGHTMAP ? &ZoScene::OnHeightMapAssetLoaded
                         : part == TLF_CONVEX    ? &ZoScene::OnConvexDataAssetLoaded
                                                 : &ZoScene::OnSceneDataAssetLoaded;
    mRequests[part].Request(mDataPaths[part], {this, arrived}, LOADPRIORITY::HIGH, ASSET_STAY_TYPE::USE_LIFE, mode);
}

void ZoScene::WithdrawRequests()
{
    for (AssetHold& request : mRequests)
        request.Release(true);
}

/// The path of the file with the collision shapes. While content is made, its newest shapes lie in a folder of their
/// own.
std::string ZoScene::GetConvexPathByScenePath(const std::string& folder)
{
    HOOK(folder);
    const std::string debug = folder + "data_debug&convexdata.bytes";
    // The debug file is used only when content does not come from bundles and the file is really
    // there.
    if (!ZoEngineRoot::LoadFromBundle() && engine::File::Exists(ZoEngineFileUtil::GetPathByName(debug, true)))
        return debug;
    return folder + "data&convexdata.bytes";
}

SceneLoadFlag ZoScene::GetLoadFlagByPathName(const std::string& path) const
{
    HOOK(this, path);
    // An empty path is refused, as it would equal a place in mDataPaths that has not been filled.
    // TLF_MAX stands for a file that does not belong to the current map.
    for (int part = TLF_HEIGHTMAP; part < TLF_MAX; ++part)
        if (!path.empty() && path == mDataPaths[static_cast<std::size_t>(part)])
            return static_cast<SceneLoadFlag>(part);
    return TLF_MAX;
}

ScnDataType ZoScene::GetScnDataTypeByPathName(const std::string& path) const
{
    HOOK(this, path);
    // Navmesh, height map and convex data have no row in the table and give SDT_NUMBER.
    const auto found = std::ranges::find(RECORD_FILES, GetLoadFlagByPathName(path), &RecordFile::part);
    return found != std::end(RECORD_FILES) ? found->type : ScnDataType::SDT_NUMBER;
}

SceneLoadFlag ZoScene::GetLoadFlagByScnDataType(ScnDataType type)
{
    HOOK(type);
    const auto found = std::ranges::find(RECORD_FILES, type, &RecordFile::type);
    return found != std::end(RECORD_FILES) ? found->part : TLF_MAX;
}

// Answers

/// Takes a file that has arrived. `read` gets the open file and its bytes, or null when it is missing. The map opens
/// even when files are missing or damaged.
template <class Read>
void ZoScene::TakeFile(const std::string& path, engine::Object* asset, const char* what, Read read)
{
    const auto* const text = dynamic_cast<engine::TextAsset*>(asset);
    // Holds the bytes by a reference of its own, so they outlast the release of the request below.
    const Ref<engine::SharedBytes> content = text ? text->Content() : nullptr;
    const SceneLoadFlag part = GetLoadFlagByPathName(path);
    if (part == TLF_MAX) // of an earlier map
        return;
    mRequests[part].Release(true);

    const auto bytes = engine::AsBytes(content ? content->Text() : std::string_view());
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE); // scripts may keep it
    // The reader also gets null when the content is there but cannot be opened. It is called in
    // either case, so it can do its work for a missing file too.
    read(content && file->OpenRead(bytes) ? file.Get() : nullptr, bytes);
    file->Close();
    if (content && ScnDataMd5)
        ScnDataMd5->SetScnDataMd5(bytes, path);
    if (content)
        ZoLogMan::LogMsg({what, path, " load state: ", engine::EnumName(mParam.LoadingState)});
    // The bit is set after reading, so that the callback cannot run before the data is in place.
    // It is set after a failure as well, since IsDataLoaded would otherwise stay false.
    SetFlag(part);
    // Record files are also marked in a mask of their own: part 4 adds 16, part 5 adds 32. The
    // comparison relies on these parts coming last in SceneLoadFlag.
    if (part >= TLF_BEZIER)
        mArrived |= 1 << part;
    SendCallBack();
}

void ZoScene::OnNavmeshAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    TakeFile(path, asset, "OnNavmeshLoaded : ",
             [&](ZoBinaryFile* file, std::span<const std::byte> bytes)
             {
                 // A missing file and one that cannot be read end in the same log entry, and
                 // loading goes on.
                 if (!file || !mDetourMan.LoadNavMesh(bytes))
                     ZoLogMan::LogException({"load navmesh error : ", path});
             });
}

void ZoScene::OnHeightMapAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    TakeFile(path, asset, "OnHeightMapLoaded : ",
             [&](ZoBinaryFile* file, auto)
             {
                 if (!file || !mTerrain.Load(file))
                     ZoLogMan::LogException({"load height map error : ", path});
             });
}

void ZoScene::OnConvexDataAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    TakeFile(path, asset, "OnConvexDataLoaded : ",
             [&](ZoBinaryFile* file, auto)
             {
                 if (file)
                     LoadConvexData(*file, TERRAINDATA_TYPE::CONVEX_HULL);
                 // Runs with or without a file, and only after the new shapes have been read.
                 mCollisioinMan.ResetCollisionMap();
             });
}

void ZoScene::OnSceneDataAssetLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    TakeFile(path, asset, "OnSceneDataLoaded : ",
             [&](ZoBinaryFile* file, auto)
             {
                 if (file)
                     LoadSceneData(*file, path);
                 // The tree is reset once the area records are in, and also when their file is
                 // missing.
                 if (GetLoadFlagByPathName(path) == TLF_AREA)
                     mAreasMan.ResetAreaTree();
             });
}

bool ZoScene::TestFlag(SceneLoadFlag part) const
{
    HOOK(this, part);
    // The shift comes before the mask: with mLoadFlag at 5, part 2 gives true and part 1 false.
    return mLoadFlag >> part & 1;
}

bool ZoScene::IsDataLoaded() const
{
    HOOK(this);
    // Starts with TLF_SCENE, so the files alone do not complete a load; OnEnterScene has to add
    // its bit.
    for (int part = TLF_SCENE; part < TLF_MAX; ++part)
        if (!TestFlag(static_cast<SceneLoadFlag>(part)))
            return false;
    return true;
}

void ZoScene::SendCallBack()
{
    HOOK_VOID(this);
    // Called after each arrival, so most calls end here. While the state is
    // LOADING_SCENE_WAITINGFORGC the callback is held back, and UpdateLoading calls again after
    // the wait.
    if (!IsDataLoaded() || OnEnterSceneCallBack.IsEmpty() ||
        mParam.LoadingState == SCENE_LOAD_STATE::LOADING_SCENE_WAITINGFORGC)
        return;
    mParam.LoadingState = SCENE_LOAD_STATE::LOADING_FINISHED;
    ZoLogMan::LogMsg({"SendCallBack : ", mParam.Path, " load state: ", engine::EnumName(mParam.LoadingState), " ",
                      engine::Time::Real()});
    // Comes before the callback, which can then count on the bezier effects being set up.
    mBezierEffectMan.Init();
    // The member is emptied before the call. The callback thus runs once, and may itself set a new
    // one and load another map.
    std::exchange(OnEnterSceneCallBack, {})();
}

// The scene itself

void ZoScene::OnEnterScene()
{
    HOOK_VOID(this);
    const bool awaitsTransition = mParam.LoadingState == SCENE_LOAD_STATE::LOADING_TRANSITION;
    if (mIsLeftEarly || awaitsTransition) // nothing is made of it, and the map before it can be asked for again
    {
        // The resource manager still has to hear of the arrival and forget the scene, though it is
        // not used.
        ZoEngineRoot::ResMgr()->OnSceneLevelLoaded();
        ZoEngineRoot::ResMgr()->ForgetScene();
        if (!mIsLeftEarly && engine::Scenes::Active().Name() == TRANSITION) // else a map has come late
            SceneCollect();
        return;
    }
    const std::string state = engine::EnumName(mParam.LoadingState);
    if (mParam.LoadingState == SCENE_LOAD_STATE::LOADING_SCENE)
    {
        // After a failure TLF_SCENE stays unset, so the enter callback does not run. The request
        // clock goes on as well, and UpdateLoading reports the scene later.
        if (!ZoEngineRoot::ResMgr()->OnSceneLevelLoaded())
            return ZoLogMan::LogError({"OnSceneLevelLoaded error! ", mParam.Path, " load state: ", state});
        ZoLogMan::LogMsg({"LoadScene OnEnter: ", mParam.Path, " load state: ", state});
    }
    // The scene has come, so UpdateLoading has nothing left to report.
    mRequestTime = 0;
    InitSky();
    InitScnObject();
    ProcessScnObject();
    InitDynamicBuilding();
    InitGrass();
    // In the waiting state neither step is taken, and SendCallBack below holds back until the wait
    // is over.
    if (mParam.LoadingState == SCENE_LOAD_STATE::LOADING_SCENE)
    {
        CollectGarbage();
        mParam.LoadingState = SCENE_LOAD_STATE::LOADING_SCENE_LOADED;
    }
    SetFlag(TLF_SCENE);
    SendCallBack();
}

void ZoScene::SceneCollect()
{
    HOOK_VOID(this);
    // Has to be set before LoadScene, which would send a state of LOADING_BEGIN through the empty
    // scene again.
    mParam.LoadingState = SCENE_LOAD_STATE::LOADING_TRANSITION_LOADED;
    LoadScene(mParam);
    CollectGarbage();
}

void ZoScene::CollectGarbage()
{
    if (mParam.SkipGC || ZoEngineRoot::IsEditor())
        return;
    // Scripts collect first, since their garbage can still hold assets that would then count as
    // used.
    if (ZoLuaManager* const scripts = ZoLuaManager::Get())
        scripts->LuaGC();
    ZoAsset::UnLoadUnUsedAssets();
}

// Frames

void ZoScene::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    mCollisioinMan.Update();
    // The local reference keeps the sky alive through its update, even if mSky is replaced
    // meanwhile.
    if (const Ref<ZoSky> sky = mSky; sky && sky->IsInitOver())
        sky->Update(seconds);
    if (IsDebug)
        mTerrain.Update();
    mGrassMan->Update();
    mAreasMan.Update();
    mLightMan->Update(seconds);
    mBezierEffectMan.Update(seconds);
    UpdateScnObject(seconds);
    if (IsDebug)
        UpdateTerrData();
    // May run the enter callback, which can start or leave a map, so it comes after the managers
    // and objects have had their turn.
    UpdateLoading();
    if (const Ref<ZoDebugRender> drawing = DebugRect)
        drawing->Update();
}

void ZoScene::UpdateScnObject(float seconds)
{
    HOOK_VOID(this, seconds);
    for (const ScnObjDict& table : mLstObjMap)
        EachOf(table, [seconds](const Ref<ZoScnObject>& object) { object->Update(seconds); });
}

void ZoScene::UpdateTerrData()
{
    HOOK_VOID(this);
    for (const ZoTerrDataDict& table : mLstTerrData)
        EachOf(table, [](const Ref<ZoTerrData>& data) { data->Update(); });
}

void ZoScene::UpdateLoading()
{
    const double now = engine::Time::Real();
    // A time of 0 means that no scene is awaited. A request made at second 100 is reported in the
    // first frame from second 160 on, and only once, as the time is then cleared; the load itself
    // is not broken off.
    if (mRequestTime != 0 && now - mRequestTime >= LONGEST_LOAD)
    {
        ZoLogMan::LogError({"the scene has not come yet : ", mParam.Path});
        mRequestTime = 0;
    }
    // The state has to change before SendCallBack, which refuses to run while it is the waiting
    // one. If a file is still missing then, the arrival of the last one sends the callback.
    if (mParam.LoadingState == SCENE_LOAD_STATE::LOADING_SCENE_WAITINGFORGC &&
        now - mParam.BeginTime >= MAX_WAITING_COUNTDOWN_TIME)
    {
        mParam.BeginTime = 0;
        mParam.LoadingState = SCENE_LOAD_STATE::LOADING_SCENE_LOADED;
        ZoLogMan::LogMsg({"on wait finished : ", mParam.Path, " load state: ", engine::EnumName(mParam.LoadingState)});
        SendCallBack();
    }
}

void ZoScene::LateUpdate()
{
    HOOK_VOID(this);
}

// Leaving

void ZoScene::LoadScnDataAndCache(const ScnLoadParam& param)
{
    HOOK_VOID(this, param);
    mParam.DataSet = param.DataSet; // also for a map that waits for the transition scene
    ResetScnData(param.DataSet);
}

bool ZoScene::IsTheSameScenePath(const std::string& path) const
{
    HOOK(this, path);
    // ScenePath ends with "&", so "a&b&" and the name "c" give "a&b&c". Both sides go through the
    // same function, which puts them in a comparable form.
    return ZoEngineFileUtil::GetPathByName(path) == ZoEngineFileUtil::GetPathByName(ScenePath + mSceneName);
}

void ZoScene::UnLoadScene(bool skiprelease, float fadeouttime)
{
    HOOK_VOID(this, skiprelease, fadeouttime);
    // Sounds, camera and pools are reached through the engine root, so nothing is done when it is
    // not running.
    if (!ZoEngineRoot::IsRunning())
        return;
    // In these two states the engine scene is still on its way. It cannot be called back, so
    // OnEnterScene uses this mark to drop it on arrival, until LoadScene clears the mark.
    mIsLeftEarly = mParam.LoadingState == SCENE_LOAD_STATE::LOADING_TRANSITION ||
                   mParam.LoadingState == SCENE_LOAD_STATE::LOADING_SCENE;
    mRequestTime = 0;
    UnLoadAreaSound();
    UnLoadScnDataAndCache();
    UnLoadScnResource();
    // From here on IsDataLoaded is false, and SendCallBack cannot end a load that has been left.
    mLoadFlag = 0;
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
    {
        sounds->StopAllSoundExceptMusic(fadeouttime);
        sounds->OnLeaveScene();
    }

    if (ZoAttackActionMan* const attacks = ZoEngineRoot::ZoAttackActionMan())
        attacks->OnLeaveScene();
    // Sound and attack managers may be missing, but the camera, the pools and the resource manager
    // have to exist whenever the root is running.
    ZoEngineRoot::ZoCamera()->OnLeaveScene();
    ZoEngineRoot::EffectPool()->OnLeaveScene();
    ZoEngineRoot::ActorEntityPool()->OnLeaveScene();
    ZoEngineRoot::ResMgr()->OnLeaveScene();
    ZoEngineRoot::ResMgr()->ForgetScene();
    ZoUITools::ClearCache();
    ZoStelletUtil::Destroy(std::exchange(TerrainObject, nullptr));
}

void ZoScene::UnLoadSceneSimple(bool skiprelease)
{
    HOOK_VOID(this, skiprelease);
    // Drops only the data and part of the sky; the engine scene, sounds, pools and load bits stay.
    UnLoadScnDataAndCache();
}

void ZoScene::UnLoadScnDataAndCache()
{
    HOOK_VOID(this);
    UnLoadScnData();
    // The reference keeps the sky alive during the call, and mSky goes on pointing to it.
    if (const Ref<ZoSky> sky = mSky)
        sky->UnLoadSkySimple();
}

void ZoScene::UnLoadCache()
{
    HOOK_VOID(this);
}

void ZoScene::OnLeave()
{
    HOOK_VOID(this);
    // Listeners are told while the map is still whole. Unlike the enter callback, this one is not
    // emptied and runs at each leave.
    OnLeaveSceneCallBack();
    // The 2 is the fade-out time for the sounds other than music.
    UnLoadScene(false, 2);
}

// Takes the scene apart without asking whether the root is running, so it also does its work after
// UnLoadScene would return early. Camera, sounds and pools are not told. The cached data is
// emptied here as well.
void ZoScene::Destroy()
{
    HOOK_VOID(this);
    UnLoadScnData();
    UnLoadScnResource();
    mLoadFlag = 0;
    mCollisioinMan.Destroy();
    ZoScnData::Destroy();
    mCachedLstDataMap = {};
    mCachedLstZoCollideData.clear();
    // The member is cleared before the node is destroyed, so a second call does not meet the old
    // node.
    ZoStelletUtil::Destroy(std::exchange(TerrainObject, nullptr));
    ZoLogMan::LogMsg({"scene destroy: ", mParam.Path});
}
