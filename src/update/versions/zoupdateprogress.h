#pragma once

#include "update/versions/zoassetitem.h"

#include <functional>
#include <unordered_map>

/// The files that an update has fetched so far, so that it goes on where it stopped: "progress.txt".
class ZoUpdateProgress : public engine::Counted
{
public:
    std::int32_t VerFrom = 0, VerTo = 0; // resource versions, for people: only paths and digests count

    bool LoadProgress(const std::string& filepath);
    /// In one step: after a failure the old file is still there.
    bool SaveProgress(const std::string& filepath) const;

    void AddItem(const std::string& assetpath, const std::string& md5);
    /// True when there were any.
    bool RemoveItems(const std::function<bool(const ZoAssetItem&)>& isToGo);
    void Reset();
    void Clear();

    const AssetItems& Items() const { return mLstAssetItem; }
    std::int32_t LoadedCount() const { return static_cast<std::int32_t>(mLstAssetItem.size()); }
    ZoAssetItem* FindItem(const std::string& assetpath) const;
    bool IsAssetUpdated(const std::string& assetpath, const std::string& md5) const;
    /// With whatever digest.
    bool IsContainsBundle(const std::string& bundlename) const;

private:
    /// False for a line of the wrong shape; throws for what is no number.
    bool ReadLines(ZoTextFile& file);
    void Append(std::string_view assetpath, std::string_view md5);
    /// False when a path is there twice.
    bool BuildIndex();

    AssetItems mLstAssetItem;
    std::unordered_map<std::string, std::size_t> mDictAssetIdx;
};
