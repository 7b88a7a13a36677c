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

/// The files of an updater. Each path is asked for when it is needed, since scripts may move the data folder.
struct UpdaterFiles
{
    using Path = std::string (*)();

    Path directory; // with '/' at its end
    Path progress, localVersion;
    Path serverVersion; // the server's version file, once it was fetched
    const char* nameOnServer;
};

/// The common part of the three updaters. It checks the device, fetches the server's version file and compares it, asks
/// before it uses a mobile network, fetches the files, and stores the new version. After an error it stays in its phase
/// until it is ended.
///
/// Any result and any button may end it, so callers have to hold it meanwhile. Once ended it does nothing any more.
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

    /// Compares the versions, once the server's version file is there. True when there is something to fetch. False
    /// also when the check failed, with an error.
    virtual bool CheckVersionAccordingToServerVersion();
    /// Takes the player's answer to the question whether a mobile network may be used.
    void SetIsUpdateOnNoneWifi(bool isAllowed);
    bool CheckIsWifiTo4G() const;

    // These are in bytes. While the start of the game is shown, they are in percent.
    virtual std::int64_t GetUpdateAlreadyDownloadSize() const;
    virtual std::int64_t GetUpdateTotalSize() const;
    std::int64_t GetToUpdateSize() const;

    /// The running download of that path, or null.
    ZoUpdateDownload* IsAsynDownloading(const std::string& assetPath) const;
    /// Whether it has fetched that file already, by its path in the list of the version.
    bool IsBundleAlreadyDownload(const std::string& name) const;
    void SetAsynDownloadPause(bool pause);
    void CancelDownloadInAsynchronous(const engine::Ref<ZoUpdateDownload>& download);
    /// Whether its downloads keep to the speed limit.
    virtual bool IsDownloadLimit() const;
    /// Sets the largest speeds in KiB a second; 0 for no limit.
    void SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax);
    /// Called when a download of a file has ended.
    void OnBundleLoadedCallback(ZoUpdateParam& param, bool succeed);
    void LoadLastUpdateProgressFile();
    /// Deletes the files that the new version doesn't have, and those that are about to be replaced.
    void DeleteLocalFiles();

    ZoUpdateRegionBase* GetRegion() const;
    static engine::Ref<ZoUpdateRegionBase> CreateUpdateRegion();

protected:
    ZoUpdateBase(UPDATE_PROCESS_TYPE type, const UpdaterFiles& files, std::int32_t sideBySide);

    // These are about its files.
    std::string GetUpdateDirectory() const;
    std::string GetUpdateProgressFile() const;
    std::string GetUpdateLocalVersionFile() const;
    std::string GetUpdateTmpFile() const;
    std::string GetVersionFileName() const;
    virtual std::string GetLocalVersionFileName() const;
    virtual bool UseDefaultDir() const;
    bool CreateUpdateDirectory();
    virtual bool ExistDownloadFinishMark();
    /// Whether the finish mark has the same version as this built-in list.
    bool IsFinishMarkOf(const std::string& resource);
    void CreateDownloadFinishMarkFile();

    // These are about what it shows.
    /// Shows the error, or that everything is done.
    virtual void SetUpdateInfo() = 0;
    virtual void ShowMemeryErr() = 0;
    virtual void ShowNetworkErr() = 0;
    virtual void SetDataBreakPoint(const std::string& key, const std::string& data);
    void ShowLoadPercent(std::int32_t current, std::int32_t all);
    void SetUpdateTotalSize(std::int64_t total);

    // These are about its start and end.
    /// Starts the update. False after an error, which was shown.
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
    /// Whether it was started, but will never ask the server.
    bool IsCheckLeftOut() const;

    // These enter each phase, and lead from it to the next.
    void SetUpdateState(UPDATE_STATE state);
    virtual void SetLoadVersionState();
    virtual bool CheckVersionValid() const;
    virtual void OnCheckedDonotNeedUpdate() = 0;
    virtual bool TickStateVersionCheck();
    virtual void SetNoWifiAskState();
    virtual void OnSetNoWifiAskState() = 0;
    virtual bool IsWifiAutoDownload() const;
    virtual bool NeedCheckWifiTo4G() const;
    /// Waits for the player's answer. False until it is there.
    virtual bool TickStateNoneWifiAsk();
    virtual void SetLoadBundleState();
    virtual void OnSetLoadBundleState() = 0;
    virtual void SetUpdateFinishedState();

    // These are about the downloads of the files.
    virtual engine::Ref<ZoAssetItem> GetNextAssetItem(const engine::Ref<ZoAssetItem>& item);
    /// Starts one more download: the next item after this one that still has to be fetched. Gives that item.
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
    /// The download for an item: its addresses, its target and how its content is verified.
    engine::Ref<ZoDownloadParam> DownloadOf(const engine::Ref<ZoAssetItem>& item) const;

    ZoVersionBase* GetServerAssetVersion() const;
    ZoVersionBase* GetLocalAssetVersion() const;

    const UPDATE_PROCESS_TYPE mUpdateProcessType;
    UPDATE_ERR mUpdateError = UPDATE_ERR::ERR_OK;
    const engine::Ref<ZoVersionManBase> mCheckVersionMan;
    engine::Ref<ZoHttpDownloadMan> mHttpDownloadMan; // fetches what doesn't go through the slots
    std::int32_t uploadSpeedMax = 0, downloadSpeedMax = 0;
    bool mIsPaused = false;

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
    /// Reads what earlier runs have left, and notes the files that this one will change. False when that can't be
    /// stored.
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
    engine::Ref<ZoDLCFileMan> mDLCFileMan; // set while it prepares the version file
    engine::Ref<ZoUpdateRegionBase> mUpdateRegion;

    std::vector<engine::Ref<ZoUpdateDownload>> mAsynDownloadParamList; // the running downloads
    const std::int32_t mAsyndownloadNum;
};
