/*
 * Answers questions about the device by asking the host object, and turns a failing call into a
 * default value. Screen size, notch and MSAA support are first looked up in text tables, under a
 * key made from the device's name. The safe width builds on this: the cutout table gives the
 * notch, the status bar height stands in where it gives none, and the scaled result is taken off
 * both sides. The simulator flag, the status bar height and the MSAA answer are remembered after
 * they are found. Orientation is static state that one callback listens to, while downloads,
 * battery level and a few others have fixed answers.
 */
#include "platform/zoplatformutil.h"

#include "diagnostics/zologman.h"
#include "engine/input/screen.h"
#include "engine/rendering/device.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/text.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "frame/zomainframe.h"
#include "net/http/shownaddress.h"
#include "platform/guarded.h"
#include "platform/sdk/sdkman.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"
#include "update/zoupdateutil.h"

#include <algorithm>

namespace
{

constexpr char CUTOUTS[] = "Assets&Resources&Config&local_device_cutout.txt";
constexpr char SCREEN_SIZES[] = "Assets&Resources&Config&local_device_screen_size.txt";
constexpr char SAFE_BOTTOMS[] = "Assets&Resources&Config&local_device_safe_area_bottom.txt";
constexpr char WITHOUT_MSAA[] = "Assets&Resources&Config&local_device_not_support_msaa.txt";
// The divisor must stay a float: 10 / 255 in integers would be 0, whereas this is about 0.039.
constexpr float LOW_BRIGHTNESS = 10 / 255.0f;
constexpr int USUAL_CPU_FREQUENCY = 1200000;
constexpr int IPV4 = 2;

// Every caller in this file runs it inside Guarded or a try block, so that an exception from here
// or from the question ends in that caller's default. A new caller needs the same.
engine::HostActivity& DeviceHost()
{
    return SDKMan::Host(ZoPlatformUtil::GetJavaObject());
}

/// Asks the host. Nothing when that fails.
template <class R>
std::optional<R> AskHost(const char* name, const char* method)
{
    // Stays empty if the question throws before the assignment. That lets callers tell a failure
    // from a real false, 0 or empty text.
    std::optional<R> answer;
    Guarded(name, [&] { answer = DeviceHost().Ask<R>(method); });
    return answer;
}

/// One of the numbers in an entry, which are separated by '_'. Throws when it is no number.
int NumberAt(const std::string& entry, std::size_t index)
{
    // A missing part makes at() throw std::out_of_range, and a part that is no number leads to the
    // throw below. GetScreenSize and GetReservedWidth catch both as std::exception.
    if (const std::optional<int> number = engine::Read<int>(engine::Split(entry, '_').at(index)))
        return *number;
    throw std::invalid_argument("this entry holds no number: " + entry);
}

// For "1080_2340", index 0 gives 1080 and index 1 gives 2340. An entry with fewer than two parts
// gives 0 instead of throwing, but a part that is no number still throws.
int ScreenSide(const char* title, const std::string& entry, std::size_t index)
{
    const auto parts = engine::Split(entry, '_');
    if (parts.size() < 2)
        return 0;
    ZoLogMan::LogError({title, parts[index]});
    return NumberAt(entry, index);
}

// A missing key and an empty value both come back as an empty text, which callers take to mean
// that the device isn't listed.
std::string EntryOf(StringsMap& table, const std::string& key)
{
    const std::string* entry = table.GetString(key);
    return entry ? *entry : "";
}

// Ties the two texts to the methods the host calls by name, so they have to change together with
// the host's side.
const auto registeredPlatformUtil =
    engine::Register<ZoPlatformUtil>("ZoPlatform.ZoPlatformUtil")
        .Operation("DownloadProgressCallBack", &ZoPlatformUtil::DownloadProgressCallBack)
        .Operation("DownloadCompleteCallBack", &ZoPlatformUtil::DownloadCompleteCallBack);

} // namespace

