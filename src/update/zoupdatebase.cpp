/*
 * Drives an update as a chain of phases: prepare the version file, compare versions, ask about a
 * mobile network, download, finish. mUpdateState names the phase and mLoadingState tells how it is
 * going. SetUpdateState enters a phase and starts its work, callbacks set the loading state, and
 * Tick turns a success into the next phase. Nothing moves until RealStartUpdate has reached
 * STATE_INITED, and after EndUpdate the object can't be started again. Derived classes change the
 * steps through overrides.
 */
#include "update/zoupdatebase.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineutil.h"
#include "net/http/shownaddress.h"
#include "platform/zoplatformman.h"
#include "update/downloads/zoupdatedownload.h"
#include "update/versions/zodlcfileman.h"
#include "update/versions/zoupdateprogress.h"
#include "update/versions/zoupdateversionman.h"
#include "update/zoupdateaddressutil.h"
#include "update/zoupdateregion.h"
#include "update/zoupdateutil.h"

using engine::Make;
using engine::Ref;

// There are two version managers of the same kind. Finish marks are read into the second, so that
// looking at them can't disturb the lists that the downloads walk in the first.
ZoUpdateBase::ZoUpdateBase(UPDATE_PROCESS_TYPE type, const UpdaterFiles& files, std::int32_t sideBySide)
    : mUpdateProcessType(type), mCheckVersionMan(CreateCheckVersionMan(type)), mFiles(files),
      mFinishVersionMan(CreateCheckVersionMan(type)), mUpdateProgress(Make<ZoUpdateProgress>()),
      mUpdateRegion(CreateUpdateRegion()), mAsyndownloadNum(sideBySide)
{
}

ZoUpdateBase::~ZoUpdateBase() = default;

Ref<ZoUpdateRegionBase> ZoUpdateBase::CreateUpdateRegion()
{
    HOOK();
    if (ZoEngineUtil::IsOstrevanChannel())
        return Make<ZoUpdateRegionOstrevan>();
    return Make<ZoUpdateRegionKalmire>();
}

Ref<ZoVersionManBase> ZoUpdateBase::CreateCheckVersionMan(UPDATE_PROCESS_TYPE type)
{
    HOOK(type);
    // Any type other than the first two gets the manager for the update in the game.
    switch (type)
    {
    case UPDATE_PROCESS_TYPE::UPDATE:
        return Make<ZoUpdateVersionMan>();
    case UPDATE_PROCESS_TYPE::UPDATE_BEFORE_GAME:
        return Make<ZoBeforeGameVersionMan>();
    default:
        return Make<ZoInGameVersionMan>();
    }
}

