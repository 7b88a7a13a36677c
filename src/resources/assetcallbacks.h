#pragma once

#include "resources/loadtypes.h"

#include <deque>

class ZoAsset;

/// Those who wait for one asset.
class AssetCallbacks
{
public:
    /// An empty one, or one that is there already, changes nothing.
    void Add(const AssetCallback& callback);
    void Add(const AssetCallbacks& others);
    bool Remove(const AssetCallback& callback);
    /// Withdraws a callback whose turn has not come while those of its path are being called.
    static bool RemoveFromDelivery(const std::string& path, const AssetCallback& callback);

    /// One for each who has none yet. All hold the asset before the first is called, who may give up any of them.
    void TakeReferences(ZoAsset& asset);
    /// Calls each once, and forgets them. Each holds the asset, or all together once; without an asset they get none.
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
