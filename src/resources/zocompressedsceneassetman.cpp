/*
 * Changes from one scene to another when scenes lie in bundles. GetScene swaps the held bundle and
 * requests the new one; once that is there, OnLoadBundle goes on to LoadScene, and
 * OnSceneLevelLoaded or OnSceneFailed concludes the change. mNewScene is the scene asked for and
 * mCurScene the one last handed to the engine, while mState tells which of these reports is still
 * expected.
 */
#include "resources/zocompressedsceneassetman.h"

#include "diagnostics/zologman.h"
#include "engine/core/scene.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

using State = ZoCompressedSceneAssetMan::SCENE_LOADING_STATE;

ZoCompressedSceneAssetMan::ZoCompressedSceneAssetMan(ZoDLCMan& parent) : ZoAssetMan(parent)
{
    engine::Scenes::failed += {this, &ZoCompressedSceneAssetMan::OnSceneFailed};
}

// The event outlives this object, so the handler has to be taken out with the same pair that was
// added.
ZoCompressedSceneAssetMan::~ZoCompressedSceneAssetMan()
{
    engine::Scenes::failed -= {this, &ZoCompressedSceneAssetMan::OnSceneFailed};
}

const char* ZoCompressedSceneAssetMan::StateName() const
{
    // Indexed by the value of mState, so the names must stay in the order of the enumeration.
    constexpr const char* STATES[] = {"NONE",
                                      "SCENE_BUNDLE_LOADING",
                                      "SCENE_BUNDLE_CHANGED_LOADING",
                                      "SCENE_BUNDLE_CHANGE_LOADED",
                                      "SCENE_BUNDLE_LOADED",
                                      "SCENE_LOADING",
                                      "SCENE_LOADED"};
    return STATES[static_cast<int>(mState)];
}

std::string ZoCompressedSceneAssetMan::Situation() const
{
    return std::string(" state: ") + StateName() + " curscene: " + mCurScene + " newscene: " + mNewScene;
}

bool ZoCompressedSceneAssetMan::GetScene(const std::string& path, const engine::Callback<void()>& callback)
{
    HOOK(this, path, callback);
    if (path.empty())
    {
        ZoLogMan::LogMsg({"SceneMan: can not find scene scenename is empty! ", Situation()});
        return false;
    }
    // Refuses a scene that is already shown or on its way. After LeaveScene has cleared mCurScene,
    // a scene that was fully loaded can be requested again.
    if (path == mNewScene && (path == mCurScene || mState != State::SCENE_LOADED))
    {
        ZoLogMan::LogMsg({"SceneMan: load the same scene of ", path, Situation()});
        return false;
    }
    ZoBundle* bundle = GetBundle(path);
    if (!bundle)
    {
        ZoLogMan::LogException({"can not find scene in bundlemap of ", path, Situation()});
        // The callback is called on this way out only; a request that is accepted does not call
        // it.
        callback();
        return false;
    }
    mNewScene = path;
    ReleaseSceneBundle();
    mSceneBundle = bundle;
    // The reference is entered under the bundle's own name with this manager as holder.
    // ReleaseSceneBundle has to give back exactly the same pair.
    bundle->AddAssetReference(bundle->BundleName, this);

    // The CHANGED state records that the engine was still loading an earlier scene when this one
    // was requested.
    mState = mState == State::SCENE_LOADING ? State::SCENE_BUNDLE_CHANGED_LOADING : State::SCENE_BUNDLE_LOADING;
    ZoLogMan::LogMsg({bundle->IsLoaded() ? "GetScene of bundle is loaded" : "GetScene of load scenebundle ",
                      bundle->BundleName, Situation()});
    LoadBundleAndDependencies(*bundle, LOADPRIORITY::HIGHEST, LOAD_ASYNC::SYNC);
    // The bundle may be settled already, loaded or failed, and then the change goes on at once.
    // Otherwise Tick notices when it stops loading.
    if (!bundle->IsLoading())
        OnLoadBundle();
    return true;
}

void ZoCompressedSceneAssetMan::ReleaseSceneBundle()
{
    HOOK_VOID(this);
    // Taken out of the member first, so that a second call finds nothing to release.
    const engine::Ref<ZoBundle> bundle = std::exchange(mSceneBundle, nullptr);
    if (!bundle)
        return;
    ZoLogMan::LogMsg({"先卸载当前场景bundle ", bundle->BundleName, " curscene: ", mCurScene, " newscene: ", mNewScene});
    bundle->ReleaseAssetReference(bundle->BundleName, this);
    if (!bundle->IsLoaded())
        return; // one that arrives now goes with the next tick
    if (bundle->CanUnLoad(true))
        ReleaseBundle(*bundle);
    else
        ZoLogMan::LogError("请程序查看是什么情况！！！！！！！！");
}

