#pragma once

#include "platform/gameid.h"
#include "update/versions/zoassetitem.h"

#include <span>
#include <unordered_map>

/// A version of the downloadable content, and the list of its files: "version.txt". A JSON head, then a line for each
/// file.
class ZoVersionBase : public engine::Counted
{
public:
    using Index = std::unordered_map<std::string, std::int32_t>;

    /// No version file is larger, so an answer that goes on is none.
    static constexpr std::int64_t MAX_FILE_SIZE = 64 << 20;

    GAME_ID GameID = GAME_ID::NONE;
    std::int32_t GameVersion = 0, BranchVersion = 0, ResourceVersion = 0; // in order of weight
    std::uint32_t FileVersion = 0;
    bool ForceUpdate = false;
    std::int64_t BundleTotalSize = 0;
    std::string VersionPath; // a free label

    ZoVersionBase() { Empty(); }
    virtual void Clear();

    // False for a missing or damaged file; what was read until then stays.
    virtual bool LoadFromFile(const std::string& path);
    virtual bool LoadFromBytes(std::span<const std::byte> data);
    /// The head alone.
    bool LoadFromFileForCheck(const std::string& path);
    virtual bool FileOpenRead(const std::string& path, ZoTextFile& file);
    virtual bool LoadFileHead(ZoTextFile& file);
    /// The input ended before its last counted line did, or has lines and counts none. Such a file loads, but is not
    /// to be taken for the whole list.
    bool HasEndedEarly() const { return mHasEndedEarly; }

    /// In one step: after a failure the old file is still there.
    virtual bool Save(const std::string& path, bool buildbundle) const;
    virtual bool SaveFileHead(ZoTextFile* file, bool buildbundle) const;

    const AssetItems& LstAssetItem() const { return mLstAssetItem; }
    void LstAssetItem(AssetItems items);
    const Index& DictAssetIdx() const { return mDictAssetIdx; }
    std::int32_t BundleTotalCount() const { return static_cast<std::int32_t>(mLstAssetItem.size()); }
    /// Null when it is not listed.
    ZoAssetItem* FindItem(const std::string& path) const;
    /// One that is listed already is refreshed.
    virtual void AddAssetItem(const engine::Ref<ZoAssetItem>& item);
    virtual void DeleteAssetItem(const ZoAssetItem* item);
    void BuildAssetDic();
    void RefreshTotalSize();
    /// Unchanged files go on pointing at the folders that the older version names for them.
    virtual void MergeVersion(const ZoVersionBase* basever);
    /// Takes over the head and what the other version says of the files here; those that it lacks go.
    bool UpdateInfoFromOtherVersion(const ZoVersionBase* otherVersion);

    bool IsDifferent(const std::string& path, const ZoAssetItem* serveritem) const;
    /// False when all three numbers are 0.
    bool IsVersionFileExist() const;
    /// Asked of the installed version: whether the application's own takes its place.
    virtual bool CanFileCopyByVersion(const ZoVersionBase& streamver) const;
    virtual bool NeedComputeDifference(const ZoVersionBase& ver) const;
    std::string ToString() const;
    std::string GameIDName() const;

    // By the three numbers. A version is also less than any of another game id.
    static bool IsEqual(const ZoVersionBase& first, const ZoVersionBase& second);
    static bool IsLarge(const ZoVersionBase& first, const ZoVersionBase& second);
    static bool IsLess(const ZoVersionBase& first, const ZoVersionBase& second);
    static bool IsLargeAndEqual(const ZoVersionBase& first, const ZoVersionBase& second);
    static bool IsLessAndEqual(const ZoVersionBase& first, const ZoVersionBase& second);

private:
    void Empty();
    bool Load(ZoTextFile& file);
    bool LoadAssetItem(ZoTextFile& file);
    void ReMapDicAssetIdx();

    std::int32_t mBundleTotalCount = 0; // lines, as the head says
    bool mHasEndedEarly = false;
    AssetItems mLstAssetItem;
    Index mDictAssetIdx; // of each path the first item
};
