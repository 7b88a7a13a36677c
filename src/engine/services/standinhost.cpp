/*
 * Answers the calls a program makes to its phone application where no such application runs. Call
 * takes a method through fixed stages: it is logged, checked against a table of names and argument
 * kinds, carried out if it has an effect here, answered, and followed by its messages. Answers,
 * failures and messages sit in maps keyed by method name, so they can be changed between calls and
 * act from the next call on. Messages go to the receiver name set last, which is why that name is
 * stored before anything is told.
 */
#include "engine/services/standinhost.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/input/keyboard.h"
#include "engine/input/screen.h"
#include "engine/services/datetime.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/digest.h"
#include "engine/services/posttomain.h"
#include "engine/services/text.h"
#include "engine/video/film.h"

#include <algorithm>

namespace engine
{

namespace
{

const DeviceInfo& Info()
{
    return DeviceInfo::Current();
}

/// What the client takes for the frequency when this fails is better than 0.
HostValue HighestFrequency()
{
    if (Info().processorFrequency <= 0)
        throw HostError("nobody knows the processor's frequency");
    return Info().processorFrequency * 1000; // kHz
}

// Shared by the entries whose plain answer is no. An answer in mAnswers replaces it, as happens to
// "IsInitSucced" once Start has gone through.
HostValue No()
{
    return false;
}

/// The kinds of the arguments, a letter each: text, int, float, bool, bytes. Any text and the bytes may be none.
struct Method
{
    // One letter stands for one argument, so the length of `arguments` is also their number. Bytes
    // are 'y', because 'b' is taken by bool.
    std::string_view name, arguments;
    // An entry without a function of its own answers with a default HostValue. The functions
    // capture nothing, so they read the device at the time of the call, not when the table is
    // built.
    HostValue (*answer)() = [] { return HostValue(); };
};

// A name may stand here more than once with different argument lists, as "SDKPay" does; Find picks
// the entry that fits. A method that only answers needs just an entry, while one with an effect
// also needs a branch in Perform, which reads the arguments by the positions promised here. Memory
// is widened to 64 bits before the shift: 4096 << 20 is 4294967296, too much for 32 bits.
const Method METHODS[] = {
    // The device
    {"hasDeviceSimulator", "", No},
    {"GetDeviceName", "", [] { return HostValue(Info().model); }},
    {"GetSystemVersion", "", [] { return HostValue(Info().systemVersion); }},
    {"SDKGetScreenWidth", "", [] { return HostValue(Screen::panel.width); }},
    {"SDKGetScreenHeight", "", [] { return HostValue(Screen::panel.height); }},
    {"getStatusBarHeight", "", [] { return HostValue(Screen::panel.notch); }},
    {"getSafeInsetTopSizeHeight", "", [] { return HostValue(Screen::panel.notch); }},
    {"IsFullScreenCutout", "", [] { return HostValue(Screen::panel.hasCutOut); }},
    {"SDKIsMicorphoneMute", "", No},
    {"IsOrientationLeft", "", [] { return HostValue(Screen::panel.isLandscapeLeft); }},
    {"GetTotalMemery", "", [] { return HostValue(std::int64_t(Info().memory) << 20); }},
    {"GetUnUsedMemery", "", [] { return HostValue(std::int64_t(Info().FreeMemoryNow()) << 20); }},
    {"GetMaxCpuFreq", "", HighestFrequency},
    {"GetMacAddress", "", [] { return HostValue("02:00:00:00:00:00"); }}, // phones give every program this one
    {"GetGPUType", "", [] { return HostValue(Info().graphicsDevice); }},
    {"SDKGetScreenDesc", "", [] { return HostValue(Text(Screen::panel.width) + "x" + Text(Screen::panel.height)); }},
    {"SetScreenBrightness", "f"},
    {"RecoverBrightness", ""},
    {"CopyTextToClipboard", "t"},
    {"GetTextFromClipboard", "", [] { return HostValue(Keyboard::Clipboard()); }},
    {"LocalNotify", "tttibb"},
    {"CancelLocalNotify", ""},
    {"SetScreenShotCallBack", "y"},
    {"GoToVideoPlayer", "tbb"},
    {"SDKAssetsIsFileExists", "t"},
    {"GetVibrateService", "t", [] { return HostValue(true); }},
    {"QuitVarne", ""},
    {"SDKSetReceiverName", "t"},

    // The publisher's package
    {"SDKInit", ""},
    {"IsInitSucced", "", No},
    {"SDKLogin", ""},
    {"SDKChangeAccount", ""},
    {"SwitchAccountLogin", ""},
    {"SDKLogout", ""},
    {"SDKLogOff", ""},
    {"ISSDKExitGame", "", No},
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
    {"SDKCpuAbi", "", [] { return HostValue(Info().processorKind); }},
    {"SDKGetDeviceBrand", "", [] { return HostValue(Info().brand); }},
    {"SDKDeviceOSVersion2", "", [] { return HostValue(Info().systemVersion); }},
    {"isNotificationEnabled", "", No},
    {"PopNotificationRequest", "t"},
    {"openNotificationSettingsForApp", ""},
    {"SDKShowPersonal", ""},
    {"SDKShowUAgreement", ""},
    {"SDKShowAgeAppropriate", ""},
    {"GetAgeAppropriateIconUrl", ""},
};

// The parameters are in the order in which std::equal hands them over in Find: the value, then the
// letter. Kinds must match exactly, so an int is refused where a float is wanted.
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
    // This is 'b', and a mistyped letter in the table would land here too.
    default:
        return std::holds_alternative<bool>(value);
    }
}