engine::Ref<ZoPlatformUtil> ZoPlatformUtil::mInstance;

ZoPlatformUtil* ZoPlatformUtil::Get()
{
    HOOK();
    // It works on without its node, so that alone doesn't make a new one.
    if (!mInstance.Identity())
    {
        // The node is exempted from clean-up at scene loads before the component goes onto it.
        // Later calls find mInstance set and skip all of this.
        const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("PlatformUtil");
        ZoStelletUtil::DontDestroyOnLoad(node);
        mInstance = node->Add<ZoPlatformUtil>();
    }
    return mInstance.Identity();
}

// The device

engine::HostActivity* ZoPlatformUtil::GetJavaObject()
{
    HOOK();
    return SDKMan::GetJavaObject();
}

bool ZoPlatformUtil::GetHasDeviceSimulator()
{
    HOOK(this);
    if (!mIsGetDeviceSimulator)
    {
        // Set before the question, so the host is asked once per run even if it fails. After a
        // failure the answer stays false.
        mIsGetDeviceSimulator = true;
        const auto answer = AskHost<bool>("GetHasDeviceSimulator", "hasDeviceSimulator");
        hasSimulator = answer.value_or(false);
        if (answer)
            ZoLogMan::LogError({"GetHasDeviceSimulator hasSimulator:", hasSimulator});
    }
    return hasSimulator;
}

std::string ZoPlatformUtil::GetDeviceName()
{
    HOOK(this);
    const auto name = AskHost<std::string>("GetDeviceName", "GetDeviceName");
    if (name)
        ZoLogMan::LogWarning({"SDK GET deviceName = ", *name});
    return name.value_or("");
}

// Makes the device's part of the table keys, so the tables have to spell names the same way. When
// the host fails, the name is empty and the key holds only what the caller adds.
std::string ZoPlatformUtil::_GetDeviceNameStr()
{
    HOOK(this);
    const std::string name = GetDeviceName();
    ZoLogMan::LogMsg({"devicename::", name});
    // Only one kind of character is replaced: with a comma in the name, spaces stay. "AB C,1"
    // becomes "AB C_1", while "AB C 1" becomes "AB_C_1".
    return engine::Replace(name, name.find(',') == std::string::npos ? " " : ",", "_");
}

std::string ZoPlatformUtil::GetOS()
{
    HOOK(this);
    const auto system = AskHost<std::string>("GetOS", "GetSystemVersion");
    if (system)
        ZoLogMan::LogWarning({"SDK GetOS = ", *system});
    return system.value_or("");
}

std::string ZoPlatformUtil::GetMac()
{
    HOOK(this);
    const auto answer = AskHost<std::string>("GetMac", "GetMacAddress");
    if (!answer)
        return "";
    // For example, "0A:1B:2C" becomes "0a1b2c".
    const std::string mac = engine::ToLower(engine::Replace(*answer, ":", ""));
    ZoLogMan::LogWarning({"SDK GET mac = ", mac});
    return mac;
}

std::int64_t ZoPlatformUtil::GetTotalMemery()
{
    HOOK(this);
    return AskHost<std::int64_t>("GetTotalMemery", "GetTotalMemery").value_or(0);
}

std::int64_t ZoPlatformUtil::GetUnUsedMemery()
{
    HOOK(this);
    return AskHost<std::int64_t>("GetUnUsedMemery", "GetUnUsedMemery").value_or(0);
}

// The handler covers the whole body. A failing host gives 1200000 here, not 0 as for the memory
// questions.
int ZoPlatformUtil::GetMaxCpuFreq()
try
{
    HOOK();
    const int frequency = DeviceHost().Ask<int>("GetMaxCpuFreq");
    ZoLogMan::LogWarning({"SDK GET GetCurrentCpuFreq = ", frequency});
    return frequency;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogMsg({"GetCurrentCpuFreq, e = ", exception.what()});
    return USUAL_CPU_FREQUENCY;
}

