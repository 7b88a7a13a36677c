/*
 * Declares the overseas edition on top of SDKEdition and lists, in two macro tables, the callbacks
 * that only pass a message to a script function. The tables are expanded into override
 * declarations in the class and into bodies in the source file, so one new row gives both. The
 * callback in a row must be a virtual method of a base class, or the override won't compile.
 * Requests such as Login return before anything is known; their results come back through
 * callbacks that take one text.
 */
#pragma once

#include "platform/sdk/sdkedition.h"

#include <functional>

/// Callbacks of the overseas host that go to the scripts without a change: the callback and the script function.
#define OSTREVAN_FORWARDED_CALLBACKS(X)                                                                                \
    X(ReportSelectServerSuccessCallBack, "ReportSelectServerCallBack")                                                 \
    X(ReportSelectServerFailCallBack, "ReportSelectServerCallBack")                                                    \
    X(EnterServerSuccessCallBack, "SDKEnterServerSuccessCallBack")                                                     \
    X(EnterServerFailCallBack, "SDKEnterServerFailCallBack")                                                           \
    X(SelectServerSuccessCallback, "SDKSelectServerSuccessCallback")                                                   \
    X(SelectServerFailCallback, "SDKSelectServerFailCallback")                                                         \
    X(GetVipLevelSuccessCallBack, "SDKGetVipLevelSuccessCallBack")                                                     \
    X(GetVipLevelFailCallBack, "SDKGetVipLevelFailCallBack")                                                           \
    X(BindEmailSuccessCallBack, "SDKBindEmailSuccessCallBack")                                                         \
    X(BindEmailFailCallBack, "SDKBindEmailFailCallBack")                                                               \
    X(BindMobileSuccessCallBack, "SDKBindMobileSuccessCallBack")                                                       \
    X(BindMobileFailCallBack, "SDKBindMobileFailCallBack")                                                             \
    X(RefreshBindInfoSuccessCallBack, "SDKRefreshBindInfoSuccessCallBack")                                             \
    X(RefreshBindInfoFailCallBack, "SDKRefreshBindInfoFailCallBack")                                                   \
    X(BrenuClaimRewardSuccessCallBack, "SDKBrenuClaimRewardSuccessCallBack")                                           \
    X(BrenuClaimRewardFailCallBack, "SDKBrenuClaimRewardFailCallBack")                                                 \
    X(FetchClientIPCallBack, "SDKFetchClientIPCallBack")                                                               \
    X(FetchTimeStampCallBack, "SDKFetchTimeStampCallBack")                                                             \
    X(FetchRealTimeStampCallBack, "SDKRealTimeStampCallBack")
/// Callbacks that also tell the script function whether it went well.
#define OSTREVAN_FLAGGED_CALLBACKS(X)                                                                                  \
    X(ServerSuccessCallBack, "SDKGetServersCallBack", true)                                                            \
    X(ServerFailCallBack, "SDKGetServersCallBack", false)                                                              \
    X(CommendServerSuccessCallBack, "SDKGetRecommandServerCallBack", true)                                             \
    X(CommendServerFailCallBack, "SDKGetRecommandServerCallBack", false)                                               \
    X(CrossServerSuccessCallBack, "CrossServerSuccessCallBack", true)                                                  \
    X(CrossServerFailCallBack, "CrossServerSuccessCallBack", false)                                                    \
    X(GetNoticeDataFailCallBack, "GetNoticeCallBack", false)                                                           \
    X(QueryGoodsSuccessCallBack, "SDKGetGoodsCallBack", true)                                                          \
    X(QueryGoodsFailCallBack, "SDKGetGoodsCallBack", false)

/// The overseas edition. Much of it happens on the phone: the host starts and logs in by itself, and only tells the
/// client.
class SDKOstrevan : public SDKEdition
{
public:
    static constexpr char game_id[] = "197"; // the channel

    /// Runs an action in the next update. Any thread may call it.
    static void Enqueue(std::function<void()> action);
    // Has to be called regularly for queued actions to run at all, since nothing else takes them
    // out of the queue.
    void _Update() override;

    // True means started, under way or already done, so it doesn't promise a finished start;
    // IsInitSucced tells about that.
    bool InitSDK() override;
    bool IsInitSucced() override;
    void InitSuccessCallBack(const std::string& msg) override;
    void InitFailCallBack(const std::string& msg) override;
    void Reset() override;

