/*
 * Keeps the current language and maps content paths to its variants. The choice comes from the SDK
 * or the preferences, is resolved on demand and stays in CurLanguage until SetCurLanguage clears
 * it. A path lookup swaps the language folder in the path and tests whether that asset exists,
 * first for the current language, then for the default one, and otherwise returns the path as
 * given. Which languages count as active is read from a text file into msLanguages.
 */
#include "foundation/zolanguage.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/core/application.h"
#include "engine/core/preferences.h"
#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "platform/sdk/sdkman.h"
#include "resources/zoresourceman.h"
#include "scene/cutscene/zoreelixman.h"
#include "script/hook.h"
#include "update/zoupdateutil.h"

#include <algorithm>

using engine::Object;
using Util = ZoEngineFileUtil;

namespace
{

constexpr char PREFERENCE[] = "CUR_LANGUAGE";

std::string WithSeparator(std::string path, char separator)
{
    std::replace_if(
        path.begin(), path.end(), [](char c) { return c == '/' || c == '&'; }, separator);
    return path;
}

/// Whether a folder has a name such as "Language_ZH_CN".
bool NamesLanguage(std::string_view folder)
{
    constexpr std::string_view MARK = Util::MULTI_LANGUAGE_PATH;
    // At least one character must follow the mark, and only letters and '_' may, so a part with a
    // dot or a digit is not taken for a language folder.
    return folder.size() > MARK.size() && folder.starts_with(MARK) &&
           std::all_of(folder.begin() + MARK.size(), folder.end(),
                       [](char c) { return c == '_' || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); });
}

std::string ToUpper(std::string text)
{
    // Changes ASCII letters only, whatever the locale.
    for (char& c : text)
        c = c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
    return text;
}

/// The overseas edition leaves the choice to its channel.
bool IsKeptBySdk()
{
    return ZoEngineUtil::IsOstrevanWithSDK();
}

std::string SdkLanguage()
{
    SDKMan* sdk = SDKMan::GetInstance();
    return sdk ? sdk->SDKGetLanguage() : "";
}

} // namespace

std::string ZoLanguage::LAN_DEFAULT()
{
    HOOK();
    return ZoEngineUtil::IsOstrevanChannel() ? LAN_EN : LAN_ZH_CN;
}

std::string ZoLanguage::GetCurLanguage()
{
    HOOK();
    if (!CurLanguage.empty())
        return CurLanguage;
    std::string language =
        IsKeptBySdk() ? SDKLanguage2ZoLanguage(SdkLanguage()) : engine::Preferences::GetText(PREFERENCE);
    // The default is cached like a stored choice, so later calls skip the SDK and the preferences.
    return CurLanguage = language.empty() ? LAN_DEFAULT() : std::move(language);
}

void ZoLanguage::SetCurLanguage(const std::string& language)
{
    HOOK_VOID(language);
    if (IsKeptBySdk())
        TellSdk(language);
    else
        engine::Preferences::SetText(PREFERENCE, language);
    // Cleared, not assigned, so that the next read takes what the SDK or the preferences hold. It
    // must come before the update texts are set, since they ask for the current language.
    CurLanguage.clear();
    ZoUpdateUtil::SetUpdateTextByLanguage();
}

void ZoLanguage::TellSdk(const std::string& language)
{
    HOOK_VOID(language);
    const std::string code = ZoLanguage2SDKLanguage(language);
    if (SDKMan* sdk = SDKMan::GetInstance())
        sdk->SDKSetLanguage(code);
    ZoLogMan::LogError({"Set Ostrevan SDK Language = ", code});
}

std::string ZoLanguage::SDKLanguage2ZoLanguage(const std::string& sdkLanguage)
{
    HOOK(sdkLanguage);
    ZoLogMan::LogMsg({"SDKLanguage2ZoLanguage sdkLanguage:", sdkLanguage});
    // The two Chinese codes have names of their own in the SDK; others only differ in case, so
    // "en" becomes "EN".
    const std::string language = sdkLanguage == SDK_LAN_ZH_CH   ? LAN_ZH_CN
                                 : sdkLanguage == SDK_LAN_ZH_TW ? LAN_ZH_TW
                                                                : ToUpper(sdkLanguage);
    if (IsLanguageActive(language))
        return language;
    // The SDK holds a language that isn't active, so the default is sent back to it and the update
    // texts are set again to match.
    if (IsKeptBySdk())
    {
        CurLanguage = LAN_DEFAULT(); // first, since the update texts ask for it while they are read
        TellSdk(CurLanguage);
        ZoUpdateUtil::SetUpdateTextByLanguage();
    }
    return LAN_DEFAULT();
}

std::string ZoLanguage::ZoLanguage2SDKLanguage(const std::string& language)
{
    HOOK(language);
    // An inactive language goes out as the default one, so the SDK isn't handed a code without
    // content.
    if (!IsLanguageActive(language))
        return engine::ToLower(LAN_DEFAULT());
    return language == LAN_ZH_CN ? SDK_LAN_ZH_CH : language == LAN_ZH_TW ? SDK_LAN_ZH_TW : engine::ToLower(language);
}

