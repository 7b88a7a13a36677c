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

/// The common part of all updaters and their dialogs: the names of their files, their texts, and what they ask of the
/// device.
class ZoUpdateUtil
{
public:
    static inline std::string GameName = "pluvo"; // the game's folder on the servers
    /// The public key with which version files must be signed. It is a build setting; while it is empty, any version
    /// file is accepted.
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

    // The default content server. The addresses in use come from ZoPlatformMan.
    static constexpr char HTTP_STR[] = "http://", HTTPS_STR[] = "https://";
    static constexpr char CLB_DOWNLOAD_URL[] = "127.0.0.1", CLB_DOWNLOAD_PORT[] = "80";
    static constexpr char CDN_DOWNLOAD_URL[] = "127.0.0.1", CDN_DOWNLOAD_PORT[] = "80";
    static constexpr char SECOND_CDN_DOWNLOAD_URL[] = "127.0.0.1", SECOND_CDN_DOWNLOAD_PORT[] = "80";

    // The files of each updater. The temporary one is the server's version file.
    static std::string UPDATE_PROGRESS_FILE();
    static std::string UPDATE_LOCAL_VERSION_FILE();
    static std::string UPDATE_TMP_FILE();
    static std::string UPDATE_INGAME_PROGRESS_FILE();
    static std::string UPDATE_INGAME_LOCAL_VERSION_FILE();
    static std::string UPDATE_INGAME_TMP_FILE();
    static std::string UPDATE_BEFOREGAME_PROGRESS_FILE();
    static std::string UPDATE_BEFOREGAME_LOCAL_VERSION_FILE();
    static std::string UPDATE_BEFOREGAME_TMP_FILE();
    /// Whether the updaters have a file of this name in an update folder. Content must not take its place.
    static bool IsOwnFile(std::string_view name);

    /// A text of the update screens, which are built in; nothing for a missing key.
    static std::optional<std::string> GetText(const std::string& key);
    static void SetUpdateTextByLanguage();
    /// A text of the update screens that a patch can change. It must not be asked before the resources have started,
    /// since the table is looked for only once.
    static std::optional<std::string> GetUpdateText(const std::string& key);
    static StringsMap& GetLocalDeviceScreenMap();
    /// A size as a text: "512B", "1.5KB", "20.0MB".
    static std::string GetSizeString(std::int64_t numbytes, bool appendUnit);

    static bool IsMemeryEnough();
    static bool IsCurrentNetworkWiFi();
    static bool IsNetworkReachable();
    static bool IsSmallPackage();
    static bool IsNeedPrepareMovieInIphone();

    /// The installed version, as it was when first asked for.
    static std::string GetLocalVersionString();
    static engine::RenderTexture* GetUpdateRenderTexture();

    // These are for the download of a small package while the game runs. An asset stands for its bundle.
    /// Starts the download, also over a mobile network.
    static void StartUpdateInGameDownload();
    static void EndUpdateInGameDownload();
    static std::string GetBundleName(const std::string& assetName);
    static bool DownloadBundleSyncByAssetName(const std::string& assetName);
    static void DownloadBundleAsyncByAssetName(const std::string& assetName,
                                               const engine::Callback<void(bool succeeded)>& callback);
    // These two only know what the start-up update has left for later.
    static std::int32_t GetUpdateInGameBundleSize(const std::string& assetName);
    static bool IsAssetNeedDownload(const std::string& assetName);
    // These two are in bytes.
    static float GetUpdateInGameAlreadyDownloadSize();
    static float GetUpdateInGameTotalSize();

    /// Sets the largest speeds in KiB a second; 0 for no limit.
    static void SetInGameUpdateDownloadSpeed(std::int32_t uploadmax, std::int32_t downloadmax);

private:
    static inline std::optional<StringsMap> msTextMap, msUpdateTextMap, msLocalDeviceScreenMap;
};
