/*
 * Drives a platform SDK through the host: requests become host calls by name, and results come
 * back as text messages to the callbacks. A start leads to InitSuccessCallBack, which stores gid
 * and channelId; after that Login asks the host, and LoginSuccessCallBack reads the account from
 * the message and requests the user info. The init and login flags, shared with the base classes,
 * decide what may be sent, so this order matters. Some paths catch and log a failed host call,
 * others let the exception reach the caller.
 */
#include "platform/sdk/sdkzumbrel.h"

#include "engine/core/enumname.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "platform/guarded.h"
#include "platform/platform.h"
#include "platform/sdk/zopayinfo.h"
#include "platform/zoplumetengine.h"
#include "update/zoupdateutil.h"

namespace
{

constexpr double SHARE_RETRY = 1; // s

const auto registeredSDKZumbrel =
    engine::Register<SDKZumbrel>("SDKZumbrel")
        .Base<SDKEdition>()
        .Operation("AuthResultCheckFailCallBack", &SDKZumbrel::AuthResultCheckFailCallBack)
        .Operation("GetAgeAppropriateIconUrlSuccessCallBack", &SDKZumbrel::GetAgeAppropriateIconUrlSuccessCallBack);

// Gives the enum values the names that engine::EnumName looks up, so LoginRoleInfo can log 1 as
// LOGIN.
const bool enteredSDKZumbrel =
    engine::Enumeration::Enter<RoleInfoSendType>({{"INFO_CHANGE", 0}, {"LOGIN", 1}, {"CREATE_NEW_ROLE", 2}});

} // namespace

SDKZumbrel::SDKZumbrel()
{
    mArrow = "=> ";
    mDashes = "---->";
}

// Start

bool SDKZumbrel::InitSDK()
{
    HOOK_OVER(SDKMan::InitSDK(), this);
    if (!ZoEngineUtil::IsUseChannelSDK())
        return false;
    ZoLogMan::LogWarning("SDK INIT!");
    if (isSDKInitOver)
    {
        ZoLogMan::LogWarning("SDK already INIT!");
        return true;
    }
    TimeStamp = "PlumetEngine";
    // The host is called only when no agreement is due. True means that both calls went through;
    // how the start ended comes later through InitSuccessCallBack or InitFailCallBack.
    if (!NeedsAgreement())
        return Guarded("Init",
                       []
                       {
                           Host().Ask("SDKInit");
                           ZoPlumetEngine::instance().TrackEvent("rv_sdk_init");
                       });
    // While the agreement is open the host isn't called and default ids fill gid and channelId.
    // False here means not started yet rather than failed; InitSDK goes on in a later call once
    // the preference is no longer 0.
    ZoLogMan::LogError("call DlgUserAgreementPop!");
    gid = Platform::DefaultSDK_GID;
    channelId = Platform::DefaultSDK_ChannelID;
    showLogOff = "1";
    return false;
}

bool SDKZumbrel::NeedsAgreement()
{
    HOOK_OVER(SDKMan::NeedsAgreement(), this);
    return ZoEngineUtil::IsUseChannelSDK() && engine::Preferences::GetInt("FIRST_LOGIN_POP_AGREEMENT") == 0;
}

void SDKZumbrel::InitSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitSuccessCallBack(msg), this, msg);
    SDKMan::InitSuccessCallBack(msg);
    ZoLogMan::LogWarning({"SDK INIT SUCCESS! ", msg});
    // DataBreakPoint drops its report while isSDKInitOver is false, so the base class has to
    // handle the result before this line.
    DataBreakPoint("Game_Receive_SDK_Init_Success", "");
    ZoEngineUtil::KalmireBISubmitData("rv_platformutil_init_done", "ACTIVATION");
    ZoPlumetEngine::instance().TrackEvent("rv_platformutil_init_done");
    // The reports above go out even for a malformed message. Three fields are required but two are
    // read: "5,12,x" gives gid 5 and channelId 12. With fewer, both keep their old values.
    const std::vector<std::string_view> fields = engine::Split(msg, ',');
    if (fields.size() < 3)
        return ZoLogMan::LogWarning("sdk init call back data error!");
    gid = fields[0];
    channelId = fields[1];
    showLogOff = "1";
    ZoLogMan::LogMsg({"InitSuccessCallBack succed gid: ", *gid, " pid: ", channelId, " logId: ", *showLogOff});
}

