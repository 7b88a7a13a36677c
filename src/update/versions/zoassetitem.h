#pragma once

#include "engine/core/counted.h"

#include <string>
#include <vector>

class ZoTextFile;

/// One file of a content version: a line of the version file.
class ZoAssetItem : public engine::Counted
{
public:
    std::string AssetPath; // below the update folders and below a version's folder on the servers: "Config.bundle"
    std::int32_t Size = 0;
    std::string MD5;
    std::string CurrentLanguage = "COMMON";
    std::string VersionCode = "-1"; // the version whose folder has the file; -1: this one
    std::string EncodeBundleName;   // what it is called on the device, known after a refresh

    /// Reads the next line. An empty or missing one leaves the path empty.
    bool Load(ZoTextFile& file);
    bool Save(ZoTextFile& file) const;

    /// Asked of the installed item: whether the server's has to be fetched.
    virtual bool CanUpdate(const ZoAssetItem* otherItem) const;
    bool CanUpdateInGame() const;
    /// Whether a player of that language needs it.
    bool IsTheSameLanguage(const std::string& curLanguage) const;
    /// Whether every player needs it.
    bool IsRequiredLanguage() const;
    bool IsMD5Diff(const ZoAssetItem* item) const;
    /// A device that has lost a file often keeps its name.
    bool HasSizeOf(const std::string& file) const;

    /// Takes over what an item of the same path says.
    bool UpdateInfoFromBundleItem(const ZoAssetItem* item);
    /// An unchanged file goes on pointing at the older folder that has it.
    void MergeItem(const ZoAssetItem* item);
    /// What it is called on the device.
    std::string GetResourcesPath() const;

private:
    bool ReadFields(std::string_view line);
};

using AssetItems = std::vector<engine::Ref<ZoAssetItem>>;
