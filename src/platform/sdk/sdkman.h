#pragma once

#include "diagnostics/zocounter.h"
#include "engine/core/component.h"
#include "engine/services/datetime.h"
#include "engine/services/hostactivity.h"
#include "platform/sdk/sdkcallbacks.h"
#include "script/value.h"

#include <map>
#include <optional>

class ZoInternalPayInfo;
class ZoPayInfo;

enum class RoleInfoSendType
{
    INFO_CHANGE = 0,
    LOGIN = 1,
    CREATE_NEW_ROLE = 2
};

enum class LogoutAction
{
    LOGOUT_NONE = -1,
    LOGOUT_CHANGE_ACCOUNT = 0,
    LOGOUT_SWITCH_ACCOUNT = 1
};

struct PageNoticeInfo
{
    int index = 0, Type = 0;
    std::string Content, ContentUrl;
};

/// The channel SDK: the publisher's package on the phone, as the client uses it. It stands on the node "SDKMan", where
/// the host, the phone's side of the program, calls the operations that end in "CallBack". The answers are passed on to
/// the scripts' SDK table. Each edition of the game derives from this class and overrides what its publisher offers.
/// Anything else does nothing and gives an empty answer.
class SDKMan : public engine::Component
{
public:
    static inline engine::Ref<SDKMan> msInstance;
    static void CreateInstance();
    static SDKMan* GetInstance();
    static void UpdateSDKMan();
    static void ReleaseInstance();

    /// The ids by which the platform knows who asks.
    struct Channel
    {
        std::string pid = "0", gid = "0"; // "0" when no channel SDK is used
    };
    static Channel CurrentChannel();

    // The ids for the crash reports, which are build settings.
    static inline std::string TollenAppIDForiOS, TollenAppIDForAndroid, OstrevanTollenAppIDForIOS,
        OstrevanTollenAppIDForAndroid;
    static std::string NoticeKey; // signs the notice request; a build setting

    // The editions keep these up to date, and everybody may read them.
    std::string uid, token;
    std::optional<std::string> platformType, userName, showLogOff, useParam, useParam1;
    bool isUseParam = false, isUseParam1 = false;
    bool isSDKInitOver = false;
    bool isLoginSuccess = false;
    bool isShareSDKInit = false;
    bool isDoingLogin = false;
    bool isUpgrade = false;
    bool isSdkIniting = false;
    bool isLineFirstLogin = false;
    bool isFinlishPlayerVideo = false;
    std::optional<std::vector<PageNoticeInfo>> NoticePage;
    int SDKInitState = 0; // 0 not started, 1 started, 2 failed
    std::optional<std::string> TimeStamp, ScreenShotUrl;
    bool DeviceOrientationLandscapeLeft = true;

    // The host calls these.
#define SDK_CALLBACK(name) virtual void name(const std::string& msg);
    SDK_ANSWERED_CALLBACKS(SDK_CALLBACK)
    SDK_SILENT_CALLBACKS(SDK_CALLBACK)
#undef SDK_CALLBACK
    virtual void VideoFinishCallBack();
    void SDKOrientationChange(const std::string& sdkOrientation); // "0" is landscape left
    void ScreenShot(const std::string& url);
    /// Tells that the movie has ended. Nothing happens without a text.
    void IsVideoPlayerFinlish(const std::optional<std::string>& msg);
    void OnHostVideoEnd(const std::string& msg);
    void DownloadProportionCallBack(const std::string& currentporporty);

    // The build, and who is logged in
    virtual std::string GetGameID();
    virtual std::string GetChannelID();
    virtual std::optional<std::string> GetPlatformType();
    virtual std::optional<std::string> GetGid();
    virtual std::string SDKGetOPID();
    virtual std::string SDKGetGid();
    virtual std::string GetLoginDeviceToken();

    // Start, login, end
    virtual bool InitSDK();
    virtual bool IsInitSucced();
    /// Whether the SDK waits for the player to accept the user agreement.
    virtual bool NeedsAgreement();
    virtual bool IsLoginSucced();
    virtual void Login();
    virtual void Logout();
    virtual bool HasSDKExit();
    virtual void ExitGame();
    virtual void SDKAppReStart();
    virtual void SDKAccountUpgrade();
    virtual void UpdateUserInfo();
    virtual void Reset();
    virtual void CheckIfShowToolBar();

    // Payment
    virtual void Purchase(const ZoPayInfo& payInfo);
    virtual void PurchaseInternal(const ZoInternalPayInfo& data);

