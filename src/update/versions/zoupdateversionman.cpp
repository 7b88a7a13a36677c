/*
 * Works out which content files to fetch and which to delete at three moments: at start-up, before
 * the game and in the game. Each manager hands its local and server version objects to the base,
 * whose CalcVersionDiff runs the preparation and then calls the overrides here. Those walk the
 * server's list and pass items to AddToDownloadLst, or walk the lists to fill mLstToDelete.
 * CurLanguage, refreshed during the preparation, decides in the start-up and in-game managers
 * which items are fetched.
 */
#include "update/versions/zoupdateversionman.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "resources/zowwwutil.h"
#include "update/zoupdateutil.h"

#include <algorithm>

using engine::Make;
using engine::Ref;

// At start-up

ZoUpdateVersionMan::ZoUpdateVersionMan() : ZoVersionManBase(Make<ZoUpdateVersion>(), Make<ZoUpdateVersion>()) {}

Ref<ZoUpdateVersion> ZoUpdateVersionMan::GetVersionFromLocal()
{
    // Reads the head alone, so the result answers questions about numbers and game id, but
    // FindItem on it finds nothing.
    HOOK();
    const auto version = Make<ZoUpdateVersion>();
    return version->LoadFromFileForCheck(ZoUpdateUtil::UPDATE_LOCAL_VERSION_FILE()) ? version : nullptr;
}

// Doesn't look for duplicates: adding the same item twice lists it twice and counts its size
// twice. The item must not be null.
void ZoUpdateVersionMan::AddToCanUpdateInGameLst(const Ref<ZoAssetItem>& serverItem)
{
    HOOK_VOID(this, serverItem);
    CanUpdateInGameAssetItemSize += serverItem->Size;
    CanUpdateInGameAssetItems.push_back(serverItem);
}

void ZoUpdateVersionMan::DoCalcPrepare()
{
    HOOK_OVER_VOID(ZoVersionManBase::DoCalcPrepare(), this);
    // Has to come first, because the base refreshes the LanguageLst that is read below.
    ZoVersionManBase::DoCalcPrepare();
    if (!LanguageLst || LanguageLst->empty())
        return;
    MultiLanguageDict.clear();
    MultiLanguageVersionDict.clear();
    for (const std::string& language : *LanguageLst)
    {
        // Common files get no entry, so DownloadOrCount never adds them to a language's total.
        if (language == ZoLanguage::LAN_COMMON)
            continue;
        const auto version = Make<ZoUpdateVersion>();
        // The result isn't checked. A version whose file is missing keeps the numbers 0, and
        // InstalledVersionFor recognises it by them.
        version->LoadFromFile(ZoEngineFileUtil::GetUpdateLocalLanguageVersionFile(language));
        // The total starts at 0 on each run. The entry must exist, since DownloadOrCount adds only
        // to languages that it finds here.
        MultiLanguageDict[language] = 0;
        MultiLanguageVersionDict[language] = version;
    }
}

void ZoUpdateVersionMan::ResetDownloadAndDeleteLst()
{
    HOOK_OVER_VOID(ZoVersionManBase::ResetDownloadAndDeleteLst(), this);
    ZoVersionManBase::ResetDownloadAndDeleteLst();
    CanUpdateInGameAssetItems.clear();
    CanUpdateInGameAssetItemSize = 0;
}

// An item passes when the version for its language lacks the path or holds an item that CanUpdate
// accepts. Items for which InstalledVersionFor gives null are skipped, neither fetched nor
// counted.
void ZoUpdateVersionMan::CalcDownloadInfoIfVersionFileExist()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDownloadInfoIfVersionFileExist(), this);
    // The loop runs over a copy of the list, which also keeps the items alive while they are
    // handled.
    for (const Ref<ZoAssetItem>& item : AssetItems(ServerVersion().LstAssetItem()))
        if (const ZoVersionBase* version = InstalledVersionFor(*item))
            if (const ZoAssetItem* installed = version->FindItem(item->AssetPath);
                !installed || installed->CanUpdate(item))
                DownloadOrCount(item);
}

// With no installed version there is nothing to compare with, so the whole server list goes to
// DownloadOrCount.
void ZoUpdateVersionMan::CalcDownloadInfoIfVersionFileNotExist()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDownloadInfoIfVersionFileNotExist(), this);
    for (const Ref<ZoAssetItem>& item : AssetItems(ServerVersion().LstAssetItem()))
        DownloadOrCount(item);
}

// The caller doesn't own the result. A version from MultiLanguageVersionDict can go away when
// DoCalcPrepare fills that dictionary anew.
const ZoVersionBase* ZoUpdateVersionMan::InstalledVersionFor(const ZoAssetItem& serverItem) const
{
    // Required languages are covered by the main local version and need no entry in the
    // dictionary.
    if (serverItem.IsRequiredLanguage())
        return &LocalVersion();
    const auto own = MultiLanguageVersionDict.find(serverItem.CurrentLanguage);
    if (own == MultiLanguageVersionDict.end())
        return nullptr;
    if (own->second->IsVersionFileExist())
        return own->second.Get();
    // The language is known but has no version file of its own, so the version in the resources is
    // the one to compare with.
    return &ZoVersionInResources::Get();
}

