/*
 * Implements the edition derived from SDKZumbrel that adds account switching and its own way of
 * talking to the host. Initialization, login and switching are asked of the host, and the matching
 * callback later updates the shared login state and tells the scripts. isSDKInitOver,
 * isLoginSuccess and isDoingLogin decide which requests and answers count. Most methods start with
 * a hook, through which scripts can step in. Role reports and purchases go one way, as ordered
 * lists of texts.
 */
#include "platform/sdkkalmire.h"

#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "platform/sdkcalls.h"
#include "platform/zopayinfo.h"

// Runs during static initialization and makes the type known by name, with SDKZumbrel as its base.
static const auto registered = engine::Register<SDKKalmire>("SDKKalmire").Base<SDKZumbrel>();

SDKKalmire::SDKKalmire()
{
    // The base constructor has already run, so these values replace any it set. They match the "=
    // " and "----" in the log lines written below.
    mArrow = "= ";
    mDashes = "----";
}

bool SDKKalmire::InitSDK()
{
    HOOK_OVER(SDKMan::InitSDK(), this);
    // Without the channel SDK the host is not asked, and the caller gets false.
    if (!ZoEngineUtil::IsUseChannelSDK())
        return false;
    ZoLogMan::LogWarning("SDK INIT!");
    // True here means the request went out without an exception; the outcome comes through
    // InitSuccessCallBack or InitFailCallBack. Once initialization is over, a repeated call
    // returns true without asking again.
    if (!isSDKInitOver)
        return Guarded("Init", [] { Host().Ask("SDKInit"); });
    ZoLogMan::LogWarning("SDK already INIT!");
    return true;
}

void SDKKalmire::InitSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitSuccessCallBack(msg), this, msg);
    SDKMan::InitSuccessCallBack(msg);
    ZoLogMan::LogWarning({"SDK INIT SUCCESS! ", msg});
    DataBreakPoint("Game_Receive_SDK_Init_Success", "");
    ZoEngineUtil::KalmireBISubmitData("rv_sdk_init", "ACTIVATION");
    // Expects "gid,channel": "12,7" gives gid 12 and channelId 7, and further fields are ignored.
    // With fewer than two fields both members keep their values, though the base callback and the
    // reports above have already run.
    const std::vector<std::string_view> fields = engine::Split(msg, ',');
    if (fields.size() < 2)
        return ZoLogMan::LogWarning("sdk init call back data error!");
    gid = fields[0];
    channelId = fields[1];
    // The log calls the channel pid.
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
    // A logout reported while no one is logged in is only logged; it neither resets anything nor
    // moves the player.
    if (!isLoginSuccess)
        return;
    Reset();
    ReturnBackToLogin(LogoutAction::LOGOUT_CHANGE_ACCOUNT);
    // Comes last, so the scripts open the login after the old state is reset and the return to
    // login has been started.
    CallVoidFunc("AutoCallSDKLoginDlg");
}

// Accounts

void SDKKalmire::SwitchAccount()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg("SwitchAccount!");
    // Only asks; the login state stays as it is until SwitchAccountSuccessCallBack brings the new
    // account.
    if (IsReady("SwitchAccount"))
        CallHostLogged("SwitchAccountLogin", {});
}

void SDKKalmire::SwitchAccountSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SwitchAccountSuccessCallBack(msg), this, msg);
    // The message carries the login token, so it is logged through WithoutToken, here and below.
    ZoLogMan::LogWarning({"SwitchAccountSuccessCallBack----", WithoutToken(msg)});
    if (!isLoginSuccess)
        return;
    // Read before Reset, so that a malformed message leaves the current login untouched.
    const std::optional<Account> account = ReadAccount(msg);
    if (!account)
        return ZoLogMan::LogWarning("sdk switch account call back data error!"); // the old account goes on
    // Reset has to come before the login flag and the new account are set, or it could clear them
    // again. The return to login comes last and so finds the new account in place.
    Reset();
    isLoginSuccess = true;
    CheckIfShowToolBar();
    DataBreakPoint("Game_SDK_Login_Success_Call", "");
    ZoLogMan::LogWarning({"SDK LOGIN SUCCESS, MSG = ", WithoutToken(msg)});
    TakeAccount(*account);
    ReturnBackToLogin(LogoutAction::LOGOUT_SWITCH_ACCOUNT);
}

void SDKKalmire::SwitchAccountFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SwitchAccountFailCallBack(msg), this, msg);
    // Changes no state, so after a failed switch the player stays logged in with the old account.
    ZoLogMan::LogWarning({"SDK SWTICH ACCOUNT FAILED, MSG = ", msg});
}

void SDKKalmire::LogoutChangeAccount()
{
    // Asks the host for a login with another account. Unlike SwitchAccount, it goes ahead only
    // when no one is logged in.
    HOOK_VOID(this);
    StartLogin();
    ZoLogMan::LogWarning("SDK LogoutChangeAccount!");
    bool isAsked = false;
    Guarded("Login",
            [&]
            {
                // Refreshed from IsInitSucced on each try, so the decision below does not rest on
                // an older value of the flag.
                isSDKInitOver = IsInitSucced();
                ZoLogMan::LogWarning(
                    {"SDK LOGIN! already init over = ", isSDKInitOver, " already login successed = ", isLoginSuccess});
                if (!isSDKInitOver || isLoginSuccess)
                    return;
                Host().Ask("SDKChangeAccount");
                // Set only after Ask has returned, so an exception caught by Guarded leaves it
                // false.
                isAsked = true;
            });
    // If nothing was asked, no answer will come to end the login, so the mark is dropped here.
    // This covers a missing initialization, an existing login and a failed request.
    if (!isAsked)
        isDoingLogin = false;
}

