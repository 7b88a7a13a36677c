#include "update/downloads/varnehttpdownload.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zoenginefileutil.h"
#include "net/http/shownaddress.h"
#include "script/hooksteps.h"
#include "update/downloads/downloadfile.h"

using engine::Ref;

void ZoHttpDownloadParam::Reset()
{
    HOOK_VOID(this);
    URL.clear();
    LocalPath.clear();
    ResponseCode = -1;
    Timeout = 240;
}

void ZoHttpDownloadParam::Release()
{
    HOOK_VOID(this);
    Reset();
}

void ZoHttpDownloadParam::OnTick()
{
    HOOK_VOID(this);
    if (const float now = Request ? Request->Progress() : mProgress; std::exchange(mProgress, now) != now)
        OnProgress(*this);
}

void ZoHttpDownloadParam::FinishDownLoad()
{
    HOOK_VOID(this);
    mProgress = 1;
    OnFinish(*this);
}

Ref<VarneHttpDownload> VarneHttpDownload::sInstance;

VarneHttpDownload* VarneHttpDownload::Instance()
{
    HOOK();
    if (!sInstance)
    {
        const Ref<engine::Node> node = ZoStelletUtil::NewStellet(cObjName);
        node->Keep();
        sInstance = node->Add<VarneHttpDownload>();
    }
    return sInstance;
}

void VarneHttpDownload::Release()
{
    HOOK_VOID();
    if (sInstance)
        ZoStelletUtil::Destroy(sInstance->GetNode());
    sInstance = nullptr;
}

Ref<engine::RunningSteps> VarneHttpDownload::StartDownLoad(const Ref<ZoHttpDownloadParam>& param)
{
    HOOK(this, param);
    if (param->URL.empty() || param->LocalPath.empty())
        return nullptr;
    mDownloadParams.push_back(param);
    return Start(DownloadToLocal(param));
}

void VarneHttpDownload::StopDownloadCoroutin(engine::RunningSteps* handle)
{
    HOOK_VOID(handle);
    if (handle)
        handle->Stop();
}

void VarneHttpDownload::EachFrame()
{
    HOOK_VOID(this);
    std::erase_if(mDownloadParams, [](const Ref<ZoHttpDownloadParam>& param) { return !param->Request; });
    for (std::size_t i = 0; i < mDownloadParams.size(); ++i)
        Ref(mDownloadParams[i])->OnTick();
}

engine::Steps VarneHttpDownload::DownloadToLocal(Ref<ZoHttpDownloadParam> param)
{
    HOOK(param);
    return Download(std::move(param));
}

engine::Steps VarneHttpDownload::Download(Ref<ZoHttpDownloadParam> param)
{
    /// Ends the request, however the steps end.
    struct Running
    {
        ZoHttpDownloadParam& param;
        Ref<engine::WebRequest> request = engine::Make<engine::WebRequest>(param.URL);
        ~Running()
        {
            request->Abort();
            if (param.Request == request)
                param.Request = nullptr;
        }
    };

    ZoLogMan::LogError({"start DownloadToLocal = ", ShownAddress(param->URL)});
    const Running running{*param};
    const Ref<engine::WebRequest>& request = param->Request = running.request;
    request->AllowOnlyWeb();
    request->TimeOut(SaneTimeout(param->Timeout));
    request->SaveTo(param->LocalPath);
    request->Watch(param->OnBlock);
    request->Send();
    param->ResponseCode = 0;
    co_await Ref<engine::Operation>(running.request);

    ZoLogMan::LogError({"DownloadToLocal isDone = ", ShownAddress(param->URL)});
    param->ResponseCode = ResponseCodeOf(*running.request, param->LocalPath);
    param->FinishDownLoad();
}

std::int64_t VarneHttpDownload::ResponseCodeOf(const engine::WebRequest& request, const std::string& localPath)
{
    if (request.IsFileError())
    {
        engine::Console::Error(request.Error());
        ZoLogMan::LogError("DownloadToLocal Exception!");
    }
    else if (request.Code() != 200)
        ZoLogMan::LogError({"param.ResponseCode != 200, value is ", request.Code()});
    else if (request.Received() == 0)
    {
        ZoEngineFileUtil::DeleteFile(localPath);
        ZoLogMan::LogError("param.ResponseCode == 200,but data is null !");
        return 0;
    }
    return request.Code();
}
