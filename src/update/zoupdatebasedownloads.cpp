// How an updater fetches its files, and keeps count of them.
#include "update/zoupdatebase.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "net/http/shownaddress.h"
#include "update/downloads/zoupdatedownload.h"
#include "update/updatefolders.h"
#include "update/versions/zoupdateprogress.h"
#include "update/zoupdateaddressutil.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateutil.h"

#include <algorithm>

using engine::Make;
using engine::Ref;

// The slots: each goes on to the next item that nobody else has taken

void ZoUpdateBase::SetLoadBundleState()
{
    HOOK_VOID(this);
    SetUpdateLoadingState(UPDATE_LOADING_STATE::LOADING);
    mUpdateError = UPDATE_ERR::ERR_OK;
    OnSetLoadBundleState();
    Ref<ZoAssetItem> item = StartSlot(nullptr);
    // Each slot searches on from the item that the one before it took. With mAsyndownloadNum at 3
    // and two items left, two downloads start, the third search gives null and the loop ends.
    for (std::int32_t slot = 1; item && slot < mAsyndownloadNum; ++slot)
        item = StartSlot(item);
    // When an earlier run has fetched everything, no download starts and no callback will come, so
    // the end has to be checked here as well.
    EndDownloadIfComplete();
}

// The item is returned even when its download could not be started. Null means only that no item
// is left to take.
Ref<ZoAssetItem> ZoUpdateBase::StartSlot(const Ref<ZoAssetItem>& after)
{
    const Ref<ZoAssetItem> item = GetDownloadAssetItem(after);
    if (item)
    {
        const auto param = Make<ZoUpdateParam>();
        FillUpdateParam(*param, item);
        DownloadOneBundleAsyn(param);
    }
    return item;
}

Ref<ZoAssetItem> ZoUpdateBase::GetNextAssetItem(const Ref<ZoAssetItem>& item)
{
    HOOK(this, item);
    return mCheckVersionMan->GetNextAssetItem(item);
}

// Passes over items that another slot is loading and those recorded with their current MD5. This
// keeps two slots off the same file, and relies on each record being in mAsynDownloadParamList
// from before its start.
Ref<ZoAssetItem> ZoUpdateBase::GetDownloadAssetItem(const Ref<ZoAssetItem>& after)
{
    HOOK(this, after);
    Ref<ZoAssetItem> item = GetNextAssetItem(after);
    while (item && (IsAsynDownloading(item->AssetPath) || IsAssetItemDownloaded(*item)))
        item = GetNextAssetItem(item);
    return item;
}

// Sets everything that depends on the item, so that a slot can use the same param again for its
// next file. The callback is not touched here; DownloadOneBundleAsyn sets it.
void ZoUpdateBase::FillUpdateParam(ZoUpdateParam& param, const Ref<ZoAssetItem>& item) const
{
    const std::string version = GetVersionCode(*item);
    param.DownloadItem = item;
    param.DownloadFullPath = GetUpdateDirectory() + item->AssetPath;
    param.DownloadUrl = ZoUpdateAddressUtil::GetBundleFileURL(item->AssetPath, version);
    param.DownSpareUrl = ZoUpdateAddressUtil::GetBundleFileAllURL(item->AssetPath, version);
    param.UseDownloadLimit = IsDownloadLimit();
}

// Uses the same addresses and target as the slots do, but sets neither of the callbacks that
// DownloadOneBundleAsyn adds.
Ref<ZoDownloadParam> ZoUpdateBase::DownloadOf(const Ref<ZoAssetItem>& item) const
{
    const auto param = Make<ZoUpdateParam>();
    FillUpdateParam(*param, item);
    return param->MakeDownload();
}

std::string ZoUpdateBase::GetVersionCode(const ZoAssetItem& item) const
{
    HOOK(this, item);
    // An item without a usable version code of its own is looked for in the folder of the server's
    // version: with ResourceVersion 120 this gives "120".
    if (item.VersionCode == ContentLayout::ERROR_VERSION_CODE)
        return std::to_string(mCheckVersionMan->ServerVersion().ResourceVersion);
    return item.VersionCode;
}

