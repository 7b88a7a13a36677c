/*
 * Creates the shared instance on first use, fills its table in Init and answers look-ups from that
 * table, so Init has to come first.
 */
#include "foundation/config/zocommonconfigman.h"

#include "script/hook.h"

ZoCommonConfigMan& ZoCommonConfigMan::Instance()
{
    HOOK_REF();
    if (!msInstance)
        msInstance = std::make_unique<ZoCommonConfigMan>();
    return *msInstance;
}

bool ZoCommonConfigMan::Init()
{
    HOOK(this);
    return mClientConfMap.LoadData(CS_CLINET_CONF);
}

std::optional<std::string> ZoCommonConfigMan::GetClientConfigText(const std::string& key)
{
    HOOK(this, key);
    const std::string* text = mClientConfMap.GetString(key);
    // Hands out a copy, which stays valid when the table changes.
    return text ? std::optional(*text) : std::nullopt;
}
