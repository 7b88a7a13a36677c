/*
 * Gives the engine the names and numbers of GAME_ID and sorts ids into families of clients. The
 * family tests compare numbers and not names, so they depend on how the ids are numbered.
 */
#include "platform/gameid.h"

#include "engine/core/type.h"
#include "script/hook.h"

// The variable exists so that its initializer runs at program start and enters the table. The
// numbers form separate blocks: 1 to 20, 4101 to 4103 and 4511 to 4513, with -1 for no id. The
// range tests below need the last two blocks to stay unbroken and free of foreign ids.
static const bool enteredGameIds = engine::Enumeration::Enter<GAME_ID>({{"NONE", -1},
                                                                        {"PC_INTRANET_PUBLISH", 1},
                                                                        {"ANDROID_INTRANET_PUBLISH", 2},
                                                                        {"IOS_INTRANET_PUBLISH", 3},
                                                                        {"PC_PACK_DEVELOPMENT", 4},
                                                                        {"ANDROID_PACK_DEVELOPMENT", 5},
                                                                        {"IOS_PACK_DEVELOPMENT", 6},
                                                                        {"PC_DRAVIK", 7},
                                                                        {"ANDROID_DRAVIK", 8},
                                                                        {"PC_VARNE_UPGRADE", 9},
                                                                        {"ANDROID_VARNE_UPGRADE", 10},
                                                                        {"IOS_VARNE_UPGRADE", 11},
                                                                        {"PC_URP", 12},
                                                                        {"ANDROID_URP", 13},
                                                                        {"IOS_URP", 14},
                                                                        {"PC_ALPHA", 15},
                                                                        {"ANDROID_ALPHA", 16},
                                                                        {"PC_INTRANET_TEST", 17},
                                                                        {"ANDROID_INTRANET_TEST", 18},
                                                                        {"PC_BETA", 19},
                                                                        {"ANDROID_BETA", 20},
                                                                        {"KALMIRE_ZM_PC", 4101},
                                                                        {"KALMIRE_ZM_ANDROID", 4102},
                                                                        {"KALMIRE_ZM_IOS", 4103},
                                                                        {"OSTREVAN_RELEASE_PC", 4511},
                                                                        {"OSTREVAN_RELEASE_ANDROID", 4512},
                                                                        {"OSTREVAN_RELEASE_IOS", 4513}});

bool ZoGameIDUtil::IsUsedForOstrevanClient(GAME_ID id)
{
    HOOK(id);
    // Both ends count: by the table's numbers 4511, 4512 and 4513 give true, 4510 and 4514 false.
    // A new id of this family outside that range would need a change here.
    return id >= GAME_ID::OSTREVAN_RELEASE_PC && id <= GAME_ID::OSTREVAN_RELEASE_IOS;
}

bool ZoGameIDUtil::IsUsedForZMClient(GAME_ID id)
{
    HOOK(id);
    // True for 4101 to 4103 by the table's numbers. NONE and the ids from 1 to 20 lie below the
    // range, and the 4511 block lies above it.
    return id >= GAME_ID::KALMIRE_ZM_PC && id <= GAME_ID::KALMIRE_ZM_IOS;
}

bool ZoGameIDUtil::IsUsedForGoogleAndroid(GAME_ID id)
{
    HOOK(id);
    // Past the hook the answer doesn't depend on the id, so the Android ids in the table give
    // false as well.
    return false;
}

bool ZoGameIDUtil::IsUsedForUWA(GAME_ID id)
{
    HOOK(id);
    // As above, the id is used only by the hook.
    return false;
}
