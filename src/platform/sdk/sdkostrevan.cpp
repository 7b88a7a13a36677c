/*
 * Runs the overseas edition, where the host on the phone acts by itself and the client mostly
 * reacts. Requests such as Login or Purchase update flags, log and check readiness, but call no
 * host method themselves. Results come in separately through callbacks, which may change the init
 * and login flags shared with the base classes and hand the message to a named script function
 * through CallVoidFunc. Work from other threads goes through a locked queue that _Update drains.
 */
#include "platform/sdk/sdkostrevan.h"

#include "engine/core/application.h"
#include "engine/services/digest.h"
#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "platform/guarded.h"
#include "platform/platform.h"
#include "platform/sdk/zopayinfo.h"
#include "platform/zoplatformman.h"

#include <deque>
#include <mutex>

namespace
{

constexpr char RESOURCE_VERSION[] = "1";

// Guards sdkCallBackQueue, which Enqueue fills and TakeFirst empties, possibly on different
// threads.
std::mutex queueLock;
std::deque<std::function<void()>> sdkCallBackQueue;

// Takes the oldest action out under the lock and returns it to be run after the lock is gone. That
// lets an action call Enqueue itself; std::mutex isn't recursive, so running it under the lock
// would lock the same thread twice. An empty result means that the queue is empty.
std::function<void()> TakeFirst()
{
    const std::scoped_lock locked(queueLock);
    if (sdkCallBackQueue.empty())
        return {};
    std::function<void()> first = std::move(sdkCallBackQueue.front());
    sdkCallBackQueue.pop_front();
    return first;
}

// Widens a whole number to double for the script call, so "3" becomes 3.0. Other text throws, and
// the callbacks that use this don't catch it, so their script function isn't called then.
double NumberOf(const std::string& msg)
{
    if (const std::optional<int> number = engine::Read<int>(msg))
        return *number;
    throw std::invalid_argument("this is no number: " + msg);
}

void ReportActivation(const std::string& trigger)
{
    ZoEngineUtil::OstrevanBALogEventActivation(trigger, 0, "0", "1");
}

const auto registeredSDKOstrevan = engine::Register<SDKOstrevan>("SDKOstrevan").Base<SDKEdition>();

} // namespace

// Drops an empty function instead of storing it. TakeFirst also returns an empty one when nothing
// is left, so a stored one would end the loop in _Update early and keep the actions behind it
// waiting.
void SDKOstrevan::Enqueue(std::function<void()> action)
{
    HOOK_VOID(action);
    const std::scoped_lock locked(queueLock);
    if (action)
        sdkCallBackQueue.push_back(std::move(action));
}

// Runs actions in the order they came. Those added while the loop runs are taken in the same frame
// too, so an action that always enqueues itself again would never let the loop end.
void SDKOstrevan::_Update()
{
    HOOK_OVER_VOID(SDKMan::_Update(), this);
    try
    {
        // An action has left the queue before it runs, so one that throws isn't tried again. With
        // three queued and the second failing, the first has run and the third waits.
        while (const std::function<void()> action = TakeFirst())
            action();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception); // the rest runs in the next frame
    }
}

// Start

bool SDKOstrevan::InitSDK()
{
    HOOK_OVER(SDKMan::InitSDK(), this);
    if (!ZoEngineUtil::IsUseChannelSDK())
        return false;
    // A second call while the first still waits for its answer ends here, so the activation isn't
    // reported twice. InitSuccessCallBack, InitFailCallBack and Reset clear the flag.
    if (isSdkIniting)
    {
        ZoLogMan::LogWarning("SDK Initing!");
        return true;
    }
    isSdkIniting = true;
    ZoLogMan::LogWarning("SDK INIT!");
    if (isSDKInitOver)
    {
        ZoLogMan::LogWarning("SDK already INIT!");
        return true;
    }
    // Clearing the flag after a failed report lets a later call try again; left set, it would make
    // each further call stop at the check above and answer true.
    if (!Guarded("Init", [] { ReportActivation("rv_sdk_init"); }))
    {
        isSdkIniting = false;
        return false;
    }
    DataBreakPoint("Game_Before_SDK_Init", "");
    return true;
}