std::optional<std::vector<std::string>> ZoLanguage::GetMultiLanguagePath()
{
    HOOK();
    // Only a filled list is kept; after a failed or empty read the next call tries again.
    if (!msLanguages.empty())
        return msLanguages;
    const auto file = engine::Make<ZoTextFile>(engine::Encoding::UTF8);
    if (!file->OpenReadFromResources(LANGUAGE_FILE_PATH))
    {
        ZoLogMan::LogException({"load language file path :  ", LANGUAGE_FILE_PATH});
        ZoLogMan::LogErrorInEitorPack({"load language file path :  ", LANGUAGE_FILE_PATH});
        return std::nullopt;
    }
    // The list ends at the first empty line or the end of the text, so entries below a blank line
    // don't count. Duplicates are dropped and the order stays.
    for (auto line = file->ReadLine(); line && !line->empty(); line = file->ReadLine())
        if (std::find(msLanguages.begin(), msLanguages.end(), *line) == msLanguages.end())
            msLanguages.push_back(std::move(*line));
    return msLanguages;
}

bool ZoLanguage::IsLanguageActive(const std::string& language)
{
    HOOK(language);
    const auto languages = GetMultiLanguagePath();
    // If the list can't be read, no language is active, and the conversions to and from the SDK's
    // codes fall back to the default.
    return languages && std::find(languages->begin(), languages->end(), language) != languages->end();
}

std::string ZoLanguage::GetPathByCurLanguage(const std::string& path, ENUM_LANGUAGE_RES kind)
{
    HOOK(path, kind);
    // Paths are swapped only while the game plays, outside the cutscene editor, and only if they
    // have a language folder.
    if (!engine::Application::isPlaying || ZoReelixMan::Instance().bEditor || !IsLanguagePath(path, kind))
        return path;
    const std::string current = GetCurLanguage(), fallback = LAN_DEFAULT();
    std::string candidate = GetPathWithLanguage(path, current, kind);
    if (IsMultiLanguageAssetExist(candidate, kind))
        return candidate;
    // The default has just been tried, so a second test would give the same answer.
    if (current == fallback)
        return path;
    candidate = GetPathWithLanguage(path, fallback, kind);
    return IsMultiLanguageAssetExist(candidate, kind) ? candidate : path;
}

bool ZoLanguage::IsLanguagePath(const std::string& path, ENUM_LANGUAGE_RES kind)
{
    HOOK(path, kind);
    // Atlases and textures are recognised by one folder mark, the other kinds by either of two.
    if (kind == ENUM_LANGUAGE_RES::LANGUAGE_RES_ALTAS || kind == ENUM_LANGUAGE_RES::LANGUAGE_RES_TEXTURE)
        return path.find(Util::MULTI_LANGUAGE_ALTAS_PATH) != std::string::npos;
    return path.find(Util::MULTI_LANGUAGE_DIRNAME) != std::string::npos ||
           path.find(Util::MULTI_LANGUAGE_DIRPATH) != std::string::npos;
}

std::string ZoLanguage::GetPathWithLanguage(const std::string& path, const std::string& language,
                                            ENUM_LANGUAGE_RES kind)
{
    HOOK(path, language, kind);
    const std::string plain = WithSeparator(path, '&');
    std::string result;
    // Going to "EN", "Language_ZH_CN/Config/a.txt" becomes "&Language_EN&Config&a.txt". The '&' in
    // front of the first part is removed afterwards.
    for (const std::string_view part : engine::Split(plain, '&'))
        result += "&" + (NamesLanguage(part) ? Util::MULTI_LANGUAGE_PATH + language : std::string(part));
    result.erase(0, 1);

    // Update texts are loaded from the built-in resources, which take '/', so they leave before
    // the bundle rules below.
    if (kind == ENUM_LANGUAGE_RES::LANGUAGE_RES_UPDATE)
        return WithSeparator(std::move(result), '/');
    if (!ZoEngineUtil::IsLoadDBFromBundle())
        return result;
    if (kind == ENUM_LANGUAGE_RES::LANGUAGE_RES_DATA_TXT)
        return engine::Replace(result, Util::DBExt, Util::DBBytesExt);
    // Configuration texts change twice in this mode, in the extension and in the folder.
    if (kind == ENUM_LANGUAGE_RES::LANGUAGE_RES_CONFIG_TXT)
        return engine::Replace(engine::Replace(result, Util::TxtExt, Util::DBBytesExt), "Config&", "Config_DB&");
    return result;
}

bool ZoLanguage::IsMultiLanguageAssetExist(const std::string& path, ENUM_LANGUAGE_RES kind)
{
    HOOK(path, kind);
    // The test really loads the asset, since these texts don't go through the resource manager.
    if (kind == ENUM_LANGUAGE_RES::LANGUAGE_RES_UPDATE)
        return static_cast<bool>(engine::Resources::Load(path));
    const ZoResourceMan* resources = ZoEngineRoot::ResMgr();
    // Without a resource manager the asset counts as present, so GetPathByCurLanguage settles on
    // the current language.
    return !resources || resources->HasAsset(path);
}

bool ZoLanguage::IsAtlasOrTextureLanguageDirName(const std::string& folderName)
{
    HOOK(folderName);
    // The common mark only has to end the name, while the special folders must match in full.
    return folderName.ends_with(Util::MULTI_LANGUAGE_ALTAS_PATH) ||
           std::find(SPECIAL_ATLAS_PATH.begin(), SPECIAL_ATLAS_PATH.end(), folderName) != SPECIAL_ATLAS_PATH.end();
}

std::string ZoLanguage::GetLanguagePackageSizeDesc(const std::string& language)
{
    HOOK(language);
    ZoLogMan::LogMsg({"GetCurLanguageSize  language ", language});
    if (language.empty())
        return {};
    const auto entry = MultiLanguageDict.find(language);
    // A language without an entry is shown with size 0; only an empty language gives an empty
    // text.
    const std::int32_t size = entry == MultiLanguageDict.end() ? 0 : entry->second;
    ZoLogMan::LogMsg({"GetCurLanguageSize  size ", size});
    return ZoUpdateUtil::GetSizeString(size, true);
}
