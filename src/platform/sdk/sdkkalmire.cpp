/*
 * Carries out one edition's start, account changes, purchases and role reports by asking the host
 * and taking its answers as callbacks with a text. The first answer, InitSuccessCallBack, marks
 * the SDK as started and brings gid and channelId, and the account requests are held back until
 * then. A logout or a switched account ends in ReturnBackToLogin, which also tells the scripts
 * why. The inherited flags isSDKInitOver, isLoginSuccess and isDoingLogin decide which requests
 * and answers count.
 */
#include "platform/sdk/sdkkalmire.h"

#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "platform/guarded.h"
#include "platform/platform.h"
#include "platform/sdk/zopayinfo.h"
#include "script/hotfix.h"

static const auto registered = engine::Register<SDKKalmire>("SDKKalmire").Base<SDKZumbrel>();
static const bool enteredSDKKalmireBase = script::HotFix::EnterSharedOverrides(typeid(SDKZumbrel));

SDKKalmire::SDKKalmire()
{
    // Base constructors run first, so these assignments win over whatever those left in the two
    // fields.
    mArrow = "= ";
    mDashes = "----";
}

bool SDKKalmire::InitSDK()
{
    HOOK_OVER(SDKMan::InitSDK(), this);
    if (!ZoEngineUtil::IsUseChannelSDK())
        return false;
    ZoLogMan::LogWarning("SDK INIT!");
    // The answer arrives through InitSuccessCallBack, which sets isSDKInitOver. Until then another
    // call asks the host again; afterwards it only returns true.
    if (!isSDKInitOver)
        return Guarded("Init", [] { Host().Ask("SDKInit"); });
    ZoLogMan::LogWarning("SDK already INIT!");
    return true;
}

bool SDKKalmire::NeedsAgreement()
{
    HOOK_OVER(SDKMan::NeedsAgreement(), this);
    return false;
}

void SDKKalmire::InitSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitSuccessCallBack(msg), this, msg);
    // The base sets isSDKInitOver before the text is read, so a text with too few fields still
    // counts as a start but leaves gid and channelId as they were.
    SDKMan::InitSuccessCallBack(msg);
    ZoLogMan::LogWarning({"SDK INIT SUCCESS! ", msg});
    DataBreakPoint("Game_Receive_SDK_Init_Success", "");
    ZoEngineUtil::KalmireBISubmitData("rv_sdk_init", "ACTIVATION");
    // The text "12,34" gives gid "12" and channelId "34", and further fields are ignored. The
    // fields are views into msg, so the assignments below copy them to outlive the call.
    const std::vector<std::string_view> fields = engine::Split(msg, ',');
    if (fields.size() < 2)
        return ZoLogMan::LogWarning("sdk init call back data error!");
    gid = fields[0];
    channelId = fields[1];
    ZoLogMan::LogMsg({"InitSuccessCallBack succed gid: ", *gid, " pid: ", channelId});
}

void SDKKalmire::InitFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitFailCallBack(msg), this, msg);
    SDKMan::InitFailCallBack(msg);
}

void SDKKalmire::LogoutSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LogoutSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"LogoutSuccessCallBack----", msg});
    // A logout reported while nobody is logged in leaves no trace but the log line above.
    if (!isLoginSuccess)
        return;
    Reset();
    ReturnBackToLogin(LogoutAction::LOGOUT_CHANGE_ACCOUNT);
    // This comes last, when the session is closed and the main frame has been told to go back to
    // the login.
    CallVoidFunc("AutoCallSDKLoginDlg");
}

// Accounts

void SDKKalmire::SwitchAccount()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg("SwitchAccount!");
    if (IsReady("SwitchAccount"))
        CallHostLogged("SwitchAccountLogin", {});
}

void SDKKalmire::SwitchAccountSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SwitchAccountSuccessCallBack(msg), this, msg);
    // The text begins with the login token, so it must pass through WithoutToken before it is
    // logged, here and below.
    ZoLogMan::LogWarning({"SwitchAccountSuccessCallBack----", WithoutToken(msg)});
    if (!isLoginSuccess)
        return;
    const std::optional<Account> account = ReadAccount(msg);
    if (!account)
        return ZoLogMan::LogWarning("sdk switch account call back data error!"); // the old account goes on
    // The old account is forgotten only after the new one has been read, and before TakeAccount,
    // since the reverse order would wipe the new account.
    MarkAccountSwitched();
    ZoLogMan::LogWarning({"SDK LOGIN SUCCESS, MSG = ", WithoutToken(msg)});
    TakeAccount(*account);
    // Unlike a logout, this path does not call Reset, because the player stays logged in with the
    // new account.
    ReturnBackToLogin(LogoutAction::LOGOUT_SWITCH_ACCOUNT);
}

