#pragma once

#include "engine/core/callback.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

enum class ServerPlatformState
{
    Normal = 1,
    Test = 2,
    InReview = 3
};

/// What the platform's web service has told about this package.
struct ZoServerPlatformInfo
{
    std::int32_t tsSta = 0; // a ServerPlatformState
    std::string SLB, CDN, NOTICE, SERVERLIST, USER_LOGIN;
};

/// Describes the package that asks the platform.
struct ZoPlatformPostData
{
    std::optional<std::string> pid, gid;
    std::int32_t gameId = 0;
    std::uint32_t gameVersion = 0, branchVersion = 0;
    std::int32_t zoAppVersion = 0;
};

/// Asks the platform for the addresses of all other servers. Without a channel SDK, the local addresses of Platform are
/// used when there is no answer. An address is worked out when it is first asked for, and kept until another answer
/// replaces them all.
class ZoPlatformMan : public engine::Watched
{
public:
    static constexpr char SLB_DIR_ADDRESS_FORMAT[] = "{0}/{1}/{2}_{3}_{4}/slb/";
    static constexpr char CDN_DIR_ADDRESS_FORMAT[] = "{0}/{1}/{2}_{3}_{4}/cdn/";
    static constexpr char NOTICE_URL_FORMAT[] = "Notice/{0}_{1}/notice.txt";
    static constexpr char STANDBY_SERVERLST_DIR_PATH[] = "Common/StandbyServerList/";
    static constexpr char DEFAULT_DIR_NAME[] = "_default";
    static constexpr char SLB_DIR_DEFAULT[] = "/_default";

    static ZoPlatformMan& GetInstance();
    static void ReleaseInstance();
    void Release();

    /// Waits for the platform's answer. The callback comes in any case, also after a failure, which leaves the last
    /// answer as it is.
    void PreparePlatformInfo(const engine::Callback<void()>& callBack);
    /// Whether there is no answer. It is also true before the request.
    bool IsRequestPlatformInfoFail() const;

    /// A folder on a server, such as "BASE/pluvo/KALMIRE_ZM_ANDROID_4102_2/slb/".
    std::string GetBaseDirURL(const std::string& format, const std::string& base) const;
    /// The address of the server that lists the versions.
    std::string GetSLBAddress(bool useDefaultAddress);
    std::vector<std::string> GetSLBAddressLst();
    /// The folder with the lists of versions, on the server of that address.
    std::string GetSLBDirURL(const std::string& url) const;
    /// The addresses of the servers that have the content.
    std::vector<std::string> GetCDNAddressLst(bool useDefaultAddress);
    std::uint32_t GetBranchVersion() const;
    /// The address of the notice: what the platform has told, or else the build's own.
    std::string GetNoticeURL(bool useDefaultURL);
    std::string GetLocalNoticeURL();
    std::string GetServerListURL();
    std::string GetStandbyServerListAddress();
    std::string GetPlatformUserInfoURL();
    void SetPlatformUserInfoURL(const std::string& url);

    std::string GetInternalLoginGetTokenUrl() const;
    std::string GetInternalPayUrl() const;
    std::string GetBISubmitUrl() const;
    int GetZoBIGameID() const;
    bool IsSkipInternalLogin() const;
    bool EnableChargeDebug() const;

    bool IsInReview() const;
    int GetPackageServerPlatformState() const;

    /// The id of the game server that the player enters.
    std::string GetEnterServerId() const;
    void SetEnterServerId(const std::string& serverId);

private:
    void Reset();
    void DoRequestServerPlatformInfo();
    std::string GetServerPlatformInfoPostJson() const;
    void OnGetServerPlatformInfoCallback(int code, const std::string& text);
    void SetServerPlatformInfo(std::optional<ZoServerPlatformInfo> info);
    bool IsUsable(const ZoServerPlatformInfo& info) const;
    bool IsReviewState(int state) const;
    bool IsUseLocalInfo() const;
    std::vector<std::string> MakeCDNDirectories(const std::string& addresses) const;
    /// The address that is kept in `kept`. While that is empty, it is worked out from the local address or from the
    /// platform's answer.
    const std::string& Kept(std::string& kept, const std::string& local, std::string ZoServerPlatformInfo::*told) const;

    static inline std::unique_ptr<ZoPlatformMan> mInstance;

    std::string mLocalSLBAddress, mSLBAddress, mLocalNoticeURL, mNoticeURL, mServerListURL, mStandbyServerListAddress,
        mPlatformUserInfoURL;
    std::vector<std::string> mLocalCDNAddressLst, mCDNAddressLst, mSLBAddressLst;
    std::string mEnterServerId = "empty";
    engine::Callback<void()> mLoadPlatformInfoCallback;
    bool mIsSend = false;
    std::optional<ZoServerPlatformInfo> mServerPlatformCallbackData;
};
