// The bundles that the game needs now.
#include "update/zoupdateingame.h"

#include "diagnostics/zologman.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamain.h"
#include "resources/zorecordbundle.h"
#include "update/downloads/zoupdatedownload.h"
#include "update/zoupdateutil.h"

using engine::Ref;

bool ZoUpdateInGame::CheckCanDownloadInRunning(const char* operation, const std::string& filePathName)
{
    HOOK(this, operation, filePathName);
    CheckAgainForRequest();
    // The reasons are tried in order, and only the first that applies is logged. The call above
    // comes before them, as it may bring up an update whose start had failed.
    const char* const reason = ZoEngineUtil::IsInReview()  ? "ZoEngineUtil.IsInReview()"
                               : !ZoLuaMain::Get()         ? "ZoLuaMain.Get() == null"
                               : ExistDownloadFinishMark() ? "ExistDownloadFinishMark"
                               : !IsUpdateInited()         ? "mIsUpdateStarted == false"
                                                           : nullptr;
    if (reason)
        ZoLogMan::LogException({operation, " Error, ", reason, " : ", filePathName});
    return !reason;
}

bool ZoUpdateInGame::IsDownloadOver() const
{
    // The loading state also serves the version check, so a success counts only once the bundles
    // have been started.
    return GetUpdateState() == UPDATE_STATE::STATE_FINISHED ||
           (IsUpdateStarted() && GetUpdateLoadingState() == UPDATE_LOADING_STATE::SUCCEED);
}

// Through the slot

void ZoUpdateInGame::DownloadBundleInRunningAsynchronous(const std::string& filePathName, const Callback& callback)
{
    HOOK_VOID(this, filePathName, callback);
    // A callback may end the update or destroy the string behind filePathName, so both are held
    // here.
    const Ref<ZoUpdateInGame> keep = this;
    const std::string path = filePathName;
    if (!CheckCanDownloadInRunning("DownloadBundleInRunningAsynchronous", path))
        return callback(false);
    // In this mode a known bundle is fetched beside the slot. An unknown path goes on to the
    // slot's requests and fails there once the version check is over.
    if (const Ref<ZoAssetItem> item = IsFindingMissingBundleMode ? mCheckVersionMan->GetAssetItem(path) : nullptr)
        return DownloadOneBundleAsynchronous(item, callback);
    // Determined before the request is added, since serving it can change the state. A request
    // that has been answered in the meantime needs no question.
    const bool hasToAsk = NeedNotifyDownloadBundle();
    if (!hasToAsk)
        ZoLogMan::LogMsg({"DownloadBundleInRunningAsynchronous : ", path});
    DownloadBundleImmediately(path, callback);
    if (hasToAsk && mRequests.Has(path))
        AskThePlayer(path);
}

/// Lets the scripts ask the player. An error in them must not reach the resource manager, which is in the middle of its
/// tick.
void ZoUpdateInGame::AskThePlayer(const std::string& filePathName)
try
{
    if (ZoLuaMain* const scripts = ZoLuaMain::Get())
        scripts->ZoUpdateInGame_NotifyDownloadBundle(filePathName, [self = Ref(this)]
                                                     { self->SetAutoUpdateOnSetNoWifiAskState(true); });
}
catch (const std::exception& error)
{
    ZoLogMan::LogException(error);
}

bool ZoUpdateInGame::NeedNotifyDownloadBundle() const
{
    HOOK(this);
    // No question is needed once the bundles are being fetched, or on Wi-Fi where
    // IsWifiAutoDownload allows it. On the Ostrevan channel Wi-Fi alone is not enough.
    return !IsFindingMissingBundleMode && !(IsWifiAutoDownload() && ZoUpdateUtil::IsCurrentNetworkWiFi()) &&
           !IsUpdateStarted();
}

void ZoUpdateInGame::DownloadBundleImmediately(const std::string& filePathName, const Callback& callback)
{
    HOOK_VOID(this, filePathName, callback);
    // Comes before the request is served: a failed check that still stands would make
    // SettleKnownRequests fail the new request at once.
    CheckAgainForRequest();
    mRequests.Add(filePathName, callback);
    ServeRequests();
}

void ZoUpdateInGame::CancelDownloadBundleCallback(const std::string& filePathName, const Callback& callback)
{
    HOOK_VOID(this, filePathName, callback);
    mRequests.Withdraw(filePathName, callback);
    mFindingRequests.Withdraw(filePathName, callback);
}

