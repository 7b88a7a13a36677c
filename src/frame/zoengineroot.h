#pragma once

#include "diagnostics/zologman.h"
#include "engine/core/checked.h"

#include <cstdint>
#include <memory>
#include <string>

enum class RES_LOAD_TYPE
{
    RESLOAD_NONE = 0,
    RESLOAD_FROM_BUNDLE = 1,
    RESLOAD_FROM_RESOURCES = 2,
    RESLOAD_FROM_RESOURCES_AND_BUNDLE = 3
};

enum class MEMORY_LEVEL
{
    MEMORY_LOW = 1,
    MEMORY_MIDDLE = 2,
    MEMORY_HIGH = 3,
    MEMORY_PERFECT = 4
};

namespace engine
{
class Camera;
}
class ZoAimMan;
class ZoAttackActionMan;
class ZoAudioMan;
class ZoCamera;
class ZoActorEntityPool;
class ZoEffectPool;
class ZoHttpAsyncDownLoadMan;
class ZoPackageMan;
class ZoResourceMan;
class ZoRuntimeCheckUpdateMan;
class ZoScene;

/// Owns and ticks the managers of the engine layer. Everybody finds them here.
class ZoEngineRoot : public engine::Watched
{
public:
    ZoEngineRoot();
    ~ZoEngineRoot() override;

    /// Ends the root that runs, if there is one, and starts a new one.
    static void InitRoot(RES_LOAD_TYPE loadType, LOG_TYPE logType, bool editor);
    /// Destroys the root and makes a new one with the same load mode.
    static void Reset();
    static void DestroyRoot();
    void OnDestory();

    static engine::Checked<ZoEngineRoot> Root() { return engine::Checked(mSystem.get()); }
    static bool IsRunning() { return mSystem != nullptr; }

    /// The managers; each is null when there is no root.
    static engine::Checked<ZoResourceMan> ResMgr() { return Manager(&ZoEngineRoot::mResMgr); }
    static engine::Checked<ZoScene> Scene() { return Manager(&ZoEngineRoot::mScene); }
    static engine::Checked<ZoAudioMan> SoundMan() { return Manager(&ZoEngineRoot::mSoundMan); }
    static engine::Checked<::ZoAttackActionMan> ZoAttackActionMan()
    {
        return Manager(&ZoEngineRoot::mAttackActionModule);
    }
    static engine::Checked<::ZoAimMan> ZoAimMan() { return Manager(&ZoEngineRoot::mAimMan); }
    static engine::Checked<ZoEffectPool> EffectPool() { return Manager(&ZoEngineRoot::mEffectPool); }
    static engine::Checked<::ZoCamera> ZoCamera() { return Manager(&ZoEngineRoot::mCamera); }
    static engine::Checked<ZoActorEntityPool> ActorEntityPool() { return Manager(&ZoEngineRoot::mActorEntityPool); }
    static engine::Checked<ZoPackageMan> PackageMan() { return Manager(&ZoEngineRoot::mPackageMan); }
    static engine::Checked<ZoRuntimeCheckUpdateMan> RuntimeCheckUpdateMan()
    {
        return Manager(&ZoEngineRoot::mRuntimeCheckUpdateMan);
    }
    /// The manager of downloads in the background. It is null until somebody needs it.
    static engine::Checked<ZoHttpAsyncDownLoadMan> AysnDownLoadMan()
    {
        return Manager(&ZoEngineRoot::mAysnDownLoadMan);
    }
    static void AysnDownLoadMan(ZoHttpAsyncDownLoadMan* downloads);

    static ZoScene* SceneImp() { return Root()->mScene.get(); }
    static void SceneImp(std::unique_ptr<ZoScene> scene);

    // Without a root these tell of an editor that loads nothing from bundles.
    static bool IsEditor() { return !mSystem || mSystem->mbEditor; }
    static void SetEditor(bool editor);
    static bool LoadFromBundle() { return mSystem && mSystem->mResLoadType == RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE; }
    // These throw when there is no root.
    static bool LoadFromResource() { return Root()->mResLoadType == RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES; }
    static bool LoadFromBundleAndRes()
    {
        return Root()->mResLoadType == RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES_AND_BUNDLE;
    }
    static RES_LOAD_TYPE ResLoadType() { return Root()->mResLoadType; }
    static void ResLoadType(RES_LOAD_TYPE type) { Root()->mResLoadType = type; }
    static bool PauseUpdate() { return Root()->mPauseUpdate; }
    static void PauseUpdate(bool pause) { Root()->mPauseUpdate = pause; }

