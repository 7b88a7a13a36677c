#pragma once

#include "resources/zoassetman.h"

/// The assets that come out of bundles.
class ZoCompressedAssetMan : public ZoAssetMan
{
public:
    using ZoAssetMan::ZoAssetMan;

    /// False, without a call back, for an empty path; false, with a call back, for one that no bundle holds.
    bool GetAsset(const std::string& path, const AssetCallback& callback, ASSET_STAY_TYPE stayType,
                  LOADPRIORITY priority, LOAD_ASYNC mode);
    /// None when it cannot be loaded.
    engine::Ref<Object> LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType);
    /// False when the callback does not wait for the path.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);

    /// One asset of a bundle that loads all of its own. The callback is called in any case.
    bool PreloadBundleAssets(const std::string& path, ASSET_STAY_TYPE stayType, ZoBundle& bundle,
                             const AssetCallback& callback);

    /// Those that are neither loaded nor on their way.
    void LoadDependencyBundles(const ZoBundle& bundle, LOADPRIORITY priority);

private:
    /// Null, and logged in the name of the operation, when there is nothing to load.
    ZoAsset* LoadAsset(const std::string& path, ZoBundle& bundle, const char* operation);
    void LoadAssetAsyn(const std::string& path, ZoBundle& bundle, const AssetCallback& callback,
                       ASSET_STAY_TYPE stayType, LOADPRIORITY priority);
    ZoBundle* FindBundle(const std::string& path);
};
