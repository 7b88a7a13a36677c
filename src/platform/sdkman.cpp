/*
 * Keeps the one object through which the game talks to its host activity, its scripts and the
 * platform's web services. Requests to the host go out through Host().Ask, and the host replies by
 * calling operations registered by name, which set fields such as SDKInitState or call functions
 * of the script table. CreateInstance has to come first: it builds the edition that makeEdition
 * selects, and UpdateSDKMan then drives the login time limit until ReleaseInstance. Platform
 * requests post a JSON body, wait for the answer and pass its code and text to a matching On...
 * method. Editions override what they support, and the macro-made bodies at the end serve for the
 * rest.
 */
#include "platform/sdkman.h"

#include "audio/video/zomovie.h"
#include "diagnostics/commonutility.h"
#include "diagnostics/zostelletutil.h"
#include "engine/core/time.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/digest.h"
#include "engine/services/json.h"
#include "engine/web/webrequest.h"
#include "foundation/zosysutil.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamain.h"
#include "frame/zomainframe.h"
#include "platform/buildsettings.h"
#include "platform/platform.h"
#include "platform/platformrequest.h"
#include "platform/sdkcalls.h"
#include "platform/sdkzumbrel.h"
#include "platform/zopayinfo.h"
#include "platform/zoplatformman.h"
#include "platform/zoplatformutil.h"
#include "ui/anim/zouitools.h"

namespace
{

// In milliseconds because _Update counts frame time in that unit. At 16 ms a frame the limit is
// reached after 1250 frames.
constexpr std::uint32_t LOGIN_LIMIT = 20000; // ms
constexpr int REQUEST_TIMEOUT = 5;           // s
constexpr int USER_INFO_TIMEOUT = 10;        // s
constexpr char APP_TITLE[] = "Quorvex";

// The names given here are what a caller outside the C++ code uses, so renaming a method in the
// callback lists also changes the name it is reached by. IsVideoPlayerFinlish is the exception:
// that name leads to OnHostVideoEnd, which can tell a message without text from an empty one.
const auto registeredSDKMan = engine::Register<SDKMan>("SDKMan")
#define SDK_CALLBACK(name) .Operation(#name, &SDKMan::name)
                                  SDK_ANSWERED_CALLBACKS(SDK_CALLBACK) SDK_SILENT_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK
                                      .Operation("VideoFinishCallBack", &SDKMan::VideoFinishCallBack)
                                      .Operation("SDKOrientationChange", &SDKMan::SDKOrientationChange)
                                      .Operation("ScreenShot", &SDKMan::ScreenShot)
                                      .Operation("IsVideoPlayerFinlish", &SDKMan::OnHostVideoEnd)
                                      .Operation("DownloadProportionCallBack", &SDKMan::DownloadProportionCallBack);

// The && chain stops at the first Enter that returns false, and the settings after it are then not
// entered.
const bool enteredSDKMan = BuildSettings::Enter("NoticeKey", SDKMan::NoticeKey) &&
                           BuildSettings::Enter("TollenAppIDForiOS", SDKMan::TollenAppIDForiOS) &&
                           BuildSettings::Enter("TollenAppIDForAndroid", SDKMan::TollenAppIDForAndroid) &&
                           BuildSettings::Enter("OstrevanTollenAppIDForIOS", SDKMan::OstrevanTollenAppIDForIOS) &&
                           BuildSettings::Enter("OstrevanTollenAppIDForAndroid", SDKMan::OstrevanTollenAppIDForAndroid);

} // namespace

std::string SDKMan::NoticeKey;

// Decides which class CreateInstance builds; SDKZumbrel is the default. Another edition must be
// put here before the first CreateInstance, since an instance that already exists is kept and this
// function is not asked again until after ReleaseInstance.
SDKMan* (*SDKMan::makeEdition)(engine::Node& node) = [](engine::Node& node) -> SDKMan*
{ return node.Add<SDKZumbrel>(); };

// Life

