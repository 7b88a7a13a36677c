#pragma once

/// The editions of the game, each with the device it is built for. Folders on the servers have these names.
enum class GAME_ID
{
    NONE = -1,
    PC_INTRANET_PUBLISH = 1,
    ANDROID_INTRANET_PUBLISH = 2,
    IOS_INTRANET_PUBLISH = 3,
    PC_PACK_DEVELOPMENT = 4,
    ANDROID_PACK_DEVELOPMENT = 5,
    IOS_PACK_DEVELOPMENT = 6,
    PC_DRAVIK = 7,
    ANDROID_DRAVIK = 8,
    PC_VARNE_UPGRADE = 9,
    ANDROID_VARNE_UPGRADE = 10,
    IOS_VARNE_UPGRADE = 11,
    PC_URP = 12,
    ANDROID_URP = 13,
    IOS_URP = 14,
    PC_ALPHA = 15,
    ANDROID_ALPHA = 16,
    PC_INTRANET_TEST = 17,
    ANDROID_INTRANET_TEST = 18,
    PC_BETA = 19,
    ANDROID_BETA = 20,
    KALMIRE_ZM_PC = 4101,
    KALMIRE_ZM_ANDROID = 4102,
    KALMIRE_ZM_IOS = 4103,
    OSTREVAN_RELEASE_PC = 4511,
    OSTREVAN_RELEASE_ANDROID = 4512,
    OSTREVAN_RELEASE_IOS = 4513
};

class ZoGameIDUtil
{
public:
    static bool IsUsedForOstrevanClient(GAME_ID id);
    static bool IsUsedForZMClient(GAME_ID id);
    static bool IsUsedForGoogleAndroid(GAME_ID id);
    static bool IsUsedForUWA(GAME_ID id);
};
