#include "net/http/varnehttpproc.h"

#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

namespace
{

constexpr const char* CONTENT_TYPE_JSON = "application/json;charset=UTF-8";
constexpr int TIME_OUT = 30000; // s

} // namespace

engine::Ref<VarneHttpProc> VarneHttpProc::mInstance;

VarneHttpProc* VarneHttpProc::GetInstance()
{
    HOOK();
    if (!mInstance)
    {
        const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("VarneHttpProc");
        node->Keep();
        mInstance = node->Add<VarneHttpProc>();
    }
    return mInstance;
}

void VarneHttpProc::DestoryInstance()
{
    HOOK_VOID();
    if (mInstance && mInstance->GetNode())
        ZoStelletUtil::Destroy(mInstance->GetNode(), true);
    mInstance = nullptr;
}

void VarneHttpProc::OpenReadWithVarneHttpGet(const engine::Ref<ZoHttpParam>& param)
{
    HOOK_VOID(this, param);
    Start(Run(engine::Make<engine::WebRequest>(param->URL), param));
}

void VarneHttpProc::OpenReadWithVarneHttpPost(const engine::Ref<ZoHttpParam>& param)
{
    HOOK_VOID(this, param);
    const auto request = engine::Make<engine::WebRequest>(param->URL);
    request->Post(param->URLParam);
    Start(Run(request, param));
}

engine::Steps VarneHttpProc::Run(engine::Ref<engine::WebRequest> request, engine::Ref<ZoHttpParam> param)
{
    const engine::RequestOfSteps owner(request);
    request->TimeOut(TIME_OUT);
    request->AtMost(engine::HttpRequest::LARGEST_TEXT);
    request->Header("Content-Type", CONTENT_TYPE_JSON);
    request->Send();
    co_await engine::Ref<engine::Operation>(request);
    const bool isGood = !request->IsNetworkError() && !request->IsHttpError();
    param->ResultCode = static_cast<int>(request->Code());
    param->ResultStr = isGood ? std::string(request->Text()) : "";
    param->IsNeedCallBack = true;
}
