#pragma once

#include "resources/loadingqueue.h"
#include "resources/zobundleloading.h"

/// Loads bundles, one load for each, beginning at most one in a tick.
class ZoBundleLoadingMan : public LoadingQueue<ZoBundleLoading>
{
public:
    ZoBundleLoadingMan() : LoadingQueue(999) {}

    /// It counts as on its way, but does not begin before AddLoader.
    void PrepareAddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode);
    /// Unless it is loaded or on its way. The manager keeps the bundle.
    void AddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// Null when the bundle is not on its way.
    ZoBundleLoading* GetLoadingInMan(const std::string& name) const;
    /// Before a load at once: takes what the engine has loaded already.
    void CheckBundleLoadingFinished(const std::string& name) const;
    /// That one bundle, at once; a load that is under way ends with it.
    void LoadSynchronous(ZoBundle& bundle, ZoAssetMan& assetMan);
    /// Somebody else has opened it: the load that is under way ends with that.
    void SetBundleLoaded(const std::string& name, const engine::Ref<engine::Bundle>& loaded);

    void Tick();
    /// Drops every load.
    void Release();

private:
    Records mLstPreparing;
};