std::string ZoPlatformUtil::GetGpuType()
{
    HOOK();
    return AskHost<std::string>("GetGpuType", "GetGPUType").value_or("");
}

std::string ZoPlatformUtil::GetSDKScreenDesc()
try
{
    HOOK();
    const std::string description = DeviceHost().Ask<std::string>("SDKGetScreenDesc");
    ZoLogMan::LogError({"GetSDKScreenDesc == ", description});
    return description;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception);
    return "";
}

// Uses the engine's own figure and doesn't ask the host. Up to 1500 is low, 1501 to 2000 middle,
// 2001 to 4000 high, and 4001 or more perfect.
MEMORY_LEVEL ZoPlatformUtil::CalcMemoryLv()
{
    HOOK();
    const int memory = engine::DeviceInfo::Current().memory;
    if (memory < 1501)
        return MEMORY_LEVEL::MEMORY_LOW;
    if (memory < 2001)
        return MEMORY_LEVEL::MEMORY_MIDDLE;
    return memory <= 4000 ? MEMORY_LEVEL::MEMORY_HIGH : MEMORY_LEVEL::MEMORY_PERFECT;
}

int ZoPlatformUtil::GetIphoneDeviceGeneration()
{
    HOOK();
    ZoLogMan::LogMsg({"GetIphoneDeviceGeneration: ", 0});
    return 0;
}

void ZoPlatformUtil::SetLowBrightness()
{
    HOOK_VOID(this);
    Guarded("SetLowBrightness", [] { DeviceHost().Ask("SetScreenBrightness", LOW_BRIGHTNESS); });
}

void ZoPlatformUtil::RecoverBrightness()
{
    HOOK_VOID(this);
    // The earlier brightness isn't kept on this side, so restoring it is left to the host.
    Guarded("RecoverBrightness", [] { DeviceHost().Ask("RecoverBrightness"); });
}

void ZoPlatformUtil::CopyTextToSystemClipboard(const std::string& text)
{
    HOOK_VOID(this, text);
    Guarded("CopyTextToSystemClipboard", [&] { DeviceHost().Ask("CopyTextToClipboard", text); });
}

std::string ZoPlatformUtil::GetTextFromSystemClipboard()
{
    HOOK(this);
    return AskHost<std::string>("GetTextFromSystemClipboard", "GetTextFromClipboard").value_or("");
}

// The screen

int ZoPlatformUtil::GetConfigScreenWidth(const std::string& entry)
{
    HOOK(entry);
    return ScreenSide("configScreenWidth = ", entry, 0);
}

int ZoPlatformUtil::GetConfigScreenHeight(const std::string& entry)
{
    HOOK(entry);
    return ScreenSide("configScreenHeight = ", entry, 1);
}

bool ZoPlatformUtil::IsLoadCutoutConfig()
{
    HOOK(this);
    return mLocalDevice.LoadData(CUTOUTS);
}

bool ZoPlatformUtil::IsLoadSafeAreaBottomConfig()
{
    HOOK(this);
    return mLocalDeviceSafeAreaBottom.LoadData(SAFE_BOTTOMS);
}

StringsMap* ZoPlatformUtil::GetLoadScreenSizeConf()
{
    HOOK(this);
    if (!mLocalDeviceScreenSize.LoadData(SCREEN_SIZES))
        return nullptr;
    // This entry is only a sample for the log and has no part in the result.
    ZoLogMan::LogError({"GetLoadScreenSizeConf == true ", EntryOf(mLocalDeviceScreenSize, "TET-AN00")});
    return &mLocalDeviceScreenSize;
}

StringsMap* ZoPlatformUtil::GetLoadDeviceNotSupportMSAAConf()
{
    HOOK(this);
    if (!mLocalDeviceNotSupportMSAA.LoadData(WITHOUT_MSAA))
        return nullptr;
    ZoLogMan::LogError({"GetLoadDeviceNotSupportMSAAConf path", WITHOUT_MSAA});
    return &mLocalDeviceNotSupportMSAA;
}

