#pragma once

#include "engine/core/counted.h"
#include "foundation/config/stringsmap.h"

#include <memory>
#include <optional>

/// The client's own configuration table.
class ZoCommonConfigMan : public engine::Watched
{
public:
    static constexpr char CS_CLINET_CONF[] = "Assets&Resources&Config&cs_client_conf.txt";

    static ZoCommonConfigMan& Instance();

    /// Reads the table. False when there is none; look-ups then find nothing.
    bool Init();
    /// The text of a key. For a missing key see StringsMap::GetString.
    std::optional<std::string> GetClientConfigText(const std::string& key);

private:
    static inline std::unique_ptr<ZoCommonConfigMan> msInstance;

    StringsMap mClientConfMap;
};
