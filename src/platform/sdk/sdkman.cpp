/*
 * Creates the one SDK object of the running edition and links the game with the host on the phone
 * and with the scripts' SDK table. Requests go out through Host, which throws where there is no
 * activity. Answers come back as operations called by name, change the public state and are in
 * part handed on to the scripts. CreateInstance has to run first, UpdateSDKMan must then be called
 * every frame for the login limit to work, and ReleaseInstance ends it. Errors in script calls are
 * logged and give an empty answer.
 */
#include "platform/sdk/sdkman.h"

#include "audio/video/zomovie.h"
#include "engine/core/time.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/text.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamain.h"
#include "frame/zomainframe.h"
#include "platform/buildsettings.h"
#include "platform/guarded.h"
#include "platform/platform.h"
#include "platform/sdk/sdkkalmire.h"
#include "platform/sdk/sdkostrevan.h"
#include "platform/sdk/sdkzumbrel.h"
#include "platform/zoplatformutil.h"
#include "script/state.h"
#include "ui/tools/zouitools.h"

namespace
{

constexpr std::uint32_t LOGIN_LIMIT = 20000; // ms
constexpr char APP_TITLE[] = "Quorvex";

// The host calls these operations by name. The macro makes one entry for each name in the two
// callback lists, and as those methods are virtual, a call lands in the running edition's
// override. The name IsVideoPlayerFinlish leads to OnHostVideoEnd, which builds the optional text
// that the method of that name takes.
const auto registeredSDKMan = engine::Register<SDKMan>("SDKMan")
#define SDK_CALLBACK(name) .Operation(#name, &SDKMan::name)
                                  SDK_ANSWERED_CALLBACKS(SDK_CALLBACK) SDK_SILENT_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK
                                      .Operation("VideoFinishCallBack", &SDKMan::VideoFinishCallBack)
                                      .Operation("SDKOrientationChange", &SDKMan::SDKOrientationChange)
                                      .Operation("ScreenShot", &SDKMan::ScreenShot)
                                      .Operation("IsVideoPlayerFinlish", &SDKMan::OnHostVideoEnd)
                                      .Operation("DownloadProportionCallBack", &SDKMan::DownloadProportionCallBack);

// The chain stops at the first Enter that gives false, and the settings after it are then not
// entered.
const bool enteredSDKMan = BuildSettings::Enter("NoticeKey", SDKMan::NoticeKey) &&
                           BuildSettings::Enter("TollenAppIDForiOS", SDKMan::TollenAppIDForiOS) &&
                           BuildSettings::Enter("TollenAppIDForAndroid", SDKMan::TollenAppIDForAndroid) &&
                           BuildSettings::Enter("OstrevanTollenAppIDForIOS", SDKMan::OstrevanTollenAppIDForIOS) &&
                           BuildSettings::Enter("OstrevanTollenAppIDForAndroid", SDKMan::OstrevanTollenAppIDForAndroid);

SDKMan* AddEdition(engine::Node& node)
{
    if (ZoGameIDUtil::IsUsedForOstrevanClient(Platform::GameID))
        return node.Add<SDKOstrevan>();
    if (ZoGameIDUtil::IsUsedForZMClient(Platform::GameID))
        return node.Add<SDKZumbrel>();
    // Every id that neither test above accepts gets this edition, so a new edition needs its own
    // test before this line.
    return node.Add<SDKKalmire>();
}

} // namespace

std::string SDKMan::NoticeKey;

// Life

void SDKMan::CreateInstance()
{
    HOOK_VOID();
    // A second call keeps the instance and its login state, and only asks for the orientation and
    // sends the receiver's name again.
    if (!msInstance)
    {
        const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("SDKMan");
        ZoStelletUtil::DontDestroyOnLoad(node);
        msInstance = AddEdition(*node);
        msInstance->isSDKInitOver = false;
        msInstance->SDKInitState = 0;
        msInstance->Reset();
    }
    // If the question throws, the assignment does not happen and the field keeps its value, which
    // is true at first.
    Guarded("IsOrientationLeft",
            [] { msInstance->DeviceOrientationLandscapeLeft = msInstance->GetDeviceOrientationLandscapeLeft(); });
    // The host addresses its callbacks by this name, so it is told once the object is there to
    // take them.
    msInstance->SetReceiverName(msInstance->Name());
}