// Tracks the same event as success does, so the event marks the end of the start and not its
// outcome.
void SDKZumbrel::InitFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitFailCallBack(msg), this, msg);
    SDKMan::InitFailCallBack(msg);
    ZoPlumetEngine::instance().TrackEvent("rv_platformutil_init_done");
}

bool SDKZumbrel::IsInitSucced()
{
    HOOK_OVER(SDKMan::IsInitSucced(), this);
    if (!GetJavaObject())
        return true;
    bool isOver = isSDKInitOver; // stays when the host can't tell
    // Changes only the local copy; isSDKInitOver itself stays as it was.
    Guarded("IsInitSucced", [&] { isOver = Host().Ask<bool>("IsInitSucced"); });
    return isOver;
}

// Clears the account but keeps gid and isSDKInitOver, so the next login needs no new start.
void SDKZumbrel::Reset()
{
    HOOK_OVER_VOID(SDKMan::Reset(), this);
    uid.clear();
    token.clear();
    isLineFirstLogin = false;
    isLoginSuccess = false;
    channelId = "0";
    CheckIfShowToolBar();
}

// Login

void SDKZumbrel::Login()
{
    HOOK_OVER_VOID(SDKMan::Login(), this);
    SDKMan::Login();
    ZoLogMan::LogWarning("SDK LOGIN!");
    RefreshInitState();
    if (!isSDKInitOver || isLoginSuccess)
        isDoingLogin = false;
    // Asks the host only once the start is over. If the call fails, isDoingLogin has to be cleared
    // here, or the attempt would seem to go on.
    if (isSDKInitOver && !Guarded("Login", [] { Host().Ask("SDKLogin"); }))
        isDoingLogin = false;
}

// Needs at least three fields and a first one that isn't empty: "a,b,c" gives an account, "a,b"
// and ",b,c" give none, and a fourth field is ignored. The fields are copied because the views
// point into msg.
std::optional<SDKZumbrel::Account> SDKZumbrel::ReadAccount(const std::string& msg)
{
    const std::vector<std::string_view> fields = engine::Split(msg, ',');
    if (fields.size() < 3 || fields[0].empty())
        return {};
    return Account{std::string(fields[0]), std::string(fields[1]), std::string(fields[2])};
}

// Stores the account before the request, which gets no arguments and so has to work from the
// members.
void SDKZumbrel::TakeAccount(const Account& account)
{
    token = account.token;
    gid = account.gid;
    channelId = account.channelId;
    DoRequestPlatformUserInfoByToken();
}

void SDKZumbrel::LoginSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LoginSuccessCallBack(msg), this, msg);
    const std::optional<Account> account = ReadAccount(msg);
    // Reads the message before anything is marked, so a malformed one takes the failure path
    // instead of the base class's success handling. It goes on through WithoutToken because
    // LoginFailCallBack logs the text it gets.
    if (!account)
    {
        ZoLogMan::LogWarning("sdk login call back data error!");
        return LoginFailCallBack(WithoutToken(msg));
    }
    SDKMan::LoginSuccessCallBack(msg);
    MarkLoggedIn();
    ZoLogMan::LogWarning({"SDK LOGIN SUCCESS, MSG = ", WithoutToken(msg)});
    TakeAccount(*account);
}

void SDKZumbrel::LoginFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LoginFailCallBack(msg), this, msg);
    SDKMan::LoginFailCallBack(msg);
    ZoLogMan::LogWarning({"SDK LOGIN FAILED, MSG ", mArrow, msg});
}

// Sends an unset text as an empty host value instead of leaving it out, since the host takes
// arguments by position and later ones would move up. Exceptions go to the caller, so Purchase and
// Share wrap it in Guarded.
void SDKZumbrel::CallHost(const char* method, const std::vector<std::optional<std::string>>& texts)
{
    std::vector<engine::HostValue> arguments;
    for (const std::optional<std::string>& text : texts)
        arguments.push_back(text ? engine::HostValue(*text) : std::monostate());
    Host().Call(method, arguments);
}