bool SDKOstrevan::IsInitSucced()
{
    HOOK_OVER(SDKMan::IsInitSucced(), this);
    return SDKInitState == 1;
}

void SDKOstrevan::InitSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitSuccessCallBack(msg), this, msg);
    SDKMan::InitSuccessCallBack(msg);
    isSdkIniting = false;
    ReportActivation("rv_platformutil_init_done");
    ZoLogMan::LogMsg({"SDK INIT SUCCESS! ", msg});
}

// Sends the same trigger as the success callback, so the event tells that the start has ended, not
// how. Clearing isSdkIniting allows another InitSDK.
void SDKOstrevan::InitFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::InitFailCallBack(msg), this, msg);
    SDKMan::InitFailCallBack(msg);
    isSdkIniting = false;
    ReportActivation("rv_platformutil_init_done");
}

// Forgets the account and its login flags but leaves isSDKInitOver alone, so a new login needs no
// new start. CheckIfShowToolBar comes last and runs on the cleared state.
void SDKOstrevan::Reset()
{
    HOOK_OVER_VOID(SDKMan::Reset(), this);
    platformType = userName = uid = token = channelId = "";
    isLoginSuccess = isSdkIniting = isLineFirstLogin = isUpgrade = false;
    CheckIfShowToolBar();
}

// Accounts

void SDKOstrevan::Login()
{
    HOOK_OVER_VOID(SDKMan::Login(), this);
    SDKMan::Login();
    ZoLogMan::LogWarning("SDK LOGIN!");
    RefreshInitState();
    // Ends the attempt at once when the SDK isn't ready or an account is already in. Otherwise the
    // flag stays as SDKMan::Login and RefreshInitState left it.
    if (!isSDKInitOver || isLoginSuccess)
        isDoingLogin = false; // else until the host tells of it
}

void SDKOstrevan::LoginSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LoginSuccessCallBack(msg), this, msg);
    SDKMan::LoginSuccessCallBack(msg);
    MarkLoggedIn();
    ZoLogMan::LogWarning({"SDK LOGIN SUCCESS, MSG = ", WithoutToken(msg)});
}

// Passes the message to the scripts whatever its form. The search for '|' comes afterwards and
// only adds a warning, so "cancelled" reaches them just as "2|cancelled" does.
void SDKOstrevan::LoginFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LoginFailCallBack(msg), this, msg);
    SDKMan::LoginFailCallBack(msg);
    ZoLogMan::LogWarning({"SDK LOGIN FAILED, MSG = ", msg});
    CallVoidFunc("LoginFailCallBack", msg);
    if (msg.find('|') == std::string::npos)
        ZoLogMan::LogWarning("sdk login fail call back data error");
}

void SDKOstrevan::SwitchAccount()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg("SwitchAccount!");
    IsReady("SwitchAccount");
}

// Takes over a switch that the host has already made and sends the player back to login. With no
// login in place there is no account to replace, so the message is only logged.
void SDKOstrevan::SwitchAccountSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SwitchAccountSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SwitchAccountSuccessCallBack----", WithoutToken(msg)});
    if (!isLoginSuccess)
        return;
    // Only the number of fields is checked here, not what they hold. A message with five stops
    // before MarkAccountSwitched, and the scripts hear nothing of it.
    constexpr std::size_t FIELDS = 6;
    if (engine::Split(msg, ',').size() < FIELDS)
        return ZoLogMan::LogWarning("sdk login success call back data error!"); // the old account goes on
    MarkAccountSwitched();
    CallVoidFunc("SDKLoginSuccessSubmitData");
    ZoLogMan::LogWarning({"SDK LOGIN SUCCESS, MSG = ", WithoutToken(msg)});
    ReturnBackToLogin(LogoutAction::LOGOUT_SWITCH_ACCOUNT);
}

