/*
 * Passes the game's events and the player's properties on to the engine's analytics package.
 * StartEngine opens the package with the access token and the device's id, and Initialize
 * registers the user. The setters only store values; _GetCustomTrackEvent gathers them with facts
 * about the device into mBaseProperties, which TrackEvent and TrackEventFPS send along. Payments
 * and timed events go out without these gathered properties. Most other methods hand their
 * arguments straight to the package and keep nothing here.
 */
#include "platform/zoplumetengine.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/rendering/device.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/posttomain.h"
#include "engine/services/text.h"
#include "foundation/config/commonutility.h"
#include "frame/brascutil.h"
#include "platform/buildsettings.h"
#include "platform/platforminternal.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplumetreceivers.h"
#include "update/zoupdateutil.h"

namespace
{

constexpr char CHANNEL[] = "官方渠道";
constexpr int USER_VERSION = 1;

// The variable exists so that the calls run during static initialisation. Because of &&, an Enter
// that returns false skips the ones after it.
const bool enteredPlumetEngine = BuildSettings::Enter("AnalyticsAppKey", ZoPlumetEngine::AppKey) &&
                                 BuildSettings::Enter("AnalyticsAccessToken", ZoPlumetEngine::AccessToken) &&
                                 BuildSettings::Enter("AnalyticsClientId", ZoPlumetEngine::ClientId);

engine::Analytics& Package()
{
    return engine::Analytics::Current();
}

// A value that was never set becomes an empty Value, which is distinct from a text of length 0.
engine::Analytics::Value ValueOf(const std::optional<std::string>& text)
{
    return text ? engine::Analytics::Value(*text) : std::monostate();
}

std::string ClientIdOfDevice()
{
    // Without an SDKMan instance the id is empty, and StartEngine and Initialize carry on with
    // that. SDKMan therefore has to exist before them if the id is to be sent.
    return SDKMan::msInstance ? SDKMan::msInstance->SDKDeviceId() : "";
}

/// Sends an event at that real time. The clock is read once a frame.
void TrackAt(double time, const std::string& name)
{
    // Compares with >=, as a frame rarely falls on the exact time. Until then the function posts
    // itself to the main thread again, so nothing blocks.
    if (engine::Time::Real() >= time)
        Package().Track(name);
    else
        engine::PostToMain([=] { TrackAt(time, name); });
}

} // namespace

std::string ZoPlumetEngine::AppKey, ZoPlumetEngine::AccessToken, ZoPlumetEngine::ClientId;

ZoPlumetEngine& ZoPlumetEngine::instance()
{
    HOOK_REF();
    static ZoPlumetEngine engine;
    return engine;
}

void ZoPlumetEngine::StartEngine()
{
    HOOK_VOID(this);
    const std::string clientId = ClientIdOfDevice();
    ZoLogMan::LogMsg({" ZoPlumetEngine clientId is: ", clientId});
    // The package is started before application tracking is switched on. The token is a build
    // setting, while the id is read from the SDK at this moment.
    Package().Start(AccessToken, clientId, engine::Analytics::Mode::NORMAL, CHANNEL);
    Package().TrackApplication(engine::Analytics::ALL_APPLICATION_EVENTS, {{"auto_track_key", "auto_track_value"}});
}

void ZoPlumetEngine::Initialize()
{
    HOOK_VOID(this);
    // The role name is read now, and an unset one goes as an empty text. A later SetRoleName
    // doesn't change this registration.
    Package().RegisterUser(ClientIdOfDevice(), mRoleName.value_or(""), USER_VERSION, "", false,
                           engine::Make<InitializeCallbackImpl>());
}

void ZoPlumetEngine::SetRoleName(const std::string& value)
{
    HOOK_VOID(this, value);
    // Read by Initialize alone. _GetCustomTrackEvent sends the role's id but not its name, so this
    // has to be called before Initialize to have an effect.
    mRoleName = value;
}

void ZoPlumetEngine::SetAccountId(const std::string& value)
{
    HOOK_VOID(this, value);
    // Fills "account" in the gathered properties from the next event on. It is separate from
    // Login, which tells the package and leaves this member alone.
    mAccountId = value;
}

void ZoPlumetEngine::SetRoleId(const std::string& value)
{
    HOOK_VOID(this, value);
    mRoleId = value;
}

void ZoPlumetEngine::SetServerId(const std::string& value)
{
    HOOK_VOID(this, value);
    mServerId = value;
}

// Events

