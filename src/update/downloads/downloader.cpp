#include "update/downloads/downloader.h"

#include "foundation/zosysutil.h"
#include "script/hook.h"
#include "update/downloads/downloadfile.h"

#include <thread>

bool Downloader::GetBuyUrl(const std::string& url, const std::string& fileName, std::int32_t maxtry,
                           const Progress& callback, const std::string& md5)
{
    HOOK(this, url, fileName, maxtry, callback, md5);
    const DownloadFile file{.temporary = mTmpDownloadFile, .target = fileName, .md5 = md5};
    bool isVerified = false;
    return Try(maxtry,
               [&]
               {
                   isVerified = isVerified || (file.Fetch(mWebClient, url, callback, 0) && file.Verify());
                   return isVerified && file.Commit();
               });
}

bool Downloader::GetBuyUrl(const std::string& url, std::optional<engine::Bytes>& stream, std::int32_t maxtry,
                           const Progress& callback, const std::string& md5)
{
    HOOK(this, url, stream, maxtry, callback, md5);
    stream.reset();
    return Try(maxtry,
               [&]
               {
                   stream = mWebClient.DownloadData(url, callback);
                   if (stream && !md5.empty() && ZoSysUtil::GetMD5Str(*stream) != md5)
                       stream.reset();
                   return stream.has_value();
               });
}

bool Downloader::Try(std::int32_t maxtry, const std::function<bool()>& attempt) const
{
    for (std::int64_t made = 0; made != maxtry && !mIsReleased; ++made)
    {
        if (attempt())
            return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(NEXT_TRY_SLEEP_CNT));
    }
    return false;
}

void Downloader::SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax)
{
    HOOK_VOID(this, uploadmax, downloadmax);
    mWebClient.MaxUploadSpeed(BytesFromKiB(uploadmax));
    mWebClient.MaxDownloadSpeed(BytesFromKiB(downloadmax));
}

void Downloader::Release()
{
    HOOK_VOID(this);
    mIsReleased = true;
    mWebClient.Release();
}
