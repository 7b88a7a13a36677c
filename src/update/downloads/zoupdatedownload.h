#pragma once

#include "update/downloads/zohttpdownloadman.h"
#include "update/versions/zoassetitem.h"

/// The item that one of an updater's slots is fetching. The same object is used again for the next item.
class ZoUpdateParam : public engine::Counted
{
public:
    engine::Ref<ZoAssetItem> DownloadItem;
    std::string DownloadFullPath;
    std::string DownloadUrl;
    std::vector<std::string> DownSpareUrl; // all addresses, also the first one
    bool UseDownloadLimit = false;
    engine::Callback<void(ZoUpdateParam& param, bool succeeded)> DownloadCallBack;

    /// The download as the download manager needs it.
    engine::Ref<ZoDownloadParam> MakeDownload() const;
    void DownloadResultCallBack(bool succeeded);
    bool IsInLoading(const std::string& assetPath) const;
    void Reset();
};

/// One running download of an updater, with a download manager of its own.
class ZoUpdateDownload : public engine::Counted
{
public:
    engine::Ref<ZoUpdateParam> updateParam; // null for the version file
    engine::Ref<ZoHttpDownloadMan> downloadMan;

    explicit ZoUpdateDownload(const std::string& workDirectory);

    bool DownloadAsynchronous(const engine::Ref<ZoDownloadParam>& param);
    bool IsInLoading(const std::string& assetPath) const;
    /// Moves the download on. Its result comes in here.
    void Tick();
    void Release();
};
