#pragma once

#include "resources/zobundle.h"

struct ZoAssetLoadParam;

/// A bundle on its way. One whose file is not on the device is downloaded first.
class ZoBundleLoading : public engine::Counted
{
public:
    /// The manager keeps the bundle once it is loaded.
    ZoBundleLoading(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode);

    static inline std::int32_t MaxLoadTime = 15; // seconds

    /// Brings a bundle's file onto the device; the root hands it to the in-game updater. It answers in any case, with
    /// false when it starts no download. Without it every download fails.
    using DownloadEnd = engine::Callback<void(bool succeeded)>;
    static inline engine::Callback<void(const std::string& bundleName, const DownloadEnd& end)> download;
    /// Nobody needs that answer any more.
    static inline engine::Callback<void(const std::string& bundleName, const DownloadEnd& end)> withdraw;
    /// The download while everybody waits.
    static inline engine::Callback<bool(const std::string& bundleName)> downloadNow;

    LoadState State = LoadState::None;
    bool FromStreamingAssets = false; // the application's own copy, whatever an update brought
    float LoadTime = 0;               // real time at which it began

    LOADPRIORITY Priority() const { return mPriority; }
    bool CanDestroy() const;
    /// With success or without.
    bool IsFinished() const;
    /// Whether it has brought the bundle.
    bool IsValid() const;

    /// False while the file is being downloaded.
    bool CanStartLoad() const;
    /// Whether the engine has done its part.
    bool IsAssetbundleLoaded() const;
    /// None unless it has succeeded.
    engine::Bundle* GetAssetBundle() const;
    /// Called when it is over, with success or without.
    void AddBundleCallBack(const engine::Callback<void(const std::string& bundleName, ZoBundleLoading&)>& callback);

    /// An asset of the bundle, whose load begins after this one.
    void AddAssetCallBack(const ZoAssetLoadParam& asset);
    /// False when the callback does not wait for the path.
    bool ReleaseAssetCallBack(const std::string& path, const AssetCallback& callback);

    /// False while it cannot start.
    bool BeginLoad();
    void Update();
    float Progress() const { return GetProgerss(); }
    float GetProgerss() const;
    /// Ends it here, ahead of all others.
    void LoadSynchronous();
    /// Ends it with a bundle that was opened ahead of its turn.
    void TriggerCallbackSuccess(const engine::Ref<engine::Bundle>& loaded);
    /// The engine closes what it has opened for nobody.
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