void ZoUpdateBase::DownloadOneBundleAsyn(const Ref<ZoUpdateParam>& param)
{
    HOOK_VOID(this, param);
    // The result goes to the param first, and DownloadCallBack names the way back to this updater.
    // OnBundleLoadedCallback then calls this method again with the same param, which keeps the
    // slot busy until no item is left.
    param->DownloadCallBack = {this, &ZoUpdateBase::OnBundleLoadedCallback};
    const Ref<ZoDownloadParam> download = param->MakeDownload();
    download->ResultCallBack = {param, &ZoUpdateParam::DownloadResultCallBack};
    const char* const outcome = AsynDownloadBundle(download, param) ? ": " : " Error!!!!!!!!!!!! ";
    ZoLogMan::LogMsg({"Begin Download AsynDownLoadBundle", outcome, ShownAddress(param->DownloadUrl)});
}

bool ZoUpdateBase::AsynDownloadBundle(const Ref<ZoDownloadParam>& download, const Ref<ZoUpdateParam>& param)
{
    HOOK(this, download, param);
    // An ended updater takes no new record, so a slot that tries to go on after the end stops
    // here.
    if (mHasEnded)
        return false;
    const auto record = Make<ZoUpdateDownload>(GetUpdateDirectory());
    record->downloadMan->SetSpeedLimit(uploadSpeedMax, downloadSpeedMax);
    record->updateParam = param;
    // The record has to be in the list before the start. Should the result arrive during
    // DownloadAsynchronous, OnBundleLoadedCallback would otherwise find no record and ignore it.
    mAsynDownloadParamList.push_back(record);
    const bool hasStarted = record->DownloadAsynchronous(download);
    // The download may be over already, hence the test. A slot that is filled during a pause has
    // to take over the paused state, since SetAsynDownloadPause reached only the records of its
    // time.
    if (record->downloadMan)
        record->downloadMan->PauseAsyncWebClient(mIsPaused);
    return hasStarted;
}

void ZoUpdateBase::OnBundleLoadedCallback(ZoUpdateParam& param, bool succeed)
{
    HOOK_VOID(this, param, succeed);
    // The calls below may end the updater and drop the last outside reference to it. The param is
    // held too, because erasing its record releases the record's reference.
    const Ref<ZoUpdateBase> keep = this;
    const Ref<ZoUpdateParam> slot = &param;
    const Ref<ZoAssetItem> item = param.DownloadItem;
    // A result without a record belongs to a download that was cancelled or released, and is
    // ignored. Erasing comes first, so that IsIdle can be true by the time the end is checked.
    if (!std::erase_if(mAsynDownloadParamList, [&](const auto& record) { return record->updateParam == slot; }))
        return;
    OnEachBundleLoaded(item->AssetPath, succeed);
    // The file has to be recorded before the slot goes on, or the check for the end would still
    // count it as missing.
    if (succeed)
        AddAssetItemToUpdateProgress(item);
    else
        Fail(UPDATE_ERR::ERR_DOWNLOAD_FAILED);
    // The slot goes on after a failed file too. That file stays unrecorded, which keeps
    // EndDownloadIfComplete from ending the update.
    if (ModifyUpdateParamForNextAssetItem(param))
        DownloadOneBundleAsyn(slot);
}

bool ZoUpdateBase::ModifyUpdateParamForNextAssetItem(ZoUpdateParam& param)
{
    HOOK(this, param);
    // On a change to a mobile network the slot stays empty and the end is not checked; what
    // follows is up to RestartUpdate.
    if (CheckIsWifiTo4G())
    {
        RestartUpdate();
        return false;
    }
    // The search starts behind the item just handled. Without a next item this may have been the
    // last busy slot, so the end is checked then.
    const Ref<ZoAssetItem> next = GetDownloadAssetItem(param.DownloadItem);
    if (next)
        FillUpdateParam(param, next);
    else
        EndDownloadIfComplete();
    return next != nullptr;
}

// The pointer is not counted. A caller that keeps it beyond the next change of the list has to
// hold a reference.
ZoUpdateDownload* ZoUpdateBase::IsAsynDownloading(const std::string& assetPath) const
{
    HOOK(this, assetPath);
    for (const Ref<ZoUpdateDownload>& record : mAsynDownloadParamList)
        if (record->IsInLoading(assetPath))
            return record;
    return nullptr;
}

