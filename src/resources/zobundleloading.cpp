/*
 * Carries one bundle from a request to an opened bundle. BeginLoad looks for the file and, when
 * there is none, starts one download and is called again later. The opening then runs in the
 * engine while Update polls it, or happens on the spot in LoadSynchronous. Whatever the result, it
 * goes through End, which settles the state, detaches the load from its bundle and calls the
 * callbacks.
 */
#include "resources/zobundleloading.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "frame/zoengineroot.h"
#include "resources/zoassetloadingman.h"
#include "resources/zoassetman.h"
#include "resources/zoresourceman.h"
#include "resources/zowwwutil.h"

using engine::Ref;

ZoBundleLoading::ZoBundleLoading(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode)
    : mBundle(&bundle), mAssetMan(assetMan), mPriority(priority), mMode(mode)
{
}

// Drops the load without calling the callbacks or changing State, and can be repeated. The
// bundle's Loading is cleared only while it still points here, so that a newer load of the same
// bundle is not detached.
void ZoBundleLoading::Release()
{
    HOOK_VOID(this);
    CancelCallbackFromURL();
    CancelAsynLoading();
    if (mBundle->Loading == this)
        mBundle->Loading = nullptr;
}

std::string ZoBundleLoading::FindFile() const
{
    HOOK(this);
    return ZoWWWUtil::GetBundleFilePathForLoadFromFile(mBundle->GetLoadBundleName(), FromStreamingAssets);
}

bool ZoBundleLoading::BeginLoad()
{
    HOOK(this);
    if (!CanStartLoad())
        return false;
    if (mMode == LOAD_ASYNC::SYNC)
    {
        LoadSynchronous();
        return true;
    }
    const std::string file = FindFile();
    // Only one download is tried. The first call finds no file and starts it, calls during the
    // download stop at CanStartLoad, and the call after it looks for the file again. If there is
    // still none, mDownload is no longer None and the load ends as Dead below.
    if (file.empty() && mDownload == LoadState::None)
    {
        StartLoadBundleFromURLASynchronous();
        return false;
    }
    State = LoadState::Loading;
    LoadTime = static_cast<float>(engine::Time::Real());
    if (file.empty())
        End(nullptr, LoadState::Dead);
    else
        mLoadRequest = engine::Bundle::OpenAsync(file);
    return true;
}

void ZoBundleLoading::StartLoadBundleFromURLASynchronous()
{
    HOOK_VOID(this);
    // Set before the call, because the answer may come from within it, and its Done must not be
    // overwritten.
    mDownload = LoadState::Loading;
    if (download)
        download(mBundle->BundleName, {this, &ZoBundleLoading::BundleLoadedFromURL});
    else
        BundleLoadedFromURL(false);
}

bool ZoBundleLoading::StartLoadBundleFromURLSynchronous() const
{
    HOOK(this);
    return downloadNow(mBundle->BundleName);
}

// A failure is only logged here. The load itself ends at the next BeginLoad, when the file is
// still not found.
void ZoBundleLoading::BundleLoadedFromURL(bool succeeded)
{
    HOOK_VOID(this, succeeded);
    mDownload = LoadState::Done;
    if (!succeeded)
        ZoLogMan::LogError({"BundleLoadedFromURL no succed! ", mBundle->BundleName});
}

void ZoBundleLoading::CancelCallbackFromURL()
{
    HOOK_VOID(this);
    if (mDownload != LoadState::Loading)
        return;
    mDownload = LoadState::Done;
    withdraw(mBundle->BundleName, {this, &ZoBundleLoading::BundleLoadedFromURL});
}

void ZoBundleLoading::Update()
{
    HOOK_VOID(this);
    if (!mLoadRequest)
        return;
    // Asked before the time limit, so a request that completes in the very frame where the limit
    // is reached still counts.
    if (IsAssetbundleLoaded())
        return End(mLoadRequest->Result());
    // Only time with a pending request is counted, not the download. With a limit of 15 and frames
    // of 1/30 second, the load is given up after about 450 updates.
    mBeginLoadTime += engine::Time::Frame();
    if (mBeginLoadTime < static_cast<float>(MaxLoadTime))
        return;
    ZoLogMan::LogMsg({"dead link: ", mBundle->BundleName});
    End(nullptr, LoadState::Dead);
}