void SDKZumbrel::SDKLogout()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg("SwitchAccount!");
    if (IsReady("SDKLogout"))
        CallHostLogged("SDKLogout", {});
}

// Unlike SDKLogout this has no readiness check, and an exception from the host reaches the caller.
void SDKZumbrel::SDKLogOff()
{
    HOOK_VOID(this);
    Host().Ask("SDKLogOff");
}

void SDKZumbrel::LogoutSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LogoutSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"LogoutSuccessCallBack", mDashes, msg});
    if (!isLoginSuccess)
        return;
    Reset();
    // Has to follow Reset, which sets channelId to "0". Reset has cleared isLoginSuccess as well,
    // so a repeated message stops at the check above.
    channelId = Platform::DefaultSDK_ChannelID;
    ReturnBackToLogin(LogoutAction::LOGOUT_CHANGE_ACCOUNT);
    CallVoidFunc("AutoCallSDKLoginDlg");
}

void SDKZumbrel::LogoutFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LogoutFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"LogoutFailCallBack", mDashes, msg});
}

// Payment

void SDKZumbrel::Purchase(const ZoPayInfo& payInfo)
{
    HOOK_OVER_VOID(SDKMan::Purchase(payInfo), this, payInfo);
    ZoLogMan::LogWarning({"SDK Pay, ", payInfo.Shown()});
    if (CanPurchase(payInfo))
        Guarded("Pay",
                [&]
                {
                    // The host takes these thirteen values by position, so their order must match
                    // its method. The eighth is the fixed text "ext", not a field of payInfo.
                    CallHost("SDKPay", {payInfo.inOrderId, payInfo.itemId, payInfo.itemName, payInfo.coinName,
                                        payInfo.itemDes, payInfo.serverId, payInfo.serverName, "ext", payInfo.roleId,
                                        payInfo.roleName, payInfo.rank, payInfo.price, payInfo.rate});
                });
}

// Only logs, as does PayFailCallBack; neither calls a script function.
void SDKZumbrel::PaySuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::PaySuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"PaySuccessCallBack", mDashes, msg});
}

void SDKZumbrel::PayFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::PayFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"PayFailCallBack", mDashes, msg});
}

// Sharing

void SDKZumbrel::ShareInitSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ShareInitSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning("SDK Share INIT SUCCESS!");
    isShareSDKInit = true;
}

// Starts another attempt after each failure message. The host's answer to that attempt may end up
// here again, so attempts go on without a limit for as long as failures are reported.
void SDKZumbrel::ShareInitFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ShareInitFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK Share INIT FAILED! MSG ", mArrow, msg});
    Start(ShareInitAgain());
}

engine::Steps SDKZumbrel::ShareInitAgain()
{
    // After a failure at 10.0 s the host is asked at the first check at or after 11.0 s. The
    // coroutine reads mArrow if that call throws, so the object has to outlive the wait.
    const double end = engine::Time::Real() + SHARE_RETRY;
    co_await engine::Until([end] { return engine::Time::Real() >= end; });
    try
    {
        Host().Ask("ShareInit");
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"ShareInitFailCallBack, e ", mArrow, exception.what()});
    }
}

void SDKZumbrel::Share(const std::string& title, const std::string& summary, const std::string& imageurl)
{
    HOOK_OVER_VOID(SDKMan::Share(title, summary, imageurl), this, title, summary, imageurl);
    // The host gets the path that PrepareShare returns in place of imageurl.
    const std::string path = PrepareShare(title, summary, imageurl);
    Guarded("Share error", [&] { CallHost("SDKShare", {title, summary, path}); });
}

void SDKZumbrel::ShareSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ShareSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK ShareSuccessCallBack Success, MSG ", mArrow, msg});
    CallVoidFunc("ZoC2SCmd.PlayerShare");
}

void SDKZumbrel::ShareFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ShareFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK ShareFailCallBack FAILED, MSG ", mArrow, msg});
}

void SDKZumbrel::ShareCancelCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ShareCancelCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK ShareCancelCallBack Cancel, MSG ", mArrow, msg});
}

// Reports