void ZoUpdateBase::SetAsynDownloadPause(bool pause)
{
    HOOK_VOID(this, pause);
    mIsPaused = pause;
    // Walks a copy, because a change to the list during the loop would invalidate its iterators.
    // mIsPaused is for the downloads that start later.
    for (const Ref<ZoUpdateDownload>& record : std::vector(mAsynDownloadParamList))
        if (record->downloadMan)
            record->downloadMan->PauseAsyncWebClient(pause);
}

void ZoUpdateBase::SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax)
{
    HOOK_VOID(this, uploadmax, downloadmax);
    // AsynDownloadBundle reads the stored limits for each later download; the loop passes them to
    // the running ones.
    uploadSpeedMax = uploadmax;
    downloadSpeedMax = downloadmax;
    for (const Ref<ZoUpdateDownload>& record : std::vector(mAsynDownloadParamList))
        if (record->downloadMan)
            record->downloadMan->SetSpeedLimit(uploadmax, downloadmax);
}

void ZoUpdateBase::CancelDownloadInAsynchronous(const Ref<ZoUpdateDownload>& download)
{
    HOOK_VOID(this, download);
    // The argument may be a reference into the list itself, which erasing would change, so a copy
    // is held. The record leaves the list before its release, so a late result is ignored and the
    // slot is not refilled.
    if (const Ref<ZoUpdateDownload> record = download; std::erase(mAsynDownloadParamList, record))
        record->Release();
}

void ZoUpdateBase::ReleaseAsynDownloadParamList()
{
    HOOK_VOID(this);
    // The list is emptied before the first release. A callback that comes out of Release then
    // finds no record and cannot start another file.
    for (const Ref<ZoUpdateDownload>& record : std::exchange(mAsynDownloadParamList, {}))
        record->Release();
}

// The end of the download

void ZoUpdateBase::EndDownloadIfComplete()
{
    // Finding missing bundles is a matter of the in-game updater; a patch after a logout must still end.
    if (ZoUpdateInGame::IsFindingMissingBundleMode && mUpdateProcessType == UPDATE_PROCESS_TYPE::UPDATE_IN_GAME)
        return;
    // No busy slot is not enough: with three files of which one failed, the list is empty but that
    // file has no record, so the update stays open. The test for SUCCEED keeps the end from
    // running twice.
    if (IsUpdateStarted() && IsIdle() && mLoadingState != UPDATE_LOADING_STATE::SUCCEED &&
        std::ranges::all_of(AssetItems(mCheckVersionMan->LstToDownload()),
                            [this](const Ref<ZoAssetItem>& item) { return IsAssetItemDownloaded(*item); }))
        SetDownloadBundleEnd();
}

void ZoUpdateBase::SetDownloadBundleEnd()
{
    HOOK_VOID(this);
    if (mHasEnded)
        return;
    try
    {
        ReleaseAsynDownloadParamList();
        DeleteHalfDownloads();
        if (SaveNewVersion()) // else only the progress file knows what is there
            ClearUpdateProgress();
        if (mUpdateError != UPDATE_ERR::ERR_OK)
            SetDataBreakPoint("GAME_UPDATE_FAILED", engine::EnumName(mUpdateError));
        SetUpdateInfo();
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
    }
    // This is reached after a logged exception too, and it closes the check in
    // EndDownloadIfComplete.
    SetUpdateLoadingState(UPDATE_LOADING_STATE::SUCCEED);
}

bool ZoUpdateBase::SaveNewVersion()
{
    const ZoVersionBase& version = mCheckVersionMan->ServerVersion();
    const bool isSaved = version.Save(GetUpdateLocalVersionFile(), true);
    if (!isSaved)
        ZoLogMan::LogError("Save New ResourceVersion Error!");
    // By the language's list the next start knows what it has patched, and the game may have fetched a later version.
    if (mUpdateProcessType == UPDATE_PROCESS_TYPE::UPDATE_IN_GAME)
        return isSaved;
    engine::Folders::Create(ZoEngineFileUtil::UPDATE_DIRECTORY());
    const std::string path = ZoEngineFileUtil::GetUpdateLocalLanguageVersionFile(ZoLanguage::GetCurLanguage());
    // An empty path means that there is no list to store for the language. The first result is
    // returned even when this save succeeds, so a failure of either one keeps the progress and
    // pending files.
    if (path.empty() || version.Save(path, true))
        return isSaved;
    ZoLogMan::LogError({"Save New language Version Error! path  = ", path});
    return false;
}

