#include "engine/services/standinhost.h"

#include "engine/input/keyboard.h"
#include "engine/input/screen.h"
#include "engine/services/digest.h"
#include "engine/services/posttomain.h"
#include "engine/services/text.h"

#include <algorithm>

namespace engine
{

namespace
{

/// The kinds of the arguments, a letter each: text, int, float, bool, bytes. Any text and the bytes may be none.
struct Method
{
    std::string_view name, arguments;
    HostValue answer = {};
};

const Method METHODS[] = {
    // The device
    {"hasDeviceSimulator", "", false},
    {"GetDeviceName", "", "Test Phone"},
    {"GetSystemVersion", "", "12.1"},
    {"SDKGetScreenWidth", ""},
    {"SDKGetScreenHeight", ""},
    {"getStatusBarHeight", ""},
    {"getSafeInsetTopSizeHeight", ""},
    {"IsFullScreenCutout", ""},
    {"SDKIsMicorphoneMute", "", false},
    {"IsOrientationLeft", ""},
    {"GetTotalMemery", "", std::int64_t(4096) << 20},
    {"GetUnUsedMemery", "", std::int64_t(2048) << 20},
    {"GetMaxCpuFreq", "", 2400000},
    {"GetMacAddress", "", "02:00:00:AA:BB:CC"},
    {"GetGPUType", "", "Test Graphics"},
    {"SDKGetScreenDesc", "", "Test Screen"},
    {"SetScreenBrightness", "f"},
    {"RecoverBrightness", ""},
    {"CopyTextToClipboard", "t"},
    {"GetTextFromClipboard", ""},
    {"LocalNotify", "tttibb"},
    {"CancelLocalNotify", ""},
    {"SetScreenShotCallBack", "y"},
    {"GoToVideoPlayer", "tbb"},
    {"SDKAssetsIsFileExists", "t", false},
    {"GetVibrateService", "t", true},
    {"QuitVarne", ""},
    {"SDKSetReceiverName", "t"},

    // The publisher's package
    {"SDKInit", ""},
    {"IsInitSucced", "", false},
    {"SDKLogin", ""},
    {"SDKChangeAccount", ""},
    {"SwitchAccountLogin", ""},
    {"SDKLogout", ""},
    {"SDKLogOff", ""},
    {"ISSDKExitGame", "", false},
    {"SDKExitGame", ""},
    {"SDKPay", "ttttttttttttt"},
    {"SDKPay", "ttttttttttt"},
    {"ShareInit", ""},
    {"SDKShare", "ttt"},
    {"SDKDataBreakPoint", "tt"},
    {"SDKSubmitRoleInfo", "tttttttttttttt"},
    {"SDKSubmitRoleData", "tttttttttttttt"},
    {"SDKUpgradeData", "tttttttttttttt"},
    {"SDKSubmiteRoleInfo", "ttttttttttt"},
    {"SDKSubmitData", "ttttttttttt"},
    {"SDKUpgradeData", "ttttttttttt"},
    {"SDKCpuAbi", "", "arm64-v8a"},
    {"SDKGetDeviceBrand", "", "Test"},
    {"SDKDeviceOSVersion2", "", "12.1"},
    {"isNotificationEnabled", "", false},
    {"PopNotificationRequest", "t"},
    {"openNotificationSettingsForApp", ""},
    {"SDKShowPersonal", ""},
    {"SDKShowUAgreement", ""},
    {"SDKShowAgeAppropriate", ""},
    {"GetAgeAppropriateIconUrl", ""},
};

bool IsOfKind(const HostValue& value, char kind)
{
    const bool isNone = std::holds_alternative<std::monostate>(value);
    switch (kind)
    {
    case 't':
        return isNone || std::holds_alternative<std::string>(value);
    case 'y':
        return isNone || std::holds_alternative<std::vector<std::byte>>(value);
    case 'i':
        return std::holds_alternative<std::int32_t>(value);
    case 'f':
        return std::holds_alternative<float>(value);
    default:
        return std::holds_alternative<bool>(value);
    }
}

const Method& Find(std::string_view name, std::span<const HostValue> arguments)
{
    bool isKnown = false;
    for (const Method& method : METHODS)
    {
        if (method.name != name)
            continue;
        isKnown = true;
        if (std::equal(arguments.begin(), arguments.end(), method.arguments.begin(), method.arguments.end(), IsOfKind))
            return method;
    }
    throw HostError((isKnown ? "wrong arguments for the method " : "no method ") + std::string(name));
}

std::string Shown(const HostValue& value)
{
    return std::visit(
        [](const auto& held) -> std::string
        {
            using T = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                return "none";
            else if constexpr (std::is_same_v<T, std::string>)
                return held;
            else if constexpr (std::is_same_v<T, std::vector<std::byte>>)
                return Text(held.size()) + " bytes";
            else
                return Text(held);
        },
        value);
}

std::string TextOf(const HostValue& value)
{
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : "";
}

} // namespace

StandInHost::StandInHost(Edition edition) : mEdition(edition)
{
    if (edition != Edition::HOME)
        return;
    const std::string account = NewGuid() + ",1,5"; // token, game, channel
    mMessages = {
        {"SDKInit", {{"InitSuccessCallBack", "1,5,0"}, {"ShareInitSuccessCallBack", ""}}},
        {"SDKLogin", {{"LoginSuccessCallBack", account}}},
        {"SDKChangeAccount", {{"LoginSuccessCallBack", account}}},
        {"SwitchAccountLogin", {{"SwitchAccountSuccessCallBack", account}}},
        {"SDKLogout", {{"LogoutSuccessCallBack", ""}}},
        {"SDKLogOff", {{"LogoutSuccessCallBack", ""}}},
        {"SDKExitGame", {{"ExitGameSuccessCallBack", ""}}},
        {"SDKPay", {{"PaySuccessCallBack", ""}}},
        {"ShareInit", {{"ShareInitSuccessCallBack", ""}}},
        {"SDKShare", {{"ShareSuccessCallBack", ""}}},
        {"GoToVideoPlayer", {{"IsVideoPlayerFinlish", ""}}},
        {"GetAgeAppropriateIconUrl", {{"GetAgeAppropriateIconUrlSuccessCallBack", "http://127.0.0.1/age.png"}}}};
}

HostValue StandInHost::Call(std::string_view method, std::span<const HostValue> arguments)
{
    std::string call(method);
    for (const HostValue& argument : arguments)
        call += (&argument == &arguments.front() ? "(" : ", ") + Shown(argument);
    mCalls.push_back(call + (arguments.empty() ? "()" : ")"));

    const Method& known = Find(method, arguments);
    if (const auto failure = mFailures.find(method); failure != mFailures.end())
        throw HostError(failure->second);
    HostValue answer = Perform(method, arguments);
    if (std::holds_alternative<std::monostate>(answer))
        answer = known.answer;
    if (const auto told = mAnswers.find(method); told != mAnswers.end())
        answer = told->second;

    if (method == "SDKInit")
        Start();
    else if (const auto messages = mMessages.find(method); messages != mMessages.end())
        for (const Message& message : messages->second)
            Tell(message.handler, message.text);
    return answer;
}

HostValue StandInHost::Perform(std::string_view method, std::span<const HostValue> arguments)
{
    if (method == "SDKSetReceiverName")
    {
        mReceiver = TextOf(arguments[0]);
        if (mEdition == Edition::OVERSEAS)
            Tell("InitSuccessCallBack");
    }
    else if (method == "SDKGetScreenWidth")
        return Screen::panel.width;
    else if (method == "SDKGetScreenHeight")
        return Screen::panel.height;
    else if (method == "getStatusBarHeight" || method == "getSafeInsetTopSizeHeight")
        return Screen::panel.notch;
    else if (method == "IsFullScreenCutout")
        return Screen::panel.hasCutOut;
    else if (method == "IsOrientationLeft")
        return Screen::panel.isLandscapeLeft;
    else if (method == "CopyTextToClipboard")
        Keyboard::Clipboard(TextOf(arguments[0]));
    else if (method == "GetTextFromClipboard")
        return Keyboard::Clipboard();
    else if (method == "LocalNotify")
        notifications.push_back({TextOf(arguments[0]), TextOf(arguments[1]), TextOf(arguments[2]),
                                 std::get<std::int32_t>(arguments[3]), std::get<bool>(arguments[4]),
                                 std::get<bool>(arguments[5])});
    else if (method == "CancelLocalNotify")
        notifications.clear();
    return {};
}

void StandInHost::Start()
{
    if (mIsStarting)
        return; // the client asks every frame until it is answered
    const std::vector<Message>& messages = mMessages["SDKInit"];
    if (messages.empty())
        return;
    mIsStarting = true;
    PostToMain(
        [this, hasStarted = messages.front().handler == "InitSuccessCallBack"]
        {
            mIsStarting = false;
            mAnswers["IsInitSucced"] = hasStarted;
        });
    for (const Message& message : messages)
        Tell(message.handler, message.text);
}

int StandInHost::Count(std::string_view method) const
{
    return static_cast<int>(std::count_if(mCalls.begin(), mCalls.end(),
                                          [&](const std::string& call)
                                          { return call.starts_with(std::string(method) + "("); }));
}

std::string StandInHost::LastCall(std::string_view method) const
{
    const auto last =
        std::find_if(mCalls.rbegin(), mCalls.rend(),
                     [&](const std::string& call) { return call.starts_with(std::string(method) + "("); });
    return last == mCalls.rend() ? "" : *last;
}

} // namespace engine
