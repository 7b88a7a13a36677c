#include "platform/sdk/sdkman.h"
#include "platform/sdk/zopayinfo.h"
#include "script/class.h"

namespace
{

void DescribeNotice(script::Members<PageNoticeInfo>& c)
{
    c.Field("index", &PageNoticeInfo::index);
    c.Field("Type", &PageNoticeInfo::Type);
    c.Field("Content", &PageNoticeInfo::Content);
    c.Field("ContentUrl", &PageNoticeInfo::ContentUrl);
}
const script::Class<PageNoticeInfo> offeredPageNoticeInfo("PageNoticeInfo", DescribeNotice);

void DescribeState(script::Members<SDKMan>& c)
{
    const auto readOnly = [&c]<class V>(const char* name, V SDKMan::*field)
    { c.Field(name, static_cast<const V SDKMan::*>(field)); };
    readOnly("uid", &SDKMan::uid);
    readOnly("token", &SDKMan::token);
    readOnly("platformType", &SDKMan::platformType);
    readOnly("userName", &SDKMan::userName);
    readOnly("showLogOff", &SDKMan::showLogOff);
    readOnly("useParam", &SDKMan::useParam);
    readOnly("useParam1", &SDKMan::useParam1);
    readOnly("isUseParam", &SDKMan::isUseParam);
    readOnly("isUseParam1", &SDKMan::isUseParam1);
    readOnly("isSDKInitOver", &SDKMan::isSDKInitOver);
    readOnly("isLoginSuccess", &SDKMan::isLoginSuccess);
    readOnly("isShareSDKInit", &SDKMan::isShareSDKInit);
    readOnly("isDoingLogin", &SDKMan::isDoingLogin);
    readOnly("isUpgrade", &SDKMan::isUpgrade);
    readOnly("isSdkIniting", &SDKMan::isSdkIniting);
    readOnly("isLineFirstLogin", &SDKMan::isLineFirstLogin);
    readOnly("isFinlishPlayerVideo", &SDKMan::isFinlishPlayerVideo);
    readOnly("NoticePage", &SDKMan::NoticePage);
    readOnly("SDKInitState", &SDKMan::SDKInitState);
    c.Field("TimeStamp", &SDKMan::TimeStamp);
    c.Field("DeviceOrientationLandscapeLeft", &SDKMan::DeviceOrientationLandscapeLeft);
    c.Field("ScreenShotUrl", &SDKMan::ScreenShotUrl);
}

void Describe(script::Members<SDKMan>& c)
{
    DescribeState(c);
    c.Operation("GetInstance", &SDKMan::GetInstance);
    c.Operation("CreateInstance", &SDKMan::CreateInstance);
    c.Operation("UpdateSDKMan", &SDKMan::UpdateSDKMan);
    c.Operation("ReleaseInstance", &SDKMan::ReleaseInstance);

#define SDK_CALLBACK(name) c.Operation(#name, &SDKMan::name);
    SDK_ANSWERED_CALLBACKS(SDK_CALLBACK)
    SDK_SILENT_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK
    c.Operation("VideoFinishCallBack", &SDKMan::VideoFinishCallBack);
    c.Operation("SDKOrientationChange", &SDKMan::SDKOrientationChange);
    c.Operation("ScreenShot", &SDKMan::ScreenShot);
    c.Operation("IsVideoPlayerFinlish", &SDKMan::IsVideoPlayerFinlish);
    c.Operation("DownloadProportionCallBack", &SDKMan::DownloadProportionCallBack);

    c.Operation("GetGameID", &SDKMan::GetGameID);
    c.Operation("GetChannelID", &SDKMan::GetChannelID);
    c.Operation("GetPlatformType", &SDKMan::GetPlatformType);
    c.Operation("GetGid", &SDKMan::GetGid);
    c.Operation("SDKGetOPID", &SDKMan::SDKGetOPID);
    c.Operation("SDKGetGid", &SDKMan::SDKGetGid);
    c.Operation("GetLoginDeviceToken", &SDKMan::GetLoginDeviceToken);
    c.Operation("InitSDK", &SDKMan::InitSDK);
    c.Operation("IsInitSucced", &SDKMan::IsInitSucced);
    c.Operation("IsLoginSucced", &SDKMan::IsLoginSucced);
    c.Operation("Login", &SDKMan::Login);
    c.Operation("Logout", &SDKMan::Logout);
    c.Operation("HasSDKExit", &SDKMan::HasSDKExit);
    c.Operation("ExitGame", &SDKMan::ExitGame);
    c.Operation("SDKAppReStart", &SDKMan::SDKAppReStart);
    c.Operation("SDKAccountUpgrade", &SDKMan::SDKAccountUpgrade);
    c.Operation("UpdateUserInfo", &SDKMan::UpdateUserInfo);
    c.Operation("Reset", &SDKMan::Reset);
    c.Operation("CheckIfShowToolBar", &SDKMan::CheckIfShowToolBar);
    c.Operation("Purchase", &SDKMan::Purchase);
    c.Operation("ThirdPartyPurchase", &SDKMan::ThirdPartyPurchase);
    c.Operation("PurchaseInternal", &SDKMan::PurchaseInternal);
    c.Operation("SDKGetGoodsList", &SDKMan::SDKGetGoodsList);
    c.Operation("SDKQueryProduct", &SDKMan::SDKQueryProduct);
    c.Operation("GoodsNotify", &SDKMan::GoodsNotify);
    c.Operation("SDKGetCDNVersion", &SDKMan::SDKGetCDNVersion);
    c.Operation("SDKGetGameServerCDNAddr", &SDKMan::SDKGetGameServerCDNAddr);
    c.Operation("SDKGetGameServerSLBAddr", &SDKMan::SDKGetGameServerSLBAddr);
    c.Operation("GetResourceVersion", &SDKMan::GetResourceVersion);
    c.Operation("SDKIsReview", &SDKMan::SDKIsReview);
    c.Operation("SDKIsTest", &SDKMan::SDKIsTest);
    c.Operation("SDKGetCheckUpdate", &SDKMan::SDKGetCheckUpdate);
    c.Operation("SDKGetGameStatus", &SDKMan::SDKGetGameStatus);
    c.Operation("SDKOpenServerSelect", &SDKMan::SDKOpenServerSelect);
    c.Operation("EnterServer", &SDKMan::EnterServer);
    c.Operation("SDkRequireOldUserServer", &SDKMan::SDkRequireOldUserServer);
    c.Operation("SDKGetServer", &SDKMan::SDKGetServer);
    c.Operation("SDKGetCommServer", &SDKMan::SDKGetCommServer);
    c.Operation("SDKGetServerInfo", &SDKMan::SDKGetServerInfo);
    c.Operation("GetCrossServer", &SDKMan::GetCrossServer);
    c.Operation("ConnectServer", &SDKMan::ConnectServer);
    c.Operation("SDKUpSelectServer", &SDKMan::SDKUpSelectServer);
    c.Operation("OperateServerData", &SDKMan::OperateServerData);
    c.Operation("DataBreakPoint", &SDKMan::DataBreakPoint);
    c.Operation("LoginRoleInfo", &SDKMan::LoginRoleInfo);
    c.Operation("SDKSetRoleData", &SDKMan::SDKSetRoleData);
    c.Operation("SDKLevelUp", &SDKMan::SDKLevelUp);
    c.Operation("InitBaLog", &SDKMan::InitBaLog);
    c.Operation("BALogEvent", script::pick<const std::string&, const std::string&, int>(&SDKMan::BALogEvent));
    c.Operation("BALogEvent",
                script::pick<const std::string&, const std::string&, int, const std::map<std::string, std::string>&>(
                    &SDKMan::BALogEvent));
    c.Operation("SDKSubmitEventData", &SDKMan::SDKSubmitEventData);
    c.Operation("SubmitBIData", &SDKMan::SubmitBIData);
    c.Operation("IsSDKSupportShare", &SDKMan::IsSDKSupportShare);
    c.Operation("CanShare", &SDKMan::CanShare);
    c.Operation("HasShare", &SDKMan::HasShare);
    c.Operation("Share", &SDKMan::Share);
    c.Operation("ShareForThirdParty", &SDKMan::ShareForThirdParty);
    c.Operation("OpenFBUrl", &SDKMan::OpenFBUrl);
    c.Operation("OpenDiscordUrl", &SDKMan::OpenDiscordUrl);
    c.Operation("SDKFBUrl", &SDKMan::SDKFBUrl);
    c.Operation("SDKPlayVideo", &SDKMan::SDKPlayVideo);
    c.Operation("GetVipLevel", &SDKMan::GetVipLevel);
    c.Operation("CallQuestionnaire", &SDKMan::CallQuestionnaire);
    c.Operation("SensitiveCheck", &SDKMan::SensitiveCheck);
    c.Operation("SensitiveCheckSync", &SDKMan::SensitiveCheckSync);
    c.Operation("RefreshBindInfo", &SDKMan::RefreshBindInfo);
    c.Operation("BindMobile", &SDKMan::BindMobile);
    c.Operation("BindEmail", &SDKMan::BindEmail);
    c.Operation("ClaimAward", &SDKMan::ClaimAward);
    c.Operation("HasUpgrade", &SDKMan::HasUpgrade);
    c.Operation("HasBindEmail", &SDKMan::HasBindEmail);
    c.Operation("HasUserRating", &SDKMan::HasUserRating);
    c.Operation("HasSupport", &SDKMan::HasSupport);
    c.Operation("HasUserCenter", &SDKMan::HasUserCenter);
    c.Operation("SDKUserRate", &SDKMan::SDKUserRate);
    c.Operation("SDKOpenSupport", &SDKMan::SDKOpenSupport);
    c.Operation("SDKStartService", &SDKMan::SDKStartService);
    c.Operation("SDKCloseService", &SDKMan::SDKCloseService);
    c.Operation("SDKTranslation", &SDKMan::SDKTranslation);
    c.Operation("GetGiftCode", &SDKMan::GetGiftCode);
    c.Operation("SDKSavePushData", &SDKMan::SDKSavePushData);
    c.Operation("SDKDeletPushData", &SDKMan::SDKDeletPushData);
    c.Operation("SDKGetLanguage", &SDKMan::SDKGetLanguage);
    c.Operation("SDKSetLanguage", &SDKMan::SDKSetLanguage);
    c.Operation("GetLocalLanguage", &SDKMan::GetLocalLanguage);
    c.Operation("SDKGetBatterPct", &SDKMan::SDKGetBatterPct);
    c.Operation("SDKGetAppVersionCode", &SDKMan::SDKGetAppVersionCode);
    c.Operation("SDKGetAppVersionName", &SDKMan::SDKGetAppVersionName);
    c.Operation("SDKGetDeviceName", &SDKMan::SDKGetDeviceName);
    c.Operation("SDKGetSystemName", &SDKMan::SDKGetSystemName);
    c.Operation("SDKGetTimeStamp", &SDKMan::SDKGetTimeStamp);
    c.Operation("SDKGetRealTimeStamp", &SDKMan::SDKGetRealTimeStamp);
    c.Operation("SDKGetClientIP", &SDKMan::SDKGetClientIP);
    c.Operation("SDKDeviceId", &SDKMan::SDKDeviceId);
    c.Operation("SDKDeviceBrand", &SDKMan::SDKDeviceBrand);
    c.Operation("SDKDeviceOSVersion2", &SDKMan::SDKDeviceOSVersion2);
    c.Operation("SDKCPUAbi", &SDKMan::SDKCPUAbi);
    c.Operation("Created", &SDKMan::Created);
    c.Operation("First", &SDKMan::First);
    c.Operation("Paused", &SDKMan::Paused);
    c.Operation("_Update", &SDKMan::_Update);

    c.Operation("SDKGetNotice", &SDKMan::SDKGetNotice);
    c.Operation("DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd",
                &SDKMan::DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd);
    c.Operation("OnGetPlatformTokenAndUserInfoCallback", &SDKMan::OnGetPlatformTokenAndUserInfoCallback);
    c.Operation("SubmitData", &SDKMan::SubmitData);
    c.Operation("ReturnBackToLogin", &SDKMan::ReturnBackToLogin);
    c.Operation("CallLuaIsLoginUIAvailable", &SDKMan::CallLuaIsLoginUIAvailable);
    c.Operation("LocalNotify", &SDKMan::LocalNotify);
    c.Operation("CancelLocalNotify", &SDKMan::CancelLocalNotify);
    c.Operation("GetVideoPlayer", &SDKMan::GetVideoPlayer);
    c.Operation("IsFullScreenCutout", &SDKMan::IsFullScreenCutout);
    c.Operation("IsMicrophoneMute", &SDKMan::IsMicrophoneMute);
    c.Operation("SDKAssetsIsFileExists", &SDKMan::SDKAssetsIsFileExists);
    c.Operation("GetVibrateService", &SDKMan::GetVibrateService);
    c.Operation("GetDeviceOrientationLandscapeLeft", &SDKMan::GetDeviceOrientationLandscapeLeft);
    c.Operation("IsDeviceOrientationLandscapeLeft", &SDKMan::IsDeviceOrientationLandscapeLeft);
}
const script::Class<SDKMan> offeredSDKMan("SDKMan", Describe);

} // namespace
