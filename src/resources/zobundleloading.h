#pragma once

#include "resources/zobundle.h"

struct ZoAssetLoadParam;

/// The load of one bundle. If its file is not on the device, it is downloaded first.
class ZoBundleLoading : public engine::Counted
{
public:
    /// The manager keeps the bundle once it is loaded.
    ZoBundleLoading(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode);

    static inline std::int32_t MaxLoadTime = 15; // seconds

    /// Brings a bundle's file onto the device. The engine root connects this with the in-game updater. `end` is called
    /// in any case, with false when no download starts. While nothing is connected, every download fails.
    using DownloadEnd = engine::Callback<void(bool succeeded)>;
    static inline engine::Callback<void(const std::string& bundleName, const DownloadEnd& end)> download;
    /// Withdraws the `end` of a download that nobody needs any more.
    static inline engine::Callback<void(const std::string& bundleName, const DownloadEnd& end)> withdraw;
    /// Downloads the file at once, while the game waits.
    static inline engine::Callback<bool(const std::string& bundleName)> downloadNow;

    LoadState State = LoadState::None;
    bool FromStreamingAssets = false; // the application's own copy, whatever an update brought
    float LoadTime = 0;               // real time at which it began

    LOADPRIORITY Priority() const { return mPriority; }
    bool CanDestroy() const;
    /// Whether the load is over, with success or without.
    bool IsFinished() const;
    /// Whether it has brought the bundle.
    bool IsValid() const;

    /// False while the file is being downloaded.
    bool CanStartLoad() const;
    /// Whether the engine has done its part.
    bool IsAssetbundleLoaded() const;
    /// The opened bundle; null unless the load has succeeded.
    engine::Bundle* GetAssetBundle() const;
    /// Adds a callback for when the load is over, with success or without.
    void AddBundleCallBack(const engine::Callback<void(const std::string& bundleName, ZoBundleLoading&)>& callback);

    /// Enters a request for an asset of the bundle. The asset begins to load after the bundle.
    void AddAssetCallBack(const ZoAssetLoadParam& asset);
    /// Withdraws a callback. False when it does not wait for the path.
    bool ReleaseAssetCallBack(const std::string& path, const AssetCallback& callback);

    /// Begins the load. False while it cannot start.
    bool BeginLoad();
    void Update();
    float Progress() const { return GetProgerss(); }
    float GetProgerss() const;
    /// Loads the bundle at once, ahead of all others.
    void LoadSynchronous();
    /// Ends the load with a bundle that was opened ahead of its turn.
    void TriggerCallbackSuccess(const engine::Ref<engine::Bundle>& loaded);
    /// Ends the request to the engine, which closes what it has opened for that.
    void CancelAsynLoading();
    void Release();

private:
    std::string FindFile() const;
    void StartLoadBundleFromURLASynchronous();
    bool StartLoadBundleFromURLSynchronous() const;
    void BundleLoadedFromURL(bool succeeded);
    void CancelCallbackFromURL();
    void End(const engine::Ref<engine::Bundle>& loaded, LoadState state = LoadState::Delete);

    engine::Ref<ZoBundle> mBundle;
    ZoAssetMan& mAssetMan;
    LOADPRIORITY mPriority;
    LOAD_ASYNC mMode;
    LoadState mDownload = LoadState::None;
    engine::Ref<engine::BundleRequest> mLoadRequest;
    engine::Ref<engine::Bundle> mAssetBundle;
    engine::Event<const std::string&, ZoBundleLoading&> mCallAction;
    float mBeginLoadTime = 0; // seconds of game time since it began
};
