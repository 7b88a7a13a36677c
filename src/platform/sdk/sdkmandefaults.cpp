// The answers to what an edition doesn't offer.

#include "platform/sdk/sdkman.h"

#include "platform/sdk/zopayinfo.h"
#include "script/hook.h"

#define NOTHING(name, parameters, ...)                                                                                 \
    void SDKMan::name parameters                                                                                       \
    {                                                                                                                  \
        HOOK_VOID(__VA_ARGS__);                                                                                        \
    }
#define ANSWER(type, name, parameters, answer, ...)                                                                    \
    type SDKMan::name parameters                                                                                       \
    {                                                                                                                  \
        HOOK(__VA_ARGS__);                                                                                             \
        return answer;                                                                                                 \
    }

// clang-format off
#define SDK_CALLBACK(name) NOTHING(name, (const std::string& msg), this, msg)
SDK_SILENT_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK
NOTHING(VideoFinishCallBack, (), this)
NOTHING(First, (), this)
NOTHING(Paused, (bool paused), this, paused)
NOTHING(OnRelease, (), this)
ANSWER(std::string, GetGameID, (), "", this)
ANSWER(std::string, GetChannelID, (), channelId, this)
ANSWER(std::optional<std::string>, GetPlatformType, (), platformType, this)
ANSWER(std::optional<std::string>, GetGid, (), gid, this)
ANSWER(std::string, SDKGetOPID, (), "", this)
ANSWER(std::string, SDKGetGid, (), "", this)
ANSWER(std::string, GetLoginDeviceToken, (), "", this)
ANSWER(bool, InitSDK, (), false, this)
ANSWER(bool, IsInitSucced, (), false, this)
ANSWER(bool, NeedsAgreement, (), false, this)
ANSWER(bool, IsLoginSucced, (), false, this)
NOTHING(Logout, (), this)
ANSWER(bool, HasSDKExit, (), false, this)
NOTHING(ExitGame, (), this)
NOTHING(SDKAppReStart, (), this)
NOTHING(SDKAccountUpgrade, (), this)
NOTHING(UpdateUserInfo, (), this)
NOTHING(Reset, (), this)
NOTHING(CheckIfShowToolBar, (), this)
NOTHING(Purchase, (const ZoPayInfo& payInfo), this, payInfo)
NOTHING(ThirdPartyPurchase, (int payType, const ZoPayInfo& payInfo), this, payType, payInfo)
NOTHING(PurchaseInternal, (const ZoInternalPayInfo& data), this, data)
NOTHING(SDKGetGoodsList, (), this)
NOTHING(SDKQueryProduct, (), this)
NOTHING(GoodsNotify, (const std::string& num, const std::string& itemId, const std::string& customData), this, num, itemId, customData)
ANSWER(std::string, SDKGetCDNVersion, (), "", this)
ANSWER(std::string, SDKGetGameServerCDNAddr, (), "", this)
ANSWER(std::string, SDKGetGameServerSLBAddr, (), "", this)
ANSWER(std::string, GetResourceVersion, (), "", this)
ANSWER(bool, SDKIsReview, (), false, this)
ANSWER(bool, SDKIsTest, (), false, this)
ANSWER(bool, SDKGetCheckUpdate, (), true, this)
ANSWER(int, SDKGetGameStatus, (), 0, this)
NOTHING(SDKOpenServerSelect, (), this)
NOTHING(EnterServer, (const std::string& serverId, const std::string& columns), this, serverId, columns)
NOTHING(SDkRequireOldUserServer, (const std::string& columns), this, columns)
NOTHING(SDKGetServer, (const std::string& utc_identifierr, const std::string& columns, const std::string& pageNum, const std::string& limit, const std::string& type), this, utc_identifierr, columns, pageNum, limit, type)
NOTHING(SDKGetCommServer, (const std::string& columns), this, columns)
NOTHING(SDKGetServerInfo, (const std::string& serverid), this, serverid)
NOTHING(GetCrossServer, (const std::string& serverid, const std::string& utc, const std::string& columns, const std::string& pagenum, const std::string& limit), this, serverid, utc, columns, pagenum, limit)
NOTHING(ConnectServer, (const std::string& serverId, const std::string& roleId, const std::string& roleName, const std::string& job, const std::string& level, const std::string& img, bool isMultiplex), this, serverId, roleId, roleName, job, level, img, isMultiplex)
NOTHING(SDKUpSelectServer, (const std::string& serverid, const std::string& roleid, const std::string& rolename), this, serverid, roleid, rolename)
NOTHING(OperateServerData, (const std::string& serverId, const std::string& roleId, const std::string& status), this, serverId, roleId, status)
NOTHING(DataBreakPoint, (const std::string& type, const std::string& extension), this, type, extension)
NOTHING(LoginRoleInfo, (RoleInfoSendType sendType, std::int64_t roleid, const std::string& rolename, std::uint8_t rolelevel, std::int64_t roleleagueid, const std::string& rolecreatetime, const std::string& roleleveltime), this, sendType, roleid, rolename, rolelevel, roleleagueid, rolecreatetime, roleleveltime)
NOTHING(SDKSetRoleData, (const std::string& roleId, const std::string& roleName, const std::string& roleLv, const std::string& job, const std::string& img), this, roleId, roleName, roleLv, job, img)
NOTHING(SDKLevelUp, (const std::string& roleId, const std::string& roleLv, const std::string& job, const std::string& img), this, roleId, roleLv, job, img)
NOTHING(InitBaLog, (), this)
NOTHING(BALogEvent, (const std::string& eventName, const std::string& trigger, int resultCode), this, eventName, trigger, resultCode)
NOTHING(BALogEvent, (const std::string& eventName, const std::string& trigger, int resultCode, const std::map<std::string, std::string>& infoDic), this, eventName, trigger, resultCode, infoDic)
NOTHING(SDKSubmitEventData, (const std::string& channels, const std::string& eventName, const std::string& jsondata), this, channels, eventName, jsondata)
NOTHING(SubmitBIData, (const std::string& msg), this, msg)
ANSWER(bool, IsSDKSupportShare, (), false, this)
ANSWER(bool, CanShare, (), false, this)
ANSWER(bool, HasShare, (), false, this)
NOTHING(Share, (const std::string& title, const std::string& summary, const std::string& imageurl), this, title, summary, imageurl)
NOTHING(ShareForThirdParty, (int shareType, const std::string& imagePath, const std::string& tags), this, shareType, imagePath, tags)
ANSWER(bool, OpenFBUrl, (const std::string& url, const std::string& id), true, this, url, id)
ANSWER(bool, OpenDiscordUrl, (const std::string& url), true, this, url)
NOTHING(SDKFBUrl, (const std::string& url, const std::string& pageid), this, url, pageid)
NOTHING(SDKPlayVideo, (), this)
NOTHING(GetVipLevel, (), this)
NOTHING(CallQuestionnaire, (), this)
ANSWER(bool, SensitiveCheck, (const std::string& msg), false, this, msg)
ANSWER(std::string, SensitiveCheckSync, (const std::string& msg), "", this, msg)
NOTHING(RefreshBindInfo, (const std::string& arg), this, arg)
NOTHING(BindMobile, (), this)
NOTHING(BindEmail, (), this)
NOTHING(ClaimAward, (const std::string& msg, int pathType), this, msg, pathType)
ANSWER(bool, HasUpgrade, (), false, this)
ANSWER(bool, HasBindEmail, (), false, this)
ANSWER(bool, HasUserRating, (), false, this)
ANSWER(bool, HasSupport, (), false, this)
ANSWER(bool, HasUserCenter, (), false, this)
NOTHING(SDKUserRate, (const std::string& idstring), this, idstring)
NOTHING(SDKOpenSupport, (), this)
NOTHING(SDKStartService, (), this)
NOTHING(SDKCloseService, (), this)
NOTHING(SDKTranslation, (const std::string& text, const std::string& code), this, text, code)
NOTHING(GetGiftCode, (const std::string& serverId, const std::string& roleId, const std::string& code), this, serverId, roleId, code)
NOTHING(SDKSavePushData, (int pushtype, const std::string& title, const std::string& msg, std::int64_t time, int UTC, int dataType, const std::string& className), this, pushtype, title, msg, time, UTC, dataType, className)
NOTHING(SDKDeletPushData, (), this)
ANSWER(std::string, SDKGetLanguage, (), "", this)
NOTHING(SDKSetLanguage, (const std::string& languagetype), this, languagetype)
ANSWER(std::string, GetLocalLanguage, (), "", this)
ANSWER(int, SDKGetBatterPct, (), 0, this)
ANSWER(std::string, SDKGetAppVersionCode, (), "", this)
ANSWER(std::string, SDKGetAppVersionName, (), "", this)
ANSWER(std::string, SDKGetTimeStamp, (), "", this)
NOTHING(SDKGetRealTimeStamp, (), this)
ANSWER(std::optional<std::string>, SDKDeviceBrand, (), std::nullopt, this)
ANSWER(std::optional<std::string>, SDKDeviceOSVersion2, (), std::nullopt, this)
ANSWER(std::optional<std::string>, SDKCPUAbi, (), std::nullopt, this)
// clang-format on

#undef NOTHING
#undef ANSWER
