/*
 * Keeps a content version in memory: its numbers, its list of items and an index from path to
 * place in that list. Lookups go through the index, so whatever changes the list has to bring the
 * index up to date as well, by rebuilding it, remapping it or adding an entry. The total size
 * isn't kept in step by adding or deleting and needs RefreshTotalSize. The comparisons at the end
 * rank versions by their three numbers, with the game id as a special case in IsLess.
 */
#include "update/versions/zoversionbase.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/core/enumname.h"
#include "engine/core/type.h"
#include "engine/services/text.h"
#include "foundation/contentlayout.h"
#include "platform/platform.h"

#include <algorithm>

using engine::Ref;

namespace
{

// A tuple of references, compared from left to right: 1.9.9 is less than 2.0.0, because the first
// number already decides. It must not outlive the version.
auto NumbersOf(const ZoVersionBase& version)
{
    return std::tie(version.GameVersion, version.BranchVersion, version.ResourceVersion);
}

} // namespace

void ZoVersionBase::Clear()
{
    HOOK_VOID(this);
    Empty();
}

// Not virtual, so the constructor can use it; a virtual call there wouldn't reach an override in a
// derived class.
void ZoVersionBase::Empty()
{
    GameID = Platform::GameID;
    GameVersion = BranchVersion = ResourceVersion = 0;
    FileVersion = ContentLayout::VERSION_FILE_VERSION;
    ForceUpdate = false;
    BundleTotalSize = 0;
    VersionPath.clear();
    mHasEndedEarly = false;
    mLstAssetItem.clear();
    mDictAssetIdx.clear();
}

// Items

void ZoVersionBase::LstAssetItem(AssetItems items)
{
    // BuildAssetDic reads the path of each item, so null entries must go first.
    std::erase(items, nullptr);
    mLstAssetItem = std::move(items);
    BuildAssetDic();
}

// The first item of a path gets the entry. A later one is logged and stays in the list, but
// FindItem doesn't return it. Items with an empty path aren't indexed.
void ZoVersionBase::BuildAssetDic()
{
    HOOK_VOID(this);
    mDictAssetIdx.clear();
    mDictAssetIdx.reserve(mLstAssetItem.size());
    for (std::size_t i = 0; i < mLstAssetItem.size(); ++i)
        if (const std::string& path = mLstAssetItem[i]->AssetPath;
            !path.empty() && !mDictAssetIdx.emplace(path, i).second)
            ZoLogMan::LogError({"the same key: ", path});
}

// Corrects the places of entries that exist and adds none. After the first of a, b, c is removed,
// b moves from 1 to 0 and c from 2 to 1.
void ZoVersionBase::ReMapDicAssetIdx()
{
    HOOK_VOID(this);
    for (std::int32_t i = BundleTotalCount(); i-- > 0;) // backwards, so that the first of a path wins
        if (const auto entry = mDictAssetIdx.find(mLstAssetItem[i]->AssetPath); entry != mDictAssetIdx.end())
            entry->second = i;
}

// The list owns the result. The range check keeps an entry that points past the end of the list
// from being followed.
ZoAssetItem* ZoVersionBase::FindItem(const std::string& path) const
{
    HOOK(this, path);
    const auto entry = mDictAssetIdx.find(path);
    return entry != mDictAssetIdx.end() && entry->second < BundleTotalCount() ? mLstAssetItem[entry->second].Get()
                                                                              : nullptr;
}

void ZoVersionBase::AddAssetItem(const Ref<ZoAssetItem>& item)
{
    HOOK_VOID(this, item);
    if (!item)
        return;
    if (const Ref<ZoAssetItem> listed = FindItem(item->AssetPath))
    {
        listed->UpdateInfoFromBundleItem(item);
        return;
    }
    // Must come before push_back: the current count is the place that the new item will get. With
    // three items listed, it gets place 3.
    mDictAssetIdx[item->AssetPath] = BundleTotalCount();
    mLstAssetItem.push_back(item);
}