// Overrides the inherited method so that a call through SDKZumbrel, from a script too, ends in
// this exception instead of the base behaviour.
void SDKKalmire::SDKLogOff()
{
    throw std::logic_error("SDKKalmire has no member SDKLogOff");
}

// Has no action of its own; a script hook can supply one.
void SDKKalmire::BackToGameLogin()
{
    HOOK_VOID(this);
}

// What the host is told

void SDKKalmire::Purchase(const ZoPayInfo& payInfo)
{
    HOOK_OVER_VOID(SDKMan::Purchase(payInfo), this, payInfo);
    // Logged before CanPurchase decides, so refused purchases appear in the log as well.
    ZoLogMan::LogWarning({"SDK Pay, ", payInfo.Shown()});
    if (CanPurchase(payInfo))
        Guarded("Pay",
                [&]
                {
                    // The order of these eleven entries is the host method's argument order. Unset
                    // fields are passed on as empty optionals and keep their places, while "ext"
                    // is a fixed text and does not come from ext1 or ext2.
                    CallHost("SDKPay", {payInfo.inOrderId, payInfo.itemName, payInfo.coinName, payInfo.serverId,
                                        payInfo.serverName, "ext", payInfo.roleId, payInfo.roleName, payInfo.rank,
                                        payInfo.price, payInfo.rate});
                });
}

// Takes eleven texts, without the base's gender, prof and fightPower. With that different
// signature it hides the base method and does not override it, so the static type of the object
// decides which one C++ code calls.
void SDKKalmire::SDKSubmiteRoleInfo(const std::string& serverId, const std::string& serverName,
                                    const std::string& serverOpenTime, const std::string& roleId,
                                    const std::string& roleName, const std::string& roleLevel,
                                    const std::string& balance, const std::string& partyName,
                                    const std::string& vipLevel, const std::string& createTime,
                                    const std::string& levelTime)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime);
    const std::vector<std::string> texts{serverId, serverName, serverOpenTime, roleId,     roleName, roleLevel,
                                         balance,  partyName,  vipLevel,       createTime, levelTime};
    ZoLogMan::LogMsg(Joined("SubmitCreateRoleInfo ", " ", texts));
    // The false replaces the default that the other two reports use, in line with ROLE_CREATED,
    // which needs no login. The report is logged even when it is not sent.
    if (IsReady("SubmitCreateRoleInfo", false))
        CallHostLogged("SDKSubmiteRoleInfo", texts);
}

void SDKKalmire::SubmitRoleInfo(const std::string& serverId, const std::string& serverName,
                                const std::string& serverOpenTime, const std::string& roleId,
                                const std::string& roleName, const std::string& roleLevel, const std::string& balance,
                                const std::string& partyName, const std::string& vipLevel,
                                const std::string& createroleTime, const std::string& roleLevelTime)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createroleTime, roleLevelTime);
    const std::vector<std::string> texts{serverId, serverName, serverOpenTime, roleId,         roleName,     roleLevel,
                                         balance,  partyName,  vipLevel,       createroleTime, roleLevelTime};
    ZoLogMan::LogMsg(Joined("SubmitRoleInfo ", " ", texts));
    // The name given to IsReady is the game's, while the host knows this report as SDKSubmitData.
    if (IsReady("SubmitRoleInfo"))
        CallHostLogged("SDKSubmitData", texts);
}

void SDKKalmire::SubmitUpgradeRoleInfo(const std::string& serverId, const std::string& serverName,
                                       const std::string& serverOpenTime, const std::string& roleId,
                                       const std::string& roleName, const std::string& roleLevel,
                                       const std::string& balance, const std::string& partyName,
                                       const std::string& vipLevel, const std::string& createTime,
                                       const std::string& levelTime)
{
    HOOK_VOID(this, serverId, serverName, serverOpenTime, roleId, roleName, roleLevel, balance, partyName, vipLevel,
              createTime, levelTime);
    // The list sets the order for both the log and the host, so a change here changes both.
    const std::vector<std::string> texts{serverId, serverName, serverOpenTime, roleId,     roleName, roleLevel,
                                         balance,  partyName,  vipLevel,       createTime, levelTime};
    ZoLogMan::LogMsg(Joined("SubmitUpgradeRoleInfo ", " ", texts));
    if (IsReady("SubmitUpgradeRoleInfo"))
        CallHostLogged("SDKUpgradeData", texts);
}

void SDKKalmire::SDKShowUAgreement()
{
    HOOK_OVER_VOID(SDKZumbrel::SDKShowUAgreement(), this);
    // Asked without IsReady or Guarded: it works before a login, but an exception from Ask reaches
    // the caller and the log line is then not written.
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
    // The host method is named differently from this one; its answer comes back through the
    // callback below.
    Host().Ask("GetAgeAppropriateIconUrl");
    ZoLogMan::LogWarning("GetAgeAppropriateIconUrl----");
}

void SDKKalmire::GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl)
{
    HOOK_OVER_VOID(SDKZumbrel::GetAgeAppropriateIconUrlSuccessCallBack(iconUrl), this, iconUrl);
    ZoLogMan::LogError({"  GetAgeAppropriateIconUrlSuccessCallBack -- iconUrl", iconUrl});
    // Hands the address to the script function of the same name; nothing is stored here. If the
    // scripts need it later, they have to keep it.
    CallVoidFunc("GetAgeAppropriateIconUrlSuccessCallBack", iconUrl);
}
