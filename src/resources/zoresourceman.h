#pragma once

#include "resources/loadtypes.h"

#include <memory>

class ZoAssetLoadingMan;
class ZoBundleLoadingMan;
class ZoDLCMan;
class ZoEditAssetLoadingMan;
class ZoEditAssetMan;
class ZoWWWAssetMan;
class ZoWWWLoadingMan;

/// Everything that the game shows, plays or runs comes from here, by its asset path
/// "Assets&Resources&Config&cs_client_conf.txt": out of bundles, or out of the application itself when the engine root
/// loads from there. Every object comes with a reference, which ReleaseAsset gives back; AssetHold does that
/// for its owner.
class ZoResourceMan : public engine::Watched
{
public:
    using Object = engine::Object;

    ZoResourceMan();
    ~ZoResourceMan() override;

    // For the engine root.
    void Start();
    void Tick();
    void Release();
    void OnEnterScene();
    void OnLeaveScene();
    /// Called when the engine has loaded a scene. False when it is not the one that was asked for last.
    bool OnSceneLevelLoaded();
    void SetLoadingLevelByMemory(std::int32_t level);

    /// Begins to read what the packed content consists of. False when content does not come from bundles.
    bool InitResourceMan();
    /// Whether the game can start.
    bool IsGameDataInit() const;
    /// Whether the game can never start, since something is missing or damaged.
    bool IsGameDataFailed() const;

    /// Loads an asset at once; null when it cannot be loaded.
    engine::Ref<Object> GetAsset(const std::string& path, ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE);
    /// Loads an asset and calls back with it, or with null when it cannot be loaded; for a loaded asset in the next
    /// tick. It gives false for an unknown path. Only for an empty path the callback is not called.
    bool GetAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority = LOADPRIORITY::NORMAL,
                  ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// Like GetAsset, but only where assets come from bundles.
    bool PreloadAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                      ASSET_STAY_TYPE stayType);
    /// Gives one reference back; `releaseImm` frees the asset at once when it was the last one.
    void ReleaseAsset(const std::string& path, bool releaseImm = false);
    /// Withdraws a callback that has not run. Whoever gives up an asset calls this and then ReleaseAsset.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);
    /// Whether the content has that asset, loaded or not.
    bool HasAsset(const std::string& path) const;
    /// The name of the bundle that has this asset; empty when there is none.
    std::string GetBundleName(const std::string& path) const;
    /// Loads an object without a reference. This works only in the editor; elsewhere it gives null.
    engine::Ref<Object> GetObjectInResources(const std::string& path) const;

    /// Opens a scene, which takes the place of the open ones as soon as it is loaded. The callback is called only where
    /// nothing else tells that the request is over.
    bool GetScene(const std::string& path, const engine::Callback<void()>& callback);

    /// Does the same as GetAsset.
    bool GetAssetForLua(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                        ASSET_STAY_TYPE stayType, LOAD_ASYNC mode);
    /// Called when the open scene was unloaded, so that it can be asked for again.
    void ForgetScene();

    // Files beside the application, in no bundle: "ServerList/name.txt".
    bool GetAssetFromStreamingAssets(const std::string& name, const AssetCallback& callback, WWWLOAD_TYPE type,
                                     bool hasEncode);
    void ReleaseAssetForWWW(const std::string& name, bool releaseImm = false);
    bool ReleaseAssetCallbackForWWW(const std::string& name, const AssetCallback& callback);
    /// Reads such a file at once, in its newest copy; empty when there is none.
    static std::string GetAssetFromStreamingAssetsSynchronous(const std::string& name);

    void GCCollect();
    std::string GetDebugInfo() const;
    std::string GetDebugLoadLevelInfo() const;
    void SaveLoadedAssets() const;
    void SaveBundleMap();

    // The parts, which exist from Start on.
    ZoDLCMan& DLCMan() const { return *mDLCMan; }
    ZoBundleLoadingMan& BundleLoadingMan() const { return *mBundleLoadingMan; }
    ZoAssetLoadingMan& AssetLoadingMan() const { return *mAssetLoadingMan; }
    ZoWWWLoadingMan& WWWLoadingMan() const { return *mWWWLoadingMan; }
    ZoEditAssetLoadingMan& EditLoadingMan() const { return *mEditLoadingMan; }

private:
    std::unique_ptr<ZoDLCMan> mDLCMan;
    std::unique_ptr<ZoWWWAssetMan> mWWWMan;
    std::unique_ptr<ZoBundleLoadingMan> mBundleLoadingMan;
    std::unique_ptr<ZoAssetLoadingMan> mAssetLoadingMan;
    std::unique_ptr<ZoWWWLoadingMan> mWWWLoadingMan;
    std::unique_ptr<ZoEditAssetLoadingMan> mEditLoadingMan;
    std::unique_ptr<ZoEditAssetMan> mEditAssetMan;
    bool mIsResReady = false;
};
