#pragma once

#include "resources/loadingqueue.h"
#include "resources/zoassetloading.h"

/// Loads assets out of bundles, one load for each path.
class ZoAssetLoadingMan : public LoadingQueue<ZoAssetLoading>
{
public:
    ZoAssetLoadingMan() : LoadingQueue(999) {}

    ZoAssetLoading& LoadAsset(ZoAssetLoadParam param);
    /// Enters an asset whose bundle is still loading; the asset begins after that.
    ZoAssetLoading& PrepareLoadAsset(ZoAssetLoadParam param);
    /// The load of this path; null when it is not being loaded.
    ZoAssetLoading* GetLoadAsset(const std::string& path) const;
    /// Withdraws a callback. False when it does not wait for the path.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);

    /// Called when the load of a bundle is over, with success or without.
    void OnLoadBundle();
    /// Called before an asset is loaded at once: logs if the engine has it already. SetAssetLoaded serves those who
    /// wait.
    void CheckAssetLoadingFinished(const std::string& path) const;
    /// Called when somebody else has loaded the asset: whoever still waits for the path gets it.
    void SetAssetLoaded(const std::string& path, ZoAsset& asset);

    void Tick();
    /// Drops every load.
    void Release();

private:
    Records mLstPreparing; // whose bundles are still loading
};
