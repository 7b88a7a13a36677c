/*
 * Owns the game's managers and drives them through one static root, mSystem. InitRoot creates the
 * root and its managers, Update and LateUpdate pass the frame time on in a fixed order, and
 * OnDestory ends the managers before the root is freed. The flag mIsChanging marks a root that is
 * being started or ended, and further requests to start or end it are ignored meanwhile. What has
 * ended goes through Retire, as the call may come from a script that still runs inside it.
 */
#include "frame/zoengineroot.h"

#include "attack/aim/zoaimman.h"
#include "attack/data/zoattackactiondata.h"
#include "attack/zoattackactionman.h"
#include "attack/zoobjectanimation.h"
#include "audio/video/zomovie.h"
#include "audio/zoaudioman.h"
#include "camera/postfx/zoimageeffectrenderfeature.h"
#include "camera/postfx/zosequencerdissolvefeature.h"
#include "camera/zocamera.h"
#include "camera/zodichroismlight.h"
#include "effects/zoeffectpool.h"
#include "effects/zoeffectsettingmanager.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/time.h"
#include "engine/rendering/assets/shader.h"
#include "engine/rendering/camera.h"
#include "entity/flock/zoflockman.h"
#include "entity/pool/zoactorentitypool.h"
#include "foundation/contentlayout.h"
#include "frame/retire.h"
#include "frame/zoengineutil.h"
#include "model/data/zomodeldata.h"
#include "model/zoentitymodel.h"
#include "resources/zoasset.h"
#include "resources/zoassetloadingman.h"
#include "resources/zobundlecoder.h"
#include "resources/zobundleloadingman.h"
#include "resources/zobundlepretreatment.h"
#include "resources/zorecordbundle.h"
#include "resources/zoresourceman.h"
#include "scene/cutscene/zoreelixman.h"
#include "scene/zoscene.h"
#include "scene/zoshadowmanager.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"
#include "update/downloads/zohttpasyncdownloadman.h"
#include "update/versions/zopackageman.h"
#include "update/zoruntimecheckupdateman.h"
#include "update/zoupdate.h"
#include "update/zoupdateingame.h"

#include <cstdlib>
#include <tuple>

namespace
{

/// Adds a feature to the pipeline unless it is there already: the pipeline outlives a restart of the game.
template <class Feature>
void AddRenderFeature(const char* name)
{
    engine::Pipeline* const pipeline = engine::Pipeline::Current();
    // The name is the sole mark by which a feature is recognised, so two features under one name
    // would leave the second out.
    if (!pipeline || std::ranges::count(pipeline->Features(), name, [](const auto& one) { return one->Name(); }))
        return;
    const auto feature = engine::Make<Feature>();
    feature->Name(name);
    pipeline->Add(feature);
}

/// Lets the resources get missing bundles from the in-game updater, and show their start on the dialog of the other
/// updater.
void ConnectUpdaters()
{
    using End = ZoBundleLoading::DownloadEnd;
    ZoBundleLoading::download = [](const std::string& bundle, const End& end)
    { ZoUpdateInGame::Get()->DownloadBundleInRunningAsynchronous(bundle, end); };
    ZoBundleLoading::withdraw = [](const std::string& bundle, const End& end)
    {
        // The updater is asked for only while it hasn't ended. Loads can still be withdrawn after
        // that, and there is then no callback to cancel.
        if (!ZoUpdateInGame::IsEndUpdate())
            ZoUpdateInGame::Get()->CancelDownloadBundleCallback(bundle, end);
    };
    ZoBundleLoading::downloadNow = ZoEngineUtil::DownloadBundleInRunningSynchronous;
    ZoBundlePretreatment::showBundles = [](std::int32_t current, std::int32_t all)
    {
        // The same guard as above, for the other updater: bundles also load long after its dialog
        // has closed.
        if (!ZoUpdate::IsEndUpdate())
            ZoUpdate::Get()->LoadDepBundleCallback(current, all);
    };
    ZoBundlePretreatment::showAssets = [](std::int32_t current, std::int32_t all)
    {
        if (!ZoUpdate::IsEndUpdate())
            ZoUpdate::Get()->LoadDependAssetCallback(current, all);
    };
}

} // namespace

ZoEngineRoot::ZoEngineRoot() = default;
ZoEngineRoot::~ZoEngineRoot() = default;

