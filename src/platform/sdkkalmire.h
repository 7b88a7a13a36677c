#pragma once

#include "platform/sdkzumbrel.h"

/// The second home edition: its players can change the account while they play. Its host takes less of roles and
/// purchases, and its start asks for no agreement.
class SDKKalmire : public SDKZumbrel
{
public:
    SDKKalmire();

    bool InitSDK() override;
    void InitSuccessCallBack(const std::string& msg) override;
    void InitFailCallBack(const std::string& msg) override;
    void LogoutSuccessCallBack(const std::string& msg) override;

    /// To another account, while logged in.
    void SwitchAccount();
    void SwitchAccountSuccessCallBack(const std::string& msg) override;
    void SwitchAccountFailCallBack(const std::string& msg) override;
    /// With another account, after a logout.
    void LogoutChangeAccount();
    void BackToGameLogin();

    void Purchase(const ZoPayInfo& payInfo) override;
    void SDKSubmiteRoleInfo(const std::string& serverId, const std::string& serverName,
                            const std::string& serverOpenTime, const std::string& roleId, const std::string& roleName,
                            const std::string& roleLevel, const std::string& balance, const std::string& partyName,
                            const std::string& vipLevel, const std::string& createTime, const std::string& levelTime);
    void SubmitRoleInfo(const std::string& serverId, const std::string& serverName, const std::string& serverOpenTime,
                        const std::string& roleId, const std::string& roleName, const std::string& roleLevel,
                        const std::string& balance, const std::string& partyName, const std::string& vipLevel,
                        const std::string& createroleTime, const std::string& roleLevelTime);
    void SubmitUpgradeRoleInfo(const std::string& serverId, const std::string& serverName,
                               const std::string& serverOpenTime, const std::string& roleId,
                               const std::string& roleName, const std::string& roleLevel, const std::string& balance,
                               const std::string& partyName, const std::string& vipLevel, const std::string& createTime,
                               const std::string& levelTime);

    void SDKShowUAgreement() override;
    void SDKShowAgeAppropriate() override;
    void RequestAgeAppropriateIconUrl() override;
    void GetAgeAppropriateIconUrlSuccessCallBack(const std::string& iconUrl) override;

private:
    /// Neither this edition nor its host has it: an error.
    void SDKLogOff() override;
};
