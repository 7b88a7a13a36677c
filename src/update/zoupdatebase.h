#pragma once

#include "update/updatestates.h"
#include "update/versions/zoversionmanbase.h"

class ZoDLCFileMan;
class ZoDownloadParam;
class ZoHttpDownloadMan;
class ZoUpdateDownload;
class ZoUpdateParam;
class ZoUpdateProgress;
class ZoUpdateRegionBase;

/// Where an updater keeps what it has. Each path is asked for when it is needed, since scripts may move the data
/// folder.
struct UpdaterFiles
{
    using Path = std::string (*)();

    Path directory; // with '/' at its end
    Path progress, localVersion;
    Path serverVersion; // once it is fetched
    const char* nameOnServer;
};

/// What the three updaters do alike: check the device, fetch the server's version file and compare it, ask before
/// using a mobile network, fetch the files, store the new version. An error holds it in its phase until it is ended.
///
/// Any result and any button may end it, so whoever calls it holds it. Once ended it does nothing any more.
class ZoUpdateBase : public engine::Counted
{
public:
    ~ZoUpdateBase() override;

    virtual void StartUpdate();
    virtual void Tick(std::uint32_t milliseconds);
    void EndUpdate();

    UPDATE_STATE GetUpdateState() const;
    bool IsUpdateInited() const;
    /// Whether it is fetching the files.
    bool IsUpdateStarted() const;
    virtual bool IsDownloadFinished();
    UPDATE_ERR GetUpdateErr() const;
    UPDATE_LOADING_STATE GetUpdateLoadingState() const;

    /// With the server's version file in place: true when there is work. False with an error when the check failed.
    virtual bool CheckVersionAccordingToServerVersion();
    /// The answer to the question whether a mobile network may be used.
    void SetIsUpdateOnNoneWifi(bool isAllowed);
    bool CheckIsWifiTo4G() const;

    // Bytes; percent while the start of the game is shown.
    virtual std::int64_t GetUpdateAlreadyDownloadSize() const;
    virtual std::int64_t GetUpdateTotalSize() const;
    std::int64_t GetToUpdateSize() const;

    /// The download of that path that is in flight, or null.
    ZoUpdateDownload* IsAsynDownloading(const std::string& assetPath) const;
    bool IsBundleAlreadyDownload(const std::string& name) const;
    void SetAsynDownloadPause(bool pause);
    void CancelDownloadInAsynchronous(const engine::Ref<ZoUpdateDownload>& download);
    /// Whether its downloads heed the speed limit.
    virtual bool IsDownloadLimit() const;
    /// KiB a second; 0: none.
    void SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax);
    void OnBundleLoadedCallback(ZoUpdateParam& param, bool succeed);
    void LoadLastUpdateProgressFile();
    /// Those that the new version lacks, and those that are about to be replaced.
    void DeleteLocalFiles();

    ZoUpdateRegionBase* GetRegion() const;
    static engine::Ref<ZoUpdateRegionBase> CreateUpdateRegion();