    // In all editions these do nothing, or only log the call.
    virtual void ThirdPartyPurchase(int payType, const ZoPayInfo& payInfo);
    virtual void SDKGetGoodsList();
    virtual void SDKQueryProduct();
    virtual void GoodsNotify(const std::string& num, const std::string& itemId, const std::string& customData);

    // Servers and their addresses
    virtual std::string SDKGetCDNVersion();
    virtual std::string SDKGetGameServerCDNAddr();
    virtual std::string SDKGetGameServerSLBAddr();
    virtual std::string GetResourceVersion();
    virtual bool SDKIsReview();
    virtual bool SDKIsTest();
    virtual bool SDKGetCheckUpdate();
    virtual int SDKGetGameStatus();

    // In all editions these do nothing, or only log the call.
    virtual void SDKOpenServerSelect();
    virtual void EnterServer(const std::string& serverId, const std::string& columns);
    virtual void SDkRequireOldUserServer(const std::string& columns);
    virtual void SDKGetServer(const std::string& utc_identifierr, const std::string& columns,
                              const std::string& pageNum, const std::string& limit, const std::string& type);
    virtual void SDKGetCommServer(const std::string& columns);
    virtual void SDKGetServerInfo(const std::string& serverid);
    virtual void GetCrossServer(const std::string& serverid, const std::string& utc, const std::string& columns,
                                const std::string& pagenum, const std::string& limit);
    virtual void ConnectServer(const std::string& serverId, const std::string& roleId, const std::string& roleName,
                               const std::string& job, const std::string& level, const std::string& img,
                               bool isMultiplex);
    virtual void SDKUpSelectServer(const std::string& serverid, const std::string& roleid, const std::string& rolename);
    virtual void OperateServerData(const std::string& serverId, const std::string& roleId, const std::string& status);

    // Reports
    /// Tells the publisher that the player has come to a step, such as "Game_SDK_Login_Success_Call".
    virtual void DataBreakPoint(const std::string& type, const std::string& extension);
    /// Logs the player's role. `sendType` is 0 after a change, 1 after a login and 2 for a new role.
    virtual void LoginRoleInfo(RoleInfoSendType sendType, std::int64_t roleid, const std::string& rolename,
                               std::uint8_t rolelevel, std::int64_t roleleagueid, const std::string& rolecreatetime,
                               const std::string& roleleveltime);
    /// Tells the publisher that the player has come to a step of the game's start.
    virtual void SubmitBIData(const std::string& msg);

    // In all editions these do nothing, or only log the call.
    virtual void SDKSetRoleData(const std::string& roleId, const std::string& roleName, const std::string& roleLv,
                                const std::string& job, const std::string& img);
    virtual void SDKLevelUp(const std::string& roleId, const std::string& roleLv, const std::string& job,
                            const std::string& img);
    virtual void InitBaLog();
    virtual void BALogEvent(const std::string& eventName, const std::string& trigger, int resultCode);
    virtual void BALogEvent(const std::string& eventName, const std::string& trigger, int resultCode,
                            const std::map<std::string, std::string>& infoDic);
    virtual void SDKSubmitEventData(const std::string& channels, const std::string& eventName,
                                    const std::string& jsondata);

    // Sharing and links
    virtual bool IsSDKSupportShare();
    virtual bool CanShare();
    virtual bool HasShare();
    /// Shares a text with a picture, which is a file on this device.
    virtual void Share(const std::string& title, const std::string& summary, const std::string& imageurl);

    // In all editions these do nothing, or only log the call.
    virtual void ShareForThirdParty(int shareType, const std::string& imagePath, const std::string& tags);
    virtual bool OpenFBUrl(const std::string& url, const std::string& id);
    virtual bool OpenDiscordUrl(const std::string& url);
    virtual void SDKFBUrl(const std::string& url, const std::string& pageid);