void SDKOstrevan::SwitchAccountFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::SwitchAccountFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"SDK SWTICH ACCOUNT FAILED, MSG = ", msg});
}

void SDKOstrevan::SDKLogout()
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg("SwitchAccount!");
    IsReady("SDKLogout");
}

// Tells the scripts in each case, but resets and returns to login only when an account was in.
// Reset clears isLoginSuccess, so a repeated message doesn't go back to login a second time.
void SDKOstrevan::LogoutSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LogoutSuccessCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"LogoutSuccessCallBack----", msg});
    CallVoidFunc("SDKLogoutSuccessCallBack", msg);
    if (!isLoginSuccess)
        return;
    Reset();
    ReturnBackToLogin(LogoutAction::LOGOUT_CHANGE_ACCOUNT);
}

void SDKOstrevan::LogoutFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::LogoutFailCallBack(msg), this, msg);
    ZoLogMan::LogWarning({"LogoutFailCallBack----", msg});
    CallVoidFunc("SDKLogoutFailCallBack", msg);
}

void SDKOstrevan::SDKAccountUpgrade()
{
    HOOK_OVER_VOID(SDKMan::SDKAccountUpgrade(), this);
    ZoLogMan::LogMsg("SDKAccountUpgrade: ");
}

// Sets isUpgrade before the scripts hear of it, so one that asks at once sees the new state.
// Success and failure share the script function AccountUpgrade and differ in its last argument.
void SDKOstrevan::AccountUpgradeSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::AccountUpgradeSuccessCallBack(msg), this, msg);
    isUpgrade = true;
    CallVoidFunc("AccountUpgrade", msg, true);
    ZoLogMan::LogMsg({"AccountUpgradeSuccessCallBack :  ", msg});
}

void SDKOstrevan::AccountUpgradeFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::AccountUpgradeFailCallBack(msg), this, msg);
    CallVoidFunc("AccountUpgrade", msg, false);
    ZoLogMan::LogMsg({"AccountUpgradeFailCallBack :  ", msg});
}

void SDKOstrevan::BindAccount(const std::string& serverId, const std::string& roleid, const std::string& roleName,
                              const std::string& customData)
{
    HOOK_VOID(this, serverId, roleid, roleName, customData);
}

void SDKOstrevan::RefreshBindInfo(const std::string& arg)
{
    HOOK_OVER_VOID(SDKMan::RefreshBindInfo(arg), this, arg);
    ZoLogMan::LogMsg({"RefreshBindInfo----", arg});
}

// Joins uid, gid, pid, entered server and token with "|" and passes the text to SignedUserInfo.
// With uid 7, gid 1, pid 2, server 3 and no channel SDK it is "7|1|2|3|0", as "0" then stands in
// for the token.
std::string SDKOstrevan::GetPlatformUserInfoPostJson()
{
    HOOK_OVER(SDKEdition::GetPlatformUserInfoPostJson(), this);
    const Channel channel = CurrentChannel();
    const std::vector<std::string> login{uid, channel.gid, channel.pid, ZoPlatformMan::GetInstance().GetEnterServerId(),
                                         ZoEngineUtil::IsUseChannelSDK() ? token : "0"};
    // The login key wins when it is set; the user info key is the fallback.
    const auto& key = Platform::RequestPlatformLoginInfoKey ? Platform::RequestPlatformLoginInfoKey
                                                            : Platform::RequestPlatformUserInfoKey;
    return SignedUserInfo(channel, engine::Join(login, "|"), key.value_or(""));
}

// The build and its servers

std::string SDKOstrevan::GetChannelID()
{
    HOOK_OVER(SDKMan::GetChannelID(), this);
    return game_id;
}

