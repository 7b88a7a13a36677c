#pragma once

#include "update/versions/zoassetitem.h"

#include <functional>
#include <unordered_map>

/// The files that an update has fetched so far, so that it can go on where it has stopped: "progress.txt".
class ZoUpdateProgress : public engine::Counted
{
public:
    std::int32_t VerFrom = 0, VerTo = 0; // resource versions, only for people who read the file

    bool LoadProgress(const std::string& filepath);
    /// Writes the file in one step: after a failure the old file is still there.
    bool SaveProgress(const std::string& filepath) const;

    void AddItem(const std::string& assetpath, const std::string& md5);
    /// Removes the items for which the function gives true. True when there were any.
    bool RemoveItems(const std::function<bool(const ZoAssetItem&)>& isToGo);
    void Reset();
    void Clear();

    const AssetItems& Items() const { return mLstAssetItem; }
    std::int32_t LoadedCount() const { return static_cast<std::int32_t>(mLstAssetItem.size()); }
    ZoAssetItem* FindItem(const std::string& assetpath) const;
    bool IsAssetUpdated(const std::string& assetpath, const std::string& md5) const;
    /// Whether the bundle is listed, with any digest.
    bool IsContainsBundle(const std::string& bundlename) const;

private:
    /// Reads the lines. False for a line with a wrong form. It throws for a wrong number.
    bool ReadLines(ZoTextFile& file);
    void Append(std::string_view assetpath, std::string_view md5);
    /// Makes the index. False when a path is there twice.
    bool BuildIndex();

    AssetItems mLstAssetItem;
    std::unordered_map<std::string, std::size_t> mDictAssetIdx;
};
