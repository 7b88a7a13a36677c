#pragma once

#include "update/bundlerequests.h"
#include "update/zoupdatebase.h"

/// Fetches what a small package lacks while the player plays: one file at a time, at a limited speed and without a
/// dialog. A bundle that the game needs at once is fetched before all others.
class ZoUpdateInGame : public ZoUpdateBase
{
public:
    using Callback = BundleRequests::Callback;

    /// For developers: only bundles that the game asks for are fetched, and they are noted for the small package's
    /// list.
    static inline bool IsFindingMissingBundleMode = false;

    static engine::Ref<ZoUpdateInGame> Get();
    /// Whether there is no such updater any more.
    static bool IsEndUpdate();

    ZoUpdateInGame();

    /// Starts the update. Only a small package that still lacks something has one.
    void StartUpdate() override;
    void Tick(std::uint32_t milliseconds) override;
    bool CheckVersionAccordingToServerVersion() override;
    bool IsDownloadFinished() override;
    bool IsDownloadLimit() const override;
    /// Allows the use of a mobile network without asking the player.
    void SetAutoUpdateOnSetNoWifiAskState(bool isAllowed);

    /// Fetches a bundle that the game needs now. The callback comes exactly once, perhaps before this returns. When the
    /// player has to be asked first, the scripts are told.
    void DownloadBundleInRunningAsynchronous(const std::string& filePathName, const Callback& callback);
    /// Fetches a bundle without checking or asking anything.
    void DownloadBundleImmediately(const std::string& filePathName, const Callback& callback);
    /// Removes a callback. The bundle is fetched all the same.
    void CancelDownloadBundleCallback(const std::string& filePathName, const Callback& callback);
    /// Fetches a bundle, while the game stands still.
    bool DownloadBundleInRunningSynchronous(const std::string& filePathName);

    // These are about the files that the start-up update has left for later.
    void AddToUpdateInGame(const AssetItems& items);
    bool IsAddToUpdateInGameBundle(const std::string& bundleName) const;
    std::int32_t GetAddToUpdateInGameBundleSize(const std::string& bundleName) const;
    bool IsUpdateInGameAssetAllFromUpdate() const;

protected:
    std::string GetLocalVersionFileName() const override;
    bool ExistDownloadFinishMark() override;

    void SetUpdateInfo() override;
    void ShowMemeryErr() override;
    void ShowNetworkErr() override;
    void OnCheckedDonotNeedUpdate() override;
    void OnSetLoadBundleState() override;

    bool CheckSkipUpdate() override;
    bool IsNeedCheckUpdate() override;
    void OnSetNoWifiAskState() override;
    bool TickStateNoneWifiAsk() override;
    bool IsWifiAutoDownload() const override;
    bool NeedCheckWifiTo4G() const override;
    engine::Ref<ZoAssetItem> GetNextAssetItem(const engine::Ref<ZoAssetItem>& item) override;
    void OnEachBundleLoaded(const std::string& filePathName, bool succeed) override;
    void SetDownloadBundleEnd() override;
    void RestartUpdate() override;
    void OnEndUpdate() override;

private:
    bool CheckNextVersion();
    bool IsCheckOver() const { return GetUpdateState() > UPDATE_STATE::STATE_CHECK_VERSION; }
    bool IsDownloadOver() const;
    void TryAgainAfterAPause(std::uint32_t milliseconds);
    bool HasFailed() const;
    void TryAgain();
    /// Begins the version check again when it has failed a while ago, since the game needs a bundle now.
    void CheckAgainForRequest();

    bool CheckCanDownloadInRunning(const char* operation, const std::string& filePathName);
    bool NeedNotifyDownloadBundle() const;
    void AskThePlayer(const std::string& filePathName);
    /// Answers the requests whose result is known. When the slot is idle, it starts the next of the others.
    void ServeRequests();
    void SettleKnownRequests();
    /// The item of the oldest request that has to be fetched; null when there is none.
    engine::Ref<ZoAssetItem> GetImmediatelyDownloadAssetItem();
    void CheckInvokeImmediatelyDownloadCallback(const std::string& filePathName, bool succeed);
    bool DownloadOneBundleSynchronous(const engine::Ref<ZoAssetItem>& item);
    void OnFetchedSynchronously(const engine::Ref<ZoAssetItem>& item);
    void DownloadOneBundleAsynchronous(const engine::Ref<ZoAssetItem>& item, const Callback& callback);
    void NoteMissingBundle(const engine::Ref<ZoAssetItem>& item, const char* how);

    static constexpr std::uint32_t FIRST_PAUSE = 10'000, LONGEST_PAUSE_BEFORE_CHECK = 300'000; // ms
    static engine::Ref<ZoUpdateInGame> msInstance;

    BundleRequests mRequests;        // those that are fetched through the slot
    BundleRequests mFindingRequests; // fetched beside the slot, while developers look for missing bundles
    /// The item that the slot was at before a request came first. An empty reference stands for the start of the list.
    std::optional<engine::Ref<ZoAssetItem>> mAssetItemBeforeImmediatelyDownload;
    bool mAutoUpdateOnSetNoWifiAskState = false;
    bool mWasStarted = false;
    std::uint32_t mPause = FIRST_PAUSE, mWaited = 0;
    std::unordered_map<std::string, engine::Ref<ZoAssetItem>> mToDownloadAssetsFromUpdate;
};
