/*
 * Offers ZoLanguage to scripts. Describe lists the operations, properties and constants, and two
 * objects at namespace scope hand that list and the nested enumeration over while the program
 * initialises its statics, so nothing here is called by name from elsewhere. MultiLanguageDict
 * goes through a pair of functions, because it is a variable and not a method.
 */
#include "foundation/zolanguage.h"

#include "script/class.h"

namespace
{

using Kind = ZoLanguage::ENUM_LANGUAGE_RES;

using SizeByLanguage = std::unordered_map<std::string, std::int32_t>;

// Returns a copy: changing the result leaves MultiLanguageDict as it was until SetSizes stores a
// table.
SizeByLanguage Sizes()
{
    return ZoLanguage::MultiLanguageDict;
}
// Replaces the table as a whole, so a language that is absent from the new one loses its entry.
void SetSizes(const SizeByLanguage& sizes)
{
    ZoLanguage::MultiLanguageDict = sizes;
}

void Describe(script::Members<ZoLanguage>& c)
{
    c.Operation("GetCurLanguage", &ZoLanguage::GetCurLanguage);
    c.Operation("SetCurLanguage", &ZoLanguage::SetCurLanguage);
    c.Operation("GetLanguagePackageSizeDesc", &ZoLanguage::GetLanguagePackageSizeDesc);
    c.Operation("GetPathByCurLanguage", &ZoLanguage::GetPathByCurLanguage);
    c.Operation("IsMultiLanguageAssetExist", &ZoLanguage::IsMultiLanguageAssetExist);
    c.Operation("IsAtlasOrTextureLanguageDirName", &ZoLanguage::IsAtlasOrTextureLanguageDirName);
    c.Operation("GetMultiLanguagePath", &ZoLanguage::GetMultiLanguagePath);
    // A function in C++ but a property here, with a getter alone.
    c.Property("LAN_DEFAULT", &ZoLanguage::LAN_DEFAULT);
    c.Property("MultiLanguageDict", &Sizes, &SetSizes);
    c.Constant("LAN_COMMON", ZoLanguage::LAN_COMMON);
    c.Constant("LAN_ZH_CN", ZoLanguage::LAN_ZH_CN);
    c.Constant("LAN_ZH_TW", ZoLanguage::LAN_ZH_TW);
    c.Constant("LAN_EN", ZoLanguage::LAN_EN);
    c.Constant("SDK_LAN_ZH_CH", ZoLanguage::SDK_LAN_ZH_CH);
    c.Constant("SDK_LAN_ZH_TW", ZoLanguage::SDK_LAN_ZH_TW);
    c.Constant("LANGUAGE_FILE_PATH", ZoLanguage::LANGUAGE_FILE_PATH);
}
const script::Class<ZoLanguage> offeredLanguage("ZoLanguage", Describe);

// Names and numbers repeat the header by hand, so a member added or renumbered there must be
// changed here too.
const bool enteredLanguageNames = engine::Enumeration::Enter<Kind>({{"LANGUAGE_RES_DEFAULT", 0},
                                                                    {"LANGUAGE_RES_FONT", 1},
                                                                    {"LANGUAGE_RES_CONFIG_TXT", 2},
                                                                    {"LANGUAGE_RES_UPDATE", 3},
                                                                    {"LANGUAGE_RES_VOICE", 4},
                                                                    {"LANGUAGE_RES_DATA_TXT", 5},
                                                                    {"LANGUAGE_RES_ALTAS", 6},
                                                                    {"LANGUAGE_RES_TEXTURE", 7}});
const script::Enumeration<Kind> kinds("ZoLanguage.ENUM_LANGUAGE_RES");

} // namespace