SDKMan* SDKMan::GetInstance()
{
    HOOK();
    return msInstance;
}

SDKMan::Channel SDKMan::CurrentChannel()
{
    // Without a channel SDK or an instance both ids are "0". With them, a gid that the publisher
    // has not told yet is empty instead.
    if (!ZoEngineUtil::IsUseChannelSDK() || !msInstance)
        return {};
    return {msInstance->GetChannelID(), msInstance->GetGid().value_or("")};
}

void SDKMan::UpdateSDKMan()
{
    HOOK_VOID();
    if (msInstance)
        msInstance->_Update();
}

void SDKMan::ReleaseInstance()
{
    HOOK_VOID();
    if (msInstance)
        msInstance->Release();
    // Clearing the pointer lets a later CreateInstance build a new object. It has to follow
    // Release, which still works on the old one.
    msInstance = nullptr;
}

void SDKMan::Release()
{
    HOOK_VOID(this);
    mTableSDK.Dispose();
    OnRelease();
}

void SDKMan::Created()
{
    HOOK_VOID(this);
    loginCnt.period = LOGIN_LIMIT;
    // The counter stands still until StartLogin, so _Update has nothing to time out before the
    // first login.
    loginCnt.pause = true;
}

// The host

engine::HostActivity* SDKMan::GetJavaObject()
{
    HOOK();
    return engine::HostActivity::Current();
}

// The default argument is evaluated at each call, so Host() looks up the current activity anew and
// no stale one is kept.
engine::HostActivity& SDKMan::Host(engine::HostActivity* host)
{
    if (!host)
        throw engine::HostError("there is no host activity");
    return *host;
}

void SDKMan::SetReceiverName(const std::string& name)
{
    HOOK_VOID(this, name);
    Guarded("SetReceiverName", [&] { Host().Ask("SDKSetReceiverName", name); });
}

bool SDKMan::GetDeviceOrientationLandscapeLeft()
{
    HOOK(this);
    return Host().Ask<bool>("IsOrientationLeft");
}

bool SDKMan::IsDeviceOrientationLandscapeLeft() const
{
    HOOK(this);
    return DeviceOrientationLandscapeLeft;
}

void SDKMan::SDKOrientationChange(const std::string& sdkOrientation)
{
    HOOK_VOID(this, sdkOrientation);
    ZoLogMan::LogError({"SDKOrientationChange::  ", sdkOrientation});
    // Any text other than "0" counts as not left. If the field is true, a first "1" sets it to
    // false and is passed on, while a second "1" changes nothing. The field is set before the
    // notice goes out, so whoever reacts to it reads the new value.
    const bool isLandscapeLeft = sdkOrientation == "0";
    if (isLandscapeLeft == DeviceOrientationLandscapeLeft)
        return;
    DeviceOrientationLandscapeLeft = isLandscapeLeft;
    ZoPlatformUtil::OnDeviceOrientationChanged(isLandscapeLeft);
}

bool SDKMan::IsFullScreenCutout()
{
    HOOK(this);
    return Host().Ask<bool>("IsFullScreenCutout");
}

bool SDKMan::IsMicrophoneMute()
{
    HOOK(this);
    return Host().Ask<bool>("SDKIsMicorphoneMute");
}

bool SDKMan::SDKAssetsIsFileExists(const std::string& filename)
{
    HOOK(this, filename);
    return Host().Ask<bool>("SDKAssetsIsFileExists", filename);
}

void SDKMan::GetVibrateService(const std::string& shakeTime)
{
    HOOK_VOID(this, shakeTime);
    Host().Ask("GetVibrateService", shakeTime);
}

void SDKMan::GetVideoPlayer(const std::string& url, bool isOpenAudio, bool isSkipCG)
{
    HOOK_VOID(this, url, isOpenAudio, isSkipCG);
    // The flag is cleared before the request, since otherwise an end reported during the call
    // would be overwritten.
    isFinlishPlayerVideo = false;
    Host().Ask("GoToVideoPlayer", url, isOpenAudio, isSkipCG);
}