void SDKMan::CreateInstance()
{
    // Can be called repeatedly. The object is built once, but the orientation and the receiver
    // name are refreshed on each call, also for an instance that was already there.
    HOOK_VOID();
    if (!msInstance)
    {
        const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("SDKMan");
        // The instance lives on this node, and msInstance is used across scenes, so the node must
        // not go when another scene is loaded.
        ZoStelletUtil::DontDestroyOnLoad(node);
        msInstance = makeEdition(*node);
        // The start state is set before Reset, so whatever an edition does in its own Reset comes
        // last and is not overwritten here. SDKInitState is 0 while no answer has come, 1 after
        // success and 2 after failure.
        msInstance->isSDKInitOver = false;
        msInstance->SDKInitState = 0;
        msInstance->Reset();
    }
    // If the host can't be asked, the error leaves the lambda before the assignment, and the field
    // keeps its former value.
    Guarded("IsOrientationLeft",
            [] { msInstance->DeviceOrientationLandscapeLeft = msInstance->GetDeviceOrientationLandscapeLeft(); });
    msInstance->SetReceiverName(msInstance->Name());
}

SDKMan* SDKMan::GetInstance()
{
    // Null before CreateInstance and after ReleaseInstance, so callers that may run outside that
    // span have to check.
    HOOK();
    return msInstance;
}

void SDKMan::UpdateSDKMan()
{
    // Has to be called once a frame: _Update adds the length of the current frame, so a skipped
    // call makes the login limit longer and a second call in one frame makes it shorter.
    HOOK_VOID();
    if (msInstance)
        msInstance->_Update();
}

void SDKMan::ReleaseInstance()
{
    // The pointer is cleared after Release, so code run by OnRelease can still reach the instance
    // through GetInstance. A later CreateInstance then builds a new node and object.
    HOOK_VOID();
    if (msInstance)
        msInstance->Release();
    msInstance = nullptr;
}

void SDKMan::Release()
{
    // The script table is given up before OnRelease runs, so an edition's OnRelease should not
    // count on the table it used until then.
    HOOK_VOID(this);
    mTableSDK.Dispose();
    OnRelease();
}

void SDKMan::Created()
{
    // The counter starts paused, so no time is counted until StartLogin resumes it.
    HOOK_VOID(this);
    loginCnt.period = LOGIN_LIMIT;
    loginCnt.pause = true;
}

// The host

engine::HostActivity* SDKMan::GetJavaObject()
{
    HOOK();
    return engine::HostActivity::Current();
}

engine::HostActivity& SDKMan::Host(engine::HostActivity* host)
{
    // Turns a missing activity into a HostError, so callers can chain Ask without a null check.
    // Methods that call it outside Guarded or a try block, such as IsFullScreenCutout, let the
    // error through to their own caller.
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
    // Asks the host anew, while IsDeviceOrientationLandscapeLeft returns the value kept from
    // CreateInstance or the last change message.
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
    // Exactly "0" means landscape left. Any other text, an empty one included, counts as the other
    // side.
    const bool isLandscapeLeft = sdkOrientation == "0";
    // A repeated message for the same side stops here, so OnDeviceOrientationChanged is called for
    // real changes only. The field is updated before that call, so listeners that read it see the
    // new side.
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
    Host().Ask("GoToVideoPlayer", url, isOpenAudio, isSkipCG);
}

void SDKMan::IsVideoPlayerFinlish(const std::optional<std::string>& msg)
{
    // The argument's presence matters, not its words: no value clears the flag, while a value,
    // even an empty string, sets it and ends the movie.
    HOOK_VOID(this, msg);
    isFinlishPlayerVideo = msg.has_value();
    if (msg)
        ZoMovie::GetInstance().VideoEnd();
}

void SDKMan::OnHostVideoEnd(const std::string& msg)
{
    // A std::string can't show whether the host sent no text or an empty one, so MessageHasText is
    // asked while this message is being handled and the difference is passed on as an optional.
    IsVideoPlayerFinlish(engine::HostActivity::MessageHasText() ? std::optional(msg) : std::nullopt);
}

void SDKMan::DownloadProportionCallBack(const std::string& currentporporty)
{
    HOOK_VOID(this, currentporporty);
    ZoLogMan::LogError({"DownloadProportionCallBack currentporporty:  ", currentporporty});
    // Text that can't be read as a number sets the progress to 0 rather than keeping the last
    // value. "42" gives 42; "abc" gives 0, and the log line then shows false beside it.
    const std::optional<int> number = engine::Read<int>(currentporporty);
    mDownloadProporty = number.value_or(0);
    ZoLogMan::LogError({"DownloadProportionCallBack isNum num:  ", number.has_value(), "  ", mDownloadProporty});
}

