#pragma once

#include "engine/core/callback.h"
#include "foundation/config/stringsmap.h"

#include <cstdint>
#include <optional>
#include <string>

namespace engine
{
class RenderTexture;
}

/// What all updaters and their dialogs share: the names of their files, their texts, and what they ask of the device.
class ZoUpdateUtil
{
public:
    static inline std::string GameName = "pluvo"; // the game's folder on the servers
    /// A build setting: version files must be signed with its private half. Empty: any is taken.
    static inline std::string PublicKey;

    static constexpr char VersionName[] = "version.txt";
    static constexpr char SmallPackageVersionName[] = "smallpackageversion.txt";
    static constexpr char DiffPackageVersionName[] = "diffpackageversion.txt";
    static constexpr char TempPackageVersionName[] = "temppackageversion.txt";
    static constexpr char NextVersionName[] = "nextversion.txt";
    static constexpr char DOWNLOAD_FINISH_MARK_FILE_NAME[] = "finish.txt";
    static constexpr char PROGRESS_FILE_NAME[] = "progress.txt";
    static constexpr char PENDING_FILE_NAME[] = "pending.txt";
    static constexpr char LOCAL_DEVICE_SCREEN_CONF[] = "Update/local_device_screen_size";
    static constexpr double KILOBYTE = 1024, MEGABYTE = 1048576;

    // A default content server. The addresses in use come from ZoPlatformMan.
    static constexpr char HTTP_STR[] = "http://", HTTPS_STR[] = "https://";
    static constexpr char CLB_DOWNLOAD_URL[] = "127.0.0.1", CLB_DOWNLOAD_PORT[] = "80";
    static constexpr char CDN_DOWNLOAD_URL[] = "127.0.0.1", CDN_DOWNLOAD_PORT[] = "80";
    static constexpr char SECOND_CDN_DOWNLOAD_URL[] = "127.0.0.1", SECOND_CDN_DOWNLOAD_PORT[] = "80";

    // Each updater's own files. The temporary one is the server's version file.
    static std::string UPDATE_PROGRESS_FILE();
    static std::string UPDATE_LOCAL_VERSION_FILE();
    static std::string UPDATE_TMP_FILE();
    static std::string UPDATE_INGAME_PROGRESS_FILE();
    static std::string UPDATE_INGAME_LOCAL_VERSION_FILE();
    static std::string UPDATE_INGAME_TMP_FILE();
    static std::string UPDATE_BEFOREGAME_PROGRESS_FILE();
    static std::string UPDATE_BEFOREGAME_LOCAL_VERSION_FILE();
    static std::string UPDATE_BEFOREGAME_TMP_FILE();
    /// Whether content of this name, in an update folder, would take the place of a file that the updaters keep there.
    static bool IsOwnFile(std::string_view name);

    /// A text of the update screens, which are built in; none for a missing key.
    static std::optional<std::string> GetText(const std::string& key);
    static void SetUpdateTextByLanguage();
    /// A text that a patch can change. Not before the resources have started: the table is only looked for once.
    static std::optional<std::string> GetUpdateText(const std::string& key);
    static StringsMap& GetLocalDeviceScreenMap();
    /// "512B", "1.5KB", "20.0MB"
    static std::string GetSizeString(std::int64_t numbytes, bool appendUnit);

    static bool IsMemeryEnough();
    static bool IsCurrentNetworkWiFi();
    static bool IsNetworkReachable();
    static bool IsSmallPackage();
    static bool IsNeedPrepareMovieInIphone();

    /// As it was when first asked for.
    static std::string GetLocalVersionString();
    static engine::RenderTexture* GetUpdateRenderTexture();

    // A small package's download while the game runs. Assets stand for their bundles.
    /// Also on a mobile network.
    static void StartUpdateInGameDownload();
    static void EndUpdateInGameDownload();
    static std::string GetBundleName(const std::string& assetName);
    static bool DownloadBundleSyncByAssetName(const std::string& assetName);
    static void DownloadBundleAsyncByAssetName(const std::string& assetName,
                                               const engine::Callback<void(bool succeeded)>& callback);
    // These two know only of what the start-up update has left for later.
    static std::int32_t GetUpdateInGameBundleSize(const std::string& assetName);
    static bool IsAssetNeedDownload(const std::string& assetName);
    // Bytes.
    static float GetUpdateInGameAlreadyDownloadSize();
    static float GetUpdateInGameTotalSize();
    /// KiB a second; 0: none.
    static void SetInGameUpdateDownloadSpeed(std::int32_t uploadmax, std::int32_t downloadmax);

private:
    static inline std::optional<StringsMap> msTextMap, msUpdateTextMap, msLocalDeviceScreenMap;
};