bool ZoUpdateBase::CreateUpdateDirectory()
{
    HOOK(this);
    try
    {
        // Exceptions end here as false, which RealStartUpdate turns into ERR_CANNOT_ACCESS.
        const std::string folder = GetUpdateDirectory();
        engine::Folders::Create(folder);
        if (engine::File::IsReadOnly(folder))
            engine::File::ReadOnly(folder, false);
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

// Start and end

void ZoUpdateBase::StartUpdate()
{
    HOOK_VOID(this);
    RealStartUpdate();
}

bool ZoUpdateBase::RealStartUpdate()
{
    HOOK(this);
    // The last number in the log tells where a start stopped. After 3 the network was missing,
    // after 4 the update was skipped, and after 5 the folder or the server address was refused.
    const auto trace = [](int step) { ZoLogMan::LogMsg({"updatebase ------", step}); };
    // Leaves the state at STATE_NONE, so a later call can try the whole start again.
    const auto refuse = [this](UPDATE_ERR error)
    {
        mUpdateError = error;
        SetUpdateInfo();
        return false;
    };
    trace(1);
    // A second start during a run, or one after the end, changes nothing and still counts as a
    // success.
    if (IsUpdateInited() || mHasEnded)
        return true;
    trace(2);
    if (!ZoUpdateUtil::IsMemeryEnough())
    {
        ShowMemeryErr();
        return false;
    }
    trace(3);
    if (!ZoUpdateUtil::IsNetworkReachable())
    {
        ShowNetworkErr();
        return false;
    }
    trace(4);
    // A skipped update returns true with the state still at STATE_NONE, so Tick stays idle.
    if (CheckSkipUpdate())
        return true;
    trace(5);
    if (!CreateUpdateDirectory())
        return refuse(UPDATE_ERR::ERR_CANNOT_ACCESS);
    if (!IsUpdateURLValid())
        return refuse(UPDATE_ERR::ERR_SERVER_INVALID);
    trace(6);
    mUpdateError = UPDATE_ERR::ERR_OK;
    // From here on IsUpdateInited is true and Tick does its work. No phase method belongs to this
    // state.
    SetUpdateState(UPDATE_STATE::STATE_INITED);
    mHttpDownloadMan = Make<ZoHttpDownloadMan>(GetUpdateDirectory());
    // This must come before the first download of the run, whose own temporary file it would
    // otherwise delete.
    DeleteHalfDownloads();
    trace(7);
    // Tick starts the version check by itself only after such a preparation. Without one the state
    // stays at STATE_INITED until something else moves it on.
    if (NeedPrepareVersionFile())
        PrepareVersionFile();
    trace(8);
    OnStartUpdate();
    trace(9);
    return true;
}

bool ZoUpdateBase::IsUpdateURLValid() const
{
    HOOK(this);
    return !ZoPlatformMan::GetInstance().GetSLBAddress(false).empty();
}

/// Deletes the temporary files of runs that have failed or were killed. They would fill the disk.
void ZoUpdateBase::DeleteHalfDownloads() const
{
    try
    {
        // A failure is only logged. The start goes on, with the files that are left.
        for (const std::string& file : engine::Folders::Files(GetUpdateDirectory(), ZoHttpDownloadMan::TEMPORARY_FILES))
            ZoEngineFileUtil::DeleteFile(file);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
    }
}

void ZoUpdateBase::PrepareVersionFile()
{
    HOOK_VOID(this);
    if (!mDLCFileMan)
        mDLCFileMan = Make<ZoDLCFileMan>(false);
    // The temporary reference keeps the preparation alive during the call, even if the member is
    // cleared meanwhile.
    Ref(mDLCFileMan)->PrepareVersionFile(GetUpdateDirectory(), GetLocalVersionFileName());
}

void ZoUpdateBase::EndUpdate()
{
    HOOK_VOID(this);
    // OnEndUpdate may drop the last outside reference, as ZoUpdate does with its shared one. The
    // flag is set before any other work, so a nested or second call returns at once.
    const Ref<ZoUpdateBase> keep = this;
    if (std::exchange(mHasEnded, true))
        return;
    mUpdateState = UPDATE_STATE::STATE_NONE;
    OnEndUpdate();
}

void ZoUpdateBase::OnEndUpdate()
{
    HOOK_VOID(this);
    // The downloads stop first, so that none is running when the lists and versions they use are
    // reset. Each member is emptied before its object is released, so code called from there finds
    // null and not a half-released object.
    if (const Ref<ZoHttpDownloadMan> manager = std::exchange(mHttpDownloadMan, nullptr))
        manager->Release();
    ReleaseAsynDownloadParamList();
    mFinishVersionMan->Reset();
    mCheckVersionMan->Reset();
    mUpdateProgress->Reset();
    if (const Ref<ZoDLCFileMan> preparation = std::exchange(mDLCFileMan, nullptr))
        preparation->Release();
    if (const Ref<ZoUpdateRegionBase> region = std::exchange(mUpdateRegion, nullptr))
        region->OnRelease();
}

// The phases

void ZoUpdateBase::Tick(std::uint32_t milliseconds)
{
    HOOK_VOID(this, milliseconds);
    // A callback in any of the steps below may end the update and drop the other references to
    // this object.
    const Ref<ZoUpdateBase> keep = this;
    if (!IsUpdateInited())
        return;
    // While the version file is being prepared nothing else is ticked, not even the download
    // manager. The member is cleared before IsNeedCheckUpdate is asked, so a refusal leaves
    // IsCheckLeftOut true.
    if (const Ref<ZoDLCFileMan> preparation = mDLCFileMan)
    {
        preparation->Update();
        if (!preparation->IsFinished())
            return;
        mDLCFileMan = nullptr;
        if (mUpdateState != UPDATE_STATE::STATE_CHECK_VERSION && IsNeedCheckUpdate())
            SetUpdateState(UPDATE_STATE::STATE_CHECK_VERSION);
    }
    if (mHttpDownloadMan)
        mHttpDownloadMan->Tick();
    // The size is read again on each pass and the entry is held by its own reference, because a
    // callback may empty the list, as OnVersionFileLoaded does. Iterators would not survive that.
    for (std::size_t i = 0; i < mAsynDownloadParamList.size(); ++i)
        Ref(mAsynDownloadParamList[i])->Tick();
    // The calls stand in the order of the phases, so one tick can pass through several. With
    // nothing left to fetch, a successful check enters the question, SetNoWifiAskState sets
    // SUCCEED at once, and the download phase starts in the same tick.
    TickStateVersionCheck();
    TickStateNoneWifiAsk();
    TickStateBundleUpdate();
}

bool ZoUpdateBase::TickStateVersionCheck()
{
    HOOK(this);
    if (mUpdateState != UPDATE_STATE::STATE_CHECK_VERSION)
        return false;
    // SUCCEED leads to the question and the download, while JUMP_TO_LOGIN passes over both. With
    // LOADING or ERROR the phase stays as it is.
    if (mLoadingState == UPDATE_LOADING_STATE::SUCCEED)
        SetUpdateState(UPDATE_STATE::STATE_NON_WIFI_ASK);
    else if (mLoadingState == UPDATE_LOADING_STATE::JUMP_TO_LOGIN)
        SetUpdateState(UPDATE_STATE::STATE_FINISHED);
    else
        return false;
    return true;
}

bool ZoUpdateBase::TickStateNoneWifiAsk()
{
    HOOK(this);
    // Here true also means that the phase isn't active, unlike in TickStateVersionCheck, where
    // true means that it has moved on.
    if (mUpdateState != UPDATE_STATE::STATE_NON_WIFI_ASK)
        return true;
    if (mLoadingState != UPDATE_LOADING_STATE::SUCCEED)
        return false;
    SetUpdateState(UPDATE_STATE::STATE_DOWNLOAD_BUNDLE);
    return true;
}

void ZoUpdateBase::TickStateBundleUpdate()
{
    HOOK_VOID(this);
    if (mUpdateState == UPDATE_STATE::STATE_DOWNLOAD_BUNDLE && mLoadingState == UPDATE_LOADING_STATE::SUCCEED)
        SetUpdateState(UPDATE_STATE::STATE_FINISHED);
}

void ZoUpdateBase::SetUpdateState(UPDATE_STATE state)
{
    HOOK_VOID(this, state);
    // After the end the exchange isn't reached, so the state stays at STATE_NONE. Setting the
    // current state again doesn't start its phase a second time.
    if (mHasEnded || std::exchange(mUpdateState, state) == state)
        return;
    switch (state)
    {
    case UPDATE_STATE::STATE_CHECK_VERSION:
        return SetLoadVersionState();
    case UPDATE_STATE::STATE_NON_WIFI_ASK:
        return SetNoWifiAskState();
    case UPDATE_STATE::STATE_DOWNLOAD_BUNDLE:
        return SetLoadBundleState();
    case UPDATE_STATE::STATE_FINISHED:
        return SetUpdateFinishedState();
    default:
        return;
    }
}

void ZoUpdateBase::SetUpdateLoadingState(UPDATE_LOADING_STATE state)
{
    HOOK_VOID(this, state);
    mLoadingState = state;
    // SetUpdateInfo runs at once, so mUpdateError must already hold the reason. Fail keeps that
    // order.
    if (state == UPDATE_LOADING_STATE::ERROR)
        SetUpdateInfo();
}

void ZoUpdateBase::Fail(UPDATE_ERR error)
{
    mUpdateError = error;
    SetUpdateLoadingState(UPDATE_LOADING_STATE::ERROR);
}

void ZoUpdateBase::SetUpdateFinishedState()
{
    HOOK_VOID(this);
    if (mUpdateError != UPDATE_ERR::ERR_OK)
        SetDataBreakPoint("GAME_UPDATE_FAILED", engine::EnumName(mUpdateError));
}

// The version check

void ZoUpdateBase::SetLoadVersionState()
{
    HOOK_VOID(this);
    // Set before the download starts. A callback that came at once would otherwise have its result
    // overwritten by LOADING.
    SetUpdateLoadingState(UPDATE_LOADING_STATE::LOADING);
    const std::string name = GetVersionFileName();
    const std::string url = ZoUpdateAddressUtil::GetVersionFileURL(name, false, UseDefaultDir());
    ZoLogMan::LogMsg({"Start Download version file : param.URL = ", ShownAddress(url)});
    const Ref<ZoDownloadParam> download = ZoDownloadParam::OfVersionFile(name, url, GetUpdateTmpFile());
    download->ResultCallBack = {this, &ZoUpdateBase::OnVersionFileLoaded};
    if (ZoEngineUtil::IsOstrevanChannel())
        download->SpareURLs(ZoUpdateAddressUtil::GetVersionFileAllURL(name));
    // If the download can't be started the phase must fail here, or it would stay at LOADING.
    if (!AsynDownloadBundle(download, nullptr))
        Fail(UPDATE_ERR::ERR_DOWNLOAD_FAILED);
}

void ZoUpdateBase::OnVersionFileLoaded(bool succeed)
{
    HOOK_VOID(this, succeed);
    ZoLogMan::LogMsg({"OnVersionFileLoaded : succeed = ", succeed});
    ReleaseAsynDownloadParamList();
    if (!succeed)
        return Fail(UPDATE_ERR::ERR_GET_ADDR);
    if (!CheckVersionValid())
        return Fail(UPDATE_ERR::ERR_DOWNLOAD_FAILED);
    mUpdateError = UPDATE_ERR::ERR_OK;
    mCheckVersionMan->Reset();
    // False means either an error or nothing to fetch. OnNothingToFetch tells them apart by
    // mUpdateError, which is why that is set to ERR_OK first.
    if (CheckVersionAccordingToServerVersion())
        OnUpdateNeeded();
    else
        OnNothingToFetch();
}

void ZoUpdateBase::OnUpdateNeeded()
{
    // No local file is deleted until this has succeeded. On failure the device keeps what it has.
    if (!ResumeAndNotePending())
        return Fail(UPDATE_ERR::ERR_CANNOT_ACCESS);
    DeleteLocalFiles();
    CalcDownloadedSize();
    ZoLogMan::LogMsg({"OnVersionFileLoaded : DownloadSize 1 = ", mCheckVersionMan->DownloadSize});
    SetDataBreakPoint("GAME_NEED_UPDATE", std::to_string(mCheckVersionMan->DownloadSize));
    SetUpdateLoadingState(UPDATE_LOADING_STATE::SUCCEED);
}

void ZoUpdateBase::OnNothingToFetch()
{
    CalcDownloadedSize();
    ZoLogMan::LogMsg({"OnVersionFileLoaded : DownloadSize 2 = ", mCheckVersionMan->DownloadSize});
    if (mUpdateError != UPDATE_ERR::ERR_OK)
    {
        SetDataBreakPoint("GAME_UPDATE_CHECK_VERSION_ERROR", engine::EnumName(mUpdateError));
        SetUpdateLoadingState(UPDATE_LOADING_STATE::ERROR);
    }
    else
    {
        OnCheckedDonotNeedUpdate();
        SetDataBreakPoint("GAME_DONOT_NEED_UPDATE", "");
        // On the next tick this takes the state straight to STATE_FINISHED, without the question
        // and the download.
        SetUpdateLoadingState(UPDATE_LOADING_STATE::JUMP_TO_LOGIN);
    }
    SetUpdateInfo();
}

bool ZoUpdateBase::CheckVersionValid() const
{
    HOOK(this);
    return ZoEngineFileUtil::GetFileLength(GetUpdateTmpFile()) > 0;
}

bool ZoUpdateBase::CheckVersionAccordingToServerVersion()
{
    HOOK(this);
    // The downloads walk the lists of the last check, and would take the end of new ones for the end of their work.
    if (mUpdateState == UPDATE_STATE::STATE_NON_WIFI_ASK || mUpdateState == UPDATE_STATE::STATE_DOWNLOAD_BUNDLE)
        return true;
    // An old error must not remain: ZoUpdate's override reads false together with ERR_OK as
    // nothing to fetch, and only then compares again.
    mUpdateError = UPDATE_ERR::ERR_OK;
    // Of a list that ends early, all that is missing would be deleted.
    if (!mCheckVersionMan->LoadServerVersionAccordingToFilePath(GetUpdateTmpFile()) ||
        mCheckVersionMan->ServerVersion().HasEndedEarly())
    {
        mUpdateError = UPDATE_ERR::ERR_CANNOT_ACCESS;
        return false;
    }
    // The result isn't looked at, so the comparison goes on without an installed version too.
    mCheckVersionMan->LoadLocalVersionAccordingToFilePath(GetUpdateLocalVersionFile());
    // Asked before the comparison, so no lists are made from content that this application can't
    // use.
    if (!mCheckVersionMan->IsTheRightPackage())
    {
        mUpdateError = UPDATE_ERR::ERR_PACKAGE;
        return false;
    }
    return mCheckVersionMan->CalcVersionDiff(mUpdateProcessType);
}

// The question about a mobile network

void ZoUpdateBase::SetNoWifiAskState()
{
    HOOK_VOID(this);
    // The check has left SUCCEED behind. Without this reset, TickStateNoneWifiAsk would take it
    // for a yes and start the download without an answer.
    SetUpdateLoadingState(UPDATE_LOADING_STATE::LOADING);
    mIsNetworkWiFiBeforeUpdate = ZoUpdateUtil::IsCurrentNetworkWiFi();
    // With nothing to fetch there is no question on any network. On Wi-Fi it is left out only if
    // automatic download is allowed.
    if ((IsWifiAutoDownload() && mIsNetworkWiFiBeforeUpdate) || mToUpdateSize == 0)
        SetUpdateLoadingState(UPDATE_LOADING_STATE::SUCCEED);
    else
        OnSetNoWifiAskState();
}

/// Takes the answer only while it is asked for. At any other time a yes would count as the success of the check or the
/// download.
void ZoUpdateBase::SetIsUpdateOnNoneWifi(bool isAllowed)
{
    HOOK_VOID(this, isAllowed);
    // A no sets NONE but stays in this phase, so a later yes is still accepted.
    if (mUpdateState == UPDATE_STATE::STATE_NON_WIFI_ASK)
        SetUpdateLoadingState(isAllowed ? UPDATE_LOADING_STATE::SUCCEED : UPDATE_LOADING_STATE::NONE);
}

bool ZoUpdateBase::CheckIsWifiTo4G() const
{
    HOOK(this);
    // This compares with the network noted when the question phase began, so a run that began
    // without Wi-Fi never reports a change.
    return NeedCheckWifiTo4G() && mIsNetworkWiFiBeforeUpdate && !ZoUpdateUtil::IsCurrentNetworkWiFi();
}

// Its files

std::string ZoUpdateBase::GetUpdateDirectory() const
{
    HOOK(this);
    return mFiles.directory();
}

std::string ZoUpdateBase::GetUpdateProgressFile() const
{
    HOOK(this);
    return mFiles.progress();
}

std::string ZoUpdateBase::GetUpdateLocalVersionFile() const
{
    HOOK(this);
    return mFiles.localVersion();
}

std::string ZoUpdateBase::GetUpdateTmpFile() const
{
    HOOK(this);
    return mFiles.serverVersion();
}

std::string ZoUpdateBase::GetVersionFileName() const
{
    HOOK(this);
    return mFiles.nameOnServer;
}

bool ZoUpdateBase::IsFinishMarkOf(const std::string& resource)
{
    return mFinishVersionMan->CompareVersionInPersistentAndRes(
        GetUpdateDirectory() + ZoUpdateUtil::DOWNLOAD_FINISH_MARK_FILE_NAME, resource);
}

void ZoUpdateBase::CreateDownloadFinishMarkFile()
{
    HOOK_VOID(this);
    // After the end mFinishVersionMan has been reset, and saving it would overwrite the mark with
    // that.
    if (!mHasEnded)
        mFinishVersionMan->LocalVersion().Save(GetUpdateDirectory() + ZoUpdateUtil::DOWNLOAD_FINISH_MARK_FILE_NAME,
                                               false);
}

// What can be asked

UPDATE_STATE ZoUpdateBase::GetUpdateState() const
{
    HOOK(this);
    return mUpdateState;
}

bool ZoUpdateBase::IsUpdateInited() const
{
    HOOK(this);
    return mUpdateState != UPDATE_STATE::STATE_NONE;
}

bool ZoUpdateBase::IsUpdateStarted() const
{
    HOOK(this);
    // This means the download phase alone. During the check and the question it is still false.
    return mUpdateState == UPDATE_STATE::STATE_DOWNLOAD_BUNDLE;
}

UPDATE_ERR ZoUpdateBase::GetUpdateErr() const
{
    HOOK(this);
    return mUpdateError;
}

UPDATE_LOADING_STATE ZoUpdateBase::GetUpdateLoadingState() const
{
    HOOK(this);
    return mLoadingState;
}

ZoUpdateRegionBase* ZoUpdateBase::GetRegion() const
{
    HOOK(this);
    // The updater keeps ownership. The result is null after the end, so callers must test it.
    return mUpdateRegion;
}

ZoVersionBase* ZoUpdateBase::GetServerAssetVersion() const
{
    HOOK(this);
    // The same object is filled anew by later checks and reset at the end, so its content can
    // change under a caller who keeps the pointer.
    return &mCheckVersionMan->ServerVersion();
}

ZoVersionBase* ZoUpdateBase::GetLocalAssetVersion() const
{
    HOOK(this);
    return &mCheckVersionMan->LocalVersion();
}

bool ZoUpdateBase::IsDownloadFinished()
{
    HOOK(this);
    // This is also true when the check found nothing to fetch, since JUMP_TO_LOGIN leads to the
    // same state.
    return mUpdateState == UPDATE_STATE::STATE_FINISHED;
}

bool ZoUpdateBase::IsCheckLeftOut() const
{
    // True when no preparation was made, or when it is over and IsNeedCheckUpdate has refused the
    // check.
    return mUpdateState == UPDATE_STATE::STATE_INITED && !mDLCFileMan;
}
