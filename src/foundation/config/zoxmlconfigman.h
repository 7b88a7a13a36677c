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

    /// Loads all configurations. False at the first that cannot be loaded, which is logged.
    bool Init();
    /// Makes an empty configuration, and gives the path of its file. Null and an empty path for an unknown type.
    Config CreateConfig(ConfigType type, std::string& pathName);
    /// The configuration of a type; null until it is loaded. It throws if `T` is not its class.
    template <class T>
    engine::Ref<T> GetConfig(ConfigType type) const
    {
        const Config& config = mXmlConfigs.at(static_cast<std::size_t>(type));
        return config ? &dynamic_cast<T&>(*config) : nullptr;
    }

private:
    std::array<Config, static_cast<std::size_t>(ConfigType::Count)> mXmlConfigs;
};
