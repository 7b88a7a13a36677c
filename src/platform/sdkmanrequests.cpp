// What every edition asks of the platform's web service: notices, the user, internal payments and statistics.

#include "platform/sdkman.h"

#include "diagnostics/commonutility.h"
#include "engine/services/digest.h"
#include "engine/services/json.h"
#include "engine/web/webrequest.h"
#include "foundation/zosysutil.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "platform/platformrequest.h"
#include "platform/sdkcalls.h"
#include "platform/zopayinfo.h"
#include "platform/zoplatformman.h"

namespace
{

constexpr int REQUEST_TIMEOUT = 5;    // s
constexpr int USER_INFO_TIMEOUT = 10; // s

} // namespace

void SDKMan::SDKGetNotice()
{
    HOOK_VOID(this);
    const bool usesSDK = ZoEngineUtil::IsUseChannelSDK() && msInstance;
    const std::string pid = usesSDK ? msInstance->GetChannelID() : "0";
    const std::string gameId = usesSDK ? msInstance->GetGid().value_or("") : "0";
    const std::string body = engine::WriteJson({{"pid", pid},
                                                {"gid", gameId},
                                                {"state", ZoPlatformMan::GetInstance().GetPackageServerPlatformState()},
                                                {"sign", ZoSysUtil::GetMD5Str(pid + gameId + NoticeKey)}});
    const std::string url = ZoPlatformMan::GetInstance().GetNoticeURL(false);
    ZoLogMan::LogError({"param.URL:", ShownAddress(url), " param.URLParam:", ShownBody(body, {"sign"})});
    const PlatformAnswer answer = PostToPlatform(url, body, REQUEST_TIMEOUT);
    OnGetNoticeDataCallback(answer.code, answer.text);
}

void SDKMan::OnGetNoticeDataCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"code:", code, " msg:", msg});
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
    const PlatformAnswer answer =
        PostToPlatform(url, engine::WriteJson({{"username", userName}, {"password", psd}}), REQUEST_TIMEOUT);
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

void SDKMan::DoRequestPlatformUserInfoByToken()
{
    HOOK_VOID(this);
    const std::string url = ZoPlatformMan::GetInstance().GetPlatformUserInfoURL();
    ZoLogMan::LogError({"Start DoRequestPlatformUserInfoByToken url = ", ShownAddress(url)});
    const PlatformAnswer answer = PostToPlatform(url, GetPlatformUserInfoPostJson(), USER_INFO_TIMEOUT);
    OnGetServerPlatformUserInfoCallback(answer.code, answer.text);
}

std::string SDKMan::GetPlatformUserInfoPostJson()
{
    HOOK(this);
    const std::string key = Platform::RequestPlatformUserInfoKey.value_or("");
    return !ZoEngineUtil::IsUseChannelSDK() ? SignedUserInfo("0", "0", "0", key)
                                            : SignedUserInfo(GetChannelID(), GetGid().value_or(""), token, key);
}

std::string SDKMan::SignedUserInfo(const std::string& pid, const std::string& gameId, const std::string& loginToken,
                                   const std::string& key) const
{
    HOOK(this, pid, gameId, loginToken, key);
    const std::int64_t time = CommonUtility::GetCurUtcNowTimeStamp();
    return engine::WriteJson({{"pid", pid},
                              {"gid", gameId},
                              {"token", loginToken},
                              {"time", time},
                              {"key", ZoSysUtil::GetMD5Str(pid + gameId + engine::Text(time) + key)}});
}

void SDKMan::OnGetServerPlatformUserInfoCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"OnGetServerPlatformUserInfoCallback=============code: ", code}); // the text holds the user
    if (code == 200)
        return CallVoidFunc("OnGetServerPlatformUserInfoCallback", msg);
    ZoLogMan::LogError("Fatal Error!!! OnGetServerPlatformUserInfoCallback Error, msg = ");
    CallVoidFunc("OnGetServerPlatformUserInfoFail");
}

void SDKMan::SetServerPlatformUserInfo(const std::string& info_uid)
{
    HOOK_VOID(this, info_uid);
    uid = info_uid;
}

void SDKMan::SendInternalPayment(const ZoInternalPayInfo& data)
{
    HOOK_VOID(this, data);
    const std::string url = ZoPlatformMan::GetInstance().GetInternalPayUrl();
    const std::string body = data.ToJson();
    // Without its signature nobody can send it again.
    ZoLogMan::LogError(
        {"Start BuyItemInternal url = ", ShownAddress(url), " , postdata = ", ShownBody(body, {"sign"})});
    const PlatformAnswer answer = PostToPlatform(url, body, REQUEST_TIMEOUT);
    OnBuyItemInternalCallback(answer.code, answer.text);
}

void SDKMan::OnBuyItemInternalCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"OnBuyItemInternalCallback code = ", code, " , msg = ", msg});
    std::int32_t state = 0;
    if (code == 200)
        try
        {
            engine::TakeMember(engine::ReadJson(msg), "state", state);
        }
        catch (const engine::JsonError& error)
        {
            ZoLogMan::LogException(error);
        }
    if (state != 0)
        InternalPaySuccessCallBack(msg);
    else
        InternalPayFailCallBack(msg);
}

void SDKMan::SubmitData(const std::string& url, const std::string& json)
{
    HOOK_VOID(this, url, json);
    if (Platform::LogType != LOG_TYPE::LOG_NO)
        return static_cast<void>(Start(Post(url, json)));
    const auto request = engine::Make<engine::WebRequest>(url);
    request->AllowOnlyWeb();
    request->Post(json);
    request->Send();
}

engine::Steps SDKMan::Post(std::string url, std::string json)
{
    const auto request = engine::Make<engine::WebRequest>(url);
    request->AllowOnlyWeb();
    request->Post(json);
    request->Send();
    co_await engine::Ref<engine::Operation>(request);
    if (request->Code() == 200)
        ZoLogMan::LogMsg({"SubmitData Success :", json});
    else
        ZoLogMan::LogMsg({"SubmitData Error : ", json, "   ErrorCode : ", request->Code()});
}
