/*
 * Works out where the start-up, in-game and before-game updates keep their files, which names
 * belong to the updater, and the texts, sizes and device facts that an update needs. Paths are put
 * together anew at each call from a directory and a fixed name. The text tables are shared and
 * filled on first use, so SetUpdateTextByLanguage has to run again after a change of language.
 */
#include "update/zoupdateutil.h"

#include "diagnostics/zologman.h"
#include "engine/services/cipher.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "platform/buildsettings.h"
#include "platform/platforminternal.h"
#include "script/hook.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/versions/zopackageman.h"

#include <algorithm>

#include <fnmatch.h>

namespace
{

constexpr char SERVER_VERSION_FILE_NAME[] = "tmpfile";
constexpr int LEAST_MEMORY = 700; // MB

/// Whether signatures can be compared with that key. None at all is allowed.
bool IsPublicKey(const std::string& key)
try
{
    // The result is dropped. The empty message and signature serve only to have the key read, and
    // an exception tells that it cannot be used.
    if (!key.empty())
        engine::VerifyEd25519(key, {}, {});
    return true;
}
catch (const std::exception&)
{
    return false;
}

// Nothing here reads this value; it exists so that its initializer hands the setting and its test
// to BuildSettings.
const bool enteredPublicKey = BuildSettings::Enter("UpdatePublicKey", ZoUpdateUtil::PublicKey, IsPublicKey);

std::optional<std::string> TextIn(StringsMap& table, const std::string& key)
{
    // The text is copied, so it outlives a table that is loaded again or replaced.
    const std::string* const text = table.GetString(key);
    return text ? std::optional(*text) : std::nullopt;
}

} // namespace

std::string ZoUpdateUtil::UPDATE_PROGRESS_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_DIRECTORY() + PROGRESS_FILE_NAME;
}

std::string ZoUpdateUtil::UPDATE_LOCAL_VERSION_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_DIRECTORY() + VersionName;
}

std::string ZoUpdateUtil::UPDATE_TMP_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_DIRECTORY() + SERVER_VERSION_FILE_NAME;
}

std::string ZoUpdateUtil::UPDATE_INGAME_PROGRESS_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY() + PROGRESS_FILE_NAME;
}

// Unlike the start-up update, this one and the one before the game keep their local list under the
// small package's name.
std::string ZoUpdateUtil::UPDATE_INGAME_LOCAL_VERSION_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY() + SmallPackageVersionName;
}

std::string ZoUpdateUtil::UPDATE_INGAME_TMP_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY() + SERVER_VERSION_FILE_NAME;
}

std::string ZoUpdateUtil::UPDATE_BEFOREGAME_PROGRESS_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY() + PROGRESS_FILE_NAME;
}

std::string ZoUpdateUtil::UPDATE_BEFOREGAME_LOCAL_VERSION_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY() + SmallPackageVersionName;
}

std::string ZoUpdateUtil::UPDATE_BEFOREGAME_TMP_FILE()
{
    HOOK();
    return ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY() + SERVER_VERSION_FILE_NAME;
}

bool ZoUpdateUtil::IsOwnFile(std::string_view name)
{
    constexpr std::string_view HALF_WRITTEN = ".part", OF_A_LANGUAGE = "_version.txt";
    constexpr std::string_view NAMES[] = {VersionName,       SmallPackageVersionName, DOWNLOAD_FINISH_MARK_FILE_NAME,
                                          PENDING_FILE_NAME, PROGRESS_FILE_NAME,      SERVER_VERSION_FILE_NAME};
    // Only the first part of a path counts, so whatever lies in a folder with an own name is own
    // too. A half-written file is judged by its name without the ending.
    name = name.substr(0, name.find_first_of("/\\"));
    if (name.ends_with(HALF_WRITTEN))
        name.remove_suffix(HALF_WRITTEN.size());
    // What stands before the ending must have no small letter: ZH_CN_version.txt is own,
    // my_version.txt is not. With nothing before it, the name is own as well.
    if (name.ends_with(OF_A_LANGUAGE))
        return std::ranges::none_of(name.substr(0, name.size() - OF_A_LANGUAGE.size()),
                                    [](char c) { return c >= 'a' && c <= 'z'; });
    // fnmatch returns 0 for a match. It needs a terminated string, which a view does not promise,
    // hence the copy.
    return std::ranges::count(NAMES, name) > 0 ||
           ::fnmatch(ZoHttpDownloadMan::TEMPORARY_FILES, std::string(name).c_str(), 0) == 0;
}

