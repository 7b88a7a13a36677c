#pragma once

#include "engine/core/callback.h"
#include "resources/zobundle.h"

class ZoDLCMan;

/// Loads what must be there before the game starts: the bundles of shaders and of databases, with all their assets. The
/// databases are written to files, where the tables of the configuration read them.
class ZoBundlePretreatment : public engine::Watched
{
public:
    explicit ZoBundlePretreatment(ZoDLCMan& parent) : mParent(parent) {}

    /// These show how far it has come. The engine root connects them with the start-up updater.
    using Progress = engine::Callback<void(std::int32_t current, std::int32_t total)>;
    static inline Progress showBundles, showAssets;

    void BeginPretreatment();
    void Tick();
    void Release();

    bool IsError() const;
    bool IsFinished() const;
    /// Whether it has finished, and no asset is awaited any more.
    bool IsAssetFinished() const;

private:
    enum class BUNDLE_PRETREATMENT_STATE
    {
        NONE = 0,
        LOADING_DEPENDENT_BUNDLE = 1,
        LOADING_FAILED = 2,
        FINISHED = 3,
        LOADING_DEPENDENT_ASSETS = 4
    };

    /// Always true; a hot fix can refuse here.
    bool CheckAllDepBundleExist() const;
    void EndLoadBundles();

    void LoadDependentBundlesAssets();
    void OnEachAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void GenerateDBFileFromDBBundle(const std::string& path, const engine::Ref<engine::Object>& asset);

    ZoDLCMan& mParent;
    std::vector<engine::Ref<ZoBundle>> mDepBundles;
    std::int32_t mLoadedCount = 0;            // how many bundles are loaded
    std::unordered_set<std::string> mAwaited; // the assets that are still awaited; two bundles may list the same one
    std::int32_t mAllAssetCount = 0;
    BUNDLE_PRETREATMENT_STATE mState = BUNDLE_PRETREATMENT_STATE::NONE;
};
