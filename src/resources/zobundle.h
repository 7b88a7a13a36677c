#pragma once

#include "engine/assets/bundle.h"
#include "resources/loadtypes.h"

#include <unordered_set>

class ZoAssetMan;
class ZoBinaryFile;
class ZoBundleLoading;
class ZoBundleInfoMap;
class ZoCompressedAssetMan;
class ZoTextFile;

enum class BUNDLE_STATE
{
    CAN_UNLOAD_PACKAGE = 0,
    CAN_UNLOAD_DB_PACKAGE = 1, // databases of the configuration
    CAN_UNLOAD_SHADER_PACKAGE = 2,
    CAN_UNLOAD_DEPENDENT_PACKAGE = 3 // needed by other bundles
};

/// One bundle: what the bundle map says about it, the open container while it is loaded, and who needs it just now.
/// While somebody does, it holds the bundles that it needs itself.
class ZoBundle : public engine::Counted
{
public:
    explicit ZoBundle(std::string name = {}) : BundleName(std::move(name)) {}

    std::string BundleName;
    std::string EncodeBundleName; // its file on disk
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    BUNDLE_STATE BundleState = BUNDLE_STATE::CAN_UNLOAD_PACKAGE;
    std::string CurrentLanguage; // "COMMON" or a code
    std::int32_t LoadCount = 0;  // how often its file was loaded
    double FreeTime = 0;         // when it last came free, in real time

    /// Seconds that a free bundle stays loaded.
    static inline float MAX_RELEASE_DELAY_TIME = 180;

    // These keep the lists of who needs the bundle: running loads, each known by its address; other bundles; loaded
    // assets.
    void AddAssetReference(const std::string& path, const void* holder);
    void ReleaseAssetReference(const std::string& path, const void* holder);
    void AddBundleReference(const std::string& bundleName);
    void RemoveBundleReference(const std::string& bundleName);
    void AddLoadedAssetReference(const std::string& path);
    void ReleaseLoadedAssetRefrence(const std::string& path);
    /// Tells all bundles that this one needs that it needs them.
    void AddDependencyBundleReference();
    /// Tells all bundles that this one needs that it needs them no longer.
    void RemoveDependencyBundleReference();
    bool IsReferenced() const { return mRefState == BUNDLE_REFERENCE_STATE::REFERENCED; }
    bool CanUnLoad(bool immediately) const;

    bool IsLoaded() const { return static_cast<bool>(mLoadedBundle); }
    bool AreDependenciesLoaded() const;
    ZoBundleLoading* Loading = nullptr; // the load of this bundle, while its queue has it
    ZoAssetMan* Keeper = nullptr;       // the manager that keeps the bundle, while it is loaded
    /// Whether it, or a bundle that it needs, is loading.
    bool IsLoading() const;
    /// Takes the opened container. False when there is none.
    bool SetAssetBundle(const engine::Ref<engine::Bundle>& bundle);
    /// Loads an asset at once. The bundle, and those that it needs, are loaded first if they are not there.
    engine::Ref<engine::Object> LoadAsset(const std::string& path, ZoAssetMan& assetMan);

    /// Starts to load an asset. The request counts as running until RemoveRequest.
    engine::Ref<engine::AssetRequest> LoadAssetAsync(const std::string& path);
    void RemoveRequest(const engine::AssetRequest* request);
    bool CanLoadAsset() const;

    /// Unloads the bundle with every object that came out of it, whoever needs them.
    void Release();

    std::vector<std::string> GetAssetsLst() const;
    bool HasAsset(const std::string& path) const;
    /// Adds an asset to the list. False when it is there already.
    bool AddFile(const std::string& path);
    std::vector<engine::Ref<ZoBundle>> GetDependencyBundles() const;
    void SetDependencyBundles(std::vector<engine::Ref<ZoBundle>> bundles);
    std::vector<std::int32_t> GetDependencyBundleIndexes() const;
    std::string GetLoadBundleName() const;

    bool IsDBBundle() const;
    // Whether the bundle is loaded when the game starts, and whether all its assets are too.
    bool NeedLoadOnInit() const;
    bool NeedLoadAllAssetsOnInit() const;
    bool IsTheSameLanguage(const std::string& language) const;
    /// Whether both have the same record; the language does not count.
    bool Equal(const ZoBundle& other) const;

    /// Loads all assets of the bundle. The callback gets each one, with a reference.
    void LoadAllAssets(ZoCompressedAssetMan& assetMan, const AssetCallback& callback);
    /// Whether the assets that LoadAllAssets has asked for are loaded; true also when it was never called.
    bool IsAllAssetsLoaded() const;
    /// How many of its assets are being loaded.
    int GetReferenceCount() const;
    /// The name by which the engine loads an asset; empty if the bundle lacks it.
    std::string GetAssetPathNameForLoad(const std::string& path) const;
    /// The path of its file in the persistent data folder.
    std::string GetBundlePathName() const;
    /// Whether its file is there.
    bool CheckBundle() const;
    bool IsNotUnLoadPackage() const;
    /// Whether the asset exists as a file of the project.
    static bool IsAssetExist(const std::string& path);
    bool SaveLoadedBundleInfo(ZoTextFile* file) const;
    /// Compares the times at which two bundles came free: -1 when the left one was first.
    static int SortByTime(const ZoBundle* left, const ZoBundle* right);
    void LogCurrentReference() const;

    // Its record in the bundle map.
    void Describe(engine::Fields& f);
    /// Reads the record. False, and logged, for a damaged one; it throws when the data end early.
    bool LoadBundleInfo(ZoBinaryFile& file);
    /// Reads the record from text. It throws for a line that does not parse.
    bool LoadText(ZoTextFile& file);
    bool Save(ZoBinaryFile& file, const ZoBundleInfoMap& map);
    bool SaveText(ZoTextFile& file, const ZoBundleInfoMap& map);

private:
    enum class BUNDLE_REFERENCE_STATE
    {
        NONE = 0, // nobody has needed it since it was made or released
        REFERENCED = 1,
        FREE = 2
    };

    static constexpr std::size_t REQUEST_MAX_COUNT = 999;

    void CheckAddReferenceState();
    void CheckRemoveReferenceState();
    void NameFile();
    bool FindDependencies(const ZoBundleInfoMap& map);

    engine::Ref<engine::Bundle> mLoadedBundle;
    BUNDLE_REFERENCE_STATE mRefState = BUNDLE_REFERENCE_STATE::NONE;
    std::vector<std::pair<const void*, std::string>> mLoadingAssetReference;
    std::unordered_set<std::string> mLoadingBundleReference;
    std::unordered_set<std::string> mLoadedAssetsReference;
    std::vector<const engine::AssetRequest*> mLstAssetBundleRequest;

    bool mLoadsAll = false;

    std::vector<std::string> mAssetsLst;
    std::vector<std::int32_t> mDependencyBundleIndexes;
    std::vector<engine::Ref<ZoBundle>> mDependencyBundles; // the bundle map cuts the rings that these can form
};
