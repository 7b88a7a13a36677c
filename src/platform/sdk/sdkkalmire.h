#pragma once

#include "platform/sdk/sdkzumbrel.h"

/// The second home edition. Its players can change the account while they play. Its host takes fewer values of roles
/// and purchases, and it starts without an agreement.
class SDKKalmire : public SDKZumbrel
{
public:
    SDKKalmire();

    bool InitSDK() override;
    bool NeedsAgreement() override;
    void InitSuccessCallBack(const std::string& msg) override;
    void InitFailCallBack(const std::string& msg) override;
    void LogoutSuccessCallBack(const std::string& msg) override;

    /// Changes to another account while the player is logged in.
    void SwitchAccount();
    void SwitchAccountSuccessCallBack(const std::string& msg) override;
    void SwitchAccountFailCallBack(const std::string& msg) override;
    /// Logs in with another account after a logout.
    void LogoutChangeAccount();
    void BackToGameLogin();

    void Purchase(const ZoPayInfo& payInfo) override;

    // These report what those of SDKZumbrel do, with fewer values.
    void SDKSubmiteRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                            Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                            Text levelTime);
    void SubmitRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName, Text roleLevel,
                        Text balance, Text partyName, Text vipLevel, Text createTime, Text levelTime);
    void SubmitUpgradeRoleInfo(Text serverId, Text serverName, Text serverOpenTime, Text roleId, Text roleName,
                               Text roleLevel, Text balance, Text partyName, Text vipLevel, Text createTime,
                               Text levelTime);

    void SDKShowUAgreement() override;
    void SDKShowAgeAppropriate() override;
    void RequestAgeAppropriateIconUrl() override;
    void GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl) override;

private:
    std::string ShownRole(const RoleEvent& event, std::vector<std::string> role) const override;
    /// Logs an error, since neither this edition nor its host offers it.
    void SDKLogOff() override;
};