// Both sides of the screen come through here. The table in the content is tried first, then the
// updater's map, and the host is asked only if neither lists the device.
int ZoPlatformUtil::GetScreenSize(bool isWidth)
try
{
    if (!GetLoadScreenSizeConf())
    {
        // Replaces the member itself, so the lookup below needn't know where the table came from.
        // The next call tries the content again first.
        mLocalDeviceScreenSize = ZoUpdateUtil::GetLocalDeviceScreenMap();
        if (isWidth)
            ZoLogMan::LogError(
                {"ZoUpdateUtil.GetLocalDeviceScreenMap == true ", EntryOf(mLocalDeviceScreenSize, "TET-AN00")});
    }
    // Phones use the plain name and other devices add a suffix: "AB C" becomes "AB_C" or
    // "AB_C_PAD".
    const std::string key = _GetDeviceNameStr() + (UIManager::Instance().IsPhone() ? "" : "_PAD");
    const std::string entry = EntryOf(mLocalDeviceScreenSize, key);
    ZoLogMan::LogError({isWidth ? "GetDeviceScreenWidth" : "GetDeviceScreenHeight",
                        " mLocalDevice: deviceNameS = ", key, " deviceNameValue =", entry});
    if (entry.empty())
        return DeviceHost().Ask<int>(isWidth ? "SDKGetScreenWidth" : "SDKGetScreenHeight");
    return isWidth ? GetConfigScreenWidth(entry) : GetConfigScreenHeight(entry);
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception);
    // Reached when the host fails or an entry's part is no number. An entry with a single part
    // gives 0 instead, through ScreenSide.
    return -1;
}

int ZoPlatformUtil::GetDeviceScreenWidth()
{
    HOOK(this);
    return GetScreenSize(true);
}

int ZoPlatformUtil::GetDeviceScreenHeight()
{
    HOOK(this);
    return GetScreenSize(false);
}

int ZoPlatformUtil::GetConfigNotchHight(const std::string& entry)
{
    HOOK(this, entry);
    // "80_0_2400" means a notch of 80 on a screen 2400 high; the middle part isn't read. With
    // fewer than three parts the result is 0, which sends GetReservedWidth on to the status bar
    // height.
    return engine::Split(entry, '_').size() < 3 ? 0 : GetFtdCutoutSize(NumberAt(entry, 2), NumberAt(entry, 0));
}

int ZoPlatformUtil::GetFtdCutoutSize(int fullScreenHeight, int cutoutSize)
{
    HOOK(this, fullScreenHeight, cutoutSize);
    constexpr int SAME_SCREEN = 100; // the table's screen is this one, give or take
    // Also true when this screen is higher than the table's, so a notch is never scaled up here. A
    // table height of 0 returns here as well, for any screen height from 0 up, which keeps the
    // division below from dividing by 0.
    if (fullScreenHeight - ZoUITools::GetScreenOriHeight() <= SAME_SCREEN)
        return cutoutSize;
    // Multiplies in 64 bits so that the product can't overflow an int, and the division drops the
    // fraction. A notch of 80 from a table height of 2400, with a safe height of 1200, becomes 80
    // * 1200 / 2400 = 40.
    const std::int64_t size = std::int64_t(cutoutSize) * ZoUITools::GetScreenSafeHeight() / fullScreenHeight;
    ZoLogMan::LogError({"GetFtdCutoutSize:: ", size});
    return static_cast<int>(size);
}

int ZoPlatformUtil::GetStatusBarHeight()
{
    HOOK(this);
    // Only a height of at least 1 counts as known. After a failure or a 0, the next call asks
    // again.
    if (mStatusBarHeight < 1)
        try
        {
            mStatusBarHeight = DeviceHost().Ask<int>("getStatusBarHeight");
            // Asked for the log alone. It comes after the assignment, so its failure doesn't lose
            // the height already stored.
            ZoLogMan::LogMsg({"getSafeInsetTopSizeHeight = ", DeviceHost().Ask<int>("getSafeInsetTopSizeHeight")});
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogException(exception);
        }
    return mStatusBarHeight;
}

