#pragma once

#include "platform/sdkman.h"

#include <initializer_list>

/// The edition that runs: the home publisher's package. Each host method answers at once or, by name, through one of
/// the callbacks.
class SDKZumbrel : public SDKMan
{
public:
    bool InitSDK() override;
    bool IsInitSucced() override;
    bool IsLoginSucced() override;
    void Login() override;
    bool HasSDKExit() override;
    void ExitGame() override;
    void Reset() override;
    void SDKLogout();
    virtual void SDKLogOff();
    // Empty: scripts may hook them.
    void ShowToolBar();
    void HideToolBar();

    void Purchase(const ZoPayInfo& payInfo) override;
    void PurchaseInternal(const ZoInternalPayInfo& data) override;

    bool CanShare() override;
    void Share(const std::string& title, const std::string& summary, const std::string& imageurl) override;

    void DataBreakPoint(const std::string& type, const std::string& extension) override;
    void SubmitBIData(const std::string& msg) override;
    void LoginRoleInfo(RoleInfoSendType sendType, std::int64_t roleid, const std::string& rolename,
                       std::uint8_t rolelevel, std::int64_t roleleagueid, const std::string& rolecreatetime,
                       const std::string& roleleveltime) override;
    /// The role was created, entered the server, levelled up.
    void SDKSubmiteRoleInfo(const std::string& serverId, const std::string& serverName,
                            const std::string& serverOpenTime, const std::string& roleId, const std::string& roleName,
                            const std::string& roleLevel, const std::string& balance, const std::string& partyName,
                            const std::string& vipLevel, const std::string& createroleTime,
                            const std::string& levelTime, const std::string& gender, const std::string& prof,
                            const std::string& fightPower);
    void SubmitRoleInfo(const std::string& serverId, const std::string& serverName, const std::string& serverOpenTime,
                        const std::string& roleId, const std::string& roleName, const std::string& roleLevel,
                        const std::string& balance, const std::string& partyName, const std::string& vipLevel,
                        const std::string& createroleTime, const std::string& roleLevelTime, const std::string& gender,
                        const std::string& prof, const std::string& fightPower);
    void SubmitUpgradeRoleInfo(const std::string& serverId, const std::string& serverName,
                               const std::string& serverOpenTime, const std::string& roleId,
                               const std::string& roleName, const std::string& roleLevel, const std::string& balance,
                               const std::string& partyName, const std::string& vipLevel,
                               const std::string& createroleTime, const std::string& levelTime,
                               const std::string& gender, const std::string& prof, const std::string& fightPower);

    std::string GetLoginDeviceToken() override;
    int SDKGetBatterPct() override;
    std::optional<std::string> SDKCPUAbi() override;
    bool IsNotificationEnabled();
    void GoToNotifySetting();
    void PopNotificationRequest(const std::string& msg);
    void SQPersonal();
    virtual void SDKShowUAgreement();
    virtual void SDKShowAgeAppropriate();
    virtual void RequestAgeAppropriateIconUrl();

    void InitSuccessCallBack(const std::string& msg) override;
    void InitFailCallBack(const std::string& msg) override;
    void ShareInitSuccessCallBack(const std::string& msg) override;
    void ShareInitFailCallBack(const std::string& msg) override;
    void LoginSuccessCallBack(const std::string& msg) override;
    void LoginFailCallBack(const std::string& msg) override;
    void PaySuccessCallBack(const std::string& msg) override;
    void PayFailCallBack(const std::string& msg) override;
    void InternalPaySuccessCallBack(const std::string& msg) override;
    void InternalPayFailCallBack(const std::string& msg) override;
    void LogoutSuccessCallBack(const std::string& msg) override;
    void LogoutFailCallBack(const std::string& msg) override;
    void ExitGameSuccessCallBack(const std::string& msg) override;
    void ExitGameFailCallBack(const std::string& msg) override;
    void ShareSuccessCallBack(const std::string& msg) override;
    void ShareFailCallBack(const std::string& msg) override;
    void ShareCancelCallBack(const std::string& msg) override;
    void onRequestPermissionsResult(const std::string& msg) override;
    void AuthResultCheckFailCallBack(const std::string& msg);
    virtual void GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl);

protected:
    struct Account
    {
        std::string token, gid, channelId;
    };
    /// "token,gid,channel"; none when a field or the token is missing.
    static std::optional<Account> ReadAccount(const std::string& msg);
    void TakeAccount(const Account& account);

    /// The publisher's package is started and an account logged in; else it logs "NAME error! ..." with both flags.
    bool IsReady(const char* name, bool needsLogin = true);
    bool CanPurchase(const ZoPayInfo& payInfo) const;
    void CallHostLogged(const char* method, const std::vector<std::string>& texts);
    static void CallHost(const char* method, const std::vector<std::optional<std::string>>& texts);
    static std::string Joined(std::string title, const char* separator, const std::vector<std::string>& texts);

    // The two home editions write their callbacks' log lines a little apart.
    const char* mArrow = "=> ";
    const char* mDashes = "---->";

private:
    engine::Steps ShareInitAgain();
};
