#pragma once

#include "resources/zobundleinfomap.h"
#include "resources/zobundlepretreatment.h"
#include "resources/zocompressedassetman.h"
#include "resources/zocompressedsceneassetman.h"

class ZoWWWLoading;

struct ZoResourceDef
{
    static constexpr std::int32_t PACK_VERSION = 1, BUNDLE_VERSION = 1, BUNDLE_VERSION_OSTREVAN = 10;
};

/// The packed content: its map, and the managers of what comes out of its bundles. At the start it reads the map and
/// then loads the bundles that everything else needs.
class ZoDLCMan : public engine::Watched
{
public:
    ZoDLCMan();
    ~ZoDLCMan() override;

    bool HasInitialized = false;      // the map is the copy that an update brought
    std::int32_t InitBundleCount = 0; // 1 while the bundles of the start are loaded

    void InitDLCMan();
    /// Whether everything is there that the game needs to start.
    bool InitialSuccess() const;
    /// Whether that has failed for good.
    bool InitialFailed() const;

    void Tick();
    void Release();

    ZoBundleInfoMap& BundleMap() { return mBundleMap; }
    ZoCompressedAssetMan& CompressedAssetMan() { return mCompressedAssetMan; }
    ZoCompressedSceneAssetMan& CompressedSceneAssetMan() { return mCompressedSceneAssetMan; }

    /// Writes the loaded assets into "AssetInfo.txt" in the persistent data folder.
    void SaveLoadedAssets() const;
    void OnLeaveScene();

    /// The manager of an asset; null for the empty path.
    ZoCompressedAssetMan* GetAssetMan(const std::string& path);
    bool GetAsset(const std::string& path, const AssetCallback& callback, LOADPRIORITY priority,
                  ASSET_STAY_TYPE stayType, LOAD_ASYNC mode);
    engine::Ref<engine::Object> LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType);
    void ReleaseAsset(const std::string& path, bool releaseImm);
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);
    bool GetScene(const std::string& path, const engine::Callback<void()>& callback);
    bool OnSceneLevelLoaded();
    bool HasAsset(const std::string& path) const;
    bool HasAssetInLoadedDic(const std::string& path) const;
    ZoBundle* GetBundleByAssetName(const std::string& path) const;
    ZoBundle* GetBundleByBundleName(const std::string& name) const;
    /// Does nothing; a hot fix can give it work.
    void PreloadBundle(const std::string& name);
    /// Lists the assets of five bundles that stay until the game ends.
    std::string GetDebugStayAssetInfo() const;
    /// Begins to load what the start needs.
    bool InitGameData();

private:
    enum class BUNDLE_FILE_LOAD_STATE
    {
        BEGIN = 0,
        LOADING = 1,
        FAILED = 2,
        FINISHED = 3
    };

    void OnLoadDLCFile(ZoWWWLoading& loading);
    void SetMapLoaded(bool succeeded);

    BUNDLE_FILE_LOAD_STATE mState = BUNDLE_FILE_LOAD_STATE::BEGIN; // of the map's file
    engine::Ref<ZoWWWLoading> mFileDownLoading;
    ZoBundleInfoMap mBundleMap;
    ZoCompressedAssetMan mCompressedAssetMan;
    ZoCompressedSceneAssetMan mCompressedSceneAssetMan;
    ZoBundlePretreatment mPretreatment;
};
