#pragma once

#include "net/http/zohttpparam.h"
#include "update/downloads/downloadfile.h"
#include "update/downloads/zodownloadparam.h"

#include <thread>

namespace engine
{
class RunningSteps;
}
class ZoHttpDownloadParam;

enum class ASYNC_DOWN_LOAD_STATE
{
    NONE = 0,
    LOADSTART = 1,
    LOADING = 2,
    LOADEND = 3
};

/// Fetches one file at a time, trying its addresses in turn, or sends one request. A file comes on one of three roads:
/// blocking, on a worker with a speed limit, or through the engine's web requests. Results of the last two are told by
/// Tick, on the main thread; a callback may release the manager or give it new work.
class ZoHttpDownloadMan : public engine::Counted
{
public:
    static constexpr std::int32_t NEXT_TRY_SLEEP_CNT = 1000;                       // ms
    static inline std::chrono::milliseconds pauseBetweenTries{NEXT_TRY_SLEEP_CNT}; // tests shorten it
    /// The temporary files of all managers, in their folders.
    static constexpr char TEMPORARY_FILES[] = "tmp*syndownload_*";

    ASYNC_DOWN_LOAD_STATE AsyncState = ASYNC_DOWN_LOAD_STATE::NONE;

    /// For the temporary files; with '/' at its end.
    explicit ZoHttpDownloadMan(std::string workDirectory);
    ~ZoHttpDownloadMan() override;

    /// Without a speed limit, and without the param's callbacks. A transfer of the worker waits meanwhile.
    bool DownloadSynchronous(const engine::Ref<ZoDownloadParam>& param);
    /// In place of what it was doing, of which nobody hears any more.
    bool DownloadAsynchronous(const engine::Ref<ZoDownloadParam>& param);
    /// Hands the current download to the platform's own downloader, where there is one.
    bool StartIOSDownLoad();
    /// A blocking request calls back before this returns.
    void SendHttpRequest(const engine::Ref<ZoHttpParam>& param);
    /// Whether it has told its result and has nothing more to do.
    bool IsSpent() const;

    void Tick();
    void Reset();
    void Release();

    /// For the worker, in KiB a second; 0: none.
    void SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax);
    void PauseAsyncWebClient(bool pause);
    /// The file has come another way: the download ends, and its owner hears true.
    void CancelDownloadCallbackSuccess();
    /// Stops the download of that file; nobody hears of it.
    bool CancelDownloadInAsynchronous(const std::string& filepathname);
    /// Ends the download that is trying that address; its owner hears how it stands.
    bool CancelCallBack(const std::string& netAddr);

private:
    using WebClient = HttpProc::WebClient;

    std::string TemporaryFile(const char* road, const ZoDownloadParam& param) const;
    /// Else it logs why not, under the caller's name.
    static bool IsLoading(const ZoDownloadParam* param, const char* caller);
    bool BeginLoading();
    void StopDownload();

    // The worker.
    WebClient& AsynWebClient();
    void StopWorker();
    static void WebClientLoadingProc(const std::stop_token& stop, WebClient& client, ZoDownloadParam& param,
                                     const DownloadFile& file);
    void WebClientHttproc(WebClient& client, ZoHttpParam& param);
    void DeliverHttpAnswer();

    // The engine's web requests.
    void VarneHttpDownLoadAsyn();
    using Finish = void (ZoHttpDownloadMan::*)(const ZoHttpDownloadParam& download, const std::string& digest);
    bool StartEngineRequest(const std::string& url, const DownloadFile& file, Finish finish);
    void VarneHttpDownLoadFinish(const ZoHttpDownloadParam& download, const std::string& digest);
    void OnSignatureLoaded(const ZoHttpDownloadParam& signature, const std::string& digest);
    void CommitOrTryAgain();
    void TryAgainLater();

    // The platform's downloader.
    bool TryDownLoadForIOS();
    void OnIOSDownLoaded(bool succed);

    const std::string mWorkDirectory;
    std::int32_t uploadSpeedMax = 2048000, downloadSpeedMax = 2048000; // bytes a second
    engine::Ref<ZoDownloadParam> mParam;
    DownloadFile mFile; // of that
    engine::Ref<engine::RunningSteps> mEngineDownload;
    int mWrongSignatures = 0;
    std::optional<std::chrono::steady_clock::time_point> mTryAgainAt;

    engine::Ref<ZoHttpParam> mHttpRequestParam;
    bool mHasAnswered = false; // a blocking request
    std::mutex mStateLocker;   // for the request's answer

    std::unique_ptr<WebClient> mAsynWebClient;
    std::jthread mWebClientThread;
};
