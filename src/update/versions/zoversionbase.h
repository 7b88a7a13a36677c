#pragma once

#include "platform/gameid.h"
#include "update/versions/zoassetitem.h"

#include <span>
#include <unordered_map>

/// A version of the content with the list of its files: "version.txt". The file has a JSON head, and then a line for
/// each content file.
class ZoVersionBase : public engine::Counted
{
public:
    using Index = std::unordered_map<std::string, std::int32_t>;

    /// The largest size of a version file. A longer answer is no version file.
    static constexpr std::int64_t MAX_FILE_SIZE = 64 << 20;

    GAME_ID GameID = GAME_ID::NONE;
    std::int32_t GameVersion = 0, BranchVersion = 0, ResourceVersion = 0; // compared in this order
    std::uint32_t FileVersion = 0;
    bool ForceUpdate = false;
    std::int64_t BundleTotalSize = 0;
    std::string VersionPath; // a label without a meaning for the game

    ZoVersionBase() { Empty(); }
    virtual void Clear();

    // These give false for a missing or damaged file. What was read before the damage stays.
    virtual bool LoadFromFile(const std::string& path);
    virtual bool LoadFromBytes(std::span<const std::byte> data);
    /// Reads only the head of a version file.
    bool LoadFromFileForCheck(const std::string& path);
    virtual bool FileOpenRead(const std::string& path, ZoTextFile& file);
    virtual bool LoadFileHead(ZoTextFile& file);
    /// Whether the file ended before its last line, or has lines that its head doesn't count. Such a file is loaded,
    /// but must not be taken for the whole list.
    bool HasEndedEarly() const { return mHasEndedEarly; }

    /// Writes the file in one step: after a failure the old file is still there. `buildbundle` means nothing.
    virtual bool Save(const std::string& path, bool buildbundle) const;
    /// Writes the first lines, up to the list of files. `buildbundle` means nothing.
    virtual bool SaveFileHead(ZoTextFile* file, bool buildbundle) const;

    const AssetItems& LstAssetItem() const { return mLstAssetItem; }
    void LstAssetItem(AssetItems items);
    const Index& DictAssetIdx() const { return mDictAssetIdx; }
    std::int32_t BundleTotalCount() const { return static_cast<std::int32_t>(mLstAssetItem.size()); }
    /// The item of a path; null when it isn't listed.
    ZoAssetItem* FindItem(const std::string& path) const;
    /// Adds an item. If its path is listed already, that item takes over its values.
    virtual void AddAssetItem(const engine::Ref<ZoAssetItem>& item);
    virtual void DeleteAssetItem(const ZoAssetItem* item);
    void BuildAssetDic();
    void RefreshTotalSize();
    /// Takes over the folders that an older version names for files that have not changed since.
    virtual void MergeVersion(const ZoVersionBase* basever);
    /// Takes over the other version's numbers and what it says about the files here. Files that it lacks are removed.
    bool UpdateInfoFromOtherVersion(const ZoVersionBase* otherVersion);

    /// Whether the file of that path is missing here, or differs from the item.
    bool IsDifferent(const std::string& path, const ZoAssetItem* serveritem) const;
    /// Whether there is a version. False when all three numbers are 0.
    bool IsVersionFileExist() const;
    /// Whether the application's own version replaces this installed one.
    virtual bool CanFileCopyByVersion(const ZoVersionBase& streamver) const;
    /// Whether the lists of files must be compared to know what to fetch.
    virtual bool NeedComputeDifference(const ZoVersionBase& ver) const;
    std::string ToString() const;
    std::string GameIDName() const;

    // These compare the three numbers. A version is also less than any with another game id.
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

    std::int32_t mBundleTotalCount = 0; // the number of lines that the head names
    bool mHasEndedEarly = false;
    AssetItems mLstAssetItem;
    Index mDictAssetIdx; // the first item of each path
};
