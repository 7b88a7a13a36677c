#pragma once

#include "update/versions/zoupdateversion.h"
#include "update/versions/zoversionmanbase.h"

/// For the start-up update: new and changed files of the player's languages.
class ZoUpdateVersionMan : public ZoVersionManBase
{
public:
    /// The bytes that a player would still have to fetch for each other language.
    std::unordered_map<std::string, std::int32_t> MultiLanguageDict;
    /// What was installed when each language was last the player's.
    std::unordered_map<std::string, engine::Ref<ZoUpdateVersion>> MultiLanguageVersionDict;
    // What is left for the in-game updater. The comparison itself leaves nothing.
    AssetItems CanUpdateInGameAssetItems;
    std::int64_t CanUpdateInGameAssetItemSize = 0;

    ZoUpdateVersionMan();
    /// The head of the installed version; none when it cannot be read.
    static engine::Ref<ZoUpdateVersion> GetVersionFromLocal();
    void AddToCanUpdateInGameLst(const engine::Ref<ZoAssetItem>& serverItem);

protected:
    void DoCalcPrepare() override;
    void ResetDownloadAndDeleteLst() override;
    void CalcDownloadInfoIfVersionFileExist() override;
    void CalcDeleteLst() override;
    void CalcDownloadInfoIfVersionFileNotExist() override;

private:
    /// Null for a language that the game does not have.
    const ZoVersionBase* InstalledVersionFor(const ZoAssetItem& serverItem) const;
    void DownloadOrCount(const engine::Ref<ZoAssetItem>& serverItem);
};

/// For the update before the game: all that the server lists.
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

/// For the in-game update: what neither the small package nor the start-up update has brought.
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
