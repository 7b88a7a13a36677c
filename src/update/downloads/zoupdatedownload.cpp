/*
 * Links an updater's slot to a download manager. ZoUpdateParam describes the item and builds the
 * manager's order from it, while ZoUpdateDownload owns the manager and passes on starts, ticks and
 * the release. After Release it has neither, so starting fails and Tick does nothing.
 */
#include "update/downloads/zoupdatedownload.h"

#include "frame/zoengineroot.h"

using engine::Ref;

// DownloadItem must be set, as it isn't after Reset. The result callback is left to the caller.
Ref<ZoDownloadParam> ZoUpdateParam::MakeDownload() const
{
    const auto download = engine::Make<ZoDownloadParam>();
    download->URL(DownloadUrl);
    download->SpareURLs(DownSpareUrl);
    download->FilePathName = DownloadFullPath;
    if (ZoEngineRoot::HasBase64Coder())
        download->FileName = DownloadItem->AssetPath;
    download->MD5 = DownloadItem->MD5;
    download->MaxSize = DownloadItem->Size;
    download->UseDownloadLimit = UseDownloadLimit;
    return download;
}

void ZoUpdateParam::DownloadResultCallBack(bool succeeded)
{
    HOOK_VOID(this, succeeded);
    DownloadCallBack(*this, succeeded);
}

bool ZoUpdateParam::IsInLoading(const std::string& assetPath) const
{
    HOOK(this, assetPath);
    return DownloadItem && DownloadItem->AssetPath == assetPath;
}

// DownloadCallBack and DownSpareUrl keep their values, so the next item has to replace the spare
// addresses, not add to them.
void ZoUpdateParam::Reset()
{
    HOOK_VOID(this);
    DownloadItem = nullptr;
    DownloadFullPath.clear();
    DownloadUrl.clear();
    UseDownloadLimit = false;
}

ZoUpdateDownload::ZoUpdateDownload(const std::string& workDirectory)
    : downloadMan(engine::Make<ZoHttpDownloadMan>(workDirectory))
{
}

bool ZoUpdateDownload::DownloadAsynchronous(const Ref<ZoDownloadParam>& param)
{
    HOOK(this, param);
    return downloadMan && downloadMan->DownloadAsynchronous(param);
}

bool ZoUpdateDownload::IsInLoading(const std::string& assetPath) const
{
    HOOK(this, assetPath);
    return updateParam && updateParam->IsInLoading(assetPath);
}

void ZoUpdateDownload::Tick()
{
    HOOK_VOID(this);
    if (downloadMan)
        downloadMan->Tick();
}

void ZoUpdateDownload::Release()
{
    HOOK_VOID(this);
    // Both members are emptied before their objects are called, so a second Release finds nothing
    // to do.
    if (const Ref<ZoUpdateParam> param = std::exchange(updateParam, nullptr))
        param->Reset();
    if (const Ref<ZoHttpDownloadMan> manager = std::exchange(downloadMan, nullptr))
        manager->Release();
}
