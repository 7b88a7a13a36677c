/*
 * Holds an installed and a server version and drives their comparison. After both are loaded,
 * CalcVersionDiff asks whether a comparison is needed, refreshes the languages, empties the lists
 * and then calls the steps that derived classes override. Those steps collect files through
 * AddToDownloadLst, which keeps the list, its index by path and the total size in agreement. The
 * result is then read with GetNextAssetItem or GetAssetItem.
 */
#include "update/versions/zoversionmanbase.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/core/enumname.h"
#include "engine/services/encoding.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineutil.h"
#include "update/versions/zoupdateversion.h"
#include "update/zoupdateutil.h"

using engine::Ref;

// Both versions must be given: they are dereferenced everywhere without a test for null.
ZoVersionManBase::ZoVersionManBase(Ref<ZoVersionBase> local, Ref<ZoVersionBase> server)
    : mLocalVersion(std::move(local)), mServerVersion(std::move(server))
{
}

bool ZoVersionManBase::LoadServerVersionAccordingToFilePath(const std::string& path)
{
    HOOK(this, path);
    return mServerVersion->LoadFromFile(path);
}

bool ZoVersionManBase::LoadLocalVersionAccordingToFilePath(const std::string& path)
{
    HOOK(this, path);
    if (mLocalVersion->LoadFromFile(path))
        return true;
    mLocalVersion->BuildAssetDic(); // the items before a damaged line are still installed
    return false;
}

bool ZoVersionManBase::LoadLocalVersionFromResources(const std::string& path)
{
    HOOK(this, path);
    const auto asset = engine::Resources::Load<engine::TextAsset>(path);
    // When the asset is missing, the local version isn't cleared and keeps what it held;
    // CompareVersionInPersistentAndRes therefore calls Reset first.
    return asset && mLocalVersion->LoadFromBytes(engine::AsBytes(asset->Text()));
}

void ZoVersionManBase::Reset()
{
    HOOK_VOID(this);
    mLocalVersion->Clear();
    mServerVersion->Clear();
    EmptyLists();
    IsVersionLoaded = false;
}

// Questions

bool ZoVersionManBase::IsTheRightPackage() const
{
    HOOK(this);
    constexpr std::int32_t NEXT_PACKAGE = 3;
    // A server GameVersion of 2 still fits this package, 3 doesn't.
    return mServerVersion->GameVersion < NEXT_PACKAGE;
}

bool ZoVersionManBase::IsTheSameVersion() const
{
    HOOK(this);
    // Without a local version there is nothing to compare, and the answer is true.
    if (mLocalVersion->IsVersionFileExist())
        return ZoVersionBase::IsEqual(*mLocalVersion, *mServerVersion);
    ZoLogMan::LogMsg("IsTheSameVersion: ResourcesVersion IsZero");
    return true;
}

// Also true when the game ids differ, whatever the numbers are.
bool ZoVersionManBase::NeedUpdate() const
{
    HOOK(this);
    return ZoVersionBase::IsLess(*mLocalVersion, *mServerVersion);
}

bool ZoVersionManBase::NeedCalcVersionDiff() const
{
    HOOK(this);
    // Only a larger local version makes the comparison unnecessary. Equal versions are still
    // compared, so files missing from an otherwise current installation can be found.
    return !(ZoEngineUtil::IsMultiPackage() ? ZoUpdateVersion::IsMultiLarge(*mLocalVersion, *mServerVersion)
                                            : ZoVersionBase::IsLarge(*mLocalVersion, *mServerVersion));
}

bool ZoVersionManBase::CompareVersionInPersistentAndRes(const std::string& srcverfilepath,
                                                        const std::string& resverfilepath)
{
    HOOK(this, srcverfilepath, resverfilepath);
    // Loads once. Later calls ignore their paths and answer from the loaded versions until Reset
    // clears the flag.
    if (!IsVersionLoaded)
    {
        Reset();
        // Neither load result is checked. A version that can't be loaded from the resources keeps
        // the numbers 0, for which IsTheSameVersion answers true.
        LoadLocalVersionFromResources(resverfilepath);
        LoadServerVersionAccordingToFilePath(srcverfilepath);
        IsVersionLoaded = true;
    }
    return IsTheSameVersion();
}

// The comparison

