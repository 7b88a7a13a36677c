/*
 * Creates, loads and keeps the XML configurations, one per ConfigType. Init walks the slots by
 * index, lets CreateConfig supply the empty object and its path, and fills the object from the
 * content. Until Init has run, the slots are null.
 */
#include "foundation/config/zoxmlconfigman.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"
#include "foundation/contentassets.h"
#include "ui/dialog/rules/uirejectconf.h"

ZoXmlConfigMan& ZoXmlConfigMan::Instance()
{
    static ZoXmlConfigMan instance;
    return instance;
}

ZoXmlConfigMan::Config ZoXmlConfigMan::CreateConfig(ConfigType type, std::string& pathName)
{
    Config config = type == ConfigType::UIRejectConf ? engine::Make<UIRejectConf>() : nullptr;
    pathName = config ? UI_REJECT_CONF : "";
    return config;
}

bool ZoXmlConfigMan::Init()
{
    // Indexed by ConfigType for the log, so a new type needs its name here at the same position.
    static constexpr const char* NAMES[] = {"UIRejectConf"};
    for (std::size_t i = 0; i < mXmlConfigs.size(); ++i)
        try
        {
            std::string path;
            const Config config = CreateConfig(static_cast<ConfigType>(i), path);
            if (!config)
                continue;
            if (!config->LoadData(LoadContent<engine::TextAsset>(path)))
            {
                ZoLogMan::LogError({"Load xml config error : ", NAMES[i]});
                return false;
            }
            // Stored only after a successful load, so a failed configuration never shows up half
            // read; slots filled before it keep theirs.
            mXmlConfigs[i] = config;
        }
        catch (const std::exception& error)
        {
            ZoLogMan::LogError({"Load xml config error : ", NAMES[i], "\n", error.what()});
            return false;
        }
    return true;
}