// Gives -1 when the cutout table can't be loaded, 0 when there is no notch or a question fails,
// and otherwise the notch's size before scaling.
int ZoPlatformUtil::GetReservedWidth()
{
    HOOK(this);
    if (!IsLoadCutoutConfig())
        return -1;
    try
    {
        const std::string entry = EntryOf(mLocalDevice, _GetDeviceNameStr());
        SDKMan* const sdk = SDKMan::GetInstance();
        // Without an SDKMan instance the host is asked directly.
        const bool hasCutout = sdk ? sdk->IsFullScreenCutout() : DeviceHost().Ask<bool>("IsFullScreenCutout");
        // A listed device goes on even if the host reports no cutout, so the table can overrule
        // the host.
        if (!hasCutout && entry.empty())
            return 0;
        const int notch = GetConfigNotchHight(entry);
        ZoLogMan::LogError({"GetConfigNotchHight == ", notch});
        return notch > 0 ? notch : GetStatusBarHeight();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"GetDevice Exception: exception:", exception.what()});
        return 0;
    }
}

int ZoPlatformUtil::GetReservedHeight()
{
    HOOK(this);
    return 0;
}

int ZoPlatformUtil::GetScreenSafeWidth()
{
    HOOK(this);
    const int reserved = GetReservedWidth();
    // Passes the missing table on as -1. Otherwise it would count as a negative notch and widen
    // the screen.
    if (reserved < 0)
        return -1;
    const float scale = ZoMainFrame::Get() ? ZoMainFrame::Get()->ResolutionScale() : 1;
    const float scaled = static_cast<float>(reserved) * scale;
    // The notch is taken off twice to keep the area centred. With a width of 2400, a notch of 80
    // and a scale of 0.5, that is 2400 - 2 * 40 = 2320. A scaled value that is infinite or not a
    // number counts as no notch.
    return engine::Screen::Width() - 2 * (std::isfinite(scaled) ? engine::ToInt<int>(scaled) : 0);
}

int ZoPlatformUtil::GetScreenSafeHeight()
{
    HOOK(this);
    return engine::Screen::Height() - GetReservedHeight();
}

bool ZoPlatformUtil::IsDeviceSupportMSAA()
{
    HOOK(this);
    if (mIsDeviceSupportMSAA)
        return *mIsDeviceSupportMSAA;
    StringsMap* const table = GetLoadDeviceNotSupportMSAAConf();
    if (!table)
    {
        ZoLogMan::LogError("msTempLocalDeviceNotSupportMSAA == null");
        // The answer isn't remembered here, so a later call tries to load the table again.
        return false;
    }
    const std::string system = GetOS();
    // Only the main version counts: "AB C" with system "12.0.1" gives "AB_C_12". Without a dot,
    // find returns npos and substr takes the whole text.
    const std::string key = _GetDeviceNameStr() + "_" + system.substr(0, system.find('.'));
    ZoLogMan::LogError({"IsDeviceSupportMSAA deviceNameSystemVersion: ", key});
    // The table lists devices without MSAA, so any text under the key means no support and an
    // unlisted device counts as supported.
    mIsDeviceSupportMSAA = EntryOf(*table, key).empty();
    return *mIsDeviceSupportMSAA;
}

// Orientation

bool ZoPlatformUtil::GetDeviceOrientation()
{
    HOOK();
    // The SDK's value is taken once, at the first call that finds an instance. Until then the
    // stored value answers, which starts as landscape left.
    if (!msIsInitedCurDeviceOrientation && SDKMan::msInstance)
    {
        msIsInitedCurDeviceOrientation = true;
        msIsCurDeviceOrientationLandscapeLeft = SDKMan::msInstance->DeviceOrientationLandscapeLeft;
    }
    return msIsCurDeviceOrientationLandscapeLeft;
}

