#pragma once

#include "update/bundlerequests.h"
#include "update/zoupdatebase.h"

/// Fetches what a small package lacks while the player plays: one file at a time, at a limited speed, without a dialog.
/// A bundle that the game needs now jumps the queue.
class ZoUpdateInGame : public ZoUpdateBase
{
public:
    using Callback = BundleRequests::Callback;

    /// For developers: only what the game asks for is fetched, and noted for the small package's list.
    static inline bool IsFindingMissingBundleMode = false;

    static engine::Ref<ZoUpdateInGame> Get();
    /// Whether there is none.
    static bool IsEndUpdate();

    ZoUpdateInGame();

    /// Nothing but for a small package that still lacks something.
    void StartUpdate() override;
    void Tick(std::uint32_t milliseconds) override;
    bool CheckVersionAccordingToServerVersion() override;
    bool IsDownloadFinished() override;
    bool IsDownloadLimit() const override;
    /// A mobile network may be used without asking.
    void SetAutoUpdateOnSetNoWifiAskState(bool isAllowed);

    /// The callback hears once in any case, perhaps before this returns. The scripts are told when the player has to be
    /// asked first.
    void DownloadBundleInRunningAsynchronous(const std::string& filePathName, const Callback& callback);
    /// The same without any check or question.
    void DownloadBundleImmediately(const std::string& filePathName, const Callback& callback);
    /// The bundle is fetched all the same.
    void CancelDownloadBundleCallback(const std::string& filePathName, const Callback& callback);
    /// Everybody waits meanwhile.
    bool DownloadBundleInRunningSynchronous(const std::string& filePathName);

    // What the start-up update has left for later.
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

    bool CheckCanDownloadInRunning(const char* operation, const std::string& filePathName);
    bool NeedNotifyDownloadBundle() const;
    void AskThePlayer(const std::string& filePathName);
    /// Answers those whose fate is known, and starts the slot for the others when it is idle.
    void ServeRequests();
    void SettleKnownRequests();
    /// The oldest request's item that has to be fetched; null when there is none.
    engine::Ref<ZoAssetItem> GetImmediatelyDownloadAssetItem();
    void CheckInvokeImmediatelyDownloadCallback(const std::string& filePathName, bool succeed);
    bool DownloadOneBundleSynchronous(const engine::Ref<ZoAssetItem>& item);
    void OnFetchedSynchronously(const engine::Ref<ZoAssetItem>& item);
    void DownloadOneBundleAsynchronous(const engine::Ref<ZoAssetItem>& item, const Callback& callback);
    void NoteMissingBundle(const engine::Ref<ZoAssetItem>& item, const char* how);

    static constexpr std::uint32_t FIRST_PAUSE = 10'000; // ms
    static engine::Ref<ZoUpdateInGame> msInstance;

    BundleRequests mRequests;        // served through the slot
    BundleRequests mFindingRequests; // the one that is fetched beside it while missing bundles are looked for
    /// The last item before requests jumped the queue; an empty reference stands for the start of the list.
    std::optional<engine::Ref<ZoAssetItem>> mAssetItemBeforeImmediatelyDownload;
    bool mAutoUpdateOnSetNoWifiAskState = false;
    bool mWasStarted = false;
    std::uint32_t mPause = FIRST_PAUSE, mWaited = 0;
    std::unordered_map<std::string, engine::Ref<ZoAssetItem>> mToDownloadAssetsFromUpdate;
};
