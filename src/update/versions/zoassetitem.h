#pragma once

#include "engine/core/counted.h"

#include <string>
#include <vector>

class ZoTextFile;

/// One file of a content version, which is a line in the version file.
class ZoAssetItem : public engine::Counted
{
public:
    std::string AssetPath; // below an update folder, or a version's folder on the servers: "Config.bundle"
    std::int32_t Size = 0;
    std::string MD5;
    std::string CurrentLanguage = "COMMON";
    std::string VersionCode = "-1"; // the version whose folder has the file; -1 for the version of the list
    std::string EncodeBundleName;   // the file's name on the device, set by UpdateInfoFromBundleItem

    /// Reads the next line. When that is empty or missing, the path stays empty.
    bool Load(ZoTextFile& file);
    bool Save(ZoTextFile& file) const;

    /// Whether the server's item has to be fetched. This one is the installed item.
    virtual bool CanUpdate(const ZoAssetItem* otherItem) const;
    bool CanUpdateInGame() const;
    /// Whether a player with that language needs it.
    bool IsTheSameLanguage(const std::string& curLanguage) const;
    /// Whether every player needs it.
    bool IsRequiredLanguage() const;
    bool IsMD5Diff(const ZoAssetItem* item) const;
    /// Whether the file has the item's size. When a device loses a file's content, it often keeps the name.
    bool HasSizeOf(const std::string& file) const;

    /// Copies the values of an item with the same path. False for any other item.
    bool UpdateInfoFromBundleItem(const ZoAssetItem* item);
    /// Takes over the folder that an older item names, when the file has not changed since.
    void MergeItem(const ZoAssetItem* item);
    /// The file's name on the device.
    std::string GetResourcesPath() const;

private:
    bool ReadFields(std::string_view line);
};

using AssetItems = std::vector<engine::Ref<ZoAssetItem>>;
