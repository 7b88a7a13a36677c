#include "update/downloads/zohttpdownloadman.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/file.h"
#include "engine/services/digest.h"
#include "net/http/shownaddress.h"
#include "platform/zoplatformutil.h"
#include "update/downloads/varnehttpdownload.h"

#include <condition_variable>

using engine::Ref;

namespace
{

constexpr char MD5_OF_NOTHING[] = "d41d8cd98f00b204e9800998ecf8427e";

void LogFailedAttempt(const char* what, const ZoDownloadParam& param, std::int32_t attempt)
{
    ZoLogMan::LogError({what, ShownAddress(param.TryURL()), " maxtry: ", param.MaxTry, " this try: ", attempt}, true);
}

void LogWrongDigest(const char* caller, const std::string& url, const DownloadFile& file)
{
    ZoLogMan::LogError({caller, " download file md5 is not match of path: ", ShownAddress(url), " md5: ", file.md5},
                       true);
}

/// Writes a file that has to be empty. An engine request takes an empty answer for none, so such a file would never
/// arrive.
bool StoreEmptyFile(const DownloadFile& file)
{
    try
    {
        engine::File::Replace(file.temporary, "");
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
    return file.Commit();
}

} // namespace

ZoHttpDownloadMan::ZoHttpDownloadMan(std::string workDirectory) : mWorkDirectory(std::move(workDirectory)) {}

ZoHttpDownloadMan::~ZoHttpDownloadMan()
{
    StopDownload();
}

std::string ZoHttpDownloadMan::TemporaryFile(const char* road, const ZoDownloadParam& param) const
{
    return mWorkDirectory + road + "_" + std::to_string(param.downloadMark);
}

bool ZoHttpDownloadMan::DownloadSynchronous(const Ref<ZoDownloadParam>& param)
{
    HOOK(this, param);
    const DownloadFile file = DownloadFile::Of(*param, TemporaryFile("tmpsyndownload", *param));
    WebClient client;
    const auto fetch = [&](std::int32_t attempt)
    {
        param->TryURL(param->GetLoadURL(attempt));
        if (!file.Fetch(client, param->TryURL(), nullptr, param->Timeout))
            LogFailedAttempt("DownLoadSynchronous file error of path: ", *param, attempt);
        else if (!file.Verify())
            LogFailedAttempt("DownLoadSynchronous file is not the same as server of md5! path: ", *param, attempt);
        else
            return true;
        return false;
    };
    PauseAsyncWebClient(true);
    bool isVerified = false, isStored = false;
    for (std::int32_t attempt = 1; !isStored && attempt <= param->MaxTry; ++attempt)
    {
        isVerified = isVerified || fetch(attempt);
        isStored = isVerified && file.Commit();
    }
    PauseAsyncWebClient(false);
    return isStored;
}

bool ZoHttpDownloadMan::DownloadAsynchronous(const Ref<ZoDownloadParam>& param)
{
    HOOK(this, param);
    Reset();
    mParam = param;
    if (!BeginLoading())
        return false;
    AsyncState = ASYNC_DOWN_LOAD_STATE::LOADING;
    if (param->UseDownloadLimit)
        mWebClientThread = std::jthread([&client = AsynWebClient(), &param = *param, file = mFile](std::stop_token stop)
                                        { WebClientLoadingProc(stop, client, param, file); });
    else
        VarneHttpDownLoadAsyn();
    return true;
}

bool ZoHttpDownloadMan::BeginLoading()
{
    if (!mParam)
    {
        ZoLogMan::LogError("StartWebClient null == mparam");
        return false;
    }
    mFile = DownloadFile::Of(*mParam, TemporaryFile("tmpasyndownload", *mParam));
    mParam->LoadState = DOWN_LOAD_STATE::LOADING;
    mWrongSignatures = 0;
    return true;
}

bool ZoHttpDownloadMan::IsLoading(const ZoDownloadParam* param, const char* caller)
{
    if (!param)
        ZoLogMan::LogError({caller, " mParam is null: "}, true);
    else if (param->LoadState != DOWN_LOAD_STATE::LOADING)
        ZoLogMan::LogError(
            {caller, " LoadState: ", engine::EnumName(param->LoadState.load()), " maxtry: ", param->MaxTry}, true);
    else
        return true;
    return false;
}

void ZoHttpDownloadMan::Tick()
{
    HOOK_VOID(this);
    const Ref<ZoHttpDownloadMan> keep = this;
    const bool isTimeToTryAgain = mTryAgainAt && std::chrono::steady_clock::now() >= *mTryAgainAt;
    if (isTimeToTryAgain || (mEngineDownload && mEngineDownload->IsDone())) // the latter went with its node
        VarneHttpDownLoadAsyn();
    if (const Ref<ZoDownloadParam> param = mParam; param && param->CanCallBack())
    {
        AsyncState = ASYNC_DOWN_LOAD_STATE::LOADEND; // first, since the callback may give it new work
        param->CallBack();
    }
    DeliverHttpAnswer();
}

void ZoHttpDownloadMan::Reset()
{
    HOOK_VOID(this);
    StopDownload();
    if (const Ref<ZoDownloadParam> param = std::exchange(mParam, nullptr))
        param->Release();
    if (const Ref<ZoHttpParam> request = std::exchange(mHttpRequestParam, nullptr))
        request->Reset();
    mHasAnswered = false;
    AsyncState = ASYNC_DOWN_LOAD_STATE::NONE;
}

void ZoHttpDownloadMan::Release()
{
    HOOK_VOID(this);
    Reset();
    mAsynWebClient = nullptr;
}

void ZoHttpDownloadMan::StopDownload()
{
    StopWorker();
    mTryAgainAt.reset();
    VarneHttpDownload::StopDownloadCoroutin(std::exchange(mEngineDownload, nullptr));
}

void ZoHttpDownloadMan::SetSpeedLimit(std::int32_t uploadmax, std::int32_t downloadmax)
{
    HOOK_VOID(this, uploadmax, downloadmax);
    uploadSpeedMax = BytesFromKiB(uploadmax);
    downloadSpeedMax = BytesFromKiB(downloadmax);
    if (mAsynWebClient)
        AsynWebClient();
}

void ZoHttpDownloadMan::PauseAsyncWebClient(bool pause)
{
    HOOK_VOID(this, pause);
    if (mAsynWebClient)
        mAsynWebClient->Pause(pause);
}

void ZoHttpDownloadMan::CancelDownloadCallbackSuccess()
{
    HOOK_VOID(this);
    const Ref<ZoHttpDownloadMan> keep = this;
    StopDownload();
    if (const Ref<ZoDownloadParam> param = mParam)
        param->CallbackSuccess();
}

bool ZoHttpDownloadMan::CancelDownloadInAsynchronous(const std::string& filepathname)
{
    HOOK(this, filepathname);
    if (!mParam || mParam->LoadState != DOWN_LOAD_STATE::LOADING || !mParam->IsEndWithFileName(filepathname))
        return false;
    StopDownload();
    return true;
}

bool ZoHttpDownloadMan::CancelCallBack(const std::string& netAddr)
{
    HOOK(this, netAddr);
    if (!mParam || mParam->LoadState == DOWN_LOAD_STATE::NONE || mParam->TryURL() != netAddr)
        return false;
    StopDownload();
    const Ref<ZoDownloadParam> param = std::exchange(mParam, nullptr);
    param->CallBack();
    param->Release();
    return true;
}

// The worker

/// The worker's client, with the present speed limits.
HttpProc::WebClient& ZoHttpDownloadMan::AsynWebClient()
{
    if (!mAsynWebClient)
        mAsynWebClient = std::make_unique<WebClient>();
    mAsynWebClient->MaxUploadSpeed(uploadSpeedMax);
    mAsynWebClient->MaxDownloadSpeed(downloadSpeedMax);
    return *mAsynWebClient;
}

/// Ends the worker and waits for it, which takes only as long as its client needs to notice.
void ZoHttpDownloadMan::StopWorker()
{
    if (!mWebClientThread.joinable())
        return;
    mWebClientThread.request_stop();
    mAsynWebClient->Cancel();
    mWebClientThread.join();
    mAsynWebClient = nullptr;
}

void ZoHttpDownloadMan::WebClientLoadingProc(const std::stop_token& stop, WebClient& client, ZoDownloadParam& param,
                                             const DownloadFile& file)
{
    if (!IsLoading(&param, "WebClientLoadingProc"))
        return;
    for (std::int32_t attempt = 1; attempt <= param.MaxTry; ++attempt)
    {
        param.TryURL(param.GetLoadURL(attempt));
        const bool isFetched = file.Fetch(client, param.TryURL(), param.DownLoadCallBack, param.Timeout);
        if (stop.stop_requested())
            return;
        if (!isFetched)
            LogFailedAttempt("webclient download file error of path: ", param, attempt);
        else if (!file.Verify())
            LogWrongDigest("webclient", param.TryURL(), file);
        else if (file.Commit())
        {
            param.LoadState = DOWN_LOAD_STATE::SUCCED;
            return;
        }
        std::mutex mutex;
        std::unique_lock lock(mutex);
        if (std::condition_variable_any().wait_for(lock, stop, pauseBetweenTries,
                                                   [&] { return stop.stop_requested(); }))
            return;
    }
    param.LoadState = DOWN_LOAD_STATE::ERROR;
}

// The engine's web requests

void ZoHttpDownloadMan::VarneHttpDownLoadAsyn()
{
    HOOK_VOID(this);
    mEngineDownload = nullptr;
    mTryAgainAt.reset();
    const Ref<ZoDownloadParam> param = mParam;
    if (!IsLoading(param, "VarneHttpDownLoadAsyn"))
        return;
    if (mFile.md5 == MD5_OF_NOTHING)
    {
        param->LoadState = StoreEmptyFile(mFile) ? DOWN_LOAD_STATE::SUCCED : DOWN_LOAD_STATE::ERROR;
        return;
    }
    while (param->HasURL() && param->TryCount <= param->MaxTry)
    {
        param->TryURL(param->GetLoadURL(param->TryCount++));
        if (StartEngineRequest(param->TryURL(), mFile, &ZoHttpDownloadMan::VarneHttpDownLoadFinish))
            return;
    }
    param->LoadState = DOWN_LOAD_STATE::ERROR;
}

/// Downloads a file with an engine request. The digest is made of the bytes as they arrive, on the request's thread:
/// reading a large file again would stop the frame.
bool ZoHttpDownloadMan::StartEngineRequest(const std::string& url, const DownloadFile& file, Finish finish)
{
    const auto digest = std::make_shared<engine::Md5Stream>();
    const auto download = engine::Make<ZoHttpDownloadParam>();
    download->URL = url;
    download->LocalPath = file.temporary;
    download->OnBlock = [digest, file, received = std::int64_t{0}](std::string_view block) mutable
    {
        file.CheckSize(received += static_cast<std::int64_t>(block.size()));
        digest->Add(engine::AsBytes(block));
    };
    download->OnFinish = [this, digest, finish](const ZoHttpDownloadParam& done) // never after it was stopped
    { (*Ref(this).*finish)(done, engine::Hex(digest->End())); };
    mEngineDownload = VarneHttpDownload::Instance()->StartDownLoad(download);
    return mEngineDownload != nullptr;
}

void ZoHttpDownloadMan::VarneHttpDownLoadFinish(const ZoHttpDownloadParam& download, const std::string& digest)
{
    HOOK_VOID(this, download, digest);
    mEngineDownload = nullptr;
    if (download.ResponseCode != 200)
        return VarneHttpDownLoadAsyn();
    if (!mFile.Accepts(digest))
    {
        LogWrongDigest("webclient", download.URL, mFile);
        return VarneHttpDownLoadAsyn();
    }
    if (mFile.signedBy.empty())
        return CommitOrTryAgain();
    if (!StartEngineRequest(download.URL + DownloadFile::SIGNATURE, mFile.Signature(),
                            &ZoHttpDownloadMan::OnSignatureLoaded))
        TryAgainLater();
}

void ZoHttpDownloadMan::CommitOrTryAgain()
{
    if (mParam && mFile.Commit())
        mParam->LoadState = DOWN_LOAD_STATE::SUCCED;
    else
        VarneHttpDownLoadAsyn();
}

void ZoHttpDownloadMan::OnSignatureLoaded(const ZoHttpDownloadParam& signature, const std::string& digest)
{
    HOOK_VOID(this, signature, digest);
    mEngineDownload = nullptr;
    if (signature.ResponseCode == 200 && mFile.IsSigned())
        CommitOrTryAgain();
    else
        TryAgainLater();
}

/// Waits a little before the next attempt. While a new version is published, a server has the list a moment before its
/// signature.
void ZoHttpDownloadMan::TryAgainLater()
{
    constexpr int MOST_PAUSES = 4; // ten seconds in all
    const Ref<ZoDownloadParam> param = mParam;
    if (!param)
        return;
    if (++mWrongSignatures > MOST_PAUSES)
    {
        param->LoadState = DOWN_LOAD_STATE::ERROR;
        return;
    }
    ++param->MaxTry; // it was no fault of the connection
    mTryAgainAt = std::chrono::steady_clock::now() + pauseBetweenTries * mWrongSignatures;
}

// The platform's downloader

bool ZoHttpDownloadMan::StartIOSDownLoad()
{
    HOOK(this);
    StopDownload();
    if (!BeginLoading())
        return false;
    const Ref<ZoDownloadParam> param = mParam;
    if (TryDownLoadForIOS())
        return true;
    param->LoadState = DOWN_LOAD_STATE::ERROR;
    return false;
}

bool ZoHttpDownloadMan::TryDownLoadForIOS()
{
    HOOK(this);
    const Ref<ZoDownloadParam> param = mParam;
    if (!param)
        ZoLogMan::LogError("TryDownLoadForIOS mParam is null: ");
    if (!param || !param->SignedBy.empty() || param->TryCount >= param->MaxTry) // it fetches no signatures
        return false;
    param->TryURL(param->GetLoadURL(++param->TryCount));
    ZoPlatformUtil::Get()->DownloadAsyn(param->TryURL(), mFile.temporary, param->DownLoadCallBack,
                                        {this, &ZoHttpDownloadMan::OnIOSDownLoaded});
    ZoLogMan::LogMsg({"SDKMan.GetInstance().DownloadAsyn: ", ShownAddress(param->TryURL()), " try: ", param->TryCount,
                      " maxtry: ", param->MaxTry});
    return true;
}

void ZoHttpDownloadMan::OnIOSDownLoaded(bool succed)
{
    HOOK_VOID(this, succed);
    const Ref<ZoDownloadParam> param = mParam;
    if (!IsLoading(param, "OnIOSDownLoaded"))
        return;
    if (succed && !mFile.Verify())
        LogWrongDigest("OnIOSDownLoaded", param->TryURL(), mFile);
    else if (succed && mFile.Commit("OnIOSDownLoaded "))
    {
        param->LoadState = DOWN_LOAD_STATE::SUCCED;
        return;
    }
    else if (succed)
        std::this_thread::sleep_for(pauseBetweenTries);
    if (!TryDownLoadForIOS())
        param->LoadState = DOWN_LOAD_STATE::ERROR;
}
