#pragma once

#include "platform/platform.h"

#include <unordered_map>
#include <vector>

class ZoTextFile;

/// One file of a content version.
struct ZoAssetItem
{
    std::string AssetPath; // on the device and on the servers, "Config.bundle"
    std::int32_t Size = 0;
    std::string MD5;
    std::string CurrentLanguage = "COMMON";
    std::string VersionCode = "-1"; // the version whose folder has the file; -1: this one
    std::string EncodeBundleName;   // what it is called on the device, known after a refresh

    /// Takes over all but the path.
    void UpdateInfoFromBundleItem(const ZoAssetItem& other);
};

/// A version of the downloadable content, and the list of its files: "version.txt". A JSON head, then a line for each
/// file.
class ZoVersionBase : public engine::Watched
{
public:
    GAME_ID GameID = Platform::GameID;
    std::int32_t GameVersion = 0, BranchVersion = 0, ResourceVersion = 0; // in order of weight
    bool ForceUpdate = false;
    std::int64_t BundleTotalSize = 0;

    void Clear() { *this = {}; }
    /// False for a missing or damaged file.
    bool LoadFromFile(const std::string& path);
    bool Save(const std::string& path) const;

    const std::vector<ZoAssetItem>& LstAssetItem() const { return mLstAssetItem; }
    /// Null when it is not listed.
    const ZoAssetItem* FindItem(const std::string& path) const;
    /// One that is listed already is refreshed.
    void AddAssetItem(const ZoAssetItem& item);
    void DeleteAssetItem(const std::string& path);
    void RefreshTotalSize();
    /// Takes over the head and what the other version says of the files here; those that it lacks go.
    void UpdateInfoFromOtherVersion(const ZoVersionBase& other);

private:
    std::int32_t LoadFileHead(ZoTextFile& file);
    void LoadAssetItem(const std::string& line);
    void BuildAssetDic();

    std::vector<ZoAssetItem> mLstAssetItem;
    std::unordered_map<std::string, std::size_t> mDictAssetIdx; // of each path the first item
};