void SDKMan::CreateScreenshot(const std::string& msg)
{
    HOOK_VOID(this, msg);
    ZoLogMan::LogError("CreateScreenshot Start");
    // The host is called in both cases. Without a picture it gets an empty value, so it still
    // learns that the request is finished.
    engine::HostValue picture; // none when it could not be taken
    if (const auto png = ZoUITools::ScreenShotBytes(msg))
    {
        const auto bytes = std::as_bytes(std::span(*png));
        picture = std::vector(bytes.begin(), bytes.end());
    }
    Host().Ask("SetScreenShotCallBack", picture);
}

void SDKMan::ScreenShot(const std::string& url)
{
    HOOK_VOID(this, url);
    // Only stores the address for later use; nothing is loaded or shown here.
    ScreenShotUrl = url;
    ZoLogMan::LogError({"ScreenShot url=", url});
}

void SDKMan::LocalNotify(const std::string& message, const std::string& title, engine::DateTime dtutc, bool dayrepeat,
                         bool weekrepeat)
{
    HOOK_VOID(this, message, title, dtutc, dayrepeat, weekrepeat);
    // The scripts decide first whether notifications are wanted. This call stands outside the try
    // block, so an error thrown by it is not logged here.
    if (!CallBoolFunc("IsLocalNotifyAvailable"))
        return;
    try
    {
        // The host wants a delay from now, not a date, so the UTC time given is compared with the
        // UTC clock. A local time passed as dtutc would shift the notice by the zone's offset.
        const std::int64_t ticks = dtutc.Ticks() - engine::DateTime::UtcNow().Ticks();
        // The division drops the fraction: 90.7 seconds ahead becomes 90, and half a second ago
        // becomes 0, which still passes the check below.
        const int seconds = engine::ToInt<int>(static_cast<double>(ticks / engine::DateTime::TICKS_PER_SECOND));
        // A time that has passed is dropped without a log line, even with dayrepeat or weekrepeat
        // set. A repeating notice therefore needs its next date in the future.
        if (seconds < 0)
            return;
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
        // IsLoginSucced is false in this class, so the battery level reaches the scripts only in
        // an edition that overrides it, and there only after login.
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
    // Takes the second address of the list. With two entries the result is the last one; with one
    // or none it is empty, so callers must expect "".
    return addresses.size() < 2 ? "" : addresses[1];
}

// Start and login

void SDKMan::InitSuccessCallBack(const std::string& msg)
{
    // The scripts are not called here. Code that waits for the start reads isSDKInitOver or
    // SDKInitState.
    HOOK_VOID(this, msg);
    isSDKInitOver = true;
    SDKInitState = 1;
}

void SDKMan::InitFailCallBack(const std::string& msg)
{
    // isSDKInitOver is left as it was, so after a failed first start it is still false. Waiting on
    // that flag alone would not end; SDKInitState 2 is what tells of the failure.
    HOOK_VOID(this, msg);
    SDKInitState = 2;
    CallVoidFunc("SDKInitFail", msg);
}

void SDKMan::Login()
{
    // Starts only the time limit and the flag. Opening a login window is left to the editions.
    HOOK_VOID(this);
    StartLogin();
}

void SDKMan::StartLogin()
{
    // Reset comes before the counter resumes, so time left over from an earlier attempt doesn't
    // shorten this one.
    loginCnt.Reset();
    loginCnt.pause = false;
    isDoingLogin = true;
}

void SDKMan::EndLogin()
{
    // Shared by success, failure and the time limit, so isDoingLogin being false says that no
    // login is running, not how the last one ended.
    loginCnt.pause = true;
    isDoingLogin = false;
}

void SDKMan::LoginSuccessCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    EndLogin();
}

void SDKMan::LoginFailCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    EndLogin();
}

std::string SDKMan::WithoutToken(const std::string& msg)
{
    // Drops everything up to and including the first comma: "abc,7,x" becomes "7,x". Without a
    // comma the whole text might be the token, so the result is empty rather than the text itself.
    const std::size_t comma = msg.find(',');
    return comma == std::string::npos ? "" : msg.substr(comma + 1);
}

void SDKMan::_Update()
{
    HOOK_VOID(this);
    // Frame() is in seconds and the limit in milliseconds, hence the factor 1000: a frame of 0.016
    // s adds 16. When the limit is reached the login just stops counting as running; neither
    // LoginFailCallBack nor a script function is called.
    if (!loginCnt.pause && loginCnt.IncCounter(engine::ToInt<std::uint32_t>(engine::Time::Frame() * 1000)))
        EndLogin();
}

