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
    /// False when the engine has loaded another scene than the one asked for last.
    bool OnSceneLevelLoaded();
    void SetLoadingLevelByMemory(std::int32_t level);

    /// Begins to read what the packed content consists of. False when content does not come from bundles.
    bool InitResourceMan();
    /// Whether the game can start.
    bool IsGameDataInit() const;
    /// Whether it never will, since something is missing or damaged.
    bool IsGameDataFailed() const;

    /// At once; none when it cannot be loaded.
    engine::Ref<Object> GetAsset(const std::string& path, ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE);
    /// False for an unknown path. The callback is called in any case but for an empty path, with none when the asset
    /// cannot be loaded; for a loaded one in the next tick.
    bool GetAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority = LOADPRIORITY::NORMAL,
                  ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// Only from bundles.
    bool PreloadAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                      ASSET_STAY_TYPE stayType);
    /// Gives one reference back; `releaseImm` frees the asset at once when it was the last one.
    void ReleaseAsset(const std::string& path, bool releaseImm = false);
    /// Withdraws a callback that has not run. Whoever gives up an asset calls this and then ReleaseAsset.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);
    bool HasAsset(const std::string& path) const;
    /// The empty text when no bundle holds it.
    std::string GetBundleName(const std::string& path) const;
    /// In the editor only.
    engine::Ref<Object> GetObjectInResources(const std::string& path) const;

    /// The scene takes the place of the open ones as soon as it is loaded. The callback is called only where nothing
    /// else tells that the request is over.
    bool GetScene(const std::string& path, const engine::Callback<void()>& callback);

    bool GetAssetForLua(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                        ASSET_STAY_TYPE stayType, LOAD_ASYNC mode);
    /// The scene that is there was unloaded, and may be asked for again.
    void ForgetScene();

    // Files beside the application, in no bundle: "ServerList/name.txt".
    bool GetAssetFromStreamingAssets(const std::string& name, const AssetCallback& callback, WWWLOAD_TYPE type,
                                     bool hasEncode);
    void ReleaseAssetForWWW(const std::string& name, bool releaseImm = false);
    bool ReleaseAssetCallbackForWWW(const std::string& name, const AssetCallback& callback);
    /// The newest copy; the empty text when there is none.
    static std::string GetAssetFromStreamingAssetsSynchronous(const std::string& name);

    void GCCollect();
    std::string GetDebugInfo() const;
    std::string GetDebugLoadLevelInfo() const;
    void SaveLoadedAssets() const;
    void SaveBundleMap();

    // The parts, from Start to Release.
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