void ZoVersionBase::DeleteAssetItem(const ZoAssetItem* item)
{
    HOOK_VOID(this, item);
    // A path that isn't in the index ends the call here, with the list unchanged.
    if (!item || !mDictAssetIdx.erase(item->AssetPath))
        return;
    const auto last = std::find_if(mLstAssetItem.rbegin(), mLstAssetItem.rend(),
                                   [&](const Ref<ZoAssetItem>& one) { return one->AssetPath == item->AssetPath; });
    // The base of a reverse iterator lies one element further on, hence the step. For the last of
    // three items, base() is the end, and after the step it is place 2.
    if (last != mLstAssetItem.rend())
        mLstAssetItem.erase(std::next(last).base());
    // Items behind the gap have moved down by one. `item` may have been released by the erase, so
    // it isn't read from here on.
    ReMapDicAssetIdx();
    engine::Console::Information("DeleteAssetItem " + std::to_string(mLstAssetItem.size()));
}

void ZoVersionBase::RefreshTotalSize()
{
    HOOK_VOID(this);
    BundleTotalSize = 0;
    for (const Ref<ZoAssetItem>& item : mLstAssetItem)
        BundleTotalSize += item->Size;
}

void ZoVersionBase::MergeVersion(const ZoVersionBase* basever)
{
    HOOK_VOID(this, basever);
    // Without a base version the loop runs over an empty list, so the body never dereferences
    // null.
    for (const Ref<ZoAssetItem>& item : basever ? mLstAssetItem : AssetItems())
        if (const ZoAssetItem* older = basever->FindItem(item->AssetPath))
            item->MergeItem(older);
}

bool ZoVersionBase::UpdateInfoFromOtherVersion(const ZoVersionBase* otherVersion)
{
    HOOK(this, otherVersion);
    if (!otherVersion)
        return false;
    ResourceVersion = otherVersion->ResourceVersion;
    GameVersion = otherVersion->GameVersion;
    BranchVersion = otherVersion->BranchVersion;
    ForceUpdate = otherVersion->ForceUpdate;
    GameID = otherVersion->GameID;
    // The copied list shares its items with the original, so the updates below change the items
    // themselves.
    AssetItems kept = mLstAssetItem;
    // The test also does the work: it updates each item from the other version and removes those
    // where the update reports false.
    std::erase_if(kept, [&](const Ref<ZoAssetItem>& item)
                  { return !item->UpdateInfoFromBundleItem(otherVersion->FindItem(item->AssetPath)); });
    // The setter rebuilds the index for the shortened list. The total has to wait until then, as
    // both the sizes and the set of items may have changed.
    LstAssetItem(std::move(kept));
    RefreshTotalSize();
    return true;
}

// Questions

bool ZoVersionBase::IsDifferent(const std::string& path, const ZoAssetItem* serveritem) const
{
    HOOK(this, path, serveritem);
    const ZoAssetItem* const item = FindItem(path);
    return !item || item->AssetPath.empty() || item->IsMD5Diff(serveritem);
}

bool ZoVersionBase::IsVersionFileExist() const
{
    HOOK(this);
    return GameVersion || BranchVersion || ResourceVersion;
}

bool ZoVersionBase::CanFileCopyByVersion(const ZoVersionBase& streamver) const
{
    HOOK(this, streamver);
    // The game id must be tested separately, because IsLess is also true for different ids and
    // would let another game's version replace this one.
    return !IsVersionFileExist() || (GameID == streamver.GameID && IsLess(*this, streamver));
}

bool ZoVersionBase::NeedComputeDifference(const ZoVersionBase& ver) const
{
    HOOK(this, ver);
    return true;
}

std::string ZoVersionBase::ToString() const
{
    HOOK(this);
    return engine::Format("GameID: {0} GameVersion: {1} BranchVersion: {2} ResourceVersion: {3} ForceUpdate: {4}",
                          {GameIDName(), GameVersion, BranchVersion, ResourceVersion, ForceUpdate});
}

std::string ZoVersionBase::GameIDName() const
{
    return engine::EnumName(GameID);
}

bool ZoVersionBase::IsEqual(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    return NumbersOf(first) == NumbersOf(second);
}

bool ZoVersionBase::IsLarge(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    return NumbersOf(first) > NumbersOf(second);
}

// No strict order, so unfit for sorting: with different game ids, each of two versions is less
// than the other.
bool ZoVersionBase::IsLess(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    return first.GameID != second.GameID || NumbersOf(first) < NumbersOf(second);
}

bool ZoVersionBase::IsLargeAndEqual(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    return IsLarge(first, second) || IsEqual(first, second);
}

// Not the opposite of IsLarge. With different game ids both can be true for the same pair.
bool ZoVersionBase::IsLessAndEqual(const ZoVersionBase& first, const ZoVersionBase& second)
{
    HOOK(first, second);
    return IsLess(first, second) || IsEqual(first, second);
}