protected:
    ZoUpdateBase(UPDATE_PROCESS_TYPE type, const UpdaterFiles& files, std::int32_t sideBySide);

    // Its files.
    std::string GetUpdateDirectory() const;
    std::string GetUpdateProgressFile() const;
    std::string GetUpdateLocalVersionFile() const;
    std::string GetUpdateTmpFile() const;
    std::string GetVersionFileName() const;
    virtual std::string GetLocalVersionFileName() const;
    virtual bool UseDefaultDir() const;
    bool CreateUpdateDirectory();
    virtual bool ExistDownloadFinishMark();
    /// Whether the mark has the version of this built-in list.
    bool IsFinishMarkOf(const std::string& resource);
    void CreateDownloadFinishMarkFile();

    // What it shows.
    /// The error, or that all is done.
    virtual void SetUpdateInfo() = 0;
    virtual void ShowMemeryErr() = 0;
    virtual void ShowNetworkErr() = 0;
    virtual void SetDataBreakPoint(const std::string& key, const std::string& data);
    void ShowLoadPercent(std::int32_t current, std::int32_t all);
    void SetUpdateTotalSize(std::int64_t total);

    // Start and end.
    /// False after an error, which it has shown.
    bool RealStartUpdate();
    virtual bool CheckSkipUpdate();
    bool IsUpdateURLValid() const;
    virtual bool NeedPrepareVersionFile() const;
    void PrepareVersionFile();
    virtual void OnStartUpdate();
    virtual bool IsNeedCheckUpdate();
    virtual void RestartUpdate();
    virtual void OnEndUpdate();
    bool HasEnded() const { return mHasEnded; }
    /// Started, but it will never look at the server.
    bool IsCheckLeftOut() const;

    // The phases: what enters each, and what leads on from it.
    void SetUpdateState(UPDATE_STATE state);
    virtual void SetLoadVersionState();
    virtual bool CheckVersionValid() const;
    virtual void OnCheckedDonotNeedUpdate() = 0;
    virtual bool TickStateVersionCheck();
    virtual void SetNoWifiAskState();
    virtual void OnSetNoWifiAskState() = 0;
    virtual bool IsWifiAutoDownload() const;
    virtual bool NeedCheckWifiTo4G() const;
    /// False while it waits for the answer.
    virtual bool TickStateNoneWifiAsk();
    virtual void SetLoadBundleState();
    virtual void OnSetLoadBundleState() = 0;
    virtual void SetUpdateFinishedState();

    // The files' downloads.
    virtual engine::Ref<ZoAssetItem> GetNextAssetItem(const engine::Ref<ZoAssetItem>& item);
    /// Starts one more download, of the next item after this one that is still to be fetched, and gives that.
    engine::Ref<ZoAssetItem> StartSlot(const engine::Ref<ZoAssetItem>& after);
    bool IsIdle() const { return mAsynDownloadParamList.empty(); }
    virtual void OnEachBundleLoaded(const std::string& filePathName, bool succeed);
    virtual void TryNextDownloadURLCallback();
    bool IsAssetItemDownloaded(const ZoAssetItem& item) const;
    void AddAssetItemToUpdateProgress(const ZoAssetItem* item);
    void EndDownloadIfComplete();
    virtual void SetDownloadBundleEnd();
    /// The folder on the servers that has the item.
    std::string GetVersionCode(const ZoAssetItem& item) const;
    /// From where the item comes, where it goes and what it has to be.
    engine::Ref<ZoDownloadParam> DownloadOf(const engine::Ref<ZoAssetItem>& item) const;

    ZoVersionBase* GetServerAssetVersion() const;
    ZoVersionBase* GetLocalAssetVersion() const;

    const UPDATE_PROCESS_TYPE mUpdateProcessType;
    UPDATE_ERR mUpdateError = UPDATE_ERR::ERR_OK;
    const engine::Ref<ZoVersionManBase> mCheckVersionMan;
    engine::Ref<ZoHttpDownloadMan> mHttpDownloadMan; // for what is fetched beside the slots

private:
    static engine::Ref<ZoVersionManBase> CreateCheckVersionMan(UPDATE_PROCESS_TYPE type);
    void DeleteHalfDownloads() const;
    void SetUpdateLoadingState(UPDATE_LOADING_STATE state);
    void Fail(UPDATE_ERR error);
    void OnVersionFileLoaded(bool succeed);
    void OnUpdateNeeded();
    void OnNothingToFetch();
    void TickStateBundleUpdate();

    engine::Ref<ZoAssetItem> GetDownloadAssetItem(const engine::Ref<ZoAssetItem>& after);
    void FillUpdateParam(ZoUpdateParam& param, const engine::Ref<ZoAssetItem>& item) const;
    bool ModifyUpdateParamForNextAssetItem(ZoUpdateParam& param);
    void DownloadOneBundleAsyn(const engine::Ref<ZoUpdateParam>& param);
    bool AsynDownloadBundle(const engine::Ref<ZoDownloadParam>& download, const engine::Ref<ZoUpdateParam>& param);
    void ReleaseAsynDownloadParamList();

    std::string GetUpdatePendingFile() const;
    /// Reads what earlier runs have left and notes what this one will touch. False when that cannot be stored.
    bool ResumeAndNotePending();
    void DeleteAssetItemFile(const ZoAssetItem& item) const;
    void CalcDownloadedSize();
    bool SaveNewVersion();
    void ClearUpdateProgress();

    const UpdaterFiles mFiles;
    UPDATE_STATE mUpdateState = UPDATE_STATE::STATE_NONE;
    UPDATE_LOADING_STATE mLoadingState = UPDATE_LOADING_STATE::NONE;
    bool mHasEnded = false;
    bool mIsNetworkWiFiBeforeUpdate = false;
    std::int64_t mAlreadyDownloadSize = 0, mTotalUpdateSize = 0, mToUpdateSize = 0;

    const engine::Ref<ZoVersionManBase> mFinishVersionMan;
    const engine::Ref<ZoUpdateProgress> mUpdateProgress;
    engine::Ref<ZoDLCFileMan> mDLCFileMan; // while it prepares
    engine::Ref<ZoUpdateRegionBase> mUpdateRegion;

    std::vector<engine::Ref<ZoUpdateDownload>> mAsynDownloadParamList; // in flight
    const std::int32_t mAsyndownloadNum;
    std::int32_t uploadSpeedMax = 0, downloadSpeedMax = 0;
};
