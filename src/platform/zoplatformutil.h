#pragma once

#include "engine/core/component.h"
#include "foundation/config/stringsmap.h"
#include "net/http/webclient.h"

namespace engine
{
class HostActivity;
}
enum class MEMORY_LEVEL;

/// What the client asks of the device: its model, memory, clipboard, brightness and screen. The host answers; tables in
/// the content correct screen and notch of known devices. Where the host fails, each operation has a value of its own.
class ZoPlatformUtil : public engine::Component
{
public:
    /// Lives as long as the process.
    static ZoPlatformUtil* Get();
    /// None where there is no host.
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

    // Pixels; -1 when nobody can tell.
    int GetDeviceScreenWidth();
    int GetDeviceScreenHeight();
    /// The width less the notch on both sides.
    int GetScreenSafeWidth();
    int GetScreenSafeHeight();
    int GetStatusBarHeight();
    /// "width_height"
    static int GetConfigScreenWidth(const std::string& entry);
    static int GetConfigScreenHeight(const std::string& entry);
    /// "size_?_height of the full screen"
    int GetConfigNotchHight(const std::string& entry);
    int GetFtdCutoutSize(int fullScreenHeight, int cutoutSize);
    bool IsDeviceSupportMSAA();

    /// True for landscape left.
    static bool GetDeviceOrientation();
    static void OnDeviceOrientationChanged(bool isLandscapeLeft);
    static void ToggleDeviceOrientationChanged();
    static void SetOnDeviceOrientationChangedCallback(const engine::Callback<void()>& callback);

    // This platform downloads through the updater and has no push service.
    void DownloadAsyn(const std::string& url, const std::string& fileName,
                      const HttpProc::WebClient::DownloadCallBack& progress,
                      const engine::Callback<void(bool)>& complete);
    bool DownloadSyn(const std::string& url, const std::string& fileName);
    void CancelDownloadAsyn();
    void StopOrResumeJPush(bool stop);
    void GetIpv6Address(const std::string& host, int& addressFamily, std::string& ipv6Address);
    double GetBatterLevel();
    std::uint64_t GetCurResidentMemory();

    // What the host tells
    void DownloadProgressCallBack(const std::string& msg);
    void DownloadCompleteCallBack(const std::string& msg);

    HttpProc::WebClient::DownloadCallBack downloadProgressCallback;
    engine::Callback<void(bool)> downloadCompleteCallback;

private:
    std::string _GetDeviceNameStr();
    int GetReservedWidth();
    int GetReservedHeight();
    // Each reads its table anew.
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
    std::optional<bool> mIsDeviceSupportMSAA; // none until the table could be read
};
