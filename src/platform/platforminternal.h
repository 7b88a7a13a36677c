#pragma once

#include <cstdint>
#include <optional>
#include <string>

enum class PACKAGE_TYPE
{
    INVALID = -1,
    SMALL_PACKAGE_NO_RES = 0,
    SMALL_PACKAGE = 1,
    NORMAL_PACKAGE = 2,
    NORMAL_PACKAGE_NO_RES = 3,
    NORMAL_PACKAGE_1_8_G_RES = 4
};

/// Switches for development and tuning.
class PlatformInternal
{
public:
    /// The path of "debugconf.txt" in the persistent data folder, as that was when first asked.
    static std::string& DEBUG_CONFIG_FILE();

    static inline bool MultiPackTest = false;
    static inline bool ForceNoWifi = false;
    static inline bool SkipAccessServerList = false;
    static inline bool iPhoneXScreenTest = false;
    static inline std::uint32_t BranchVersion = 0; // 0 stands for 1
    static inline bool UseLocalLua = false;
    static inline bool UseLocalData = false;
    static inline int MaxBundleLoadCount = 3;
    static inline int MaxAssetLoadCount = 3;
    static inline bool SoundMute = false;
    static inline int DefaultLine = 0;
    static inline bool SkipCheckGameVersion = true;
    static inline float ZoLogoShowTime = 0;   // seconds; 0 skips the logo
    static inline float ZoHealthShowTime = 0; // seconds; 0 skips the notice
    static inline bool ForceDravikToNormal = false;
    static inline bool UseDebugInitTime = false;
    static inline bool IsDebugMode = false;
    static inline bool ForceNoPanelBackgroundEffect = false;
    static inline float BundleDelayLoadMaxRandomTime = 0; // seconds
    static inline float AssetDelayLoadMaxRandomTime = 0;  // seconds
    static inline bool LoadNewPbrSkin = false;
    // These tell the platform who asks, when no channel SDK is used.
    static inline std::optional<std::string> GID = "0";
    static inline std::optional<std::string> PID = "0";
    static inline int ZoAppVersion = -1;                              // from 1 on it replaces the package's own
    static inline ::PACKAGE_TYPE PackageType = PACKAGE_TYPE::INVALID; // any other value replaces the package's own
    static inline std::uint32_t ResourceVersion = 0;
};
