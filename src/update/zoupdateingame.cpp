/*
 * Runs the background update of a small package through one shared instance, which Get makes on
 * demand and OnEndUpdate drops. Each tick runs the base class's states, then retries after a
 * failure, then answers the requests for bundles. Failure is read from the base's states, and a
 * retry goes back to the stage that failed: the start, the version check or the bundles. The hooks
 * that would show something do nothing.
 */
#include "update/zoupdateingame.h"

#include "diagnostics/zologman.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/zoupdateaddressutil.h"
#include "update/zoupdateutil.h"

#include <algorithm>

using engine::Ref;

namespace
{

constexpr UpdaterFiles IN_GAME_FILES{.directory = &ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY,
                                     .progress = &ZoUpdateUtil::UPDATE_INGAME_PROGRESS_FILE,
                                     .localVersion = &ZoUpdateUtil::UPDATE_INGAME_LOCAL_VERSION_FILE,
                                     .serverVersion = &ZoUpdateUtil::UPDATE_INGAME_TMP_FILE,
                                     .nameOnServer = ZoUpdateUtil::VersionName};

} // namespace

Ref<ZoUpdateInGame> ZoUpdateInGame::msInstance;

ZoUpdateInGame::ZoUpdateInGame() : ZoUpdateBase(UPDATE_PROCESS_TYPE::UPDATE_IN_GAME, IN_GAME_FILES, 1) {}

Ref<ZoUpdateInGame> ZoUpdateInGame::Get()
{
    HOOK();
    // After the end, a call makes a fresh updater with its pauses, requests and flags at their
    // starting values. To learn whether one exists, use IsEndUpdate, which is also true before the
    // first Get.
    if (!msInstance)
    {
        msInstance = engine::Make<ZoUpdateInGame>();
        msInstance->CreateUpdateDirectory();
    }
    return msInstance;
}

bool ZoUpdateInGame::IsEndUpdate()
{
    HOOK();
    return !msInstance;
}

// Start and end

void ZoUpdateInGame::StartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::StartUpdate(), this);
    if (!ZoUpdateUtil::IsSmallPackage())
        return ZoLogMan::LogMsg("ZoUpdateInGame---IsSmallPackage: False");
    if (ExistDownloadFinishMark())
        return ZoLogMan::LogMsg("ZoUpdateInGame---ExistDownloadFinishMark: true");
    ZoUpdateBase::StartUpdate();
    // Stays unset when one of the checks above returns. HasFailed needs it to tell a failed start
    // from one never tried, and OnEndUpdate reports a finish only when it is set.
    mWasStarted = true;
    ZoLogMan::LogMsg("--ZoUpdateInGame-StartUpdate-->");
    ZoEngineUtil::KalmireBISubmitData("rv_datapack_download_start", "ACTIVATION");
}

bool ZoUpdateInGame::CheckSkipUpdate()
{
    HOOK_OVER(ZoUpdateBase::CheckSkipUpdate(), this);
    if (Platform::SkipUpdate)
        ZoLogMan::LogMsg({"ZoUpdateInGame--CheckSkipUpdate true Platform.SkipUpdate: ", true});
    return Platform::SkipUpdate;
}

bool ZoUpdateInGame::IsNeedCheckUpdate()
{
    HOOK_OVER(ZoUpdateBase::IsNeedCheckUpdate(), this);
    if (!ZoEngineUtil::IsInReview())
        return true;
    SetDataBreakPoint("GAME_NOT_UPDATE_INREVIEW", "");
    return false;
}

void ZoUpdateInGame::Tick(std::uint32_t milliseconds)
{
    HOOK_OVER_VOID(ZoUpdateBase::Tick(milliseconds), this, milliseconds);
    // The base's tick may end the update, and OnEndUpdate then drops the shared reference. Without
    // this one the object could be gone before the next two calls.
    const Ref<ZoUpdateInGame> keep = this;
    ZoUpdateBase::Tick(milliseconds);
    TryAgainAfterAPause(milliseconds);
    ServeRequests();
}

