#pragma once

#include "resources/zobundle.h"

#include <span>
#include <unordered_map>

/// What the packed content consists of: its bundles, and which of them holds an asset.
class ZoBundleInfoMap : public engine::Watched
{
public:
    static constexpr char BUNDLE_INFO_NAME[] = "BundleInfo.bytes";
    static constexpr char BUNDLE_INFO_TXT_NAME[] = "BundleInfo.txt";

    ZoBundleInfoMap() = default;
    ZoBundleInfoMap(const ZoBundleInfoMap&) = delete;
    ZoBundleInfoMap& operator=(const ZoBundleInfoMap&) = delete;
    ~ZoBundleInfoMap() { Clear(); }

    std::uint32_t Version = 0;

    // These read a map in place of the present one. After a failure the map is empty.
    /// Reads the newest copy that an update has brought.
    bool LoadDLCFileFromPersist();
    bool LoadFromPath(const std::string& path, bool binary);
    bool LoadFromBytes(std::span<const std::byte> bytes, bool binary);
    /// Saves the map for the next start, over the copy of the last update.
    bool SaveDLCFile();
    /// Saves the map. After a failure the earlier file is still there.
    bool SaveToPath(const std::string& path, std::uint32_t version, bool binary);

    bool HasAsset(const std::string& path) const;
    /// The bundle that has this asset; if two have it, the first one. Null when there is none.
    ZoBundle* GetBundleByAssetName(const std::string& path) const;
    ZoBundle* GetBundleByBundleName(const std::string& name) const;
    /// The index of a bundle; below 0 when there is none.
    std::int32_t GetIndexByBundleName(const std::string& name) const;
    const std::vector<engine::Ref<ZoBundle>>& LstBundle() const { return mLstBundle; }
    /// The names of the bundles that were loaded since the game started.
    std::vector<std::string> GetLoadedBundleLst() const;
    bool Equal(const ZoBundleInfoMap& other) const;

    const std::unordered_map<std::string, engine::Ref<ZoBundle>>& DicAssetName() const { return mDicAssetName; }

    /// Adds a bundle, and enters the assets that it has now into the index.
    void AddBundle(engine::Ref<ZoBundle> bundle);
    /// Unloads every bundle and empties the map.
    void Release();

    /// Reads the copy that came with the application.
    bool LoadDLCFileFromStreaming();
    /// The name of the bundle that has this asset; empty when there is none.
    std::string GetBundleName(const std::string& path) const;
    ZoBundle* GetBundleByIndex(std::int32_t index) const;
    std::int32_t GetCount() const;
    /// Adds the asset to the bundle, which is made if need be, but not to the index. Null when the bundle has it.
    ZoBundle* RegisterBundleName(const std::string& path, const std::string& bundleName);
    /// Removes a bundle from the list, but not its assets from the index.
    void RemoveBundle(const ZoBundle* bundle);
    /// Writes the names of the loaded bundles into "bundle.txt" in the persistent data folder.
    bool SaveLoadedBundleLst(const std::string& size) const;
    static bool IsAtlasDialogRes(const std::string& bundleName);

private:
    using Bundles = std::vector<engine::Ref<ZoBundle>>;

    template <class Source>
    bool Load(const Source& source, bool binary);
    bool LoadBinary(ZoBinaryFile& file);
    bool LoadText(ZoTextFile& file);
    template <class Read>
    bool Replace(Read readBundles);
    void FindDependencies(const Bundles& records);
    bool SaveBinary(const std::string& path, std::uint32_t version);
    bool SaveText(const std::string& path, std::uint32_t version);
    void Clear();

    Bundles mLstBundle;
    std::unordered_map<std::string, engine::Ref<ZoBundle>> mDicAssetName;
};
