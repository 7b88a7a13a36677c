// The manager's single requests.
#include "update/downloads/zohttpdownloadman.h"

#include "diagnostics/zologman.h"
#include "net/http/shownaddress.h"

using engine::Ref;

// An asynchronous request runs on the worker thread, and its answer waits for DeliverHttpAnswer. A
// waiting one runs here on a client of its own.
void ZoHttpDownloadMan::SendHttpRequest(const Ref<ZoHttpParam>& param)
{
    HOOK_VOID(this, param);
    if (!param)
        return;
    const Ref<ZoHttpDownloadMan> keep = this;
    if (param->IsAsync || mHttpRequestParam) // the worker may still be at the request before
        StopWorker();
    // The worker gets only a bare reference to the request, so this member keeps it alive during
    // the transfer.
    mHttpRequestParam = param;
    param->IsNeedCallBack = false;
    if (param->IsAsync)
    {
        mWebClientThread =
            std::jthread([this, &client = AsynWebClient(), &param = *param] { WebClientHttproc(client, param); });
        AsyncState = ASYNC_DOWN_LOAD_STATE::LOADING;
        return;
    }
    WebClient client;
    WebClientHttproc(client, *param);
    mHasAnswered = true;
    // WebClientHttproc has just set this flag. Left standing, it would let DeliverHttpAnswer call
    // back a second time.
    param->IsNeedCallBack = false;
    param->ResultCallBack(param->ResultCode, std::string(param->ResultStr));
}

void ZoHttpDownloadMan::WebClientHttproc(WebClient& client, ZoHttpParam& param)
{
    // Stays -1 when the address is empty or the transfer throws.
    int code = -1;
    std::string text;
    try
    {
        const std::int32_t timeout = SaneTimeout(param.Timeout);
        if (param.URL.empty())
            ZoLogMan::LogError("WebClientHttproc mHttpParam is null: ", true);
        else if (param.IsGet)
            code = client.OpenReadWithHttpGet(param.URL, text, timeout);
        else
            code = client.OpenReadWithHttpPost(param.URL, param.URLParam, text, timeout);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogError({"WebClientHttproc :[", ShownAddress(param.URL), "] error: ", error.what()}, true);
        text.clear();
    }
    // Locked only after the transfer, so that DeliverHttpAnswer doesn't wait for the network.
    const std::lock_guard lock(mStateLocker);
    param.ResultCode = code;
    param.ResultStr = std::move(text);
    param.IsNeedCallBack = true;
}

/// Gives the answer to the request's owner, from copies, since the callback may reset the request.
void ZoHttpDownloadMan::DeliverHttpAnswer()
{
    const Ref<ZoHttpParam> param = mHttpRequestParam;
    // The lock ends with this `if`, since the callback may send a waiting request, which takes the
    // same mutex.
    if (const std::lock_guard lock(mStateLocker); !param || !std::exchange(param->IsNeedCallBack, false))
        return;
    AsyncState = ASYNC_DOWN_LOAD_STATE::LOADEND;
    param->ResultCallBack(param->ResultCode, std::string(param->ResultStr));
}

bool ZoHttpDownloadMan::IsSpent() const
{
    // A waiting request leaves AsyncState alone, so a download that is still LOADING keeps the
    // manager from being spent.
    return AsyncState == ASYNC_DOWN_LOAD_STATE::LOADEND || (AsyncState == ASYNC_DOWN_LOAD_STATE::NONE && mHasAnswered);
}