ZoPlumetEngine::Properties& ZoPlumetEngine::_GetCustomTrackEvent()
{
    HOOK_REF(this);
    const engine::DeviceInfo& device = engine::DeviceInfo::Current();
    // The member is updated in place and not cleared, so a key that isn't written this time keeps
    // its earlier value. Callers get a reference to the same map.
    Properties& all = mBaseProperties;
    const auto askSDK = [&all](const char* name, auto question)
    {
        // Each question has its own try, so one failing answer doesn't cost the others. The right
        // side is evaluated first, so on a failure the key keeps its old value or stays absent.
        // Errors other than HostError still go through to the caller.
        try
        {
            if (SDKMan* const sdk = SDKMan::msInstance)
                all[name] = ValueOf((sdk->*question)());
        }
        catch (const engine::HostError& error) // an event never stops what it tells of
        {
            ZoLogMan::LogException(error);
        }
    };
    // This is the build setting, not the device's id, which goes under "device_id" below.
    all["game_id"] = ClientId;
    all["event_date"] = engine::Analytics::TimeText(engine::DateTime::Now());
    all["event_time"] = CommonUtility::GetCurUtcNowTimeStamp();
    const auto platform = static_cast<VarnePlatform>(BrascUtil::GetPlatform());
    // On any other platform the key isn't written at all.
    if (platform == VarnePlatform::VARNE_ANDROID || platform == VarnePlatform::VARNE_IPHONE)
        all["platform"] = platform == VarnePlatform::VARNE_ANDROID ? "android" : "ios";
    askSDK("channel", &SDKMan::GetChannelID);
    all["account"] = ValueOf(mAccountId);
    all["role_id"] = ValueOf(mRoleId);
    askSDK("device_id", &SDKMan::SDKDeviceId);
    askSDK("device_model", &SDKMan::SDKGetDeviceName);
    askSDK("device_os_version", &SDKMan::SDKGetSystemName);
    askSDK("device_brand", &SDKMan::SDKDeviceBrand);
    // Anything that isn't Wi-Fi is reported as a mobile network.
    all["network"] = ZoUpdateUtil::IsCurrentNetworkWiFi() ? "wifi" : "蜂窝网络";
    // The device's figures are sent as text, not as numbers. Keep the type when changing one, as
    // the receiving side sees the difference.
    all["cpu_num"] = engine::Text(device.processorCount);
    all["gpu"] = device.graphicsDevice;
    all["memory"] = engine::Text(device.memory);
    all["screen_h"] = engine::Text(engine::Screen::Height());
    all["screen_w"] = engine::Text(engine::Screen::Width());
    all["cpu_hardware"] = device.processor;
    all["cpu_ghz"] = engine::Text(device.processorFrequency);
    askSDK("cpu_abi", &SDKMan::SDKCPUAbi);
    askSDK("client_version", &SDKMan::SDKGetAppVersionCode);
    all["server"] = ValueOf(mServerId);
    all["language"] = "Chinese";
    return all;
}

void ZoPlumetEngine::TrackEvent(const std::string& name)
{
    HOOK_VOID(this, name);
    ZoLogMan::LogMsg({" ZoPlumetEngine call TrackEvent ", name});
    Package().Track(name, &_GetCustomTrackEvent());
}

void ZoPlumetEngine::TrackEventFPS(int fps, int mapId, int activityId)
{
    HOOK_VOID(this, fps, mapId, activityId);
    // The returned reference isn't needed, since it is mBaseProperties that the next lines add to.
    // The call brings the time, the ids and the device's facts up to date first.
    _GetCustomTrackEvent();
    // The frame rate goes as text, but the two ids below go as numbers.
    mBaseProperties["fps"] = engine::Text(fps);
    mBaseProperties["map_id"] = mapId;
    mBaseProperties["activity_id"] = activityId;
    Package().Track("rv_fps", &mBaseProperties);
}

void ZoPlumetEngine::TrackPayEvent(int amount, const std::string& orderId, const std::string& payName)
{
    HOOK_VOID(this, amount, orderId, payName);
    // The amount is passed on unchanged, so the caller has to give it in the unit the package
    // expects.
    Package().TrackPayment(amount, "CNY", orderId, payName, CHANNEL);
}

void ZoPlumetEngine::TrackEventWithTimeTravel(const std::string& name)
{
    HOOK_VOID(this, name);
    // The timer is started under the event's name, so TrackAt has to send the same name. Started
    // at real time 12.3, the event goes out in the first frame at 13.3 or later.
    Package().StartTimer(name);
    TrackAt(engine::Time::Real() + 1, name);
}

// Properties

void ZoPlumetEngine::SetSuperProperties(const std::string& name, const Value& value)
{
    HOOK_VOID(this, name, value);
    // The package keeps these properties itself; they don't enter mBaseProperties.
    Package().SetSuper({{name, value}});
}