    /// The folder for logs, databases, downloaded content and other files of the run.
    static const std::string& PersistentDataPath();
    static void PersistentDataPath(std::string path);
    /// The memory level of the device, 1 to 4; 0 until the start has set it.
    static int MemoryLevel() { return mMemoryLevel; }
    static void MemoryLevel(int level) { mMemoryLevel = level; }
    static bool IsLowMemoryIphone();
    static bool IsIosLowMemoryIphone();
    /// Whether bundle files on disk have coded names; see ZoBundleCoder.
    static bool HasBase64Coder() { return mHasBase64Coder; }
    static void HasBase64Coder(bool coded) { mHasBase64Coder = coded; }

    static inline bool DebugAABBBox = false; // actors show their bounds
    // Only scripts read and write these switches.
    static inline bool IsEnableGarCode = false, InPack = false;

    /// Sets how the log is written, how much is loaded at once, and whether the game is silent.
    static void SetPlatformInfo(LOG_TYPE logType, int maxBundleLoads, int maxAssetLoads, bool mute);
    /// Sets the memory level, and with it what is kept loaded.
    static void SetCacheLevelByMemory(std::int32_t level);
    /// Compiles the shaders that the game will need, once in a run.
    static void WarmupShadersNeeded();
    static inline bool AllShadersHaveWarmup = false;

    /// Sets what is drawn on top of a camera: the cameras of the dialogs, then the other one.
    static void BuildBaseCameraStack(engine::Camera* baseCamera, engine::Camera* otherCamera);
    /// Sets what is drawn on top of the game's camera: the cameras of the dialogs.
    void BuildCameraStack();
    /// Draws debug lines for the editor.
    void OnDrawGizmos();

    void Update(std::uint32_t milliseconds);
    void LateUpdate();
    /// Writes the summary log again every 5 s, when the game runs from bundles.
    void UpdateLogTime();
    float LogTime = 0;
    /// Called when the engine has loaded a scene.
    void OnLevelWasLoaded();
    /// Frees what is cached and what nobody holds any more.
    void CleaningUpMemory(bool cleanAll);

private:
    template <class T>
    static engine::Checked<T> Manager(std::unique_ptr<T> ZoEngineRoot::*manager)
    {
        return engine::Checked(mSystem ? ((*mSystem).*manager).get() : nullptr);
    }
    template <class T>
    static engine::Checked<T> Manager(engine::Ref<T> ZoEngineRoot::*manager)
    {
        return engine::Checked(mSystem ? ((*mSystem).*manager).Identity() : nullptr);
    }

    void Init();
    void Destroy();
    /// Runs the steps one after the other, until a script ends this root in one of them.
    template <class... Steps>
    void WhileCurrent(Steps... steps)
    {
        (void)((mSystem.get() == this && !mIsChanging && (steps(), true)) && ...);
    }

    static inline std::unique_ptr<ZoEngineRoot> mSystem;
    static inline std::string mPersistentDataPath;
    static inline int mMemoryLevel = 0;
    static inline bool mHasBase64Coder = false;

    std::unique_ptr<ZoPackageMan> mPackageMan;
    std::unique_ptr<ZoResourceMan> mResMgr;
    std::unique_ptr<ZoRuntimeCheckUpdateMan> mRuntimeCheckUpdateMan;
    engine::Ref<ZoHttpAsyncDownLoadMan> mAysnDownLoadMan;
    std::unique_ptr<ZoScene> mScene;
    std::unique_ptr<ZoAudioMan> mSoundMan;
    std::unique_ptr<::ZoAttackActionMan> mAttackActionModule;
    engine::Ref<ZoEffectPool> mEffectPool;
    engine::Ref<::ZoCamera> mCamera;
    std::unique_ptr<::ZoAimMan> mAimMan;
    engine::Ref<ZoActorEntityPool> mActorEntityPool;
    RES_LOAD_TYPE mResLoadType = RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES_AND_BUNDLE;
    bool mbEditor = false;
    bool mPauseUpdate = false;
    bool mIsChanging = true; // while its managers are made or ended, scripts can neither end nor replace it
};