void ZoUpdateInGame::ServeRequests()
{
    const Ref<ZoUpdateInGame> keep = this;
    if (IsUpdateStarted() && IsIdle() && GetImmediatelyDownloadAssetItem())
        StartSlot(nullptr);
    // The callbacks come last, when the slot and the results are in order, since they may make new
    // requests or end the update.
    SettleKnownRequests();
    mRequests.Deliver();
    mFindingRequests.Deliver();
}

void ZoUpdateInGame::SettleKnownRequests()
{
    if (HasEnded())
        mFindingRequests.FailAll();
    const bool hasCheckFailed =
        GetUpdateState() == UPDATE_STATE::STATE_CHECK_VERSION && GetUpdateLoadingState() == UPDATE_LOADING_STATE::ERROR;
    // After a failed check the game is not kept waiting for the next try, which may be minutes
    // away: all open requests fail now.
    if (HasEnded() || hasCheckFailed || IsCheckLeftOut())
        return mRequests.FailAll();
    if (!IsCheckOver())
        return;
    for (const std::string& path : mRequests.Paths())
    {
        const Ref<ZoAssetItem> item = mCheckVersionMan->GetAssetItem(path);
        if (!item)
            ZoLogMan::LogError({"DownloadBundleInRunningAsynchronous: not find assetitem ", path});
        // An unknown path fails. A known one succeeds when it is already downloaded or the whole
        // download is over; otherwise it stays open.
        if (!item || IsDownloadOver() || IsAssetItemDownloaded(*item))
            mRequests.Settle(path, item != nullptr);
    }
}

Ref<ZoAssetItem> ZoUpdateInGame::GetImmediatelyDownloadAssetItem()
{
    HOOK(this);
    SettleKnownRequests();
    // The bundle that the slot is at is passed over: with requests for A and B and the slot at A,
    // this gives B.
    for (const std::string& path : mRequests.Paths())
        if (!IsAsynDownloading(path))
            return mCheckVersionMan->GetAssetItem(path);
    return nullptr;
}

Ref<ZoAssetItem> ZoUpdateInGame::GetNextAssetItem(const Ref<ZoAssetItem>& item)
{
    HOOK_OVER(ZoUpdateBase::GetNextAssetItem(item), this, item);
    if (const Ref<ZoAssetItem> requested = GetImmediatelyDownloadAssetItem())
    {
        // Kept only at the first of several requests. With the slot at item 5 and requests for A
        // and B, the call that picks B gets A as its item, and 5 must not be lost.
        if (!mAssetItemBeforeImmediatelyDownload)
            mAssetItemBeforeImmediatelyDownload = item;
        ZoLogMan::LogMsg(
            {"Begin download InGame GetNextAssetItem - immediatelyDownloadAssetItem: ", requested->AssetPath});
        return requested;
    }
    if (IsFindingMissingBundleMode)
        return nullptr;
    // Taking the kept place also clears it: after A and B the list goes on from 5, and the next
    // call goes by its own item again.
    const Ref<ZoAssetItem> next =
        ZoUpdateBase::GetNextAssetItem(std::exchange(mAssetItemBeforeImmediatelyDownload, std::nullopt).value_or(item));
    if (next)
        ZoLogMan::LogMsg({"Begin download InGame GetNextAssetItem - normal: ", next->AssetPath});
    return next;
}

void ZoUpdateInGame::OnEachBundleLoaded(const std::string& filePathName, bool succeed)
{
    HOOK_OVER_VOID(ZoUpdateBase::OnEachBundleLoaded(filePathName, succeed), this, filePathName, succeed);
    ZoLogMan::LogMsg({"Download finished ingame, filePathName : ", filePathName, " succeed : ", succeed});
    ZoUpdateBase::OnEachBundleLoaded(filePathName, succeed);
    // A bundle came through, so the next failure starts with the short pause again.
    if (succeed)
        mPause = FIRST_PAUSE;
    CheckInvokeImmediatelyDownloadCallback(filePathName, succeed);
}

void ZoUpdateInGame::CheckInvokeImmediatelyDownloadCallback(const std::string& filePathName, bool succeed)
{
    HOOK_VOID(this, filePathName, succeed);
    // A failure is an answer too: the request is closed with false, and the game has to ask again.
    // The callback runs when ServeRequests delivers the result.
    const bool wasRequested = mRequests.Settle(filePathName, succeed);
    if (!succeed)
        return;
    if (const Ref<ZoAssetItem> item = mCheckVersionMan->GetAssetItem(filePathName);
        item && wasRequested && IsFindingMissingBundleMode)
        ZoRecordBundle::Get().UpdateMissingBundle(item);
    ZoLogMan::LogMsg({"CheckInvokeImmediatelyDownloadCallback: ", filePathName});
}

