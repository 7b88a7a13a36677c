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

const std::string* ZoCommonConfigMan::GetClientConfigText(const std::string& key)
{
    HOOK(this, key);
    return mClientConfMap.GetString(key);
}