/// Starts again after an error, which nobody sees here. The pauses get longer, without end before a file: one that
/// stays wrong uses up the player's data each time.
void ZoUpdateInGame::TryAgainAfterAPause(std::uint32_t milliseconds)
{
    // The time runs only while something has failed, as the sum stands behind the first test. With
    // a pause of 10000 ms and ticks of 4000 ms, the third tick reaches 12000 and tries again.
    if (!HasFailed() || (mWaited += milliseconds) < mPause)
        return;
    // Before the bundles the pauses run 10, 20, 40, 80, 160 and then 300 s, since 320 is cut. A
    // bundle that loads sets them back to the first.
    mPause = IsUpdateStarted() ? 2 * mPause : std::min(2 * mPause, LONGEST_PAUSE_BEFORE_CHECK);
    TryAgain();
}

void ZoUpdateInGame::CheckAgainForRequest()
{
    // Only the first pause has to pass, even when mPause has grown. A request thus shortens the
    // wait, but a burst of requests cannot begin a check each time, as TryAgain sets mWaited to 0.
    if (HasFailed() && !IsUpdateStarted() && mWaited >= FIRST_PAUSE)
        TryAgain();
}

bool ZoUpdateInGame::HasFailed() const
{
    // Before initialization there is no loading state to go by, so a start that led nowhere counts
    // as failed, unless the update has ended or is to be skipped.
    if (!IsUpdateInited())
        return mWasStarted && !HasEnded() && !Platform::SkipUpdate;
    return IsIdle() && GetUpdateLoadingState() == UPDATE_LOADING_STATE::ERROR;
}

void ZoUpdateInGame::TryAgain()
{
    mWaited = 0;
    // The base's start is called directly, as the own one would submit the start event a second
    // time.
    if (!IsUpdateInited())
        ZoUpdateBase::StartUpdate();
    else if (!IsUpdateStarted())
        SetLoadVersionState();
    else if (CheckIsWifiTo4G())
        RestartUpdate();
    else
        SetLoadBundleState();
}

void ZoUpdateInGame::SetDownloadBundleEnd()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetDownloadBundleEnd(), this);
    ZoUpdateBase::SetDownloadBundleEnd();
    CreateDownloadFinishMarkFile();
}

bool ZoUpdateInGame::IsDownloadFinished()
{
    HOOK_OVER(ZoUpdateBase::IsDownloadFinished(), this);
    return ExistDownloadFinishMark() || ZoUpdateBase::IsDownloadFinished();
}

/// Starts again when the player has left the Wi-Fi, so that the player is asked.
void ZoUpdateInGame::RestartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::RestartUpdate(), this);
    EndUpdate();
    // Get has to come after EndUpdate, so that it hands out a new updater once OnEndUpdate has
    // cleared the instance. The limits are still read from the ended one, which Tick keeps alive
    // during a retry.
    Get()->SetSpeedLimit(uploadSpeedMax, downloadSpeedMax);
    Get()->StartUpdate();
}

void ZoUpdateInGame::OnEndUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::OnEndUpdate(), this);
    ZoUpdateBase::OnEndUpdate();
    if (mWasStarted)
        ZoEngineUtil::KalmireBISubmitData("rv_datapack_download_finish", "ACTIVATION");
    // A later updater may already be in place, and it must survive the end of an earlier one.
    if (msInstance == this)
        msInstance = nullptr;
    // Comes after the reset, so that a callback that calls Get reaches a new updater and not the
    // ended one.
    ServeRequests();
}

// The version check

bool ZoUpdateInGame::CheckVersionAccordingToServerVersion()
{
    HOOK_OVER(ZoUpdateBase::CheckVersionAccordingToServerVersion(), this);
    if (ZoUpdateBase::CheckVersionAccordingToServerVersion())
        return true;
    if (mUpdateError != UPDATE_ERR::ERR_OK)
        return false;
    const ZoVersionBase &server = *GetServerAssetVersion(), &local = *GetLocalAssetVersion();
    if (server.GameVersion != local.GameVersion && server.BranchVersion != local.BranchVersion)
        return false;
    // Only a server behind the package leads on: 5 against a local 7 asks for the next list, while
    // 7 or 9 leaves the base's refusal in place.
    return server.ResourceVersion < local.ResourceVersion && CheckNextVersion();
}

