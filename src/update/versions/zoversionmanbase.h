#pragma once

#include "update/updatestates.h"
#include "update/versions/zoversionbase.h"

#include <optional>

/// Holds the installed version and the server's, and turns their difference into lists of what to fetch and what to
/// delete. It touches no file of the content.
class ZoVersionManBase : public engine::Counted
{
public:
    std::int64_t DownloadSize = 0;
    bool IsVersionLoaded = false; // for the finish mark

    ZoVersionBase& LocalVersion() const { return *mLocalVersion; }
    ZoVersionBase& ServerVersion() const { return *mServerVersion; }
    bool LoadServerVersionAccordingToFilePath(const std::string& path);
    bool LoadLocalVersionAccordingToFilePath(const std::string& path);
    bool LoadLocalVersionFromResources(const std::string& path);
    void Reset();

    /// False when the server's content is made for a later application.
    bool IsTheRightPackage() const;
    /// Also true without a local version.
    bool IsTheSameVersion() const;
    virtual bool NeedUpdate() const;
    virtual bool NeedCalcVersionDiff() const;
    /// Whether a finish mark has the version of a built-in list. Both are read only once.
    bool CompareVersionInPersistentAndRes(const std::string& srcverfilepath, const std::string& resverfilepath);

    /// Makes the two lists; false when no comparison is needed.
    bool CalcVersionDiff(UPDATE_PROCESS_TYPE type);
    /// The server's own items, in its order; each path once.
    const AssetItems& LstToDownload() const { return mLstToDownload; }
    const AssetItems& LstToDelete() const { return mLstToDelete; }
    /// Passes over what cannot be stored: a second item of a path, and one named like a file of the updaters.
    void AddToDownloadLst(const engine::Ref<ZoAssetItem>& serverItem);
    void AddToDeleteLst(const engine::Ref<ZoAssetItem>& item) { mLstToDelete.push_back(item); }
    /// The first for none; none after the last, and for one that is not in the list.
    ZoAssetItem* GetNextAssetItem(const ZoAssetItem* item) const;
    ZoAssetItem* GetAssetItem(const std::string& assetPath) const;

protected:
    ZoVersionManBase(engine::Ref<ZoVersionBase> local, engine::Ref<ZoVersionBase> server);

    virtual void DoCalcPrepare();
    void ResetLanguageCache();
    virtual void ResetDownloadAndDeleteLst();
    virtual void CalcDownloadInfoIfVersionFileExist();
    virtual void CalcDeleteLst();
    virtual void CalcDownloadInfoIfVersionFileNotExist();

    AssetItems mLstToDelete;
    // Taken at the start of each comparison.
    std::optional<std::vector<std::string>> LanguageLst;
    std::string CurLanguage;

private:
    void EmptyLists();

    const engine::Ref<ZoVersionBase> mLocalVersion, mServerVersion;
    AssetItems mLstToDownload;
    std::unordered_map<std::string, std::size_t> mDownloadPlaces;
};
