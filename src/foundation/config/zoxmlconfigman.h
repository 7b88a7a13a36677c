#pragma once

#include "foundation/config/zoxmlconfigbase.h"

#include <array>

/// Holds one configuration of each type that is read from XML.
class ZoXmlConfigMan
{
public:
    enum class ConfigType
    {
        UIRejectConf = 0,
        Count = 1
    };
    using Config = engine::Ref<ZoXmlConfigBase>;

    static constexpr char UI_REJECT_CONF[] = "Assets&Resources&Config&UIRejectConf.xml";

    static ZoXmlConfigMan& Instance();

    /// Loads them all; false, with an error line, at the first that cannot be loaded.
    bool Init();
    /// None, and an empty path, for what is no type.
    Config CreateConfig(ConfigType type, std::string& pathName);
    /// None until it is loaded. Another class than the configuration's throws.
    template <class T>
    engine::Ref<T> GetConfig(ConfigType type) const
    {
        const Config& config = mXmlConfigs.at(static_cast<std::size_t>(type));
        return config ? &dynamic_cast<T&>(*config) : nullptr;
    }

private:
    std::array<Config, static_cast<std::size_t>(ConfigType::Count)> mXmlConfigs;
};
