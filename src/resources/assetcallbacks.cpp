#include "resources/assetcallbacks.h"

#include "diagnostics/zologman.h"
#include "resources/zoasset.h"

void AssetCallbacks::Add(const AssetCallback& callback)
{
    if (callback && std::find(mCallbacks.begin(), mCallbacks.end(), callback) == mCallbacks.end())
        mCallbacks.push_back(callback);
}

bool AssetCallbacks::Remove(const AssetCallback& callback)
{
    return std::erase(mCallbacks, callback) > 0;
}

void AssetCallbacks::Call(const std::string& path, ZoAsset* asset, bool holdTogether)
{
    const std::vector<AssetCallback> callbacks = std::exchange(mCallbacks, {});
    engine::Ref<engine::Object> object;
    // All hold it before the first one is called, who may give its own hold back.
    for (std::size_t i = 0; asset && i < (holdTogether ? std::min<std::size_t>(callbacks.size(), 1) : callbacks.size());
         ++i)
        object = asset->GetAsset(true);
    for (const AssetCallback& callback : callbacks)
        Call(callback, path, object);
}

void AssetCallbacks::Call(const AssetCallback& callback, const std::string& path,
                          const engine::Ref<engine::Object>& object)
{
    try
    {
        callback(path, object);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
    }
}
