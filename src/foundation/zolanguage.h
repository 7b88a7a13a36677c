#pragma once

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

/// The language that the client speaks, and where its content lies. Paths of content in several languages are written
/// for ZH_CN; whoever loads such content asks GetPathByCurLanguage first.
class ZoLanguage
{
public:
    enum class ENUM_LANGUAGE_RES
    {
        LANGUAGE_RES_DEFAULT = 0,
        LANGUAGE_RES_FONT = 1,
        LANGUAGE_RES_CONFIG_TXT = 2,
        LANGUAGE_RES_UPDATE = 3,
        LANGUAGE_RES_VOICE = 4,
        LANGUAGE_RES_DATA_TXT = 5,
        LANGUAGE_RES_ALTAS = 6,
        LANGUAGE_RES_TEXTURE = 7
    };

    static constexpr char LAN_COMMON[] = "COMMON";
    static constexpr char LAN_ZH_CN[] = "ZH_CN";
    static constexpr char LAN_ZH_TW[] = "ZH_TW";
    static constexpr char LAN_EN[] = "EN";
    static constexpr char SDK_LAN_ZH_CH[] = "cn";
    static constexpr char SDK_LAN_ZH_TW[] = "zh";
    static constexpr char LANGUAGE_FILE_PATH[] = "Update/Language";
    static std::string LAN_DEFAULT();

    static std::string GetCurLanguage();
    static void SetCurLanguage(const std::string& language); // a name such as "EN"
    // An unlisted language gives the default one.
    static std::string SDKLanguage2ZoLanguage(const std::string& sdkLanguage);
    static std::string ZoLanguage2SDKLanguage(const std::string& language);

    /// The languages of the content; none when their list cannot be read.
    static std::optional<std::vector<std::string>> GetMultiLanguagePath();
    static bool IsLanguageActive(const std::string& language);

    /// The path in the current language; if there is no such file, in the default one; else the path as it is.
    static std::string GetPathByCurLanguage(const std::string& path, ENUM_LANGUAGE_RES kind);
    static bool IsLanguagePath(const std::string& path, ENUM_LANGUAGE_RES kind);
    static std::string GetPathWithLanguage(const std::string& path, const std::string& language,
                                           ENUM_LANGUAGE_RES kind);
    /// Whether there is content at exactly this path.
    static bool IsMultiLanguageAssetExist(const std::string& path, ENUM_LANGUAGE_RES kind);
    /// Whether a folder of this name holds atlases or textures that depend on the language.
    static bool IsAtlasOrTextureLanguageDirName(const std::string& folderName);

    /// How much of a language's content is still to be downloaded, for display.
    static std::string GetLanguagePackageSizeDesc(const std::string& language);

    /// Bytes still to be downloaded, by language.
    static inline std::unordered_map<std::string, std::int32_t> MultiLanguageDict;
    static inline std::vector<std::string> SPECIAL_ATLAS_PATH;

private:
    static void TellSdk(const std::string& language);

    static inline std::string CurLanguage; // empty until it is asked for
    static inline std::vector<std::string> msLanguages;
};
