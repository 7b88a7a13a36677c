#pragma once

#include "resources/loadingqueue.h"
#include "resources/zobundleloading.h"

/// Loads bundles, one load for each, beginning at most one in a tick.
class ZoBundleLoadingMan : public LoadingQueue<ZoBundleLoading>
{
public:
    ZoBundleLoadingMan() : LoadingQueue(999) {}

    /// The bundle and those that it needs, as far as they are neither loaded nor on their way. The manager keeps the
    /// bundle itself; the manager of bundled assets keeps the others.
    void AddLoader(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// That one bundle, at once; a load that is under way ends with it.
    void LoadSynchronous(ZoBundle& bundle, ZoAssetMan& assetMan);

    void Tick();
    /// Drops every load.
    void Release();

private:
    void Add(ZoBundle& bundle, ZoAssetMan& assetMan, LOADPRIORITY priority, LOAD_ASYNC mode);
};
