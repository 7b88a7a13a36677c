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

    // Who needs it: loads under way, each named by its own address; other bundles; assets in the cache.
    void AddAssetReference(const std::string& path, const void* holder);
    void ReleaseAssetReference(const std::string& path, const void* holder);
    void AddBundleReference(const std::string& bundleName);
    void RemoveBundleReference(const std::string& bundleName);
    void AddLoadedAssetReference(const std::string& path);
    void ReleaseLoadedAssetRefrence(const std::string& path);
    /// Enters or withdraws this bundle with all that it needs.
    void AddDependencyBundleReference();
    void RemoveDependencyBundleReference();
    bool IsReferenced() const { return mRefState == BUNDLE_REFERENCE_STATE::REFERENCED; }
    bool CanUnLoad(bool immediately) const;

    bool IsLoaded() const { return static_cast<bool>(mLoadedBundle); }
    bool AreDependenciesLoaded() const;
    ZoBundleLoading* Loading = nullptr; // while its queue has it
    ZoAssetMan* Keeper = nullptr;       // while it is loaded
    /// Whether it, or a bundle that it needs, is on its way.
    bool IsLoading() const;
    /// False without an engine bundle.
    bool SetAssetBundle(const engine::Ref<engine::Bundle>& bundle);
    /// The bundle, and those that it needs, are loaded first when they are not there.
    engine::Ref<engine::Object> LoadAsset(const std::string& path, ZoAssetMan& assetMan);

    /// Counts as one of the running loads until it is removed.
    engine::Ref<engine::AssetRequest> LoadAssetAsync(const std::string& path);
    void RemoveRequest(const engine::AssetRequest* request);
    bool CanLoadAsset() const;

    /// Unloads it with every object that came from it, whoever needs it.
    void Release();

    std::vector<std::string> GetAssetsLst() const;
    bool HasAsset(const std::string& path) const;
    /// False when it has the asset.
    bool AddFile(const std::string& path);
    std::vector<engine::Ref<ZoBundle>> GetDependencyBundles() const;
    void SetDependencyBundles(std::vector<engine::Ref<ZoBundle>> bundles);
    std::vector<std::int32_t> GetDependencyBundleIndexes() const;
    std::string GetLoadBundleName() const;

    bool IsDBBundle() const;
    // Loaded at the start; and with all its assets.
    bool NeedLoadOnInit() const;
    bool NeedLoadAllAssetsOnInit() const;
    bool IsTheSameLanguage(const std::string& language) const;
    /// The language does not count.
    bool Equal(const ZoBundle& other) const;

    /// Each comes with a reference.
    void LoadAllAssets(ZoCompressedAssetMan& assetMan, const AssetCallback& callback);
    /// True too when nobody has asked for them all.
    bool IsAllAssetsLoaded() const;
    /// How many of its assets are on their way.
    int GetReferenceCount() const;
    /// Empty for an asset that it lacks.
    std::string GetAssetPathNameForLoad(const std::string& path) const;
    /// In the persistent data folder.
    std::string GetBundlePathName() const;
    /// Whether its file is there.
    bool CheckBundle() const;
    bool IsNotUnLoadPackage() const;
    /// As a file of the project.
    static bool IsAssetExist(const std::string& path);
    bool SaveLoadedBundleInfo(ZoTextFile* file) const;
    /// The one that came free first is the lesser.
    static int SortByTime(const ZoBundle* left, const ZoBundle* right);
    void LogCurrentReference() const;

    // Its record in the bundle map.
    void Describe(engine::Fields& f);
    /// False, and logged, for a damaged one; throws when the data end early.
    bool LoadBundleInfo(ZoBinaryFile& file);
    /// Throws for a line that does not parse.
    bool LoadText(ZoTextFile& file);
    bool Save(ZoBinaryFile& file, const ZoBundleInfoMap& map);
    bool SaveText(ZoTextFile& file, const ZoBundleInfoMap& map);

private:
    enum class BUNDLE_REFERENCE_STATE
    {
        NONE = 0, // not since it was made or released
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
