#include "platform/sdk/sdkedition.h"

#include "engine/services/json.h"
#include "engine/services/text.h"
#include "foundation/config/commonutility.h"
#include "foundation/zosysutil.h"
#include "frame/zoengineutil.h"
#include "platform/guarded.h"
#include "platform/platform.h"
#include "platform/platformrequest.h"
#include "platform/sdk/zopayinfo.h"
#include "platform/zoplatformman.h"
#include "script/hotfix.h"

#include <filesystem>

namespace
{

constexpr int USER_INFO_TIMEOUT = 10; // s

const auto registeredSDKEdition = engine::Register<SDKEdition>("SDKEdition").Base<SDKMan>();
const bool enteredSDKEdition = script::HotFix::EnterSharedOverrides(typeid(SDKEdition));

} // namespace

// Login

bool SDKEdition::IsLoginSucced()
{
    HOOK_OVER(SDKMan::IsLoginSucced(), this);
    return isLoginSuccess;
}

bool SDKEdition::IsReady(const char* name, bool needsLogin) const
{
    if (isSDKInitOver && (isLoginSuccess || !needsLogin))
        return true;
    ZoLogMan::LogError({name, " error!  isSDKInitOver: ", isSDKInitOver, " isLoginSuccess: ", isLoginSuccess});
    return false;
}

void SDKEdition::RefreshInitState()
{
    isSDKInitOver = IsInitSucced();
    ZoLogMan::LogWarning(
        {"SDK LOGIN! already init over = ", isSDKInitOver, " already login successed = ", isLoginSuccess});
}

void SDKEdition::MarkLoggedIn()
{
    if (std::exchange(isLoginSuccess, true))
        ZoLogMan::LogMsg("SDKMan LoginSuccessCallBack");
    else
        CheckIfShowToolBar();
    DataBreakPoint("Game_SDK_Login_Success_Call", "");
}

void SDKEdition::MarkAccountSwitched()
{
    Reset();
    MarkLoggedIn();
}

std::string SDKEdition::WithoutToken(const std::string& msg)
{
    const std::size_t comma = msg.find(',');
    return comma == std::string::npos ? "" : msg.substr(comma + 1);
}

// The user

void SDKEdition::DoRequestPlatformUserInfoByToken()
{
    HOOK_VOID(this);
    const std::string url = ZoPlatformMan::GetInstance().GetPlatformUserInfoURL();
    ZoLogMan::LogError({"Start DoRequestPlatformUserInfoByToken url = ", ShownAddress(url)});
    const PlatformAnswer answer = PostToPlatform(url, GetPlatformUserInfoPostJson(), USER_INFO_TIMEOUT);
    OnGetServerPlatformUserInfoCallback(answer.code, answer.text);
}

std::string SDKEdition::GetPlatformUserInfoPostJson()
{
    HOOK(this);
    return SignedUserInfo(CurrentChannel(), ZoEngineUtil::IsUseChannelSDK() ? token : "0",
                          Platform::RequestPlatformUserInfoKey.value_or(""));
}

std::string SDKEdition::SignedUserInfo(const Channel& channel, const std::string& loginToken, const std::string& key)
{
    const std::int64_t time = CommonUtility::GetCurUtcNowTimeStamp();
    return engine::WriteJson({{"pid", channel.pid},
                              {"gid", channel.gid},
                              {"token", loginToken},
                              {"time", time},
                              {"key", ZoSysUtil::GetMD5Str(channel.pid + channel.gid + engine::Text(time) + key)}});
}

void SDKEdition::OnGetServerPlatformUserInfoCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"OnGetServerPlatformUserInfoCallback=============code: ", code}); // the text holds the user
    if (code == 200)
        return CallVoidFunc("OnGetServerPlatformUserInfoCallback", msg);
    ZoLogMan::LogError("Fatal Error!!! OnGetServerPlatformUserInfoCallback Error, msg = ");
    CallVoidFunc("OnGetServerPlatformUserInfoFail");
}

void SDKEdition::SetServerPlatformUserInfo(const std::string& info_uid)
{
    HOOK_VOID(this, info_uid);
    uid = info_uid;
}

// Payment

bool SDKEdition::CanPurchase(const ZoPayInfo& payInfo) const
{
    if (isSDKInitOver && isLoginSuccess)
        return true;
    ZoLogMan::LogError({"Pay error! itemId: ", payInfo.itemId.value_or(""), " isSDKInitOver: ", isSDKInitOver,
                        " isLoginSuccess: ", isLoginSuccess});
    return false;
}

void SDKEdition::PurchaseInternal(const ZoInternalPayInfo& data)
{
    HOOK_OVER_VOID(SDKMan::PurchaseInternal(data), this, data);
    const std::string url = ZoPlatformMan::GetInstance().GetInternalPayUrl();
    const std::string body = data.ToJson();
    // Without its signature nobody can send it again.
    ZoLogMan::LogError(
        {"Start BuyItemInternal url = ", ShownAddress(url), " , postdata = ", ShownBody(body, {"sign"})});
    const PlatformAnswer answer = PostToPlatform(url, body);
    OnBuyItemInternalCallback(answer.code, answer.text);
}

void SDKEdition::OnBuyItemInternalCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"OnBuyItemInternalCallback code = ", code, " , msg = ", ShownAnswer(msg)});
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

void SDKEdition::InternalPaySuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InternalPaySuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"InternalPaySuccessCallBack----", ShownAnswer(msg)});
    CallVoidFunc("OnInternalPaySuccessCallBack", msg);
}

void SDKEdition::InternalPayFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InternalPayFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"InternalPayFailCallBack----", ShownAnswer(msg)});
    CallVoidFunc("OnInternalPayFailCallBack", msg);
}

// Sharing, and the device

bool SDKEdition::CanShare()
{
    HOOK_OVER(SDKMan::CanShare(), this);
    if (!isShareSDKInit)
        ZoLogMan::LogError({"CanShare, isShareSDKInit = ", isShareSDKInit});
    return isShareSDKInit;
}

std::string SDKEdition::PrepareShare(const std::string& title, const std::string& summary, const std::string& imageurl)
{
    const std::string path = imageurl.empty() ? "" : std::filesystem::absolute(imageurl).string();
    ZoLogMan::LogWarning({"SDK Share! title: ", title, " summary:", summary, " imageurl:", path});
    return path;
}

std::optional<std::string> SDKEdition::SDKCPUAbi()
{
    HOOK_OVER(SDKMan::SDKCPUAbi(), this);
    return Host().Ask<std::string>("SDKCpuAbi");
}

// End

bool SDKEdition::HasSDKExit()
{
    HOOK_OVER(SDKMan::HasSDKExit(), this);
    return Host().Ask<bool>("ISSDKExitGame");
}

void SDKEdition::ExitGame()
{
    HOOK_OVER_VOID(SDKMan::ExitGame(), this);
    ZoLogMan::LogWarning({"SDK EXIT GAME! already init over = ", isSDKInitOver});
    if (isSDKInitOver)
        Guarded("ExitGame", [] { Host().Ask("SDKExitGame"); });
}

void SDKEdition::ExitGameSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ExitGameSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK EXIT GAME SUCCESS, MSG ", mArrow, msg});
    Reset();
    CallVoidFunc("ZoGlobal.ExitGame");
}

void SDKEdition::ExitGameFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ExitGameFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK EXIT GAME FAILED, MSG ", mArrow, msg});
}
