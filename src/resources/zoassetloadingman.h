#pragma once

#include "resources/loadingqueue.h"
#include "resources/zoassetloading.h"

/// Loads assets out of bundles, one load for each path.
class ZoAssetLoadingMan : public LoadingQueue<ZoAssetLoading>
{
public:
    ZoAssetLoadingMan() : LoadingQueue(999) {}

    ZoAssetLoading& LoadAsset(ZoAssetLoadParam param);
    /// For one whose bundle has yet to be loaded: it begins after that.
    ZoAssetLoading& PrepareLoadAsset(ZoAssetLoadParam param);
    /// Null when the path is not on its way.
    ZoAssetLoading* GetLoadAsset(const std::string& path) const;
    /// False when the callback does not wait for the path.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);

    /// The load of a bundle is over, with success or without.
    void OnLoadBundle();
    /// Before a load at once: logs when the engine has the asset already. SetAssetLoaded serves those who wait.
    void CheckAssetLoadingFinished(const std::string& path) const;
    /// Somebody else was faster: whoever still waits for the path gets that asset.
    void SetAssetLoaded(const std::string& path, ZoAsset& asset);

    void Tick();
    /// Drops every load.
    void Release();

private:
    Records mLstPreparing; // whose bundles are still loading
};