void ZoEngineRoot::InitRoot(RES_LOAD_TYPE loadType, LOG_TYPE logType, bool editor)
{
    HOOK_VOID(loadType, logType, editor);
    // A manager or script that asks for a new root while the present one is starting or ending
    // gets nothing, since replacing it now would free it in the middle of its own work.
    if (mSystem && mSystem->mIsChanging)
        return;
    // A root that still runs when the program exits is left as it is: what its managers need to end has gone by then.
    [[maybe_unused]] static const int leftAtExit = std::atexit([] { std::ignore = mSystem.release(); });
    Retire(std::move(mSystem));
    mSystem = std::make_unique<ZoEngineRoot>(); // before any manager, since they ask it while they are created
    mSystem->mbEditor = editor;
    mSystem->mResLoadType = loadType;
    mSystem->Init();
    // Cleared only after Init, so the guard at the top covers the whole creation of the managers.
    mSystem->mIsChanging = false;
    ZoLogMan::LogStackTrace(true);
    // The console is on for each log type but LOG_NO. Reset relies on this to work out the log
    // type again.
    engine::Console::TurnOn(logType != LOG_TYPE::LOG_NO);
    if (loadType == RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE)
        mHasBase64Coder = ZoBundleCoder::Get().HasCoder();
}

void ZoEngineRoot::Reset()
{
    HOOK_VOID();
    // These defaults apply when there is no root to take the settings from.
    RES_LOAD_TYPE loadType = RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE;
    LOG_TYPE logType = LOG_TYPE::LOG_NO;
    if (mSystem)
    {
        // Read before DestroyRoot, which leaves mSystem empty.
        loadType = mSystem->mResLoadType;
        // The exact log type isn't kept: with the console on, the new root gets file and console,
        // whatever the old one was started with.
        if (engine::Console::IsOn())
            logType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
        DestroyRoot();
    }
    // The editor flag isn't carried over. During a change of root, both DestroyRoot and this call
    // return early, so Reset then does nothing.
    InitRoot(loadType, logType, false);
}

void ZoEngineRoot::DestroyRoot()
{
    HOOK_VOID();
    if (mSystem)
        mSystem->OnDestory();
}

void ZoEngineRoot::OnDestory()
{
    HOOK_VOID(this);
    // Tests and sets the flag in one step, so a nested call made by a manager that is ending
    // returns here.
    if (!mSystem || std::exchange(mSystem->mIsChanging, true))
        return;
    // The root stays in mSystem while its managers end, so they can still ask it for one another.
    mSystem->Destroy();
    // Outside a script this frees the root at once, so no member may be touched after it.
    Retire(std::move(mSystem));
}

void ZoEngineRoot::SceneImp(std::unique_ptr<ZoScene> scene)
{
    // The new scene is in place before the old one is freed, so a destructor that asks for the
    // scene meets the new one.
    Retire(std::exchange(Root()->mScene, std::move(scene)));
}

void ZoEngineRoot::AysnDownLoadMan(ZoHttpAsyncDownLoadMan* downloads)
{
    Root()->mAysnDownLoadMan = downloads;
}

bool ZoEngineRoot::IsLowMemoryIphone()
{
    HOOK();
    // Compares with the level last stored by SetCacheLevelByMemory; a level other than MEMORY_LOW
    // gives false.
    return mMemoryLevel == static_cast<int>(MEMORY_LEVEL::MEMORY_LOW);
}

bool ZoEngineRoot::IsIosLowMemoryIphone()
{
    HOOK();
    ZoLogMan::LogMsg("IsIosLowMemoryIphone: False");
    return false;
}

void ZoEngineRoot::UpdateLogTime()
{
    HOOK_VOID(this);
    if (!LoadFromBundle())
        return;
    const auto now = static_cast<float>(engine::Time::Real());
    // Zero stands for "not started". If the first call comes at 100 seconds, one at 103 does
    // nothing, and one at 105 writes the log and counts from there.
    if (LogTime == 0)
        LogTime = now;
    if (now - LogTime < 5)
        return;
    ZoLogMan::CreateOutLog();
    LogTime = now;
}

void ZoEngineRoot::SetEditor(bool editor)
{
    HOOK_VOID(editor);
    if (mSystem)
        mSystem->mbEditor = editor;
}

const std::string& ZoEngineRoot::PersistentDataPath()
{
    HOOK_REF();
    // Empty means not asked yet. Setting an empty path therefore brings back the engine's own
    // folder at the next call.
    if (mPersistentDataPath.empty())
        mPersistentDataPath = engine::Application::PersistentDataFolder();
    return mPersistentDataPath;
}

void ZoEngineRoot::PersistentDataPath(std::string path)
{
    HOOK_VOID(path);
    mPersistentDataPath = std::move(path);
}