bool ZoVersionManBase::CalcVersionDiff(UPDATE_PROCESS_TYPE type)
{
    HOOK(this, type);
    ZoLogMan::LogMsg({"CalcVersionDiff: ZoEngineUtil.IsMultiPackage() ", ZoEngineUtil::IsMultiPackage(),
                      " mLocalVersion.MuliPack: ", mLocalVersion->GameIDName(),
                      " mServerVersion: ", mServerVersion->GameIDName()});
    ZoLogMan::LogMsg({"Local version: ", mLocalVersion->ToString()});
    ZoLogMan::LogMsg({"Server version: ", mServerVersion->ToString()});
    ZoLogMan::LogMsg({"Update_Process_Type : ", engine::EnumName(type)});
    // Leaves before the lists are emptied, so after false they may still hold the result of an
    // earlier run.
    if (!NeedCalcVersionDiff())
    {
        ZoLogMan::LogMsg("No calculate version diff are required--->");
        return false;
    }
    // Must precede the steps below, which append to the lists and read CurLanguage.
    DoCalcPrepare();
    // Only an installed version can have files to delete, so the other branch has no delete step.
    if (mLocalVersion->IsVersionFileExist())
    {
        CalcDownloadInfoIfVersionFileExist();
        CalcDeleteLst();
    }
    else
        CalcDownloadInfoIfVersionFileNotExist();
    return true;
}

void ZoVersionManBase::DoCalcPrepare()
{
    HOOK_VOID(this);
    ResetLanguageCache();
    ResetDownloadAndDeleteLst();
}

void ZoVersionManBase::ResetLanguageCache()
{
    HOOK_VOID(this);
    LanguageLst = ZoLanguage::GetMultiLanguagePath();
    CurLanguage = ZoLanguage::GetCurLanguage();
}

// A separate virtual step, so that a derived class can empty its own lists along with these.
void ZoVersionManBase::ResetDownloadAndDeleteLst()
{
    HOOK_VOID(this);
    EmptyLists();
}

// The lists and the index must be emptied together, because mDownloadPlaces holds positions in
// mLstToDownload.
void ZoVersionManBase::EmptyLists()
{
    DownloadSize = 0;
    mLstToDownload.clear();
    mDownloadPlaces.clear();
    mLstToDelete.clear();
}

void ZoVersionManBase::CalcDownloadInfoIfVersionFileExist()
{
    HOOK_VOID(this);
}

// Adds nothing, so the delete list stays empty in a class that doesn't override it.
void ZoVersionManBase::CalcDeleteLst()
{
    HOOK_VOID(this);
}

void ZoVersionManBase::CalcDownloadInfoIfVersionFileNotExist()
{
    HOOK_VOID(this);
}

// The download list

void ZoVersionManBase::AddToDownloadLst(const Ref<ZoAssetItem>& serverItem)
{
    HOOK_VOID(this, serverItem);
    // When the server lists a path several times, only the item that FindItem returns is accepted.
    if (const ZoAssetItem* first = mServerVersion->FindItem(serverItem->AssetPath); first && first != serverItem.Get())
        return;
    // Files that the updater keeps for itself are refused, so a download can't overwrite them.
    if (ZoUpdateUtil::IsOwnFile(serverItem->GetResourcesPath()))
        return ZoLogMan::LogError({"this name is the updater's own : ", serverItem->AssetPath});
    // The current size is the place that the item gets below. A path that already has a place is
    // dropped, so its size isn't counted twice.
    if (!mDownloadPlaces.emplace(serverItem->AssetPath, mLstToDownload.size()).second)
        return;
    mLstToDownload.push_back(serverItem);
    DownloadSize += serverItem->Size;
}

// Null starts at the beginning. In a list of three, the item at place 1 leads to place 2, and the
// one at place 2 gives null. Null therefore means either the end or an item that isn't in the
// list.
ZoAssetItem* ZoVersionManBase::GetNextAssetItem(const ZoAssetItem* item) const
{
    HOOK(this, item);
    std::size_t next = 0;
    if (item)
    {
        const auto place = mDownloadPlaces.find(item->AssetPath);
        // Compares the object too, not just the path: an item from an earlier run doesn't continue
        // in the new list.
        if (place == mDownloadPlaces.end() || mLstToDownload[place->second].Get() != item)
            return nullptr;
        next = place->second + 1;
    }
    return next < mLstToDownload.size() ? mLstToDownload[next].Get() : nullptr;
}

// The download list keeps ownership, so the pointer shouldn't be held across a new comparison or a
// Reset.
ZoAssetItem* ZoVersionManBase::GetAssetItem(const std::string& assetPath) const
{
    HOOK(this, assetPath);
    const auto place = mDownloadPlaces.find(assetPath);
    return place == mDownloadPlaces.end() ? nullptr : mLstToDownload[place->second].Get();
}