void SDKMan::ReturnBackToLogin(LogoutAction action)
{
    // The order matters: the session is closed and the kind of logout recorded before LogoutGame
    // takes the game back to the login, and the line data is reset last. An action other than the
    // two tested records nothing. Without a main frame the script calls are still made.
    HOOK_VOID(this, action);
    CallVoidFunc("CloseSession");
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
    // Fetches the script table on first need and answers whether it can be used now. A missing
    // script machine or an error in GetSDK leaves no live table, so the answer is false and a
    // later call tries again.
    HOOK(this);
    // A table goes with its machine; the next machine has another one.
    if (!mTableSDK && ZoLuaMain::Get())
        try
        {
            mTableSDK = ZoLuaMain::Get()->GetSDK();
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogException(exception);
        }
    return mTableSDK.IsLive();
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
    return CallBoolFunc("IsLoginUIAvailable");
}

// Requests to the platform

void SDKMan::SDKGetNotice()
{
    HOOK_VOID(this);
    // Without a channel SDK, or before CreateInstance, both ids are "0", so a notice can be asked
    // for in a build that has no edition at work.
    const bool usesSDK = ZoEngineUtil::IsUseChannelSDK() && msInstance;
    const std::string pid = usesSDK ? msInstance->GetChannelID() : "0";
    const std::string gameId = usesSDK ? msInstance->GetGid().value_or("") : "0";
    const std::string body = engine::WriteJson({{"pid", pid},
                                                {"gid", gameId},
                                                {"state", ZoPlatformMan::GetInstance().GetPackageServerPlatformState()},
                                                {"sign", ZoSysUtil::GetMD5Str(pid + gameId + NoticeKey)}});
    const std::string url = ZoPlatformMan::GetInstance().GetNoticeURL(false);
    ZoLogMan::LogError({"param.URL:", ShownAddress(url), " param.URLParam:", ShownBody(body, {"sign"})});
    // PostToPlatform returns the answer itself, so the callback runs inside this same call and the
    // caller doesn't go on before it is done.
    const PlatformAnswer answer = PostToPlatform(url, body, REQUEST_TIMEOUT);
    OnGetNoticeDataCallback(answer.code, answer.text);
}

void SDKMan::OnGetNoticeDataCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogError({"code:", code, " msg:", msg});
    // Stays empty on a bad status, a refused request, missing or null content, or text that can't
    // be decoded. The scripts are told in each of these cases.
    std::optional<std::string> notice;
    if (code == 200)
        try
        {
            const engine::Json answer = engine::ReadJson(msg);
            int state = 0;
            engine::TakeMember(answer, "code", state);
            // Status 200 only means that the server replied; the body's own code must be 1 as
            // well. {"code":1,"content":"SGk="} gives the notice "Hi", while {"code":0} gives
            // none.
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
    // The second argument separates an empty notice, "" with true, from no notice at all, "" with
    // false.
    CallVoidFunc("GetNoticeCallBack", notice.value_or(""), notice.has_value());
}

void SDKMan::DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd(const std::string& userName, const std::string& psd)
{
    HOOK_VOID(this, userName, psd);
    const std::string url = ZoPlatformMan::GetInstance().GetInternalLoginGetTokenUrl();
    // Only the address is logged, since the body holds the user's name and password.
    ZoLogMan::LogMsg({"Start DoRequestPlatformUserInfoByToken url = ", ShownAddress(url)});
    const PlatformAnswer answer =
        PostToPlatform(url, engine::WriteJson({{"username", userName}, {"password", psd}}), REQUEST_TIMEOUT);
    OnGetPlatformTokenAndUserInfoCallback(answer.code, answer.text);
}

void SDKMan::OnGetPlatformTokenAndUserInfoCallback(int code, const std::string& msg)
{
    HOOK_VOID(this, code, msg);
    ZoLogMan::LogMsg({"OnGetPlatformTokenAndUserInfoCallback=============code=> ", code});
    // Read into locals first, so a failed or half-filled answer leaves the former token and uid in
    // place and the two fields always change together here.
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
    // Called after both fields are set, so a script that goes on at once to
    // DoRequestPlatformUserInfoByToken works with the new token.
    CallVoidFunc("OnRequestTokenAndUserInfoCallback", isGood);
}

