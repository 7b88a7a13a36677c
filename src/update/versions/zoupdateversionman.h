#pragma once

#include "update/versions/zoupdateversion.h"
#include "update/versions/zoversionmanbase.h"

/// Compares the versions for the start-up update: it fetches new and changed files in the player's languages.
class ZoUpdateVersionMan : public ZoVersionManBase
{
public:
    /// For each other language, how many bytes the player would still have to fetch.
    std::unordered_map<std::string, std::int32_t> MultiLanguageDict;
    /// For each language, the version that was installed when it was last the player's language.
    std::unordered_map<std::string, engine::Ref<ZoUpdateVersion>> MultiLanguageVersionDict;
    // The files that are left for the in-game updater. The comparison itself leaves none.
    AssetItems CanUpdateInGameAssetItems;
    std::int64_t CanUpdateInGameAssetItemSize = 0;

    ZoUpdateVersionMan();
    /// The installed version without its list of files; null when it can't be read.
    static engine::Ref<ZoUpdateVersion> GetVersionFromLocal();
    void AddToCanUpdateInGameLst(const engine::Ref<ZoAssetItem>& serverItem);

protected:
    void DoCalcPrepare() override;
    void ResetDownloadAndDeleteLst() override;
    void CalcDownloadInfoIfVersionFileExist() override;
    void CalcDeleteLst() override;
    void CalcDownloadInfoIfVersionFileNotExist() override;

private:
    /// The installed version for the item's language; null for a language that the game doesn't have.
    const ZoVersionBase* InstalledVersionFor(const ZoAssetItem& serverItem) const;
    void DownloadOrCount(const engine::Ref<ZoAssetItem>& serverItem);
};

/// Compares the versions for the update before the game: it fetches everything that the server lists.
class ZoBeforeGameVersionMan : public ZoVersionManBase
{
public:
    ZoBeforeGameVersionMan();

protected:
    void CalcDownloadInfoIfVersionFileExist() override;
    void CalcDownloadInfoIfVersionFileNotExist() override;

private:
    void AddAllToDownloadLst();
};

/// Compares the versions for the in-game update: it fetches what neither the small package nor the start-up update has
/// brought.
class ZoInGameVersionMan : public ZoVersionManBase
{
public:
    ZoInGameVersionMan();
    bool NeedCalcVersionDiff() const override;
    static bool ExistAssetInUpdate(const ZoAssetItem& assetItem);
    bool IsAlreadyInLstDelete(const ZoAssetItem& assetItem) const;

protected:
    void CalcDownloadInfoIfVersionFileExist() override;
    void CalcDeleteLst() override;
    void CalcDownloadInfoIfVersionFileNotExist() override;

private:
    bool IsLacking(const ZoAssetItem& serverItem) const;
};
