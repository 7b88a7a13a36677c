#pragma once

#include "frame/zoengineroot.h"
#include "platform/gameid.h"

#include <optional>

/// The edition and its services. A deployment gives its addresses and keys in the build settings (buildsettings.h);
/// developers change single values in "debugconf.txt" (platformlogic.h). An address may be https: certificate and host
/// name are then always checked.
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

    static inline bool SkipAccessServerPlatform = false; // the local addresses below serve
    static inline std::string ServerPlatformURL = "http://127.0.0.1:25010/opc/init/env";
    static inline std::string ServerListURL = "http://127.0.0.1:25010/opc/server/list/v1?tsSta=1&";
    static inline std::string NoticeURL = "http://127.0.0.1:25010/opc/announcement/getAnnouncement";
    static inline std::string SLBAddress = "http://127.0.0.1:8198"; // where versions are listed
    static inline std::string CDNAddress = "http://127.0.0.1:8198"; // content, several separated by ';'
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
    static inline std::optional<std::string> RequestPlatformLoginInfoKey = "";
    static inline std::uint32_t ForceReviewState = 0; // 1 review, 2 normal, else as the server says
    /// While the user agreement isn't accepted; the channel also after a logout.
    static inline std::string DefaultSDK_GID = "1";
    static inline std::string DefaultSDK_ChannelID = "5";
};