void ZoEngineRoot::Init()
{
    HOOK_VOID(this);
    // These readers and the updater links are set before the managers exist, so that they are in
    // place when the first asset or bundle is loaded.
    ZoAsset::readModelData = [](const std::string& path, engine::Object* file)
    { return ZoModelData::LoadData(path, file, nullptr); };
    ZoAsset::readAttackData = [](const std::string& path, engine::Object* file)
    { return ZoAttackActionData::ReadAsset(path, file); };
    ZoAsset::releaseAttackData = [](engine::Object* data)
    { ZoDraxHelperUtil::ReleaseAttackDataClass(dynamic_cast<ZoAttackActionData*>(data)); };
    ConnectUpdaters();
    mPackageMan = std::make_unique<ZoPackageMan>();
    mPackageMan->Init();
    mResMgr = std::make_unique<ZoResourceMan>();
    mResMgr->Start();
    mRuntimeCheckUpdateMan = std::make_unique<ZoRuntimeCheckUpdateMan>();
    mScene = std::make_unique<ZoScene>();
    mSoundMan = std::make_unique<ZoAudioMan>();
    mSoundMan->Mute(false);
    mAttackActionModule = std::make_unique<::ZoAttackActionMan>();
    mEffectPool = engine::Make<ZoEffectPool>();
    mCamera = MakeComponent<::ZoCamera>();
    mAimMan = std::make_unique<::ZoAimMan>();
    mActorEntityPool = engine::Make<ZoActorEntityPool>();
    AddRenderFeature<ZoImageEffectRenderFeature>("ZoImageEffectRenderFeature");
    AddRenderFeature<ZoSequencerDissolveFeature>("ZoSequencerDissolveFeature");
    // Needs mCamera, so it has to come after the camera is made.
    BuildCameraStack();
}

// Ends the managers in a fixed order: those that use assets come first, the resource manager after
// them. It expects a root whose Init has run, since the pointers aren't tested.
void ZoEngineRoot::Destroy()
{
    HOOK_VOID(this);
    ZoObjectAnimation::Destroy();
    mRuntimeCheckUpdateMan->Release();
    mSoundMan->Destroy();
    // From here on mSoundMan is empty, so code that runs during the later steps has to test it.
    // The same goes for the other managers moved out below.
    Retire(std::move(mSoundMan));
    ZoReelixMan::Instance().ReleaseReelixMan();
    ZoReelixMan::Instance().ResumeCurSequencer(); // a pause ends with its cut-scene
    mAttackActionModule->Destroy();
    Retire(std::move(mAttackActionModule));
    mAimMan->Destroy();
    Retire(std::move(mAimMan));
    mActorEntityPool->Destroy();
    mEffectPool->Destroy();
    ZoEffectSettingManager::ReleaseInstance();
    mCamera->OnDestroy();
    mScene->Destroy();
    Retire(std::move(mScene));
    ZoFlockMan::GetInstance().Destroy();
    ZoDraxHelperUtil::Destroy();
    ZoEntityModel::ReleaseShared();
    // Comes after sounds, attacks, pools, camera and scene have ended, because those may still
    // give assets back while they do.
    mResMgr->Release();
    ZoHttpAsyncDownLoadMan::ReleaseGlobalAsyncDownLoadMan();
    ZoShadowManager::GetInstance().Destroy();
    ZoBundleCoder::Destroy();
}

void ZoEngineRoot::Update(std::uint32_t milliseconds)
{
    HOOK_VOID(this, milliseconds);
    // A pause stops the whole list below, downloads and the update check included.
    if (mPauseUpdate)
        return;
    // 16 milliseconds become 0.016 seconds. Mind the units below: the sound and aim managers are
    // given milliseconds, while the other timed steps take seconds.
    const float seconds = static_cast<float>(milliseconds) / 1000;
    // The steps are passed singly, not written as plain calls, because one of them may end the
    // root and with it the managers that the next would use.
    WhileCurrent([&] { mResMgr->Tick(); },                                     //
                 [&] { mScene->Update(seconds); },                             //
                 [&] { mCamera->Update(seconds); },                            //
                 [&] { mEffectPool->Update(seconds); },                        //
                 [&] { mAttackActionModule->Update(seconds); },                //
                 [&] { mSoundMan->Update(milliseconds); },                     //
                 [&] { mAimMan->Update(static_cast<float>(milliseconds)); },   //
                 [&] { mActorEntityPool->Update(seconds); },                   //
                 [&] { ZoFlockMan::GetInstance().Tick(seconds); },             //
                 [&] { ZoShadowManager::GetInstance().Update(); },             //
                 [&] { ZoReelixMan::Instance().Tick(engine::Time::Frame()); }, //
                 [&] { ZoMovie::GetInstance().Update(); },                     //
                 [&] { ZoRecordBundle::Get().Update(); },                      //
                 [&]
                 {
                     // The download manager is set from outside and may be null.
                     if (mAysnDownLoadMan)
                         mAysnDownLoadMan->Tick();
                 },
                 [&] { mRuntimeCheckUpdateMan->Update(seconds); });
}