void ZoPlatformUtil::OnDeviceOrientationChanged(bool isLandscapeLeft)
{
    HOOK_VOID(isLandscapeLeft);
    ZoLogMan::LogError({"OnDeviceOrientationChanged::", isLandscapeLeft});
    // Stored before the callback runs, because the callback gets no argument and has to look the
    // value up. It also runs when the orientation is the same as before.
    msIsCurDeviceOrientationLandscapeLeft = isLandscapeLeft;
    msOnDeviceOrientationChangedCallback();
}

void ZoPlatformUtil::ToggleDeviceOrientationChanged()
{
    HOOK_VOID();
    OnDeviceOrientationChanged(!msIsCurDeviceOrientationLandscapeLeft);
}

void ZoPlatformUtil::SetOnDeviceOrientationChangedCallback(const engine::Callback<void()>& callback)
{
    HOOK_VOID(callback);
    // There is a single slot, so a new callback replaces the earlier one.
    msOnDeviceOrientationChangedCallback = callback;
}

// Without a service of the device

void ZoPlatformUtil::DownloadAsyn(const std::string& url, const std::string& fileName,
                                  const HttpProc::WebClient::DownloadCallBack& progress,
                                  const engine::Callback<void(bool)>& complete)
{
    HOOK_VOID(this, url, fileName, progress, complete);
    // Nothing is fetched, and neither callback is kept or called, so a caller can't wait for
    // complete. The address passes through ShownAddress before it reaches the log.
    ZoLogMan::LogMsg({"DownloadAsyn, url = ", ShownAddress(url), " filename = ", fileName});
}

bool ZoPlatformUtil::DownloadSyn(const std::string& url, const std::string& fileName)
{
    HOOK(this, url, fileName);
    return false;
}

void ZoPlatformUtil::CancelDownloadAsyn()
{
    HOOK_VOID(this);
}

void ZoPlatformUtil::StopOrResumeJPush(bool stop)
{
    HOOK_VOID(this, stop);
    ZoLogMan::LogMsg({"JPush stop ?: ", stop});
}

void ZoPlatformUtil::GetIpv6Address(const std::string& host, int& addressFamily, std::string& ipv6Address)
{
    HOOK_VOID(this, host, addressFamily, ipv6Address);
    ZoLogMan::LogMsg("GetIpv6Address");
    // Both results are overwritten whatever the caller had in them. The host name isn't looked up:
    // the answer is always IPv4 with no IPv6 address.
    addressFamily = IPV4;
    ipv6Address.clear();
}

double ZoPlatformUtil::GetBatterLevel()
{
    HOOK(this);
    // A fixed value; no battery is read.
    return 1;
}

std::uint64_t ZoPlatformUtil::GetCurResidentMemory()
{
    HOOK(this);
    return 0;
}

void ZoPlatformUtil::DownloadProgressCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    ZoLogMan::LogError({"DownloadProgressCallBack, msg = ", msg});
    // The message is the number of bytes as text. One that can't be read counts as 0, and the
    // state is still WORKING.
    downloadProgressCallback(
        {.state = HttpProc::WORK_STATE::WORKING, .curReceivedBytes = engine::Read<int>(msg).value_or(0)});
    ZoLogMan::LogError("DownloadProgressCallBack finish");
}

void ZoPlatformUtil::DownloadCompleteCallBack(const std::string& msg)
{
    HOOK_VOID(this, msg);
    // Only the number 1 means success; an unreadable message gives an empty optional, which
    // doesn't equal 1. The member is emptied before the call, so a stored callback runs at most
    // once.
    std::exchange(downloadCompleteCallback, nullptr)(engine::Read<int>(msg) == 1);
    downloadProgressCallback = nullptr;
}