void SDKZumbrel::DataBreakPoint(const std::string& type, const std::string& extension)
{
    HOOK_OVER_VOID(SDKMan::DataBreakPoint(type, extension), this, type, extension);
    // Reports made before the start is over are dropped, not kept for later.
    if (!isSDKInitOver)
        return;
    // A failed report is logged and goes no further, so the step that made it, such as
    // InitSuccessCallBack, carries on.
    try
    {
        CallHost("SDKDataBreakPoint", {type.empty() ? "none" : type, extension.empty() ? "none" : extension});
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogWarning("DataBreakPoint error!");
        ZoLogMan::LogException(exception);
    }
}

void SDKZumbrel::LoginRoleInfo(RoleInfoSendType sendType, std::int64_t roleid, const std::string& rolename,
                               std::uint8_t rolelevel, std::int64_t roleleagueid, const std::string& rolecreatetime,
                               const std::string& roleleveltime)
{
    HOOK_OVER_VOID(
        SDKMan::LoginRoleInfo(sendType, roleid, rolename, rolelevel, roleleagueid, rolecreatetime, roleleveltime), this,
        sendType, roleid, rolename, rolelevel, roleleagueid, rolecreatetime, roleleveltime);
    const std::string type = engine::EnumName(sendType);
    ZoLogMan::LogWarning({"SDK LOGIN ROLE INFO ! already init over = ", isSDKInitOver,
                          " already login success = ", isLoginSuccess, " roleid = ", roleid, " rolename", rolename,
                          " rolelevel", rolelevel, " roleleagueid", roleleagueid, " SEND TYPE = ", type,
                          " rolecreatetime = ", rolecreatetime, " roleleveltime = ", roleleveltime});
}

// Leaves createTime and levelTime out of the log line: they stand at 9 and 10 of the fourteen
// texts, so twelve are joined. The list is taken by value, so the one sent to the host keeps both.
// A change in the order of the texts must be followed here, and a list shorter than eleven would
// make the erase invalid.
std::string SDKZumbrel::ShownRole(const RoleEvent& event, std::vector<std::string> role) const
{
    constexpr int FIRST_TIME = 9, TIMES = 2;
    role.erase(role.begin() + FIRST_TIME, role.begin() + FIRST_TIME + TIMES);
    return std::string(event.title) + " " + engine::Join(role, "-");
}

// Logs the role even when it can't be sent. If IsReady refuses, the report is dropped and not
// repeated later.
void SDKZumbrel::SubmitRole(const RoleEvent& event, const char* method, const std::vector<std::string>& role)
{
    ZoLogMan::LogMsg(ShownRole(event, role));
    if (IsReady(event.name, event.needsLogin))
        CallHostLogged(method, role);
}

// Logs a failed call instead of passing it on, so callers such as SDKLogout can't tell that the
// host wasn't reached.
void SDKZumbrel::CallHostLogged(const char* method, const std::vector<std::string>& texts)
{
    try
    {
        Host().Call(method, std::vector<engine::HostValue>(texts.begin(), texts.end()));
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
}

// The three submit methods build the same list and differ only in the event and the host method.
// The order of the texts must stay the same in all three, as ShownRole removes two of them by
// position.
void SDKZumbrel::SDKSubmiteRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                                    Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                                    Text levelTime, Text gender, Text prof, Text fightPower)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime, gender, prof, fightPower);
    SubmitRole(ROLE_CREATED, "SDKSubmitRoleInfo",
               {serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
                createTime, levelTime, gender, prof, fightPower});
}

void SDKZumbrel::SubmitRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                                Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                                Text levelTime, Text gender, Text prof, Text fightPower)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime, gender, prof, fightPower);
    SubmitRole(ROLE_ENTERED, "SDKSubmitRoleData",
               {serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
                createTime, levelTime, gender, prof, fightPower});
}

void SDKZumbrel::SubmitUpgradeRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                                       Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                                       Text levelTime, Text gender, Text prof, Text fightPower)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime, gender, prof, fightPower);
    SubmitRole(ROLE_UPGRADED, "SDKUpgradeData",
               {serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
                createTime, levelTime, gender, prof, fightPower});
}

// The device

