#pragma once

#include "net/http/webclient.h"

/// Downloads from a single address and waits for it. The result is verified, and a failed attempt is repeated. With a
/// negative `maxtry` it tries until it is released. The client itself downloads with ZoHttpDownloadMan.
class Downloader : public engine::Watched
{
public:
    using Progress = HttpProc::WebClient::DownloadCallBack;

    static constexpr std::int32_t NEXT_TRY_SLEEP_CNT = 1000; // ms

    /// Takes the folder for the temporary file, with '/' at its end.
    explicit Downloader(const std::string& workDirectory) : mTmpDownloadFile(workDirectory + "tmpdownload") {}

    bool GetBuyUrl(const std::string& url, const std::string& fileName, std::int32_t maxtry, const Progress& callback,
                   const std::string& md5);
    bool GetBuyUrl(const std::string& url, std::optional<engine::Bytes>& stream, std::int32_t maxtry,
                   const Progress& callback, const std::string& md5);
    /// Sets the largest speeds, in KiB a second.
    void SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax);
    /// Ends this download and all later ones. Any thread may call it.
    void Release();

private:
    bool Try(std::int32_t maxtry, const std::function<bool()>& attempt) const;

    HttpProc::WebClient mWebClient;
    const std::string mTmpDownloadFile;
    std::atomic<bool> mIsReleased = false;
};
