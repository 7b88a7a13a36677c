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

/// Downloads one file at a time, trying its addresses in turn, or sends one request. There are three ways: a call that
/// waits, a worker with a speed limit, and the engine's web requests. The results of the last two come inside Tick, on
/// the main thread. A callback may release the manager or give it new work.
class ZoHttpDownloadMan : public engine::Counted
{
public:
    static constexpr std::int32_t NEXT_TRY_SLEEP_CNT = 1000;                       // ms
    static inline std::chrono::milliseconds pauseBetweenTries{NEXT_TRY_SLEEP_CNT}; // tests shorten it
    /// The pattern that fits the temporary files of all managers.
    static constexpr char TEMPORARY_FILES[] = "tmp*syndownload_*";

    ASYNC_DOWN_LOAD_STATE AsyncState = ASYNC_DOWN_LOAD_STATE::NONE;

    /// Takes the folder for the temporary files, with '/' at its end.
    explicit ZoHttpDownloadMan(std::string workDirectory);
    ~ZoHttpDownloadMan() override;

    /// Downloads a file and waits for it, without a speed limit and without the callbacks of `param`. A transfer of the
    /// worker pauses meanwhile.
    bool DownloadSynchronous(const engine::Ref<ZoDownloadParam>& param);
    /// Starts a download. It takes the place of an earlier one, whose callback then never comes.
    bool DownloadAsynchronous(const engine::Ref<ZoDownloadParam>& param);
    /// Gives the current download to the platform's own downloader, where there is one.
    bool StartIOSDownLoad();
    /// Sends a request. One that is not asynchronous calls back before this returns.
    void SendHttpRequest(const engine::Ref<ZoHttpParam>& param);
    /// Whether it has told its result and has no more work.
    bool IsSpent() const;

    void Tick();
    void Reset();
    void Release();

    /// Sets the worker's largest speeds in KiB a second; 0 for no limit.
    void SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax);
    void PauseAsyncWebClient(bool pause);
    /// Ends the download as a success, since the file has come in another way.
    void CancelDownloadCallbackSuccess();
    /// Stops the download of that file without a callback.
    bool CancelDownloadInAsynchronous(const std::string& filepathname);
    /// Ends the download that is using that address. Its callback gets the present result.
    bool CancelCallBack(const std::string& netAddr);

private:
    using WebClient = HttpProc::WebClient;

    std::string TemporaryFile(const char* road, const ZoDownloadParam& param) const;
    /// Whether a download is running. If not, the reason is logged under the caller's name.
    static bool IsLoading(const ZoDownloadParam* param, const char* caller);
    bool BeginLoading();
    void StopDownload();

    // These are for the worker.
    WebClient& AsynWebClient();
    void StopWorker();
    static void WebClientLoadingProc(const std::stop_token& stop, WebClient& client, ZoDownloadParam& param,
                                     const DownloadFile& file);
    void WebClientHttproc(WebClient& client, ZoHttpParam& param);
    void DeliverHttpAnswer();

    // These are for the engine's web requests.
    void VarneHttpDownLoadAsyn();
    using Finish = void (ZoHttpDownloadMan::*)(const ZoHttpDownloadParam& download, const std::string& digest);
    bool StartEngineRequest(const std::string& url, const DownloadFile& file, Finish finish);
    void VarneHttpDownLoadFinish(const ZoHttpDownloadParam& download, const std::string& digest);
    void OnSignatureLoaded(const ZoHttpDownloadParam& signature, const std::string& digest);
    void CommitOrTryAgain();
    void TryAgainLater();

    // These are for the platform's own downloader.
    bool TryDownLoadForIOS();
    void OnIOSDownLoaded(bool succed);

    const std::string mWorkDirectory;
    std::int32_t uploadSpeedMax = 2048000, downloadSpeedMax = 2048000; // bytes a second
    engine::Ref<ZoDownloadParam> mParam;
    DownloadFile mFile; // the file of mParam
    engine::Ref<engine::RunningSteps> mEngineDownload;
    int mWrongSignatures = 0;
    std::optional<std::chrono::steady_clock::time_point> mTryAgainAt;

    engine::Ref<ZoHttpParam> mHttpRequestParam;
    bool mHasAnswered = false; // the answer to a waiting request is there
    std::mutex mStateLocker;   // guards the request's answer

    std::unique_ptr<WebClient> mAsynWebClient;
    std::jthread mWebClientThread;
};