int SDKZumbrel::SDKGetBatterPct()
{
    HOOK_OVER(SDKMan::SDKGetBatterPct(), this);
    ZoLogMan::LogMsg({"SDKGetBatterPct currentBatter: ", 0});
    return 0; // the battery callback tells the scripts
}

bool SDKZumbrel::IsNotificationEnabled()
{
    HOOK(this);
    ZoLogMan::LogWarning("IsNotificationEnabled!");
    return Host().Ask<bool>("isNotificationEnabled");
}

void SDKZumbrel::GoToNotifySetting()
{
    HOOK_VOID(this);
    ZoLogMan::LogWarning("openNotificationSettingsForApp!");
    Host().Ask("openNotificationSettingsForApp");
}

// Expects title, content, confirm button and refuse button joined with "_", as
// onRequestPermissionsResult builds them.
void SDKZumbrel::PopNotificationRequest(const std::string& msg)
{
    HOOK_VOID(this, msg);
    ZoLogMan::LogWarning("PopNotificationRequest!");
    Host().Ask("PopNotificationRequest", msg);
}

void SDKZumbrel::onRequestPermissionsResult(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::onRequestPermissionsResult(msg), this, msg);
    ZoLogMan::LogWarning("onRequestPermissionsResult!");
    // Asks the player once: whatever the first result was, the preference is 1 afterwards and
    // later results skip both the host query and the request. If a host call throws, the
    // preference isn't written and the next result tries again.
    if (engine::Preferences::GetInt("RequestNotify", 0) != 1 && !IsNotificationEnabled())
    {
        // A missing text becomes an empty one, so the three separators added below stay in place.
        const auto text = [](const char* key) { return ZoUpdateUtil::GetText(key).value_or(""); };
        PopNotificationRequest(text("REQUEST_NOTIFY_TITLE") + "_" + text("REQUEST_NOTIFY_CONTENT") + "_" +
                               text("REQUEST_NOTIFY_OK_BTN") + "_" + text("REQUEST_NOTIFY_NO_BTN"));
    }
    engine::Preferences::SetInt("RequestNotify", 1);
}

void SDKZumbrel::SQPersonal()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg("SQPersonal!");
    // The false tells IsReady that no login is needed for this page.
    if (IsReady("SQPersonal", false))
        CallHostLogged("SDKShowPersonal", {});
}

void SDKZumbrel::SDKShowUAgreement()
{
    HOOK_VOID(this);
    ZoLogMan::LogWarning("SDKShowUAgreement----");
    Host().Ask("SDKShowUAgreement");
}

void SDKZumbrel::SDKShowAgeAppropriate()
{
    HOOK_VOID(this);
    ZoLogMan::LogWarning("SDKShowAgeAppropriate----");
    Host().Ask("SDKShowAgeAppropriate");
}

// Returns nothing; the address arrives in GetAgeAppropriateIconUrlSuccessCallBack, which hands it
// to the scripts.
void SDKZumbrel::RequestAgeAppropriateIconUrl()
{
    HOOK_VOID(this);
    ZoLogMan::LogWarning("GetAgeAppropriateIconUrl----");
    Host().Ask("GetAgeAppropriateIconUrl");
}

void SDKZumbrel::GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl)
{
    HOOK_VOID(this, iconUrl);
    ZoLogMan::LogError({"=GetAgeAppropriateIconUrlSuccessCallBack -- iconUrl =>", iconUrl});
    CallVoidFunc("GetAgeAppropriateIconUrlSuccessCallBack", iconUrl);
}

void SDKZumbrel::AuthResultCheckFailCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    ZoLogMan::LogWarning({"OnAuthResultCheckFailCallBack----", msg});
    CallVoidFunc("OnAuthResultCheckFailCallBack", msg);
}

void SDKZumbrel::SubmitBIData(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SubmitBIData(msg), this, msg);
    ZoEngineUtil::KalmireBISubmitData(msg, "ACTIVATION");
}

// Shows nothing by itself; only the hook can give it work, and the same holds for HideToolBar.
void SDKZumbrel::ShowToolBar()
{
    HOOK_VOID(this);
}

void SDKZumbrel::HideToolBar()
{
    HOOK_VOID(this);
}
