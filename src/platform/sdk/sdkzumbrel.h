/*
 * Declares the edition that passes game requests to the host and takes the answers back as named
 * callbacks. A request such as a login goes out through CallHost or its logged form, and the
 * result comes later as one text, from which ReadAccount takes the account that TakeAccount
 * receives. Role reports are described by the RoleEvent constants. Derived editions change
 * behaviour through the virtual methods; the others are bound to this class when called through
 * it. The role reports take texts of a single type, so swapped arguments still compile and the
 * order needs care.
 */
#pragma once

#include "platform/sdk/sdkedition.h"

#include <vector>

/// The home edition, which is the usual one. The host answers a method at once, or later by calling one of the
/// callbacks by name.
class SDKZumbrel : public SDKEdition
{
public:
    using Text = const std::string&;

    SDKZumbrel();

    bool InitSDK() override;
    bool IsInitSucced() override;
    bool NeedsAgreement() override;
    void Login() override;
    void Reset() override;
    void SDKLogout();
    // Virtual, unlike SDKLogout, so a derived edition decides what a call through this class does;
    // SDKKalmire throws std::logic_error here.
    virtual void SDKLogOff();
    // These do nothing, but scripts may hook them.
    void ShowToolBar();
    void HideToolBar();

    void Purchase(const ZoPayInfo& payInfo) override;

    void Share(const std::string& title, const std::string& summary, const std::string& imageurl) override;

    void DataBreakPoint(const std::string& type, const std::string& extension) override;
    void SubmitBIData(const std::string& msg) override;
    void LoginRoleInfo(RoleInfoSendType sendType, std::int64_t roleid, const std::string& rolename,
                       std::uint8_t rolelevel, std::int64_t roleleagueid, const std::string& rolecreatetime,
                       const std::string& roleleveltime) override;
    /// Reports that the player has created a role.
    void SDKSubmiteRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                            Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                            Text levelTime, Text gender, Text prof, Text fightPower);
    /// Reports that the role has entered the server.
    void SubmitRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName, Text roleLevel,
                        Text balance, Text partyName, Text vipLevel, Text createTime, Text levelTime, Text gender,
                        Text prof, Text fightPower);
    /// Reports that the role has reached another level.
    void SubmitUpgradeRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                               Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                               Text levelTime, Text gender, Text prof, Text fightPower);

    int SDKGetBatterPct() override;
    bool IsNotificationEnabled();
    void GoToNotifySetting();
    /// Asks the player to allow notifications. The text is "title_question_yes_no".
    void PopNotificationRequest(const std::string& msg);
    void SQPersonal();
    virtual void SDKShowUAgreement();
    virtual void SDKShowAgeAppropriate();
    // Returns nothing, because the address arrives later through
    // GetAgeAppropriateIconUrlSuccessCallBack.
    virtual void RequestAgeAppropriateIconUrl();

    // The callbacks share one shape, a single text, so several values have to be packed into it,
    // as in the message that ReadAccount takes apart.
    void InitSuccessCallBack(const std::string& msg) override;
    void InitFailCallBack(const std::string& msg) override;
    void ShareInitSuccessCallBack(const std::string& msg) override;
    void ShareInitFailCallBack(const std::string& msg) override;
    void LoginSuccessCallBack(const std::string& msg) override;
    void LoginFailCallBack(const std::string& msg) override;
    void PaySuccessCallBack(const std::string& msg) override;
    void PayFailCallBack(const std::string& msg) override;
    void LogoutSuccessCallBack(const std::string& msg) override;
    void LogoutFailCallBack(const std::string& msg) override;
    void ShareSuccessCallBack(const std::string& msg) override;
    void ShareFailCallBack(const std::string& msg) override;
    void ShareCancelCallBack(const std::string& msg) override;
    void onRequestPermissionsResult(const std::string& msg) override;
    void AuthResultCheckFailCallBack(const std::string& msg);
    virtual void GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl);

protected:
    // Holds the three fields in message order: "abc,12,7" means token abc, gid 12 and channelId 7.
    struct Account
    {
        std::string token, gid, channelId;
    };
    /// Reads "token,gid,channel". Nothing when a field is missing or the token is empty.
    static std::optional<Account> ReadAccount(const std::string& msg);
    // Call it only with an account that ReadAccount really returned. SDKKalmire calls Reset before
    // it, so that the reset cannot undo what is taken here.
    void TakeAccount(const Account& account);

    void CallHostLogged(const char* method, const std::vector<std::string>& texts);
    // The texts are optional so that a purchase can hand over its unset fields in place, without
    // shifting the ones that follow.
    static void CallHost(const char* method, const std::vector<std::optional<std::string>>& texts);

    struct RoleEvent
    {
        const char* name;
        const char* title; // in this edition's log
        // False only for ROLE_CREATED; entering the server and upgrading are marked as needing a
        // login.
        bool needsLogin;
    };
    static constexpr RoleEvent ROLE_CREATED{"SubmitCreateRoleInfo", "CreateRole", false};
    static constexpr RoleEvent ROLE_ENTERED{"SubmitRoleInfo", "EnterServer", true};
    static constexpr RoleEvent ROLE_UPGRADED{"SubmitUpgradeRoleInfo", "UpgradeRole", true};
    void SubmitRole(const RoleEvent& event, const char* method, const std::vector<std::string>& role);
    // The role comes by value, so an override may alter the texts for showing without touching the
    // caller's list.
    virtual std::string ShownRole(const RoleEvent& event, std::vector<std::string> role) const;

private:
    engine::Steps ShareInitAgain();
};