std::optional<std::string> SDKOstrevan::GetGid()
{
    HOOK_OVER(SDKMan::GetGid(), this);
    return SDKGetGid();
}

std::string SDKOstrevan::SDKGetGid()
{
    HOOK_OVER(SDKMan::SDKGetGid(), this);
    return "0";
}

std::string SDKOstrevan::SDKGetOPID()
{
    HOOK_OVER(SDKMan::SDKGetOPID(), this);
    return "1";
}

std::string SDKOstrevan::SDKGetCDNVersion()
{
    HOOK_OVER(SDKMan::SDKGetCDNVersion(), this);
    return RESOURCE_VERSION;
}

// Takes the first of the addresses separated by ';', so "a:1;b:2" logs a length of 2 and gives
// "a:1".
std::string SDKOstrevan::SDKGetGameServerSLBAddr()
{
    HOOK_OVER(SDKMan::SDKGetGameServerSLBAddr(), this);
    const std::string addresses = SDKGetGameServerCDNAddr();
    // The fields are views into addresses, so that string has to live unchanged until the first
    // one is copied into the result.
    const std::vector<std::string_view> fields = engine::Split(addresses, ';');
    ZoLogMan::LogMsg({"SDKGetGameServerSLBAddr", addresses});
    ZoLogMan::LogMsg({"strArray.Length", fields.size()});
    ZoLogMan::LogMsg({"strArray[0]", fields[0]});
    return std::string(fields[0]);
}

bool SDKOstrevan::SDKGetCheckUpdate()
{
    HOOK_OVER(SDKMan::SDKGetCheckUpdate(), this);
    return false;
}

void SDKOstrevan::SDKGetNotice()
{
    HOOK_OVER_VOID(SDKMan::SDKGetNotice(), this); // the host sends it
}

// Unpacks the notice, Base64 over UTF-8 text, before the scripts get it. GetNoticeDataFailCallBack
// calls the same script function with false and the message undecoded.
void SDKOstrevan::GetNoticeDataSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::GetNoticeDataSuccessCallBack(msg), this, msg);
    CallVoidFunc("GetNoticeCallBack", engine::Decode(engine::FromBase64(msg), engine::Encoding::UTF8), true);
}

void SDKOstrevan::SDKGetCommServer(const std::string& columns)
{
    HOOK_OVER_VOID(SDKMan::SDKGetCommServer(columns), this, columns);
    ZoLogMan::LogError("start SDKGetCommServer");
}

void SDKOstrevan::SDKOpenServerSelect()
{
    HOOK_OVER_VOID(SDKMan::SDKOpenServerSelect(), this);
    ZoLogMan::LogError("start SDKOpenServerSelect");
}

void SDKOstrevan::EnterServer(const std::string& serverId, const std::string& columns)
{
    HOOK_OVER_VOID(SDKMan::EnterServer(serverId, columns), this, serverId, columns);
    ZoLogMan::LogError({"EnterServer serverId", serverId, "  columns", columns});
}

// Payment

void SDKOstrevan::Purchase(const ZoPayInfo& payInfo)
{
    HOOK_OVER_VOID(SDKMan::Purchase(payInfo), this, payInfo);
    ZoLogMan::LogWarning({"SDK Pay, ", payInfo.Shown(), " ext1", payInfo.ext1.value_or("")});
    CanPurchase(payInfo); // the host buys by itself
}

void SDKOstrevan::ThirdPartyPurchase(int payType, const ZoPayInfo& payInfo)
{
    HOOK_OVER_VOID(SDKMan::ThirdPartyPurchase(payType, payInfo), this, payType, payInfo);
    ZoLogMan::LogWarning({"SDK BrenuPay, ", payInfo.Shown(), " payType=", payType});
    CanPurchase(payInfo);
}