// Texts

void ZoUpdateUtil::SetUpdateTextByLanguage()
{
    HOOK_VOID();
    const std::string path = ZoLanguage::GetPathByCurLanguage("Update/Language/Language_ZH_CN/UpdateText",
                                                              ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_UPDATE);
    msTextMap.emplace().LoadDataFromResource(path);
    msUpdateTextMap.reset(); // its texts are in the old language
}

std::optional<std::string> ZoUpdateUtil::GetText(const std::string& key)
{
    HOOK(key);
    if (!msTextMap)
        SetUpdateTextByLanguage();
    return msTextMap ? TextIn(*msTextMap, key) : std::nullopt; // a script may have run in the loader's place
}

std::optional<std::string> ZoUpdateUtil::GetUpdateText(const std::string& key)
{
    HOOK(key);
    // Loaded once, at the first key. After a failure an empty table stays, so the error is logged
    // once and each key gives no text.
    if (!msUpdateTextMap &&
        !msUpdateTextMap.emplace().LoadData("Assets&Resources&Config&Language&Language_ZH_CN&update_text.txt"))
    {
        ZoLogMan::LogException("update_text string load error!");
        msUpdateTextMap.emplace(); // or each key would be looked for in the missing database
    }
    return TextIn(*msUpdateTextMap, key);
}

StringsMap& ZoUpdateUtil::GetLocalDeviceScreenMap()
{
    HOOK_REF();
    if (!msLocalDeviceScreenMap)
        msLocalDeviceScreenMap.emplace();
    // Loaded again at each call, unlike the texts. The reference handed out earlier is to the same
    // table, so its content may change with the next call.
    msLocalDeviceScreenMap->LoadDataFromResource(LOCAL_DEVICE_SCREEN_CONF);
    return *msLocalDeviceScreenMap;
}

std::string ZoUpdateUtil::GetSizeString(std::int64_t numbytes, bool appendUnit)
{
    HOOK(numbytes, appendUnit);
    const auto bytes = static_cast<double>(numbytes);
    // The limits belong to the smaller unit: exactly KILOBYTE is still shown in B, and exactly
    // MEGABYTE in KB. One and a half times MEGABYTE gives 1.5MB, or just 1.5 without the unit.
    // Nothing larger than MB is used.
    if (bytes <= KILOBYTE)
        return engine::Text(bytes) + (appendUnit ? "B" : "");
    if (bytes <= MEGABYTE)
        return engine::Fixed(bytes / KILOBYTE, 1) + (appendUnit ? "KB" : "");
    return engine::Fixed(bytes / MEGABYTE, 1) + (appendUnit ? "MB" : "");
}

// The device and the package

bool ZoUpdateUtil::IsMemeryEnough()
{
    HOOK();
    return engine::DeviceInfo::Current().memory >= LEAST_MEMORY;
}

bool ZoUpdateUtil::IsCurrentNetworkWiFi()
{
    HOOK();
    // ForceNoWifi counts only here. IsNetworkReachable ignores it, so the device then appears to
    // be on a network that is not Wi-Fi.
    return !PlatformInternal::ForceNoWifi &&
           engine::DeviceInfo::Current().NetworkNow() == engine::DeviceInfo::Network::LOCAL_AREA;
}

bool ZoUpdateUtil::IsNetworkReachable()
{
    HOOK();
    return engine::DeviceInfo::Current().NetworkNow() != engine::DeviceInfo::Network::NONE;
}

bool ZoUpdateUtil::IsSmallPackage()
{
    HOOK();
    const ZoPackageMan* const package = ZoEngineRoot::PackageMan();
    // Without a package manager the answer is false, and then the update in the game does not
    // start.
    return package && package->IsSmallPackage();
}

bool ZoUpdateUtil::IsNeedPrepareMovieInIphone()
{
    HOOK();
    return false;
}