void SDKKalmire::SwitchAccountFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SwitchAccountFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK SWTICH ACCOUNT FAILED, MSG = ", msg});
}

void SDKKalmire::LogoutChangeAccount()
{
    HOOK_VOID(this);
    StartLogin();
    ZoLogMan::LogWarning("SDK LogoutChangeAccount!");
    RefreshInitState();
    // The host is asked only when the SDK has started and nobody is logged in. If the request is
    // not made or fails, no answer will come, so isDoingLogin is cleared at once instead of after
    // the 20 s limit.
    if (!isSDKInitOver || isLoginSuccess || !Guarded("Login", [] { Host().Ask("SDKChangeAccount"); }))
        isDoingLogin = false;
}

void SDKKalmire::SDKLogOff()
{
    // This override is private, so it is reached through a base class, whose callers must expect
    // std::logic_error.
    throw std::logic_error("SDKKalmire has no member SDKLogOff");
}

void SDKKalmire::BackToGameLogin()
{
    // The scripts are offered this method by name, so it has to exist although it does nothing
    // more.
    HOOK_VOID(this);
}

// What the host is told

void SDKKalmire::Purchase(const ZoPayInfo& payInfo)
{
    HOOK_OVER_VOID(SDKMan::Purchase(payInfo), this, payInfo);
    ZoLogMan::LogWarning({"SDK Pay, ", payInfo.Shown()});
    if (CanPurchase(payInfo))
        Guarded("Pay",
                [&]
                {
                    // The host gets eleven values by position, the sixth being a fixed text, so
                    // the order must not change.
                    CallHost("SDKPay", {payInfo.inOrderId, payInfo.itemName, payInfo.coinName, payInfo.serverId,
                                        payInfo.serverName, "ext", payInfo.roleId, payInfo.roleName, payInfo.rank,
                                        payInfo.price, payInfo.rate});
                });
}

std::string SDKKalmire::ShownRole(const RoleEvent& event, std::vector<std::string> role) const
{
    return std::string(event.name) + " " + engine::Join(role, " ");
}

void SDKKalmire::SDKSubmiteRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                                    Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                                    Text levelTime)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime);
    // The three role reports differ only in the event and in the host's operation. All pass the
    // same eleven values in the same order, so a change to the list belongs in all three.
    SubmitRole(ROLE_CREATED, "SDKSubmiteRoleInfo",
               {serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
                createTime, levelTime});
}

void SDKKalmire::SubmitRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                                Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                                Text levelTime)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime);
    SubmitRole(ROLE_ENTERED, "SDKSubmitData",
               {serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
                createTime, levelTime});
}

void SDKKalmire::SubmitUpgradeRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                                       Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                                       Text levelTime)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime);
    SubmitRole(ROLE_UPGRADED, "SDKUpgradeData",
               {serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
                createTime, levelTime});
}

void SDKKalmire::SDKShowUAgreement()
{
    HOOK_OVER_VOID(SDKZumbrel::SDKShowUAgreement(), this);
    // This request is not wrapped in Guarded, so the HostError that Host throws without an
    // activity reaches the caller, and the log line appears only after the request went through.
    // The next two methods work the same way.
    Host().Ask("SDKShowUAgreement");
    ZoLogMan::LogWarning("SDKShowUAgreement----");
}

void SDKKalmire::SDKShowAgeAppropriate()
{
    HOOK_OVER_VOID(SDKZumbrel::SDKShowAgeAppropriate(), this);
    Host().Ask("SDKShowAgeAppropriate");
    ZoLogMan::LogWarning("SDKShowAgeAppropriate----");
}

void SDKKalmire::RequestAgeAppropriateIconUrl()
{
    HOOK_OVER_VOID(SDKZumbrel::RequestAgeAppropriateIconUrl(), this);
    Host().Ask("GetAgeAppropriateIconUrl");
    ZoLogMan::LogWarning("GetAgeAppropriateIconUrl----");
}

void SDKKalmire::GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl)
{
    HOOK_OVER_VOID(SDKZumbrel::GetAgeAppropriateIconUrlSuccessCallBack(iconUrl), this, iconUrl);
    ZoLogMan::LogError({"  GetAgeAppropriateIconUrlSuccessCallBack -- iconUrl", iconUrl});
    CallVoidFunc("GetAgeAppropriateIconUrlSuccessCallBack", iconUrl);
}
