#pragma once

#include "update/downloads/zohttpdownloadman.h"
#include "update/versions/zoassetitem.h"

/// What one of an updater's slots is fetching. The same object goes on to the next item.
class ZoUpdateParam : public engine::Counted
{
public:
    engine::Ref<ZoAssetItem> DownloadItem;
    std::string DownloadFullPath;
    std::string DownloadUrl;
    std::vector<std::string> DownSpareUrl; // all, the first one too
    bool UseDownloadLimit = false;
    engine::Callback<void(ZoUpdateParam& param, bool succeeded)> DownloadCallBack;

    /// For the download manager.
    engine::Ref<ZoDownloadParam> MakeDownload() const;
    void DownloadResultCallBack(bool succeeded);
    bool IsInLoading(const std::string& assetPath) const;
    void Reset();
};

/// One of an updater's downloads in flight, with a manager of its own.
class ZoUpdateDownload : public engine::Counted
{
public:
    engine::Ref<ZoUpdateParam> updateParam; // none for the version file
    engine::Ref<ZoHttpDownloadMan> downloadMan;

    explicit ZoUpdateDownload(const std::string& workDirectory);

    bool DownloadAsynchronous(const engine::Ref<ZoDownloadParam>& param);
    bool IsInLoading(const std::string& assetPath) const;
    /// The result is told in here.
    void Tick();
    void Release();
};