// What has been fetched

void ZoUpdateBase::LoadLastUpdateProgressFile()
{
    HOOK_VOID(this);
    mUpdateProgress->LoadProgress(GetUpdateProgressFile());
}

std::string ZoUpdateBase::GetUpdatePendingFile() const
{
    return GetUpdateDirectory() + ZoUpdateUtil::PENDING_FILE_NAME;
}

/// An interrupted update has deleted and stored files of which the local version knows nothing, and the last ones may
/// not have reached the progress file. Should the server take those changes back, the comparison finds no difference.
/// So a file is noted as pending before it is touched, and is not trusted until an update has come to its end.
bool ZoUpdateBase::ResumeAndNotePending()
{
    // Both versions have to be loaded by now, since both pointers are dereferenced here.
    const ZoVersionBase &server = *GetServerAssetVersion(), &local = *GetLocalAssetVersion();
    const auto pending = Make<ZoUpdateProgress>();
    pending->LoadProgress(GetUpdatePendingFile());
    const std::int32_t noted = pending->LoadedCount();

    LoadLastUpdateProgressFile();
    const bool wasOutdated = mUpdateProgress->RemoveItems(
        [&](const ZoAssetItem& fetched)
        {
            // Noted even if its record is kept, because the local version knows nothing of this
            // file.
            pending->AddItem(fetched.AssetPath, "");
            const ZoAssetItem* const wanted = server.FindItem(fetched.AssetPath);
            // The server may no longer have the file. The order relies on IsMD5Diff being true for
            // null, since wanted is dereferenced after it. A record with the right MD5 is still
            // dropped when the file on disk has another size.
            return fetched.IsMD5Diff(wanted) || !wanted->HasSizeOf(GetUpdateDirectory() + wanted->GetResourcesPath());
        });
    // Suppose an update deleted a file and was interrupted, and the server then went back to the
    // old version. Both versions list the file, so comparing them finds nothing, but its pending
    // note puts it on the download list. A file that the local version lacks is left to the
    // comparison.
    for (const Ref<ZoAssetItem>& touched : pending->Items())
    {
        if (const Ref<ZoAssetItem> wanted = server.FindItem(touched->AssetPath); !wanted)
            mCheckVersionMan->AddToDeleteLst(touched);
        else if (local.FindItem(touched->AssetPath))
            mCheckVersionMan->AddToDownloadLst(wanted);
    }

    for (const Ref<ZoAssetItem>& item : AssetItems(mCheckVersionMan->LstToDownload()))
        pending->AddItem(item->AssetPath, "");
    for (const Ref<ZoAssetItem>& item : AssetItems(mCheckVersionMan->LstToDelete()))
        if (!server.FindItem(item->AssetPath))
            pending->AddItem(item->AssetPath, "");
    // The pending file is written only if notes were added, and before the progress file. Were the
    // order reversed, a stop in between could lose a dropped record without leaving any note of
    // its file.
    return (pending->LoadedCount() == noted || pending->SaveProgress(GetUpdatePendingFile())) &&
           (!wasOutdated || mUpdateProgress->SaveProgress(GetUpdateProgressFile()));
}

// Path and MD5 both count, so a record of older content does not pass. IsBundleAlreadyDownload
// goes by the path alone.
bool ZoUpdateBase::IsAssetItemDownloaded(const ZoAssetItem& item) const
{
    HOOK(this, item);
    return mUpdateProgress->IsAssetUpdated(item.AssetPath, item.MD5);
}

bool ZoUpdateBase::IsBundleAlreadyDownload(const std::string& name) const
{
    HOOK(this, name);
    return mUpdateProgress->IsContainsBundle(name);
}

