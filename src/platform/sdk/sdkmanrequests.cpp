// What the channel SDK asks of the platform's web service: notices, a developer's login and statistics.

#include "platform/sdk/sdkman.h"

#include "diagnostics/zologman.h"
#include "engine/services/digest.h"
#include "engine/services/json.h"
#include "engine/web/webrequest.h"
#include "foundation/zosysutil.h"
#include "platform/platform.h"
#include "platform/platformrequest.h"
#include "platform/zoplatformman.h"

namespace
{

engine::Steps LogOutcomeOfPost(engine::Ref<engine::WebRequest> request, std::string json)
{
    co_await engine::Ref<engine::Operation>(request);
    if (request->Code() == 200)
        ZoLogMan::LogMsg({"SubmitData Success :", json});
    else
        ZoLogMan::LogMsg({"SubmitData Error : ", json, "   ErrorCode : ", request->Code()});
}

} // namespace

void SDKMan::SDKGetNotice()
{
    HOOK_VOID(this);
    const auto [pid, gameId] = CurrentChannel();
    const std::string body = engine::WriteJson({{"pid", pid},
                                                {"gid", gameId},
                                                {"state", ZoPlatformMan::GetInstance().GetPackageServerPlatformState()},
                                                {"sign", ZoSysUtil::GetMD5Str(pid + gameId + NoticeKey)}});
    const std::string url = ZoPlatformMan::GetInstance().GetNoticeURL(false);
    ZoLogMan::LogError({"param.URL:", ShownAddress(url), " param.URLParam:", ShownBody(body, {"sign"})});
    const PlatformAnswer answer = PostToPlatform(url, body);
    OnGetNoticeDataCallback(answer.code, answer.text);
}

void SDKMan::OnGetNoticeDataCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"code:", code, " msg:", ShownAnswer(msg)});
    std::optional<std::string> notice;
    if (code == 200)
        try
        {
            const engine::Json answer = engine::ReadJson(msg);
            int state = 0;
            engine::TakeMember(answer, "code", state);
            if (state == 1 && answer.contains("content") && !answer["content"].is_null())
            {
                std::string content;
                engine::TakeMember(answer, "content", content);
                notice = engine::Decode(engine::FromBase64(content), engine::Encoding::UTF8);
            }
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogException(exception);
        }
    CallVoidFunc("GetNoticeCallBack", notice.value_or(""), notice.has_value());
}

void SDKMan::DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd(const std::string& userName, const std::string& psd)
{
    HOOK_VOID(this, userName, psd);
    const std::string url = ZoPlatformMan::GetInstance().GetInternalLoginGetTokenUrl();
    ZoLogMan::LogMsg({"Start DoRequestPlatformUserInfoByToken url = ", ShownAddress(url)});
    const PlatformAnswer answer = PostToPlatform(url, engine::WriteJson({{"username", userName}, {"password", psd}}));
    OnGetPlatformTokenAndUserInfoCallback(answer.code, answer.text);
}

void SDKMan::OnGetPlatformTokenAndUserInfoCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogMsg({"OnGetPlatformTokenAndUserInfoCallback=============code=> ", code});
    std::string newToken, newUid;
    if (code == 200)
        try
        {
            const engine::Json answer = engine::ReadJson(msg);
            engine::TakeMember(answer, "token", newToken);
            engine::TakeMember(answer, "uid", newUid);
        }
        catch (const engine::JsonError& error)
        {
            ZoLogMan::LogException(error);
        }
    const bool isGood = !newToken.empty() && !newUid.empty(); // a refused password comes with status 200 too
    if (isGood)
    {
        token = newToken;
        uid = newUid;
    }
    CallVoidFunc("OnRequestTokenAndUserInfoCallback", isGood);
}

void SDKMan::SubmitData(const std::string& url, const std::string& json)
{
    HOOK_VOID(this, url, json);
    const auto request = engine::Make<engine::WebRequest>(url);
    request->AllowOnlyWeb();
    request->Post(json);
    request->AtMost(engine::HttpRequest::LARGEST_TEXT);
    request->Send();
    if (Platform::LogType != LOG_TYPE::LOG_NO)
        Start(LogOutcomeOfPost(request, json));
}