// Fetches items of the current language. For another language it only adds the size to that
// language's total: 1000 so far and an item of 500 give 1500. The sum is formed as a double, so
// the addition itself can't overflow the 32-bit total. A language without an entry is ignored.
void ZoUpdateVersionMan::DownloadOrCount(const Ref<ZoAssetItem>& serverItem)
{
    if (serverItem->IsTheSameLanguage(CurLanguage))
        AddToDownloadLst(serverItem);
    else if (const auto size = MultiLanguageDict.find(serverItem->CurrentLanguage); size != MultiLanguageDict.end())
        size->second = engine::ToInt<std::int32_t>(static_cast<double>(size->second) + serverItem->Size);
}

// Runs only when there is an installed version. What the server no longer lists under the same
// path is to be deleted; changed files stay off this list.
void ZoUpdateVersionMan::CalcDeleteLst()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDeleteLst(), this);
    for (const Ref<ZoAssetItem>& item : AssetItems(LocalVersion().LstAssetItem()))
        if (!ServerVersion().FindItem(item->AssetPath))
            mLstToDelete.push_back(item);
}

// Before the game

ZoBeforeGameVersionMan::ZoBeforeGameVersionMan() : ZoVersionManBase(Make<ZoUpdateVersion>(), Make<ZoUpdateVersion>()) {}

// Does the same as its counterpart below, so the installed version has no influence on what is
// fetched. CalcDeleteLst is left to the base, which adds nothing.
void ZoBeforeGameVersionMan::CalcDownloadInfoIfVersionFileExist()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDownloadInfoIfVersionFileExist(), this);
    AddAllToDownloadLst();
}

void ZoBeforeGameVersionMan::CalcDownloadInfoIfVersionFileNotExist()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDownloadInfoIfVersionFileNotExist(), this);
    AddAllToDownloadLst();
}

void ZoBeforeGameVersionMan::AddAllToDownloadLst()
{
    HOOK_VOID(this);
    // The count can be higher than the length of the download list, because AddToDownloadLst drops
    // repeated paths and the updater's own files.
    ZoLogMan::LogMsg({" ZoBeforeGameVersionMan calc BundleTotalCount : ", ServerVersion().BundleTotalCount()});
    for (const Ref<ZoAssetItem>& item : AssetItems(ServerVersion().LstAssetItem()))
        AddToDownloadLst(item);
}

// In the game

ZoInGameVersionMan::ZoInGameVersionMan() : ZoVersionManBase(Make<ZoInGameVersion>(), Make<ZoInGameVersion>()) {}

// Replaces the base's comparison of numbers: here the local version decides through
// NeedComputeDifference.
bool ZoInGameVersionMan::NeedCalcVersionDiff() const
{
    HOOK_OVER(ZoVersionManBase::NeedCalcVersionDiff(), this);
    return LocalVersion().NeedComputeDifference(ServerVersion());
}

bool ZoInGameVersionMan::ExistAssetInUpdate(const ZoAssetItem& assetItem)
{
    HOOK(assetItem);
    // Filled by the call and then dropped; only the yes or no matters.
    std::string path;
    return ZoWWWUtil::GetBundleFilePathForLoadFromUpdate(assetItem.GetResourcesPath(), path);
}

// Searches the whole list by path, so the cost of calling it in a loop grows with both lists.
bool ZoInGameVersionMan::IsAlreadyInLstDelete(const ZoAssetItem& assetItem) const
{
    HOOK(this, assetItem);
    return std::ranges::any_of(mLstToDelete,
                               [&](const Ref<ZoAssetItem>& item) { return item->AssetPath == assetItem.AssetPath; });
}

bool ZoInGameVersionMan::IsLacking(const ZoAssetItem& serverItem) const
{
    return serverItem.IsTheSameLanguage(CurLanguage) && !ExistAssetInUpdate(serverItem);
}

// Only the presence of a path counts, in the local list or among the updated files. Checksums
// aren't compared here.
void ZoInGameVersionMan::CalcDownloadInfoIfVersionFileExist()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDownloadInfoIfVersionFileExist(), this);
    for (const Ref<ZoAssetItem>& item : AssetItems(ServerVersion().LstAssetItem()))
        if (!LocalVersion().FindItem(item->AssetPath) && IsLacking(*item))
            AddToDownloadLst(item);
}

// Without a local list, the updated files alone tell what is already there.
void ZoInGameVersionMan::CalcDownloadInfoIfVersionFileNotExist()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDownloadInfoIfVersionFileNotExist(), this);
    for (const Ref<ZoAssetItem>& item : AssetItems(ServerVersion().LstAssetItem()))
        if (IsLacking(*item))
            AddToDownloadLst(item);
}

void ZoInGameVersionMan::CalcDeleteLst()
{
    HOOK_OVER_VOID(ZoVersionManBase::CalcDeleteLst(), this);
    // First the local items that the server has dropped, or that also exist among the updated
    // files.
    for (const Ref<ZoAssetItem>& item : AssetItems(LocalVersion().LstAssetItem()))
        if (!ServerVersion().FindItem(item->AssetPath) || ExistAssetInUpdate(*item))
            mLstToDelete.push_back(item);
    // Has to follow the first loop, whose results it checks to avoid listing a path twice. A path
    // in both versions that exists among the updated files was added above and is skipped here.
    // The cheap flag is tested before the search and the file lookup.
    for (const Ref<ZoAssetItem>& item : AssetItems(ServerVersion().LstAssetItem()))
        if (item->CanUpdateInGame() && !IsAlreadyInLstDelete(*item) && ExistAssetInUpdate(*item))
            mLstToDelete.push_back(item);
}
