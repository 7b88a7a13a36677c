#pragma once

#include "resources/loadtypes.h"

#include <vector>

class ZoAsset;

/// Those who wait for one asset.
class AssetCallbacks
{
public:
    /// An empty one, or one that is there already, changes nothing.
    void Add(const AssetCallback& callback);
    bool Remove(const AssetCallback& callback);

    /// Calls each once, and forgets them. Each holds the asset, or all together once; without an asset they get none.
    void Call(const std::string& path, ZoAsset* asset, bool holdTogether = false);
    /// An exception that leaves the callback is logged and goes no further.
    static void Call(const AssetCallback& callback, const std::string& path, const engine::Ref<engine::Object>& object);

private:
    std::vector<AssetCallback> mCallbacks;
};
