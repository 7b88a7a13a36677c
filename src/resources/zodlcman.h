#pragma once

#include "resources/zobundleinfomap.h"
#include "resources/zobundlepretreatment.h"
#include "resources/zocompressedassetman.h"
#include "resources/zocompressedsceneassetman.h"

class ZoWWWLoading;

/// The packed content: its map, and the managers of what comes out of its bundles. At the start it reads the map and
/// then loads the bundles that everything else needs.
class ZoDLCMan : public engine::Watched
{
public:
    ZoDLCMan();
    ~ZoDLCMan() override;

    void InitDLCMan();
    /// Whether everything is there that the game needs to start.
    bool InitialSuccess() const;
    /// Whether it never will be.
    bool InitialFailed() const;

    void Tick();
    void Release();

    ZoBundleInfoMap& BundleMap() { return mBundleMap; }
    ZoCompressedAssetMan& CompressedAssetMan() { return mCompressedAssetMan; }
    ZoCompressedSceneAssetMan& CompressedSceneAssetMan() { return mCompressedSceneAssetMan; }

    /// Into "AssetInfo.txt" in the persistent data folder.
    void SaveLoadedAssets() const;
    void OnLeaveScene();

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