// Success and failure reach the same script function with nothing but the number, so that alone
// can tell the scripts the outcome. The message is logged before NumberOf and is on record even
// when that throws.
void SDKOstrevan::GiftBagSuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::GiftBagSuccessCallBack(msg), this, msg);
    ZoLogMan::LogMsg({"GiftBagSuccessCallBack : ", msg});
    CallVoidFunc("SDKCheckGiftCodeCallBack", NumberOf(msg));
}

void SDKOstrevan::GiftBagFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::GiftBagFailCallBack(msg), this, msg);
    ZoLogMan::LogError({"GiftBagFailCallBack : ", msg});
    CallVoidFunc("SDKCheckGiftCodeCallBack", NumberOf(msg));
}

void SDKOstrevan::ErrorReportCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::ErrorReportCallBack(msg), this, msg);
    CallVoidFunc("SDKErrorReportCallBack", NumberOf(msg));
}

// Sharing, links, reports

void SDKOstrevan::Share(const std::string& title, const std::string& summary, const std::string& imageurl)
{
    HOOK_OVER_VOID(SDKMan::Share(title, summary, imageurl), this, title, summary, imageurl);
    PrepareShare(title, summary, imageurl);
}

void SDKOstrevan::ShareForThirdParty(int shareType, const std::string& imagePath, const std::string& tags)
{
    HOOK_OVER_VOID(SDKMan::ShareForThirdParty(shareType, imagePath, tags), this, shareType, imagePath, tags);
    ZoLogMan::LogMsg({"ShareForThirdParty----", shareType});
}

bool SDKOstrevan::OpenFBUrl(const std::string& url, const std::string& id)
{
    HOOK_OVER(SDKMan::OpenFBUrl(url, id), this, url, id);
    return false;
}

bool SDKOstrevan::OpenDiscordUrl(const std::string& url)
{
    HOOK_OVER(SDKMan::OpenDiscordUrl(url), this, url);
    return false;
}

void SDKOstrevan::SDKOpenUserCenter()
{
    HOOK_VOID(this);
    ZoLogMan::LogError("start SDKOpenUserCenter");
}

void SDKOstrevan::SDKSubmitEventData(const std::string& channels, const std::string& eventName,
                                     const std::string& jsondata)
{
    HOOK_OVER_VOID(SDKMan::SDKSubmitEventData(channels, eventName, jsondata), this, channels, eventName, jsondata);
    ZoLogMan::LogMsg({"SDKSubmitEventData:  channels: ", channels, " eventName: ", eventName, " jsondata: ", jsondata});
}

void SDKOstrevan::SDKCallBackBridge(const std::string& funcName, int code, const std::string& result)
{
    HOOK_VOID(funcName, code, result);
    ZoLogMan::LogMsg({"funcName: ", funcName, " code:", code, "result: ", result});
}

// The device

std::optional<std::string> SDKOstrevan::SDKDeviceBrand()
{
    HOOK_OVER(SDKMan::SDKDeviceBrand(), this);
    return Host().Ask<std::string>("SDKGetDeviceBrand");
}

std::optional<std::string> SDKOstrevan::SDKDeviceOSVersion2()
{
    HOOK_OVER(SDKMan::SDKDeviceOSVersion2(), this);
    return Host().Ask<std::string>("SDKDeviceOSVersion2");
}

std::string SDKOstrevan::SDKDeviceId()
{
    HOOK_OVER(SDKMan::SDKDeviceId(), this);
    return "";
}

std::string SDKOstrevan::SDKGetDeviceName()
{
    HOOK_OVER(SDKMan::SDKGetDeviceName(), this);
    return "";
}

std::string SDKOstrevan::SDKGetSystemName()
{
    HOOK_OVER(SDKMan::SDKGetSystemName(), this);
    return "";
}

std::string SDKOstrevan::SDKGetClientIP()
{
    HOOK_OVER(SDKMan::SDKGetClientIP(), this);
    return "";
}