void ZoPlumetEngine::GetSuperProperties()
{
    HOOK_VOID(this);
    Package().GetSuper();
}

void ZoPlumetEngine::UnsetSuperProperty(const std::string& name)
{
    HOOK_VOID(this, name);
    Package().RemoveSuper(name);
}

void ZoPlumetEngine::ClearSuperProperties()
{
    HOOK_VOID(this);
    Package().ClearSuper();
}

void ZoPlumetEngine::SetDynamicSuperProperties()
{
    HOOK_VOID(this);
    // The package holds a pointer to this object and may call it later, so the object has to
    // outlive that use. The one from instance() lasts until the program ends.
    Package().provider = {this, &ZoPlumetEngine::GetDynamicSuperProperties};
}

ZoPlumetEngine::Properties ZoPlumetEngine::GetDynamicSuperProperties()
{
    HOOK(this);
    // Built anew at each call, so the time is that of the call and not of the registration.
    return {{"DynamicProperty", engine::DateTime::Now()}};
}

void ZoPlumetEngine::UserSet(const std::string& name, const Value& value)
{
    HOOK_VOID(this, name, value);
    // The text chooses what the package does with the value, here and in the similar methods
    // below. The compiler doesn't check it, so a misspelt one still builds.
    Package().ChangeUser("set", {{name, value}});
}

void ZoPlumetEngine::UserSetOnce(const std::string& name, const Value& value)
{
    HOOK_VOID(this, name, value);
    Package().ChangeUser("set once", {{name, value}});
}

void ZoPlumetEngine::UserAdd()
{
    HOOK_VOID(this);
    Package().ChangeUser("add", {});
}

void ZoPlumetEngine::UserAppend()
{
    HOOK_VOID(this);
    Package().ChangeUser("append", {});
}

void ZoPlumetEngine::UserUniqAppend()
{
    HOOK_VOID(this);
    Package().ChangeUser("append unique", {});
}

void ZoPlumetEngine::UserUnset(const std::string& name)
{
    HOOK_VOID(this, name);
    Package().UnsetUser({name});
}

void ZoPlumetEngine::UserDelete()
{
    HOOK_VOID(this);
    Package().DeleteUser();
}

void ZoPlumetEngine::UserNumberMax(const std::string& name, const Value& value)
{
    HOOK_VOID(this, name, value);
    Package().ChangeUser("maximum", {{name, value}});
}

void ZoPlumetEngine::UserNumberMin(const std::string& name, const Value& value)
{
    HOOK_VOID(this, name, value);
    Package().ChangeUser("minimum", {{name, value}});
}

// Account and tracking

void ZoPlumetEngine::Login(const std::string& account)
{
    HOOK_VOID(this, account);
    // Neither this nor Logout touches the stored account, role and server. Events go on carrying
    // those until the setters change them.
    Package().LogIn(account);
}

void ZoPlumetEngine::Logout()
{
    HOOK_VOID(this);
    Package().LogOut(engine::Make<LogoutCallbackImpl>());
}

void ZoPlumetEngine::ResetClientID(const std::string& clientId)
{
    HOOK_VOID(this, clientId);
    // Changes the id inside the package only. The static ClientId, sent as "game_id", stays as it
    // is.
    Package().ChangeClientId(clientId, engine::Make<ResetClientIdCallbackImpl>());
}

void ZoPlumetEngine::BindTAThirdPlatform(const std::string& accountId, const std::string& distinctId)
{
    HOOK_VOID(this, accountId, distinctId);
    Package().Bind(accountId, distinctId);
}

void ZoPlumetEngine::Flush()
{
    HOOK_VOID(this);
    Package().Flush();
}

void ZoPlumetEngine::CalibrateTime(std::int64_t timeStamp)
{
    HOOK_VOID(this, timeStamp);
    Package().Calibrate(timeStamp);
}

void ZoPlumetEngine::Pause()
{
    HOOK_VOID(this);
    // This and the three methods below each hand over one status. None is remembered here, so this
    // class can't tell which one is in force.
    Package().SetStatus(engine::Analytics::Status::PAUSE);
}

void ZoPlumetEngine::Stop()
{
    HOOK_VOID(this);
    Package().SetStatus(engine::Analytics::Status::STOP);
}

void ZoPlumetEngine::SaveOnly()
{
    HOOK_VOID(this);
    Package().SetStatus(engine::Analytics::Status::SAVE_ONLY);
}

void ZoPlumetEngine::Normal()
{
    HOOK_VOID(this);
    Package().SetStatus(engine::Analytics::Status::NORMAL);
}