void SDKMan::IsVideoPlayerFinlish(const std::optional<std::string>& msg)
{
    HOOK_VOID(this, msg);
    isFinlishPlayerVideo = msg.has_value();
    if (msg)
        ZoMovie::GetInstance().VideoEnd();
}

void SDKMan::OnHostVideoEnd(const std::string& msg)
{
    // A plain string cannot tell a missing text from an empty one, so the host activity is asked.
    // An empty text still ends the movie.
    IsVideoPlayerFinlish(engine::HostActivity::MessageHasText() ? std::optional(msg) : std::nullopt);
}

void SDKMan::DownloadProportionCallBack(const std::string& currentporporty)
{
    HOOK_VOID(this, currentporporty);
    ZoLogMan::LogError({"DownloadProportionCallBack currentporporty:  ", currentporporty});
    // The text "45" gives 45, and one that is no number gives 0.
    const std::optional<int> number = engine::Read<int>(currentporporty);
    mDownloadProporty = number.value_or(0);
    ZoLogMan::LogError({"DownloadProportionCallBack isNum num:  ", number.has_value(), "  ", mDownloadProporty});
}

void SDKMan::CreateScreenshot(const std::string& msg)
{
    HOOK_VOID(this, msg);
    ZoLogMan::LogError("CreateScreenshot Start");
    engine::HostValue picture; // none when it could not be taken
    if (const auto png = ZoUITools::ScreenShotBytes(msg))
    {
        const auto bytes = std::as_bytes(std::span(*png));
        picture = std::vector(bytes.begin(), bytes.end());
    }
    // The request goes out without a picture too, so that the host learns of the failure.
    Host().Ask("SetScreenShotCallBack", picture);
}

void SDKMan::ScreenShot(const std::string& url)
{
    HOOK_VOID(this, url);
    ScreenShotUrl = url;
    ZoLogMan::LogError({"ScreenShot url=", url});
}

void SDKMan::LocalNotify(const std::string& message, const std::string& title, engine::DateTime dtutc, bool dayrepeat,
                         bool weekrepeat)
{
    HOOK_VOID(this, message, title, dtutc, dayrepeat, weekrepeat);
    if (!CallBoolFunc("IsLocalNotifyAvailable"))
        return;
    try
    {
        const std::int64_t ticks = dtutc.Ticks() - engine::DateTime::UtcNow().Ticks();
        // The integer division cuts towards zero. A time 90.7 s ahead gives 90, one 1.5 s ago
        // gives -1 and is dropped, and one 0.5 s ago gives 0 and is still sent.
        const int seconds = engine::ToInt<int>(static_cast<double>(ticks / engine::DateTime::TICKS_PER_SECOND));
        if (seconds < 0)
            return;
        // The host takes the title before the message, the reverse of this method's own
        // parameters.
        Host().Ask("LocalNotify", APP_TITLE, title, message, seconds, dayrepeat, weekrepeat);
        ZoLogMan::LogMsg({"AddedLocalNotify notify:", message, " utc_date:", dtutc.Text(), " dayrepeat:", dayrepeat,
                          " weekrepeat:", weekrepeat});
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"AddLocalNotify Exception, notify:", message, " exception:", exception.what()});
    }
}

void SDKMan::CancelLocalNotify()
{
    HOOK_VOID(this);
    Guarded("CancelLocalNotify", [] { Host().Ask("CancelLocalNotify"); });
}

void SDKMan::BatterCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    try
    {
        // A value that comes before the login is dropped, not kept for later.
        if (!IsLoginSucced())
            return;
        CallVoidFunc("SetPower", msg);
        ZoLogMan::LogMsg({"SDKMan-BatterCallBack: ", msg});
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
}

std::string SDKMan::SDKGetDeviceName()
{
    HOOK(this);
    return engine::DeviceInfo::Current().model;
}

std::string SDKMan::SDKGetSystemName()
{
    HOOK(this);
    return engine::DeviceInfo::Current().system;
}

std::string SDKMan::SDKDeviceId()
{
    HOOK(this);
    return engine::DeviceInfo::Current().uniqueId;
}

std::string SDKMan::SDKGetClientIP()
{
    HOOK(this);
    const std::vector<std::string>& addresses = engine::DeviceInfo::Current().addresses;
    // The second address is the one given; with none or only one the answer is empty.
    return addresses.size() < 2 ? "" : addresses[1];
}

