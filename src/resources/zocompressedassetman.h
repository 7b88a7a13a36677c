#pragma once

#include "resources/zoassetman.h"

/// The assets that come out of bundles.
class ZoCompressedAssetMan : public ZoAssetMan
{
public:
    using ZoAssetMan::ZoAssetMan;

    /// Loads an asset. It gives false for an empty path, without a call, and for one that no bundle has, with a call.
    bool GetAsset(const std::string& path, const AssetCallback& callback, ASSET_STAY_TYPE stayType,
                  LOADPRIORITY priority, LOAD_ASYNC mode);
    /// Loads an asset at once; null when it cannot be loaded.
    engine::Ref<Object> LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType);
    /// Withdraws a callback. False when it does not wait for the path.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);

    /// Loads one asset for a bundle that loads all its assets. The callback is called in any case.
    bool PreloadBundleAssets(const std::string& path, ASSET_STAY_TYPE stayType, ZoBundle& bundle,
                             const AssetCallback& callback);

    /// Loads the bundles that a bundle needs, unless they are loaded or loading.
    void LoadDependencyBundles(const ZoBundle& bundle, LOADPRIORITY priority);

private:
    /// Null, and logged in the name of the operation, when there is nothing to load.
    ZoAsset* LoadAsset(const std::string& path, ZoBundle& bundle, const char* operation);
    void LoadAssetAsyn(const std::string& path, ZoBundle& bundle, const AssetCallback& callback,
                       ASSET_STAY_TYPE stayType, LOADPRIORITY priority);
    ZoBundle* FindBundle(const std::string& path);
};