// Gives a reference into the constant table, so it stays valid after the call. Throws a HostError
// if no entry fits.
const Method& Find(std::string_view name, std::span<const HostValue> arguments)
{
    // Tells the two errors apart: a name that exists with other arguments, and a name that doesn't
    // exist.
    bool isKnown = false;
    for (const Method& method : METHODS)
    {
        if (method.name != name)
            continue;
        isKnown = true;
        // The form with both ends compares the lengths too, so two texts don't pass for "ttt" and
        // an extra argument isn't overlooked.
        if (std::equal(arguments.begin(), arguments.end(), method.arguments.begin(), method.arguments.end(), IsOfKind))
            return method;
    }
    throw HostError((isKnown ? "wrong arguments for the method " : "no method ") + std::string(name));
}

// Writes an argument for the call log. Texts go in as they are, without quotes, so a comma inside
// one looks like the start of another argument; three bytes become "3 bytes" and true becomes
// "True".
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

/// The path of a file in the program's package. Nothing when it is missing, or when the name leads out of the package.
std::optional<std::string> PackagedFile(const std::string& name)
try
{
    const std::string file = Folders::Join(Application::StreamingAssetsFolder(), name);
    return File::Exists(file) ? std::optional(file) : std::nullopt;
}
catch (const std::system_error&)
{
    // An error of the file system counts as a missing file, so callers have one case to handle
    // instead of two.
    return std::nullopt;
}

// None becomes an empty text. The kind 't' allows none, so text arguments are read through this
// and not with std::get, which would throw.
std::string TextOf(const HostValue& value)
{
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : "";
}

/// Also without any picture.
bool CanShare(const std::string& picture)
{
    return picture.empty() || File::Exists(picture);
}

} // namespace

StandInHost::StandInHost(Edition edition) : mEdition(edition)
{
    // The other editions begin with an empty map: their calls are answered, but no messages are
    // listed to follow until Follow adds some.
    if (edition != Edition::HOME)
        return;
    // Made once for each host, so logging in, changing and switching all tell the same token.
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
        {"GetAgeAppropriateIconUrl", {{"GetAgeAppropriateIconUrlSuccessCallBack", "http://127.0.0.1/age.png"}}}};
}

// Throws a HostError for an unknown method, for wrong arguments and for a failure that was set. In
// these cases the call is in the log, but nothing was carried out and no message is sent.
HostValue StandInHost::Call(std::string_view method, std::span<const HostValue> arguments)
{
    std::string call(method);
    for (const HostValue& argument : arguments)
        call += (&argument == &arguments.front() ? "(" : ", ") + Shown(argument);
    // Logged before the check, so refused calls can be counted as well. The name is followed by a
    // bracket even without arguments, as in "SDKInit()"; Count and LastCall search for that
    // bracket.
    mCalls.push_back(call + (arguments.empty() ? "()" : ")"));

    const Method& known = Find(method, arguments);
    // Looked up before Perform, so that a method set to fail leaves the receiver, the clipboard
    // and the notifications as they were.
    if (const auto failure = mFailures.find(method); failure != mFailures.end())
        throw HostError(failure->second);
    HostValue answer = Perform(method, arguments);
    // None from Perform means that it has no answer of its own. A false from
    // "SDKAssetsIsFileExists" is an answer and stays.
    if (std::holds_alternative<std::monostate>(answer))
        answer = known.answer();
    // An answer that was set beats both others, but it changes only what is returned: the effects
    // of Perform have already happened.
    if (const auto told = mAnswers.find(method); told != mAnswers.end())
        answer = told->second;

    // "SDKInit" goes through Start, which holds back repeated requests. A share whose picture is
    // missing tells of the failure instead of the messages listed for it.
    if (method == "SDKInit")
        Start();
    else if (method == "SDKShare" && !CanShare(TextOf(arguments[2])))
        Tell("ShareFailCallBack", "there is no picture " + TextOf(arguments[2]));
    else if (const auto messages = mMessages.find(method); messages != mMessages.end())
        for (const Message& message : messages->second)
            Tell(message.handler, message.text);
    return answer;
}