    // Sends no login request. The result comes later through one of the two callbacks below.
    void Login() override;
    void LoginSuccessCallBack(const std::string& msg) override;
    void LoginFailCallBack(const std::string& msg) override;
    // Logs and checks readiness only. The account is cleared when LogoutSuccessCallBack arrives,
    // not by this call.
    void SDKLogout();
    void LogoutSuccessCallBack(const std::string& msg) override;
    void LogoutFailCallBack(const std::string& msg) override;
    /// Only logs the call, since the host does this by itself.
    void SwitchAccount();
    void SwitchAccountSuccessCallBack(const std::string& msg) override;
    void SwitchAccountFailCallBack(const std::string& msg) override;
    void SDKAccountUpgrade() override;
    void AccountUpgradeSuccessCallBack(const std::string& msg) override;
    void AccountUpgradeFailCallBack(const std::string& msg) override;
    /// Does nothing unless a hot fix gives it work.
    void BindAccount(const std::string& serverId, const std::string& roleid, const std::string& roleName,
                     const std::string& customData);
    void RefreshBindInfo(const std::string& arg) override;

    // Gives game_id whatever channelId holds, so neither Reset nor a login changes it.
    std::string GetChannelID() override;
    // Takes its value from SDKGetGid, so the two agree and the optional is set.
    std::optional<std::string> GetGid() override;
    std::string SDKGetGid() override;
    std::string SDKGetOPID() override;
    std::string SDKGetCDNVersion() override;
    std::string SDKGetGameServerSLBAddr() override;
    bool SDKGetCheckUpdate() override;
    // Requests nothing. The notice arrives in GetNoticeDataSuccessCallBack, or a failure in
    // GetNoticeDataFailCallBack.
    void SDKGetNotice() override;
    void GetNoticeDataSuccessCallBack(const std::string& msg) override;
    void SDKGetCommServer(const std::string& columns) override;
    void SDKOpenServerSelect() override;
    void EnterServer(const std::string& serverId, const std::string& columns) override;

    // Starts no payment from the client; PaySuccessCallBack or PayFailCallBack brings the outcome.
    void Purchase(const ZoPayInfo& payInfo) override;
    void ThirdPartyPurchase(int payType, const ZoPayInfo& payInfo) override;
    // This callback and the two after it need a message that is a whole number; other text throws
    // std::invalid_argument before the scripts hear of it.
    void GiftBagSuccessCallBack(const std::string& msg) override;
    void GiftBagFailCallBack(const std::string& msg) override;
    void ErrorReportCallBack(const std::string& msg) override;

    // Calls PrepareShare but sends the host nothing, so the prepared result isn't used.
    void Share(const std::string& title, const std::string& summary, const std::string& imageurl) override;
    void ShareForThirdParty(int shareType, const std::string& imagePath, const std::string& tags) override;
    // Opens nothing and answers false, as OpenDiscordUrl does, so a caller can't count on the page
    // being shown.
    bool OpenFBUrl(const std::string& url, const std::string& id) override;
    bool OpenDiscordUrl(const std::string& url) override;
    void SDKOpenUserCenter();
    void SDKSubmitEventData(const std::string& channels, const std::string& eventName,
                            const std::string& jsondata) override;
    /// Logs what the host tells.
    static void SDKCallBackBridge(const std::string& funcName, int code, const std::string& result);

    std::string SDKDeviceId() override;
    std::string SDKGetDeviceName() override;
    std::string SDKGetSystemName() override;
    std::string SDKGetClientIP() override;
    // This and SDKDeviceOSVersion2 ask the host on each call, while the other device methods here
    // answer without it.
    std::optional<std::string> SDKDeviceBrand() override;
    std::optional<std::string> SDKDeviceOSVersion2() override;
    // The application version without its dots. It stays text, so a leading zero is kept: "0.9.12"
    // gives "0912".
    std::string SDKGetAppVersionCode() override;
    // A fixed value that doesn't follow the real charge.
    int SDKGetBatterPct() override;
    // Fixed to EN like SDKGetLanguage, whatever the phone is set to.
    std::string GetLocalLanguage() override;
    std::string SDKGetLanguage() override;

// Drops the script function and the flag of a row, as a declaration needs only the name:
// ServerFailCallBack becomes void ServerFailCallBack(const std::string& msg) override.
#define SDK_CALLBACK(name, ...) void name(const std::string& msg) override;
    OSTREVAN_FORWARDED_CALLBACKS(SDK_CALLBACK)
    OSTREVAN_FLAGGED_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK
    void PaySuccessCallBack(const std::string& msg) override;
    void PayFailCallBack(const std::string& msg) override;
    void QueryProductSuccessCallBack(const std::string& msg) override;
    void QueryProductFailCallBack(const std::string& msg) override;
    void ShareForThirdPartySuccessCallBack(const std::string& msg) override;
    void ShareForThirdPartyFailCallBack(const std::string& msg) override;
    void TranslationSuccessCallBack(const std::string& msg) override;
    void TranslationFailCallBack(const std::string& msg) override;

protected:
    // Reads uid and token at the time of the call, so after Reset it works with both cleared.
    std::string GetPlatformUserInfoPostJson() override;
};