bool ZoCompressedSceneAssetMan::HasAssetLoaded(const std::string& path) const
{
    HOOK_OVER(ZoAssetMan::HasAssetLoaded(path), this, path);
    return false;
}

void ZoCompressedSceneAssetMan::Tick()
{
    HOOK_OVER_VOID(ZoAssetMan::Tick(), this);
    // In these two states mSceneBundle is set. That it no longer loads covers success and failure
    // alike, and OnLoadBundle tells them apart.
    if ((mState == State::SCENE_BUNDLE_LOADING || mState == State::SCENE_BUNDLE_CHANGED_LOADING) &&
        !mSceneBundle->IsLoading())
        OnLoadBundle();
    ZoAssetMan::Tick();
}

void ZoCompressedSceneAssetMan::OnLoadBundle()
{
    HOOK_VOID(this);
    // A loaded bundle that lacks one of its dependencies is treated like one that failed.
    if (mSceneBundle->IsLoaded() && mSceneBundle->AreDependenciesLoaded())
    {
        mState = mState == State::SCENE_BUNDLE_CHANGED_LOADING ? State::SCENE_BUNDLE_CHANGE_LOADED
                                                               : State::SCENE_BUNDLE_LOADED;
        ZoLogMan::LogMsg({"OnLoadBundle of set bundle begin load scene: ", mSceneBundle->BundleName, Situation()});
        return LoadScene();
    }
    ZoLogMan::LogMsg(
        {"OnLoadBundle of loading bundle failed: ", mSceneBundle->BundleName, " isdone: ", true, Situation()});
    GiveUp();
}

void ZoCompressedSceneAssetMan::OnSceneFailed(const std::string& name)
{
    HOOK_VOID(this, name);
    // Reports about other scenes, or ones that come when no scene is being loaded, are ignored.
    if (mState != State::SCENE_LOADING || name != SceneName())
        return;
    ZoLogMan::LogError({"the scene could not be loaded: ", name, Situation()});
    // Restored before GiveUp, which copies it to mNewScene. When going from A to B fails, both
    // names are A again, the state is SCENE_LOADED, and B can be requested anew.
    mCurScene = mSceneBefore;
    GiveUp();
}

void ZoCompressedSceneAssetMan::GiveUp()
{
    ReleaseSceneBundle();
    mNewScene = mCurScene; // so that the same scene can be asked for again
    // Without an earlier scene to fall back on, as when the very first one fails, it returns to
    // NONE.
    mState = mCurScene.empty() ? State::NONE : State::SCENE_LOADED;
}

void ZoCompressedSceneAssetMan::LoadScene()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg({"LoadScene curstate: ", StateName(), " begin load scene: ", mNewScene});
    mSceneBefore = std::exchange(mCurScene, mNewScene);
    // Set before the engine is called, so that a failure reported from within the call is not
    // ignored by OnSceneFailed.
    mState = State::SCENE_LOADING;
    engine::Scenes::Load(SceneName());
}

// The engine's reports and its active scene are compared with this short name, not with the path.
std::string ZoCompressedSceneAssetMan::SceneName() const
{
    return ZoEngineFileUtil::GetFileNameWithoutExtentByPathName(mNewScene);
}

void ZoCompressedSceneAssetMan::LeaveScene()
{
    HOOK_VOID(this);
    mCurScene.clear();
}

// False means that the report belongs to an older scene. If B is requested while A is loading, A's
// arrival finds B's bundle awaited and is passed over.
bool ZoCompressedSceneAssetMan::OnSceneLevelLoaded()
{
    HOOK(this);
    ZoLogMan::LogMsg(
        {"OnSceneLevelLoaded curstate: ", StateName(), " mNewScene: ", mNewScene, " mCurScene: ", mCurScene});
    const bool isLoading = mState == State::SCENE_LOADING;
    const bool awaitsBundle = mState == State::SCENE_BUNDLE_LOADING || mState == State::SCENE_BUNDLE_CHANGED_LOADING;
    // The name alone is not enough: when a scene is loaded again, the old one has the same name,
    // so it also matters whether the engine is still loading it.
    const bool isOlder = engine::Scenes::Active().Name() != SceneName() || engine::Scenes::IsLoading(SceneName());
    if (awaitsBundle || (isLoading && isOlder))
        return false; // the newer one is still to come
    if (isLoading)
        mState = State::SCENE_LOADED;
    return true;
}

void ZoCompressedSceneAssetMan::Release()
{
    HOOK_OVER_VOID(ZoAssetMan::Release(), this);
    ZoAssetMan::Release();
    ZoLogMan::LogMsg({"Release: ", StateName(), " mNewScene: ", mNewScene, " mCurScene: ", mCurScene});
    mSceneBundle = nullptr;
    mNewScene.clear();
    mCurScene.clear();
    // With NONE, a late failure report for a scene that was still loading has no effect.
    mState = State::NONE;
}