void ZoUpdateBase::AddAssetItemToUpdateProgress(const ZoAssetItem* item)
{
    HOOK_VOID(this, item);
    // A second call for the same file would add its size twice.
    if (!item || mHasEnded || IsAssetItemDownloaded(*item))
        return;
    mAlreadyDownloadSize += item->Size;
    // With a DownloadSize of 100 and 40 already there, a file of 10 gives 50 fetched and 50 to go.
    mToUpdateSize = mCheckVersionMan->DownloadSize - mAlreadyDownloadSize;
    mUpdateProgress->AddItem(item->AssetPath, item->MD5);
    mUpdateProgress->VerFrom = mCheckVersionMan->LocalVersion().ResourceVersion;
    mUpdateProgress->VerTo = mCheckVersionMan->ServerVersion().ResourceVersion;
    // Saved after each file, so that an interrupted run loses as little as possible.
    mUpdateProgress->SaveProgress(GetUpdateProgressFile());
}

void ZoUpdateBase::ClearUpdateProgress()
{
    HOOK_VOID(this);
    mUpdateProgress->Clear();
    // The notes may go only once the new version is stored; until then they are what makes the
    // next run distrust these files.
    ZoEngineFileUtil::DeleteFileSafety(GetUpdatePendingFile());
    if (const std::string path = GetUpdateProgressFile(); !ZoEngineFileUtil::DeleteFileSafety(path))
        ZoLogMan::LogMsg({"SetDownLoadBundleEnd delete progress file error: ", path});
}

void ZoUpdateBase::DeleteLocalFiles()
{
    HOOK_VOID(this);
    for (const Ref<ZoAssetItem>& item : AssetItems(mCheckVersionMan->LstToDelete()))
        DeleteAssetItemFile(*item);
    // Afterwards the progress record is empty although all is there.
    if (mUpdateState == UPDATE_STATE::STATE_FINISHED)
        return;
    // A recorded file already has the new content under the same path, so it must be kept.
    for (const Ref<ZoAssetItem>& item : AssetItems(mCheckVersionMan->LstToDownload()))
        if (!IsAssetItemDownloaded(*item))
            DeleteAssetItemFile(*item);
}

void ZoUpdateBase::DeleteAssetItemFile(const ZoAssetItem& item) const
{
    HOOK_VOID(this, item);
    UpdateFolders::DeleteFile(GetUpdateDirectory(), item);
}

// Sizes

void ZoUpdateBase::CalcDownloadedSize()
{
    HOOK_VOID(this);
    mAlreadyDownloadSize = 0;
    for (const Ref<ZoAssetItem>& item : AssetItems(mCheckVersionMan->LstToDownload()))
        if (IsAssetItemDownloaded(*item))
            mAlreadyDownloadSize += item->Size;
    // With a DownloadSize of 100 and one recorded file of 30, this leaves 70 to fetch.
    mTotalUpdateSize = mCheckVersionMan->DownloadSize;
    mToUpdateSize = mTotalUpdateSize - mAlreadyDownloadSize;
}

void ZoUpdateBase::SetUpdateTotalSize(std::int64_t total)
{
    HOOK_VOID(this, total);
    mTotalUpdateSize = total;
}

void ZoUpdateBase::ShowLoadPercent(std::int32_t current, std::int32_t all)
{
    HOOK_VOID(this, current, all);
    // 1 of 4 gives 25, and 0 of 0 counts as done, which also avoids the division by zero. The byte
    // counts are overwritten here, so CalcDownloadedSize has to run before sizes are shown in
    // bytes again.
    const float share = current == all || all == 0 ? 1 : static_cast<float>(current) / static_cast<float>(all);
    mAlreadyDownloadSize = engine::ToInt<std::int64_t>(share * 100);
    mTotalUpdateSize = 100;
}

std::int64_t ZoUpdateBase::GetUpdateAlreadyDownloadSize() const
{
    HOOK(this);
    return mAlreadyDownloadSize;
}

std::int64_t ZoUpdateBase::GetUpdateTotalSize() const
{
    HOOK(this);
    return mTotalUpdateSize;
}

std::int64_t ZoUpdateBase::GetToUpdateSize() const
{
    HOOK(this);
    return mToUpdateSize;
}