// Beside the slot

bool ZoUpdateInGame::DownloadBundleInRunningSynchronous(const std::string& filePathName)
{
    HOOK(this, filePathName);
    const Ref<ZoUpdateInGame> keep = this;
    const std::string path = filePathName;
    ZoLogMan::LogMsg({"DownloadBundleInRunningSynchronous, name = ", path});
    if (!CheckCanDownloadInRunning("DownloadBundleInRunningSynchronous", path))
        return false;
    const Ref<ZoAssetItem> item = mCheckVersionMan->GetAssetItem(path);
    if (!item)
    {
        ZoLogMan::LogError({"DownloadBundleInRunningSynchronous: not find assetitem ", path});
        return false;
    }
    // Nothing is cancelled yet. OnFetchedSynchronously ends the slot's download only after a
    // success, so it can go on when this one fails.
    if (IsAsynDownloading(path))
        ZoLogMan::LogError({"CancelDownloadInAsynchronous filePathName = ", path});
    const bool isFetched = DownloadOneBundleSynchronous(item);
    if (isFetched)
        OnFetchedSynchronously(item);
    ZoLogMan::LogMsg({"DownloadBundleInRunningSynchronous finished, name = ", path});
    return isFetched;
}

bool ZoUpdateInGame::DownloadOneBundleSynchronous(const Ref<ZoAssetItem>& item)
{
    HOOK(this, item);
    // The slot rests while this download blocks. Afterwards the earlier value is put back instead
    // of false, or a pause set elsewhere would be lifted.
    const bool wasPaused = mIsPaused;
    SetAsynDownloadPause(true);
    const bool isFetched = mHttpDownloadMan && Ref(mHttpDownloadMan)->DownloadSynchronous(DownloadOf(item));
    SetAsynDownloadPause(wasPaused);
    return isFetched;
}

void ZoUpdateInGame::OnFetchedSynchronously(const Ref<ZoAssetItem>& item)
{
    const std::string& path = item->AssetPath;
    const bool wasRequested = mRequests.Settle(path, true);
    // When the slot is at the same bundle, its download is ended as a success and nothing is
    // counted here. Otherwise the item is added to the progress, unless the whole download is
    // over.
    if (const Ref<ZoUpdateDownload> slot = IsAsynDownloading(path))
    {
        ZoLogMan::LogMsg({"DownloadBundleInRunningSynchronous finished, clear AsynDownloading info, name = ", path});
        slot->downloadMan->CancelDownloadCallbackSuccess();
    }
    else if (!IsDownloadOver())
    {
        AddAssetItemToUpdateProgress(item);
        EndDownloadIfComplete(); // it may be the one that the slot had failed at
    }
    if (wasRequested)
        ZoLogMan::LogMsg(
            {"DownloadBundleInRunningSynchronous finished, clear mFilePathNamesToImmediatelyDownload info, name = ",
             path});
    if (IsFindingMissingBundleMode)
        NoteMissingBundle(item, "同步");
    ServeRequests();
}

/// Fetches a bundle beside the slot. The download manager takes only one, so a request for another bundle replaces the
/// earlier one.
void ZoUpdateInGame::DownloadOneBundleAsynchronous(const Ref<ZoAssetItem>& item, const Callback& callback)
{
    HOOK_VOID(this, item, callback);
    if (!mFindingRequests.Has(item->AssetPath))
    {
        // With A under way, a request for B fails A's callbacks, while a second request for A only
        // joins the running download.
        mFindingRequests.FailAll();
        const Ref<ZoDownloadParam> download = DownloadOf(item);
        download->ResultCallBack = [self = Ref(this), item](bool succeeded)
        { self->mFindingRequests.Settle(item->AssetPath, succeeded); };
        mHttpDownloadMan->DownloadAsynchronous(download);
    }
    mFindingRequests.Add(item->AssetPath, callback);
    NoteMissingBundle(item, "异步");
    ServeRequests();
}

void ZoUpdateInGame::NoteMissingBundle(const Ref<ZoAssetItem>& item, const char* how)
{
    // Logged as an exception although the text says that it is none. It tells that the package
    // lacked this bundle, whether it was loaded synchronously or asynchronously, and that it goes
    // into the small package's list.
    ZoLogMan::LogException({"(验包模式日志，不是异常) ", how, "加载时，包内缺少资源，已自动加入小包文件 : \n",
                            item->AssetPath, item->AssetPath});
    ZoRecordBundle::Get().UpdateMissingBundle(item);
}
