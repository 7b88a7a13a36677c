#pragma once

#include "engine/core/pooled.h"
#include "resources/zoasset.h"

#include <unordered_map>

class ZoDLCMan;

/// Keeps what one kind of source has loaded: the assets by path, and the bundles that are open for them. What nobody
/// holds any more is freed a little at a time.
class ZoAssetMan : public engine::Watched
{
public:
    using Object = engine::Object;

    explicit ZoAssetMan(ZoDLCMan& parent) : mParent(parent) {}

    float ReleaseAssetTime = 1; // seconds between two looks for an idle asset

    const std::unordered_map<std::string, engine::Ref<ZoAsset>>& DicAsset() const { return mDicLoadedAsset; }
    /// The loaded asset of this path; null when it is not loaded.
    ZoAsset* GetLoadedAsset(const std::string& path) const;
    /// Keeps a loaded object under its path. Null without an object, or when it cannot be read.
    ZoAsset* AddAsset(const std::string& path, const engine::Ref<Object>& object);
    /// Gives one reference back. False when the path is not loaded.
    bool ReleaseAssetReference(const std::string& path, bool releaseNow);

    ZoBundle* GetBundle(const std::string& path) const;
    /// Loads a bundle and those that it needs, unless they are loaded or loading. This manager keeps the bundle itself;
    /// the manager of bundled assets keeps those that it needs.
    void LoadBundleAndDependencies(ZoBundle& bundle, LOADPRIORITY priority, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// Marks a bundle as loading. A bundle has only one load; a second one is logged and left out.
    void AddLoadingBundle(ZoBundle& bundle, ZoBundleLoading& loading);
    void AddLoadedBundle(ZoBundle& bundle);
    /// Called when the load of a bundle has failed, so that the next request for it tries again.
    void ReleaseInLoadBundleError(ZoBundle& bundle);
    /// Closes a bundle, with all that came out of it.
    void ReleaseBundle(ZoBundle& bundle);
    /// Whether a bundle has been free for long enough to be closed.
    bool HasUnloadBundle() const;

    void Tick();
    /// Frees everything that nobody holds, at once.
    void OnLeaveScene();
    void Release();

    std::size_t GetLoadedBundleCount() const;
    std::size_t GetLoadedAssetCount() const { return mDicLoadedAsset.size(); }
    void SaveLoadedAssets(ZoTextFile& file) const;

    bool HasAssetInLoadedDic(const std::string& path) const;
    virtual bool HasAssetLoaded(const std::string& path) const;
    /// The assets that somebody holds.
    std::vector<engine::Ref<ZoAsset>> GetRefAssetLst() const;
    /// The assets that stay until the game ends.
    std::vector<engine::Ref<ZoAsset>> GetStayAssetLst() const;
    ZoBundle* GetBundleByIndex(std::int32_t index) const;
    ZoBundle* GetLoadedBundle(const std::string& name) const;
    ZoBundle* GetLoadingBundle(const std::string& name) const;
    bool InLoadedDic(const std::string& name) const;
    bool InLoadingBundle(const std::string& name) const;
    ZoBundleLoading* GetBundleLoading(const std::string& name) const;
    ZoBundle* GetLoadedBundleByAssetName(const std::string& path) const;
    ZoBundle* GetLoadingBundleByAssetName(const std::string& path) const;

protected:
    /// Calls back with a loaded asset and a reference to it, in the next tick or at once.
    void CallBackLoaded(ZoAsset& asset, const AssetCallback& callback, ASSET_STAY_TYPE stayType, LOAD_ASYNC mode);
    void InvokeAssetLoadedCallbackNextFrame(const std::string& path, const engine::Ref<Object>& object,
                                            const AssetCallback& callback);
    /// Withdraws a callback that was left to the next tick; its reference stays with the caller.
    bool ReleaseCallbackOfNextTick(const std::string& path, const AssetCallback& callback);

    /// Keeps the object as it is, whatever its name.
    ZoAsset* AddAssetToDic(const std::string& name, const engine::Ref<Object>& object);

    ZoDLCMan& mParent;

private:
    struct ZoAssetCallbackData
    {
        engine::PooledString assetPathName;
        engine::Ref<Object> asset;
        AssetCallback callback;
    };

    std::vector<engine::Ref<ZoAsset>> AssetsWhere(bool (*fits)(const ZoAsset&)) const;
    void TickAsset();
    void TickUnLoadBundle();
    void TickInvokeAssetLoadedCallback();
    ZoBundle* FindBundleToUnload() const;
    engine::Ref<ZoAsset> NewAsset();
    void Drop(const engine::Ref<ZoAsset>& asset);

    std::unordered_map<std::string, engine::Ref<ZoAsset>> mDicLoadedAsset;
    std::unordered_map<std::string, engine::Ref<ZoBundle>> mDicLoadedBundle;
    std::vector<engine::Ref<ZoAsset>> mLstCachedAsset; // used records for the next assets
    std::vector<ZoAssetCallbackData> mAssetCallbackLst;
    double mLastClearTime = 0; // in real time
};
