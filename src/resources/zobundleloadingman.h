#pragma once

#include "resources/loadingqueue.h"
#include "resources/zobundleloading.h"

/// Loads bundles, one load for each, beginning at most one in a tick.
class ZoBundleLoadingMan : public LoadingQueue<ZoBundleLoading>
{
public:
    ZoBundleLoadingMan() : LoadingQueue(999) {}

    /// Marks a bundle as loading, but the load does not begin before AddLoader.
    void PrepareAddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode);
    /// Loads a bundle, unless it is loaded or loading. `assetMan` keeps the bundle.
    void AddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// The load of a bundle; null when the bundle is not being loaded.
    ZoBundleLoading* GetLoadingInMan(const std::string& name) const;
    /// Called before a bundle is loaded at once: takes what the engine has loaded already.
    void CheckBundleLoadingFinished(const std::string& name) const;
    /// Loads this one bundle at once. A load of it that is running ends with that.
    void LoadSynchronous(ZoBundle& bundle, ZoAssetMan& assetMan);
    /// Called when somebody else has opened a bundle: the running load of it ends with that.
    void SetBundleLoaded(const std::string& name, const engine::Ref<engine::Bundle>& loaded);

    void Tick();
    /// Drops every load.
    void Release();

private:
    Records mLstPreparing;
};