void ZoEngineRoot::SetPlatformInfo(LOG_TYPE logType, int maxBundleLoads, int maxAssetLoads, bool mute)
{
    HOOK_VOID(logType, maxBundleLoads, maxAssetLoads, mute);
    // The log type is set even without a root; the remaining settings need one.
    ZoLogMan::LogType(logType);
    if (!mSystem)
        return;
    mSystem->mSoundMan->Mute(mute);
    mSystem->mResMgr->BundleLoadingMan().MaxLoadingNum = maxBundleLoads;
    mSystem->mResMgr->AssetLoadingMan().MaxLoadingNum = maxAssetLoads;
}

void ZoEngineRoot::SetCacheLevelByMemory(std::int32_t level)
{
    HOOK_VOID(level);
    // Without a root the level isn't even stored, so it has to be set again once there is one.
    if (!mSystem)
        return;
    mMemoryLevel = level;
    mSystem->mResMgr->SetLoadingLevelByMemory(level);
    mSystem->mEffectPool->SetCachedLevelByMemory(static_cast<MEMORY_LEVEL>(level));
    mSystem->mActorEntityPool->SetCachedLevelByMemory(static_cast<MEMORY_LEVEL>(level));
}

void ZoEngineRoot::WarmupShadersNeeded()
{
    HOOK_VOID();
    if (AllShadersHaveWarmup)
        return;
    ZoLogMan::LogError({"WarmupShadersNeeded BEFORE", static_cast<float>(engine::Time::Real())});
    const auto variants = engine::Cast<engine::ShaderVariants>(ResMgr()->GetAsset(ContentLayout::SHADER_VARIANTS_PATH));
    // The flag below stays false when the asset can't be loaded, so a later call tries again.
    // After a success, further calls return at the top.
    if (!variants)
        return;
    variants->WarmUp();
    AllShadersHaveWarmup = true;
    ZoLogMan::LogError({"WarmupShadersNeeded AFTER", static_cast<float>(engine::Time::Real())});
}

void ZoEngineRoot::OnDrawGizmos()
{
    HOOK_VOID(this);
    ZoDichroismLight::Get().OnDrawGizmos();
}

void ZoEngineRoot::BuildCameraStack()
{
    HOOK_VOID(this);
    if (mCamera)
        BuildBaseCameraStack(mCamera->MainCamera(), nullptr);
}

void ZoEngineRoot::BuildBaseCameraStack(engine::Camera* baseCamera, engine::Camera* otherCamera)
{
    HOOK_VOID(baseCamera, otherCamera);
    // A null camera, or one without pipeline data, leaves nothing to build.
    engine::CameraPipelineData* const data = baseCamera ? baseCamera->PipelineData() : nullptr;
    if (!data)
        return;
    // Emptied first, so that building the stack again doesn't add the same cameras twice.
    data->overlays.clear();
    if (!IsEditor())
        DlgRoot::Instance().AddUICamerasToBaseCameraStack(data->overlays);
    // Goes in last, after the cameras of the dialogs.
    if (otherCamera)
        data->overlays.emplace_back(otherCamera);
}

void ZoEngineRoot::LateUpdate()
{
    HOOK_VOID(this);
    if (mPauseUpdate)
        return;
    WhileCurrent([&] { mScene->LateUpdate(); },      //
                 [&] { mEffectPool->LateUpdate(); }, //
                 [&] { mActorEntityPool->LateUpdate(); });
}

void ZoEngineRoot::OnLevelWasLoaded()
{
    HOOK_VOID(this);
    // The resource manager enters the new scene before the camera and the scene do.
    WhileCurrent([&] { mResMgr->OnEnterScene(); }, //
                 [&] { mCamera->OnEnterScene(); }, //
                 [&] { mScene->OnEnterScene(); });
}

void ZoEngineRoot::CleaningUpMemory(bool cleanAll)
{
    HOOK_VOID(this, cleanAll);
    // Both pools clean up before the resource manager leaves the scene, so what they let go of is
    // already free by then.
    WhileCurrent([&] { mEffectPool->CleaningUpMemory(cleanAll); },      //
                 [&] { mActorEntityPool->CleaningUpMemory(cleanAll); }, //
                 [&] { mResMgr->OnLeaveScene(); });
}
