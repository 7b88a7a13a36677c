/*
 * Reports game events through the SDK by two routes. One builds a JSON document with device and
 * channel details and sends it in the query of a web address, and skips the editions that are not
 * meant to use it. The other passes a named event and a map of text values to BALogEvent. Only the
 * JSON builder catches exceptions itself; the other functions let them through to their callers.
 */
#include "frame/zoengineutil.h"

#include "diagnostics/zologman.h"
#include "engine/core/checked.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/json.h"
#include "engine/services/text.h"
#include "foundation/config/commonutility.h"
#include "frame/brascutil.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplatformman.h"
#include "script/hook.h"
#include "update/zoupdateutil.h"

#include <curl/curl.h>

namespace
{

/// The text as a value in an address, with '&', '#' and the like escaped.
std::string AsQueryValue(const std::string& text)
{
    // curl allocates the escaped text and it must be freed with curl_free, which the pointer does
    // on every way out. The result is null when escaping fails, and an empty string is returned
    // then. As an example, "a&b" comes back as "a%26b".
    const std::unique_ptr<char, decltype(&curl_free)> escaped(
        curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), &curl_free);
    return escaped ? escaped.get() : "";
}

// Builds the fields shared by the active, login and level-up events, so their keys stay the same.
// Each call returns a new map that the caller may extend.
std::map<std::string, std::string> Player(const std::string& account, const std::string& server,
                                          const std::string& roleName, const std::string& roleID, int deviceRank)
{
    return {{"account", account},
            {"server", server},
            {"roleName", roleName},
            {"roleID", roleID},
            {"device_rank", engine::Text(deviceRank)}};
}

} // namespace

// The try block covers the whole body, so a standard exception from the SDK calls, the JSON writer
// or the submission ends in the log and does not reach the game code.
void ZoEngineUtil::KalmireBISubmitData(const std::string& value, const std::string& eventName)
try
{
    HOOK_VOID(value, eventName);
    // The null test comes first because the SDK is dereferenced below. Editions without the
    // channel SDK and the Ostrevan and ZM clients send nothing.
    if (!SDKMan::GetInstance() || !IsUseChannelSDK() || IsOstrevanChannel() || IsZMChannel())
        return;
    SDKMan& sdk = *SDKMan::GetInstance();
    const engine::DeviceInfo& device = engine::DeviceInfo::Current();
    const auto platform = static_cast<VarnePlatform>(BrascUtil::GetPlatform());
    const std::tm now = engine::Time::Local();
    char date[64];
    // The minus flags drop leading zeros and the clock has twelve hours, so 14:07:09 ends as
    // "2:07:09 PM". The flag is an extension to the C standard, so check it when moving to another
    // platform library.
    std::strftime(date, sizeof date, "%-m/%-d/%Y %-I:%M:%S %p", &now);
    // The first argument becomes event_trigger and the second event_name, which is easy to swap.
    // event_date is local time while event_time comes from the UTC stamp, so the two can differ by
    // the time zone. Any connection other than WiFi is reported as 4G, and any platform other than
    // Android and iPhone, the editor included, as pc. SDK values that may be absent are sent as
    // empty text, so their keys are present in every report. Sizes and counts of the device go as
    // text, but server is the number 0.
    SubmitKalmireBIData(engine::WriteJson({
        {"event_trigger", value},
        {"event_name", eventName},
        {"role_id", ""},
        {"account_id", ""},
        {"g_ip", sdk.SDKGetClientIP()},
        {"g_distinct_id", sdk.SDKDeviceId()},
        {"event_time", engine::Text(CommonUtility::GetCurUtcNowTimeStamp())},
        {"properties",
         {
             {"game_id", ZoPlatformMan::GetInstance().GetZoBIGameID()},
             {"gid", sdk.GetGid().value_or("")},
             {"channel", sdk.GetChannelID()},
             {"server", 0},
             {"event_date", date},
             {"network", ZoUpdateUtil::IsCurrentNetworkWiFi() ? "WIFI" : "4G"},
             {"client_version", sdk.SDKGetAppVersionCode()},
             {"platform", platform == VarnePlatform::VARNE_ANDROID  ? "android"
                          : platform == VarnePlatform::VARNE_IPHONE ? "ios"
                                                                    : "pc"},
             {"device_model", sdk.SDKGetDeviceName()},
             {"device_os_version", sdk.SDKGetSystemName()},
             {"device_brand", sdk.SDKDeviceBrand().value_or("")},
             {"cpu_num", engine::Text(device.processorCount)},
             {"gpu", device.graphicsDevice},
             {"memory", engine::Text(device.memory)},
             {"screen_h", engine::Text(engine::Screen::Height())},
             {"screen_w", engine::Text(engine::Screen::Width())},
             {"cpu_hardware", device.processor},
             {"cpu_ghz", engine::Text(device.processorFrequency)},
             {"cpu_abi", sdk.SDKCPUAbi().value_or("")},
         }},
    }));
}
catch (const std::exception& exception) // an event never stops what it tells of
{
    ZoLogMan::LogException(exception);
}

