#include "platform/gameid.h"

#include "script/hook.h"

bool ZoGameIDUtil::IsUsedForOstrevanClient(GAME_ID id)
{
    HOOK(id);
    return id >= GAME_ID::OSTREVAN_RELEASE_PC && id <= GAME_ID::OSTREVAN_RELEASE_IOS;
}

bool ZoGameIDUtil::IsUsedForZMClient(GAME_ID id)
{
    HOOK(id);
    return id >= GAME_ID::KALMIRE_ZM_PC && id <= GAME_ID::KALMIRE_ZM_IOS;
}

bool ZoGameIDUtil::IsUsedForGoogleAndroid(GAME_ID id)
{
    HOOK(id);
    return false;
}

bool ZoGameIDUtil::IsUsedForUWA(GAME_ID id)
{
    HOOK(id);
    return false;
}
