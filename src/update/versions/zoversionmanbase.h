#pragma once

#include "update/updatestates.h"
#include "update/versions/zoversionbase.h"

#include <optional>

/// Holds the installed version and the server's version, and makes lists of the files to fetch and to delete. It
/// changes no content file.
class ZoVersionManBase : public engine::Counted
{
public:
    std::int64_t DownloadSize = 0;
    bool IsVersionLoaded = false; // whether the finish mark was read

    ZoVersionBase& LocalVersion() const { return *mLocalVersion; }
    ZoVersionBase& ServerVersion() const { return *mServerVersion; }
    bool LoadServerVersionAccordingToFilePath(const std::string& path);
    bool LoadLocalVersionAccordingToFilePath(const std::string& path);
    bool LoadLocalVersionFromResources(const std::string& path);
    void Reset();

    /// Whether the application can use the server's content. False when that is made for a later application.
    bool IsTheRightPackage() const;
    /// Whether both versions are the same. It is also true without an installed version.
    bool IsTheSameVersion() const;
    virtual bool NeedUpdate() const;
    virtual bool NeedCalcVersionDiff() const;
    /// Whether a finish mark has the same version as a built-in list. Both are read only once.
    bool CompareVersionInPersistentAndRes(const std::string& srcverfilepath, const std::string& resverfilepath);

    /// Makes the two lists. False when there is nothing to compare.
    bool CalcVersionDiff(UPDATE_PROCESS_TYPE type);
    /// The files to fetch: the server's own items in its order, with each path only once.
    const AssetItems& LstToDownload() const { return mLstToDownload; }
    const AssetItems& LstToDelete() const { return mLstToDelete; }
    /// Adds a file to be fetched. It leaves out files that can't be stored: a second one with the same path, and one
    /// that has the name of an updater's own file.
    void AddToDownloadLst(const engine::Ref<ZoAssetItem>& serverItem);
    void AddToDeleteLst(const engine::Ref<ZoAssetItem>& item) { mLstToDelete.push_back(item); }
    /// The item after this one. For null it is the first one. It is null after the last one, and for an item that isn't
    /// in the list.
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
    // These are set at the start of each comparison.
    std::optional<std::vector<std::string>> LanguageLst;
    std::string CurLanguage;

private:
    void EmptyLists();

    const engine::Ref<ZoVersionBase> mLocalVersion, mServerVersion;
    AssetItems mLstToDownload;
    std::unordered_map<std::string, std::size_t> mDownloadPlaces;
};
