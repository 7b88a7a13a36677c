#pragma once

#include "frame/zoengineroot.h"
#include "platform/gameid.h"

#include <optional>

/// The edition and the addresses of its services. A deployment gives its addresses and keys in the build settings
/// (buildsettings.h). Developers change single values in "debugconf.txt" (platformlogic.h). An address may be https:
/// the certificate and the host's name are then always checked.
class Platform
{
public:
    static inline GAME_ID GameID = GAME_ID::KALMIRE_ZM_ANDROID;
    static inline int ZoBIGameID = 310;
    static inline RES_LOAD_TYPE CurResLoadType = RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE;
    static inline bool SkipUpdate = false;
    static inline bool ForceNoSDK = false;
    static inline bool EnableLuaDebug = false;
    static inline LOG_TYPE LogType = LOG_TYPE::LOG_NO;

    static inline bool SkipAccessServerPlatform = false; // the local addresses below are used
    static inline std::string ServerPlatformURL = "http://127.0.0.1:25010/opc/init/env";
    static inline std::string ServerListURL = "http://127.0.0.1:25010/opc/server/list/v1?tsSta=1&";
    static inline std::string NoticeURL = "http://127.0.0.1:25010/opc/announcement/getAnnouncement";
    static inline std::string SLBAddress = "http://127.0.0.1:8198"; // the server that lists the versions
    static inline std::string CDNAddress = "http://127.0.0.1:8198"; // the servers with the content, separated by ';'
    static inline std::string PlatformUserInfoURL = "http://127.0.0.1:25010/gameUser/login";
    static inline std::string InternalLoginGetTokenUrl = "http://127.0.0.1:25010/gameUser/getInnerToken";
    static inline std::string InternalPayUrl = "http://127.0.0.1:25050/trade/order/checkOrder";
    static inline bool SkipInternalLogin = false;
    static inline bool EnableChargeDebug = true;
    static inline std::string BISubmitURL = "http://127.0.0.1:55010/sync_data?data=";
    static inline bool SkipNotice = false;
    static inline std::optional<std::string> SDKIsTest = "0";
    static inline bool ForceVarneLog = false;

    static inline std::optional<std::string> AppId = "";
    static inline std::optional<std::string> RequestPlatformUserInfoKey = "";
    static inline std::optional<std::string> RequestPlatformLoginInfoKey; // without it, RequestPlatformUserInfoKey
    static inline std::uint32_t ForceReviewState = 0; // 1 in review, 2 normal; any other value leaves it to the server
    /// Used until the player has accepted the user agreement.
    static inline std::string DefaultSDK_GID = "1";
    /// Used until the player has accepted the user agreement, and after a logout.
    static inline std::string DefaultSDK_ChannelID = "5";
};
