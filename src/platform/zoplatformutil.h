#pragma once

#include "engine/core/component.h"
#include "foundation/config/stringsmap.h"
#include "net/http/webclient.h"

namespace engine
{
class HostActivity;
}
enum class MEMORY_LEVEL;

/// The client's questions to the device: its model, memory, clipboard, brightness and screen. The host answers them.
/// Tables in the content correct the screen and the notch of known devices. When the host fails, each operation gives a
/// default value.
class ZoPlatformUtil : public engine::Component
{
public:
    /// The instance, which lives as long as the program.
    static ZoPlatformUtil* Get();
    /// The phone's side of the program; null where there is none.
    static engine::HostActivity* GetJavaObject();

    bool GetHasDeviceSimulator();
    std::string GetDeviceName();
    std::string GetOS();
    std::string GetMac(); // lower case, without colons
    std::int64_t GetTotalMemery();
    std::int64_t GetUnUsedMemery();
    static int GetMaxCpuFreq();
    static std::string GetGpuType();
    static std::string GetSDKScreenDesc();
    static ::MEMORY_LEVEL CalcMemoryLv();
    static int GetIphoneDeviceGeneration();

    void SetLowBrightness();
    void RecoverBrightness();
    void CopyTextToSystemClipboard(const std::string& text);
    std::string GetTextFromSystemClipboard();

    // These are in pixels, or -1 when nobody can tell.
    int GetDeviceScreenWidth();
    int GetDeviceScreenHeight();
    /// The width of the screen without the notch, which is left out on both sides.
    int GetScreenSafeWidth();
    int GetScreenSafeHeight();
    int GetStatusBarHeight();
    /// The width in an entry "width_height" of the table.
    static int GetConfigScreenWidth(const std::string& entry);
    /// The height in an entry "width_height" of the table.
    static int GetConfigScreenHeight(const std::string& entry);
    /// The notch's size in an entry "size_?_height of the full screen" of the table.
    int GetConfigNotchHight(const std::string& entry);
    int GetFtdCutoutSize(int fullScreenHeight, int cutoutSize);
    bool IsDeviceSupportMSAA();

    /// True when the screen is in landscape left, false in landscape right.
    static bool GetDeviceOrientation();
    static void OnDeviceOrientationChanged(bool isLandscapeLeft);
    static void ToggleDeviceOrientationChanged();
    static void SetOnDeviceOrientationChangedCallback(const engine::Callback<void()>& callback);

    // There is no push service here, and downloads go through the updater.
    void DownloadAsyn(const std::string& url, const std::string& fileName,
                      const HttpProc::WebClient::DownloadCallBack& progress,
                      const engine::Callback<void(bool)>& complete);
    bool DownloadSyn(const std::string& url, const std::string& fileName);
    void CancelDownloadAsyn();
    void StopOrResumeJPush(bool stop);
    void GetIpv6Address(const std::string& host, int& addressFamily, std::string& ipv6Address);
    double GetBatterLevel();
    std::uint64_t GetCurResidentMemory();

    // The host calls these.
    void DownloadProgressCallBack(const std::string& msg);
    void DownloadCompleteCallBack(const std::string& msg);

    HttpProc::WebClient::DownloadCallBack downloadProgressCallback;
    engine::Callback<void(bool)> downloadCompleteCallback;

private:
    std::string _GetDeviceNameStr();
    int GetReservedWidth();
    int GetReservedHeight();
    // Each of these reads its table again.
    bool IsLoadCutoutConfig();
    bool IsLoadSafeAreaBottomConfig();
    StringsMap* GetLoadScreenSizeConf();
    StringsMap* GetLoadDeviceNotSupportMSAAConf();
    int GetScreenSize(bool isWidth);

    static engine::Ref<ZoPlatformUtil> mInstance;
    static inline bool mIsGetDeviceSimulator = false, hasSimulator = false;
    static inline bool msIsInitedCurDeviceOrientation = false, msIsCurDeviceOrientationLandscapeLeft = true;
    static inline engine::Callback<void()> msOnDeviceOrientationChangedCallback;

    int mStatusBarHeight = 0;
    StringsMap mLocalDevice, mLocalDeviceScreenSize, mLocalDeviceSafeAreaBottom, mLocalDeviceNotSupportMSAA;
    std::optional<bool> mIsDeviceSupportMSAA; // empty until the table could be read
};