// Can also be called directly with finished JSON. In that case nothing here checks the edition or
// catches an exception, as KalmireBISubmitData does.
void ZoEngineUtil::SubmitKalmireBIData(const std::string& data)
{
    HOOK_VOID(data);
    // The escaped data is added straight to the end of the address, so the configured address must
    // already end where a query value can begin.
    engine::Checked(SDKMan::GetInstance())
        ->SubmitData(ZoPlatformMan::GetInstance().GetBISubmitUrl() + AsQueryValue(data), "");
}

void ZoEngineUtil::OstrevanBALogEventActivation(const std::string& trigger, int result, const std::string& type,
                                                const std::string& duration)
{
    HOOK_VOID(trigger, result, type, duration);
    // Here the trigger and result are passed on from the caller, while the other events send an
    // empty trigger and 0. The duration arrives as text and goes out unchanged.
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent("rv_activation_log", trigger, result, {{"type", type}, {"duration", duration}});
}

void ZoEngineUtil::OstrevanBALogEventFPS(int fps, int mapId, int activityId)
{
    HOOK_VOID(fps, mapId, activityId);
    // The event takes a map of texts, so the numbers are converted first; 60 frames are sent as
    // "60".
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent(
            "rv_fps", "", 0,
            {{"fps", engine::Text(fps)}, {"map_id", engine::Text(mapId)}, {"activity_id", engine::Text(activityId)}});
}

void ZoEngineUtil::OstrevanBALogEventDelay(int ping, int mapId, int activityId)
{
    HOOK_VOID(ping, mapId, activityId);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent(
            "rv_delay", "", 0,
            {{"ping", engine::Text(ping)}, {"map_id", engine::Text(mapId)}, {"activity_id", engine::Text(activityId)}});
}

void ZoEngineUtil::OstrevanBALogEventActive(const std::string& account, const std::string& server,
                                            const std::string& roleName, const std::string& roleID, int deviceRank)
{
    HOOK_VOID(account, server, roleName, roleID, deviceRank);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent("active", "", 0, Player(account, server, roleName, roleID, deviceRank));
}

void ZoEngineUtil::OstrevanBALogEventLogin(const std::string& account, const std::string& server,
                                           const std::string& roleName, const std::string& roleID, int deviceRank)
{
    HOOK_VOID(account, server, roleName, roleID, deviceRank);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent("login", "", 0, Player(account, server, roleName, roleID, deviceRank));
}

void ZoEngineUtil::OstrevanBALogEventLevelUp(const std::string& account, const std::string& server,
                                             const std::string& roleName, const std::string& roleID,
                                             const std::string& level, int deviceRank)
{
    HOOK_VOID(account, server, roleName, roleID, level, deviceRank);
    std::map<std::string, std::string> player = Player(account, server, roleName, roleID, deviceRank);
    // Adds the level to this event's own copy of the fields, so the active and login events are
    // not affected.
    player["level"] = level;
    engine::Checked(SDKMan::GetInstance())->BALogEvent("levelup", "", 0, player);
}