// Start and login

void SDKMan::InitSuccessCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    isSDKInitOver = true;
    SDKInitState = 1;
}

void SDKMan::InitFailCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    // isSDKInitOver stays as it was, so after a failed first start InitSDK of SDKKalmire can ask
    // the host again.
    SDKInitState = 2;
    CallVoidFunc("SDKInitFail", msg);
}

void SDKMan::Login()
{
    HOOK_VOID(this);
    StartLogin();
}

void SDKMan::StartLogin()
{
    // Without the reset, time from an earlier login would count. If that one was answered after 15
    // s, the next would have only 5 s left.
    loginCnt.Reset();
    loginCnt.pause = false;
    isDoingLogin = true;
}

void SDKMan::EndLogin()
{
    loginCnt.pause = true;
    isDoingLogin = false;
}

void SDKMan::LoginSuccessCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    // Only the clock and isDoingLogin change here; isLoginSuccess is left for the editions to set.
    EndLogin();
}

void SDKMan::LoginFailCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    EndLogin();
}

void SDKMan::_Update()
{
    HOOK_VOID(this);
    // Frame time is in seconds and the counter in milliseconds, so a frame of 0.016 s adds 16.
    // Reaching the limit only ends the wait: LoginFailCallBack is not called, and the scripts are
    // not told.
    if (!loginCnt.pause && loginCnt.IncCounter(engine::ToInt<std::uint32_t>(engine::Time::Frame() * 1000)))
        EndLogin();
}

void SDKMan::ReturnBackToLogin(LogoutAction action)
{
    HOOK_VOID(this, action);
    CallVoidFunc("CloseSession");
    // The scripts note the reason before the main frame leaves the game. LOGOUT_NONE notes none.
    if (action == LogoutAction::LOGOUT_CHANGE_ACCOUNT)
        CallVoidFunc("RecordChangeAccount");
    else if (action == LogoutAction::LOGOUT_SWITCH_ACCOUNT)
        CallVoidFunc("RecordSwitchAccount");
    if (ZoMainFrame* frame = ZoMainFrame::Get())
        frame->LogoutGame(ZoMainFrame::LOGOUT_TYPE::BACKLOGIN);
    CallVoidFunc("ResetChangeLineInfo");
}

// Scripts

bool SDKMan::CheckTable()
{
    HOOK(this);
    // A table goes with its machine; the next machine has another one.
    if (!mTableSDK && ZoLuaMain::Get())
        try
        {
            // If this throws, the table stays empty and the next call tries again.
            mTableSDK = ZoLuaMain::Get()->GetSDK();
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogException(exception);
        }
    return mTableSDK.IsLive();
}

// The function try block covers both the lookup and the call. An error is logged and answered with
// R(), which is false for bool and nothing for void.
template <class R>
R SDKMan::CallValueFunc(const std::string& funcName, const script::Value& param, const script::Value& param2)
try
{
    const script::Function function = CheckTable() ? mTableSDK.GetFunction(funcName.c_str()) : script::Function();
    if (!function)
        return R();
    const auto isGiven = [](const script::Value& value) { return !std::holds_alternative<std::monostate>(value); };
    if (isGiven(param) && isGiven(param2))
        return function.Call<R>(mTableSDK, param, param2);
    // A second argument given alone moves up to first place: nil and 5 call the function with the
    // table and 5.
    if (isGiven(param) || isGiven(param2))
        return function.Call<R>(mTableSDK, isGiven(param) ? param : param2);
    return function.Call<R>(mTableSDK);
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception);
    return R();
}

void SDKMan::CallVoidFunc(const std::string& funcName, const script::Value& param, const script::Value& param2)
{
    HOOK_VOID(this, funcName, param, param2);
    CallValueFunc<void>(funcName, param, param2);
}

bool SDKMan::CallBoolFunc(const std::string& funcName, const script::Value& param)
{
    HOOK(this, funcName, param);
    return CallValueFunc<bool>(funcName, param);
}

bool SDKMan::CallLuaIsLoginUIAvailable()
{
    HOOK(this);
    // False can also mean that the scripts are not running or that their function is absent or
    // failed.
    return CallBoolFunc("IsLoginUIAvailable");
}