std::string SDKOstrevan::SDKGetAppVersionCode()
{
    HOOK_OVER(SDKMan::SDKGetAppVersionCode(), this);
    return engine::Replace(engine::Application::version, ".", "");
}

int SDKOstrevan::SDKGetBatterPct()
{
    HOOK_OVER(SDKMan::SDKGetBatterPct(), this);
    return 100;
}

std::string SDKOstrevan::GetLocalLanguage()
{
    HOOK_OVER(SDKMan::GetLocalLanguage(), this);
    return "EN";
}

std::string SDKOstrevan::SDKGetLanguage()
{
    HOOK_OVER(SDKMan::SDKGetLanguage(), this);
    ZoLogMan::LogMsg("SDKGetLanguage :EN");
    return "EN";
}

// What goes on to the scripts

#define SDK_CALLBACK(name, function, ...)                                                                              \
    void SDKOstrevan::name(const std::string& msg)                                                                     \
    {                                                                                                                  \
        HOOK_OVER_VOID(SDKMan::name(msg), this, msg);                                                                  \
        CallVoidFunc(function, msg __VA_OPT__(, ) __VA_ARGS__);                                                        \
    }
// Turns each row of the header's tables into a method body. __VA_OPT__ adds the comma only for
// rows with a flag: EnterServerFailCallBack ends in CallVoidFunc("SDKEnterServerFailCallBack",
// msg), ServerFailCallBack in CallVoidFunc("SDKGetServersCallBack", msg, false).
OSTREVAN_FORWARDED_CALLBACKS(SDK_CALLBACK)
OSTREVAN_FLAGGED_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK

// These are logged too.
void SDKOstrevan::PaySuccessCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::PaySuccessCallBack(msg), this, msg);
    CallVoidFunc("PaySuccessCallBack", msg, true);
    ZoLogMan::LogWarning({"PaySuccessCallBack----", msg});
}

// Calls the script function PaySuccessCallBack as well; the false at the end is what marks the
// failure.
void SDKOstrevan::PayFailCallBack(const std::string& msg)
{
    HOOK_OVER_VOID(SDKMan::PayFailCallBack(msg), this, msg);
    CallVoidFunc("PaySuccessCallBack", msg, false);
    ZoLogMan::LogWarning({"PayFailCallBack----", msg});
}

// Works like SDK_CALLBACK but logs first, so the message is on record before any script runs. The
// log parameter is the name of a ZoLogMan method, which lets a row choose between LogMsg and
// LogError.
#define LOGGED_CALLBACK(name, log, title, function, ...)                                                               \
    void SDKOstrevan::name(const std::string& msg)                                                                     \
    {                                                                                                                  \
        HOOK_OVER_VOID(SDKMan::name(msg), this, msg);                                                                  \
        ZoLogMan::log({title, msg});                                                                                   \
        CallVoidFunc(function, msg __VA_OPT__(, ) __VA_ARGS__);                                                        \
    }
LOGGED_CALLBACK(QueryProductSuccessCallBack, LogMsg, "QueryProductSuccessCallBack : ", "SDKGetProductsCallBack", true)
LOGGED_CALLBACK(QueryProductFailCallBack, LogMsg, "QueryProductFailCallBack :", "SDKGetProductsCallBack", false)
LOGGED_CALLBACK(ShareForThirdPartySuccessCallBack, LogMsg, "ShareForThirdPartySuccessCallBack----",
                "SDKShareForThirdPartySuccessCallBack")
LOGGED_CALLBACK(ShareForThirdPartyFailCallBack, LogMsg, "ShareForThirdPartyFailCallBack----",
                "SDKShareForThirdPartyFailCallBack")
LOGGED_CALLBACK(TranslationSuccessCallBack, LogMsg, "TranslationSuccessCallBack :  ", "TranslationSuccessCallBack")
LOGGED_CALLBACK(TranslationFailCallBack, LogError, "TranslationFailCallBack : ", "TranslationFailCallBack")