    // Further services of publishers, which no edition has.
    virtual void SDKPlayVideo();
    virtual void GetVipLevel();
    virtual void CallQuestionnaire();
    virtual bool SensitiveCheck(const std::string& msg);
    virtual std::string SensitiveCheckSync(const std::string& msg);
    virtual void RefreshBindInfo(const std::string& arg);
    virtual void BindMobile();
    virtual void BindEmail();
    virtual void ClaimAward(const std::string& msg, int pathType);
    virtual bool HasUpgrade();
    virtual bool HasBindEmail();
    virtual bool HasUserRating();
    virtual bool HasSupport();
    virtual bool HasUserCenter();
    virtual void SDKUserRate(const std::string& idstring);
    virtual void SDKOpenSupport();
    virtual void SDKStartService();
    virtual void SDKCloseService();
    virtual void SDKTranslation(const std::string& text, const std::string& code);
    virtual void GetGiftCode(const std::string& serverId, const std::string& roleId, const std::string& code);
    virtual void SDKSavePushData(int pushtype, const std::string& title, const std::string& msg, std::int64_t time,
                                 int UTC, int dataType, const std::string& className);
    virtual void SDKDeletPushData();

    // The device
    virtual std::string SDKGetLanguage();
    virtual void SDKSetLanguage(const std::string& languagetype);
    virtual std::string GetLocalLanguage();
    virtual int SDKGetBatterPct();
    virtual std::string SDKGetAppVersionCode();
    virtual std::string SDKGetAppVersionName();
    virtual std::string SDKGetDeviceName();
    virtual std::string SDKGetSystemName();
    virtual std::string SDKGetTimeStamp();
    virtual void SDKGetRealTimeStamp();
    virtual std::string SDKGetClientIP();
    virtual std::string SDKDeviceId();
    virtual std::optional<std::string> SDKDeviceBrand();
    virtual std::optional<std::string> SDKDeviceOSVersion2();
    virtual std::optional<std::string> SDKCPUAbi();

    // The component's own life
    virtual void Created();
    virtual void First();
    virtual void Paused(bool paused);
    /// Called once a frame. A login that was not answered within 20 s of game time has failed.
    virtual void _Update();

    // The same in every edition.
    /// Asks the platform for the notice. The scripts get the answer.
    virtual void SDKGetNotice();
    void DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd(const std::string& userName, const std::string& psd);
    void OnGetPlatformTokenAndUserInfoCallback(int code, const std::string& msg);
    void SubmitData(const std::string& url, const std::string& json);
    void ReturnBackToLogin(LogoutAction action);
    bool CallLuaIsLoginUIAvailable();

    /// Has the device show a notification at a time in UTC, and again every day or week. Nothing happens for a time
    /// that has passed, and unless the SDK table's IsLocalNotifyAvailable allows it.
    void LocalNotify(const std::string& message, const std::string& title, engine::DateTime dtutc, bool dayrepeat,
                     bool weekrepeat);
    void CancelLocalNotify();
    /// Has the host play a film over the whole game, with sound or without, which the player may skip or not. It comes
    /// from a web address or lies in the package (content/StreamingAssets). isFinlishPlayerVideo tells when it is over.
    void GetVideoPlayer(const std::string& url, bool isOpenAudio, bool isSkipCG);
    bool IsFullScreenCutout();
    bool IsMicrophoneMute();
    /// Whether the package (content/StreamingAssets) has a file of that name.
    bool SDKAssetsIsFileExists(const std::string& filename);
    /// Has the device vibrate for that time.
    void GetVibrateService(const std::string& shakeTime);
    bool GetDeviceOrientationLandscapeLeft();
    bool IsDeviceOrientationLandscapeLeft() const;

    /// The phone's side of the program; null where there is none.
    static engine::HostActivity* GetJavaObject();
    /// The phone's side of the program. It throws HostError where there is none.
    static engine::HostActivity& Host(engine::HostActivity* host = GetJavaObject());

protected:
    virtual void OnRelease();
    void Release();

    /// Starts the 20 s within which a login has to be answered.
    void StartLogin();
    /// Ends the time for a login.
    void EndLogin();

    // Each of these calls a function of the scripts' SDK table, with the table as first argument. Arguments that are
    // nil are left out. The answer is empty without scripts, without that function, and after an error in it.
    void CallVoidFunc(const std::string& funcName, const script::Value& param = {}, const script::Value& param2 = {});
    bool CallBoolFunc(const std::string& funcName, const script::Value& param = {});

    std::string channelId;
    std::optional<std::string> gid; // empty until the publisher has told it
    ZoCounter loginCnt;             // milliseconds

private:
    bool CheckTable();
    template <class R>
    R CallValueFunc(const std::string& funcName, const script::Value& param = {}, const script::Value& param2 = {});
    void SetReceiverName(const std::string& name);
    void OnGetNoticeDataCallback(int code, const std::string& msg);

    script::Table mTableSDK;
    int mDownloadProporty = 1;
};