void SDKMan::DoRequestPlatformUserInfoByToken()
{
    HOOK_VOID(this);
    const std::string url = ZoPlatformMan::GetInstance().GetPlatformUserInfoURL();
    ZoLogMan::LogError({"Start DoRequestPlatformUserInfoByToken url = ", ShownAddress(url)});
    // This request has 10 seconds instead of the 5 that the others in this group get.
    const PlatformAnswer answer = PostToPlatform(url, GetPlatformUserInfoPostJson(), USER_INFO_TIMEOUT);
    OnGetServerPlatformUserInfoCallback(answer.code, answer.text);
}

std::string SDKMan::GetPlatformUserInfoPostJson()
{
    HOOK(this);
    const std::string key = Platform::RequestPlatformUserInfoKey.value_or("");
    // Without a channel SDK the ids and the token are all sent as "0"; the stored token is used
    // only with one.
    return !ZoEngineUtil::IsUseChannelSDK() ? SignedUserInfo("0", "0", "0", key)
                                            : SignedUserInfo(GetChannelID(), GetGid().value_or(""), token, key);
}

std::string SDKMan::SignedUserInfo(const std::string& pid, const std::string& gameId, const std::string& loginToken,
                                   const std::string& key) const
{
    HOOK(this, pid, gameId, loginToken, key);
    // Read once, because the same time stands in the body and in the signed text; two readings
    // could differ and the signature would no longer match. With pid "0", gid "0" and time
    // 1700000000 the text hashed is "001700000000" followed by the key. The key itself is not
    // sent, only the digest under "key".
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
    // The answer goes to the scripts as raw text, without being parsed here. Any status other than
    // 200 calls the fail function, which gets no details.
    if (code == 200)
        return CallVoidFunc("OnGetServerPlatformUserInfoCallback", msg);
    ZoLogMan::LogError("Fatal Error!!! OnGetServerPlatformUserInfoCallback Error, msg = ");
    CallVoidFunc("OnGetServerPlatformUserInfoFail");
}

void SDKMan::SetServerPlatformUserInfo(const std::string& info_uid)
{
    HOOK_VOID(this, info_uid);
    // The second place that writes uid, besides the token answer. The token is left as it is.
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
    // Stays 0 on a bad status or unreadable JSON, and 0 means failure, so nothing counts as paid
    // unless the server says so.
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
    // Any state but 0 is success: {"state":1} leads to InternalPaySuccessCallBack and {"state":0}
    // to InternalPayFailCallBack. Both get the whole text of the answer, which is empty or not
    // JSON after some failures.
    if (state != 0)
        InternalPaySuccessCallBack(msg);
    else
        InternalPayFailCallBack(msg);
}

void SDKMan::SubmitData(const std::string& url, const std::string& json)
{
    HOOK_VOID(this, url, json);
    // With logging on, Post sends the same request but waits for its end to log the outcome. With
    // logging off the data is sent and the result is not looked at, so the caller learns of a
    // failure in neither case.
    if (Platform::LogType != LOG_TYPE::LOG_NO)
        return static_cast<void>(Start(Post(url, json)));
    const auto request = engine::Make<engine::WebRequest>(url);
    request->AllowOnlyWeb();
    request->Post(json);
    request->Send();
}

engine::Steps SDKMan::Post(std::string url, std::string json)
{
    // The two strings are taken by value because this is a coroutine: after co_await it goes on
    // when SubmitData has long returned, and references to the caller's strings would then be dead
    // when json is logged.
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

// What an edition doesn't offer

#define NOTHING(name, parameters, ...)                                                                                 \
    void SDKMan::name parameters                                                                                       \
    {                                                                                                                  \
        HOOK_VOID(__VA_ARGS__);                                                                                        \
    }
// Defines a method that returns a fixed default. The answer is evaluated inside the method, so it
// may be a field such as channelId or gid as well as a constant. Parameters are passed in
// parentheses to keep their commas from splitting the macro's arguments. The defaults are not all
// negative: SDKGetCheckUpdate, OpenFBUrl and OpenDiscordUrl answer true, so an edition that lacks
// them has to override them to say no.
#define ANSWER(type, name, parameters, answer, ...)                                                                    \
    type SDKMan::name parameters                                                                                       \
    {                                                                                                                  \
        HOOK(__VA_ARGS__);                                                                                             \
        return answer;                                                                                                 \
    }

// clang-format off
#define SDK_CALLBACK(name) NOTHING(name, (const std::string& msg), this, msg)
// The same list registers these callbacks near the top and gives them empty bodies here. A name
// added to it gets both, so it must not have a handwritten body too; a callback that does work
// here belongs in SDK_ANSWERED_CALLBACKS, which is only registered.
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