// Carries out the methods that do something here. It indexes the arguments and uses std::get
// without checks of its own, so it may run only after Find has accepted the call.
HostValue StandInHost::Perform(std::string_view method, std::span<const HostValue> arguments)
{
    if (method == "SDKSetReceiverName")
    {
        // Must come before Tell, which sends to mReceiver; otherwise the message about the start
        // would go to the previous node.
        mReceiver = TextOf(arguments[0]);
        if (mEdition == Edition::OVERSEAS)
            Tell("InitSuccessCallBack");
    }
    else if (method == "CopyTextToClipboard")
        Keyboard::Clipboard(TextOf(arguments[0]));
    else if (method == "LocalNotify")
        notifications.push_back({TextOf(arguments[0]), TextOf(arguments[1]), TextOf(arguments[2]),
                                 std::get<std::int32_t>(arguments[3]), std::get<bool>(arguments[4]),
                                 std::get<bool>(arguments[5])});
    else if (method == "CancelLocalNotify")
        notifications.clear();
    else if (method == "SetScreenShotCallBack")
        KeepScreenshot(std::get_if<std::vector<std::byte>>(&arguments[0]));
    else if (method == "GoToVideoPlayer")
        PlayFilm(TextOf(arguments[0]), std::get<bool>(arguments[1]), std::get<bool>(arguments[2]));
    else if (method == "SDKAssetsIsFileExists")
        return PackagedFile(TextOf(arguments[0])).has_value();
    return {};
}

void StandInHost::KeepScreenshot(const std::vector<std::byte>* png)
try
{
    // The argument was none, so there is no picture; no file is written and no message sent.
    if (!png)
        return;
    const DateTime now = DateTime::Now();
    const std::string folder = Application::PersistentDataFolder() + "/ScreenShot";
    // The remainder is the number of ticks since the last full second. It keeps pictures apart
    // that were taken at different moments of the same second.
    const std::string file = folder + "/" + now.FileText() + "_" + Text(now.Ticks() % DateTime::TICKS_PER_SECOND);
    Folders::Create(folder);
    // The message follows the writing, so the file is in place when its path is told. If writing
    // throws, the message is skipped and the error goes to the console.
    File::Replace(file + ".png", AsText(*png));
    Tell("ScreenShot", file + ".png");
}
catch (const std::exception& exception)
{
    Console::Error(std::string("the screenshot can't be kept: ") + exception.what());
}

void StandInHost::PlayFilm(const std::string& address, bool isHeard, bool maySkip)
{
    // The receiver is copied, so the end is told to the node that was set when the film was asked
    // for, even if another is set meanwhile. Without `this` in the capture, the callback doesn't
    // depend on the host still existing.
    const auto end = [receiver = mReceiver] { Send(receiver, "IsVideoPlayerFinlish", ""); };
    const std::string lower = ToLower(address);
    if (lower.starts_with("http://") || lower.starts_with("https://"))
        return Film::Play(address, isHeard, maySkip, end);
    if (const std::optional<std::string> file = PackagedFile(address))
        return Film::Play("file:" + *file, isHeard, maySkip, end);
    Console::Error("there is no film " + address + " in " + Application::StreamingAssetsFolder());
    // A missing film counts as ended at once, so that a client waiting for the end can go on.
    // While a film is on, nothing is told here.
    if (!Film::IsOn())
        end();
}

void StandInHost::Start()
{
    if (mIsStarting)
        return; // the client asks every frame until it is answered
    // The index creates an empty list when there is none. Returning before mIsStarting is set lets
    // a later "SDKInit" succeed once Follow has supplied messages.
    const std::vector<Message>& messages = mMessages["SDKInit"];
    if (messages.empty())
        return;
    mIsStarting = true;
    // Until this task runs, "IsInitSucced" keeps its old answer and further "SDKInit" calls send
    // nothing. Only the first message decides: a list that begins with another handler than
    // "InitSuccessCallBack" makes the answer false. The task holds `this`, so the host must
    // outlive it.
    PostToMain(
        [this, hasStarted = messages.front().handler == "InitSuccessCallBack"]
        {
            mIsStarting = false;
            mAnswers["IsInitSucced"] = hasStarted;
        });
    for (const Message& message : messages)
        Tell(message.handler, message.text);
}

// Counts refused and failed calls too. The bracket ends the name, so "SDKLog" doesn't count
// "SDKLogin()".
int StandInHost::Count(std::string_view method) const
{
    return static_cast<int>(std::count_if(mCalls.begin(), mCalls.end(),
                                          [&](const std::string& call)
                                          { return call.starts_with(std::string(method) + "("); }));
}

// Searches from the newest call backwards. Gives an empty text when the method was never called.
std::string StandInHost::LastCall(std::string_view method) const
{
    const auto last =
        std::find_if(mCalls.rbegin(), mCalls.rend(),
                     [&](const std::string& call) { return call.starts_with(std::string(method) + "("); });
    return last == mCalls.rend() ? "" : *last;
}

} // namespace engine
