#pragma once

#include "engine/core/counted.h"

#include <memory>
#include <string>

class ZoAssetItem;
class ZoVersionBase;

/// Finds out what the small package needs, which ships with the bundles that a player needs first. While a developer
/// records, every bundle that the game loads enters the list of the small package, and leaves the list of what is
/// fetched later.
class ZoRecordBundle : public engine::Watched
{
public:
    static ZoRecordBundle& Get();
    ZoRecordBundle();
    ~ZoRecordBundle() override;

    /// Starts to record. This works only where content comes from bundles.
    void StartRecordBundle();
    void StopRecordBundle();
    void Update();
    /// The size of the small package as a text: "资源总大小：3.00 MB".
    std::string GetSizeStr() const;
    /// Called when the game needed a bundle that the small package lacks, and has downloaded it.
    void UpdateMissingBundle(const engine::Ref<ZoAssetItem>& item);

    bool BeginRecord() const { return mBeginRecord; }
    bool BeginFindMissingBundle() const { return mBeginFindMissingBundle; }
    const ZoVersionBase* LocalVersion() { return GetLocalVersion(); }

    static std::string FormatSize(std::int64_t bytes);

    /// Reads the list of the small package: the recorded one, or the one that came with the application.
    bool LoadSmallPackageVersion();
    void CopyRecordBundlesToTargetDir() const;
    static void CopyBundleToTargetDir(const std::string& source, const std::string& target, const std::string& name);

private:
    static bool CreateRecordDirectory();
    static bool MustIncludeInSmallPackage(const std::string& path);
    static engine::Ref<ZoVersionBase> LoadVersion(const std::string& path);
    static bool Refresh(ZoVersionBase& list, const ZoVersionBase* version);

    void UpdateRecordBundleInfo();
    void UpdateDiffVersion();
    static engine::Ref<ZoVersionBase> GetStreamingLocalVersion();
    ZoVersionBase* GetLocalVersion();

    static inline std::unique_ptr<ZoRecordBundle> mInstance;

    engine::Ref<ZoVersionBase> mAssetVersion;  // of the content on the device, once it is read
    engine::Ref<ZoVersionBase> mRecordVersion; // the small package
    engine::Ref<ZoVersionBase> mDiffVersion;   // what the small package lacks
    engine::Ref<ZoVersionBase> mTempVersion;   // what the game missed
    std::string mSizeStr;
    bool mBeginRecord = false;
    bool mBeginFindMissingBundle = false;
};