void ZoBundleLoading::LoadSynchronous()
{
    HOOK_VOID(this);
    if (mLoadRequest) // reading its result waits for it
        return TriggerCallbackSuccess(mLoadRequest->Result());
    // The path has to be looked up again after a download, since the first answer was empty. A
    // bundle that is null is passed to End all the same, so that those who wait are told.
    std::string file = FindFile();
    if (file.empty() && StartLoadBundleFromURLSynchronous())
        file = FindFile();
    const Ref<engine::Bundle> bundle = engine::Bundle::Open(file);
    if (!bundle)
        ZoLogMan::LogError(
            {"LoadBundleSynchronous, bundle is null! bundle name = ", mBundle->BundleName, " filepathname = ", file});
    End(bundle);
}

void ZoBundleLoading::End(const Ref<engine::Bundle>& loaded, LoadState state)
{
    HOOK_VOID(this, loaded, state);
    State = state;
    if (!loaded)
        mAssetMan.ReleaseInLoadBundleError(*mBundle);
    // Done before the callbacks run, so that one which asks for the bundle again after a failure
    // is not turned away because of this load.
    Release();
    mAssetBundle = loaded;
    if (mBundle->SetAssetBundle(loaded))
        mAssetMan.AddLoadedBundle(*mBundle);
    // The event is emptied before it is called. Each callback thus runs once at most, and one
    // added meanwhile is not called by this pass.
    std::exchange(mCallAction, {})(mBundle->BundleName, *this);
    ZoEngineRoot::ResMgr()->AssetLoadingMan().OnLoadBundle();
}

void ZoBundleLoading::TriggerCallbackSuccess(const Ref<engine::Bundle>& loaded)
{
    HOOK_VOID(this, loaded);
    ZoLogMan::LogError({"CancelAsynLoadingCallbackSuccess , bundleloading, bundle name = ", mBundle->BundleName});
    End(loaded);
}

void ZoBundleLoading::CancelAsynLoading()
{
    HOOK_VOID(this);
    if (const Ref<engine::BundleRequest> request = std::exchange(mLoadRequest, nullptr))
        request->Cancel();
}

bool ZoBundleLoading::CanStartLoad() const
{
    HOOK(this);
    return mDownload != LoadState::Loading;
}

bool ZoBundleLoading::IsAssetbundleLoaded() const
{
    HOOK(this);
    return mLoadRequest && mLoadRequest->IsDone();
}

engine::Bundle* ZoBundleLoading::GetAssetBundle() const
{
    HOOK(this);
    return mAssetBundle;
}

void ZoBundleLoading::AddBundleCallBack(const engine::Callback<void(const std::string&, ZoBundleLoading&)>& callback)
{
    HOOK_VOID(this, callback);
    mCallAction += callback;
}

// Delete does not mean success: a bundle that failed to open ends in it too. IsValid tells the two
// apart.
bool ZoBundleLoading::CanDestroy() const
{
    HOOK(this);
    return State == LoadState::Delete || State == LoadState::Dead;
}

bool ZoBundleLoading::IsFinished() const
{
    HOOK(this);
    return CanDestroy();
}

bool ZoBundleLoading::IsValid() const
{
    HOOK(this);
    return static_cast<bool>(mAssetBundle);
}

void ZoBundleLoading::AddAssetCallBack(const ZoAssetLoadParam& asset)
{
    HOOK_VOID(this, asset);
    ZoAssetLoadingMan& queue = ZoEngineRoot::ResMgr()->AssetLoadingMan();
    // A path that is already queued keeps its one entry, and the new request is added to that.
    ZoAssetLoading* const loading = queue.GetLoadAsset(asset.Name);
    (loading ? *loading : queue.PrepareLoadAsset(asset)).ResetParamInfo(asset, nullptr);
}

bool ZoBundleLoading::ReleaseAssetCallBack(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    return ZoEngineRoot::ResMgr()->AssetLoadingMan().ReleaseAssetCallback(path, callback);
}

// Without a request this gives 1, which holds before the start, during a download and after the
// end. It must not be read as a sign that the load is over.
float ZoBundleLoading::GetProgerss() const
{
    HOOK(this);
    return mLoadRequest ? mLoadRequest->Progress() : 1;
}