/// Compares with the list of the next version: an application may be published before its content.
bool ZoUpdateInGame::CheckNextVersion()
{
    const char* const name = ZoUpdateUtil::NextVersionName;
    const Ref<ZoDownloadParam> download = ZoDownloadParam::OfVersionFile(
        name, ZoUpdateAddressUtil::GetVersionFileURL(name, false, false), GetUpdateTmpFile());
    download->Timeout = 5;
    // The list replaces the temporary file, and the comparison is made again. It has to be the
    // base's, since the own override could come back here and repeat without end.
    if (mHttpDownloadMan && Ref(mHttpDownloadMan)->DownloadSynchronous(download))
        return ZoUpdateBase::CheckVersionAccordingToServerVersion();
    mUpdateError = UPDATE_ERR::ERR_GET_ADDR;
    return false;
}

// The question about a mobile network

void ZoUpdateInGame::SetAutoUpdateOnSetNoWifiAskState(bool isAllowed)
{
    HOOK_VOID(this, isAllowed);
    mAutoUpdateOnSetNoWifiAskState = isAllowed;
}

void ZoUpdateInGame::OnSetNoWifiAskState()
{
    HOOK_VOID(this);
    if (mAutoUpdateOnSetNoWifiAskState)
        SetIsUpdateOnNoneWifi(true);
}

bool ZoUpdateInGame::TickStateNoneWifiAsk()
{
    HOOK_OVER(ZoUpdateBase::TickStateNoneWifiAsk(), this);
    if (ZoUpdateBase::TickStateNoneWifiAsk())
        return true;
    SetNoWifiAskState(); // the Wi-Fi may be back
    return mAutoUpdateOnSetNoWifiAskState;
}

bool ZoUpdateInGame::IsWifiAutoDownload() const
{
    HOOK_OVER(ZoUpdateBase::IsWifiAutoDownload(), this);
    return !ZoEngineUtil::IsOstrevanChannel();
}

bool ZoUpdateInGame::NeedCheckWifiTo4G() const
{
    HOOK_OVER(ZoUpdateBase::NeedCheckWifiTo4G(), this);
    return true;
}

bool ZoUpdateInGame::IsDownloadLimit() const
{
    HOOK_OVER(ZoUpdateBase::IsDownloadLimit(), this);
    return true;
}

// What the start-up update has left

void ZoUpdateInGame::AddToUpdateInGame(const AssetItems& items)
{
    HOOK_VOID(this, items);
    // Each call replaces the earlier list. Of two items with the same path the first stays: sizes
    // 10 and 20 give 10.
    mToDownloadAssetsFromUpdate.clear();
    for (const Ref<ZoAssetItem>& item : items)
        mToDownloadAssetsFromUpdate.emplace(item->AssetPath, item);
}

bool ZoUpdateInGame::IsAddToUpdateInGameBundle(const std::string& bundleName) const
{
    HOOK(this, bundleName);
    return mToDownloadAssetsFromUpdate.contains(bundleName);
}

std::int32_t ZoUpdateInGame::GetAddToUpdateInGameBundleSize(const std::string& bundleName) const
{
    HOOK(this, bundleName);
    const auto entry = mToDownloadAssetsFromUpdate.find(bundleName);
    // 0 stands for an unknown bundle as well as for an empty one; IsAddToUpdateInGameBundle tells
    // them apart.
    return entry == mToDownloadAssetsFromUpdate.end() ? 0 : entry->second->Size;
}

bool ZoUpdateInGame::IsUpdateInGameAssetAllFromUpdate() const
{
    HOOK(this);
    return false;
}

// It shows nothing

void ZoUpdateInGame::SetUpdateInfo()
{
    HOOK_VOID(this);
}

void ZoUpdateInGame::ShowMemeryErr()
{
    HOOK_VOID(this);
}

void ZoUpdateInGame::ShowNetworkErr()
{
    HOOK_VOID(this);
}

void ZoUpdateInGame::OnCheckedDonotNeedUpdate()
{
    HOOK_VOID(this);
}

void ZoUpdateInGame::OnSetLoadBundleState()
{
    HOOK_VOID(this);
}

// Its files

bool ZoUpdateInGame::ExistDownloadFinishMark()
{
    HOOK_OVER(ZoUpdateBase::ExistDownloadFinishMark(), this);
    return IsFinishMarkOf(ContentLayout::SMALL_VERSION_FILE_PATH);
}

std::string ZoUpdateInGame::GetLocalVersionFileName() const
{
    HOOK_OVER(ZoUpdateBase::GetLocalVersionFileName(), this);
    return ZoUpdateUtil::SmallPackageVersionName;
}
