#pragma once

#include "resources/loadtypes.h"

#include <deque>

class ZoAsset;

/// The callbacks that wait for one asset.
class AssetCallbacks
{
public:
    /// Adds a callback, unless it is empty or is there already.
    void Add(const AssetCallback& callback);
    void Add(const AssetCallbacks& others);
    bool Remove(const AssetCallback& callback);
    /// Withdraws a callback while the callbacks for its path are being called. False when its turn has come already.
    static bool RemoveFromDelivery(const std::string& path, const AssetCallback& callback);

    /// Takes a reference to the asset for each callback that has none yet. This happens before the first one is called,
    /// since that may already give the asset up.
    void TakeReferences(ZoAsset& asset);
    /// Calls all callbacks, and forgets them. Each gets a reference of its own; with `holdTogether` all share one.
    /// Without an asset they get null.
    void Call(const std::string& path, ZoAsset* asset, bool holdTogether = false);
    /// An exception that leaves the callback is logged and goes no further.
    static void Call(const AssetCallback& callback, const std::string& path, const engine::Ref<engine::Object>& object);

private:
    struct Waiter
    {
        AssetCallback callback;
        bool holds = false;
    };
    std::deque<Waiter> mWaiters;
};
