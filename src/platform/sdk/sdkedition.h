#pragma once

#include "platform/sdk/sdkman.h"

/// The common part of all editions.
class SDKEdition : public SDKMan
{
public:
    bool IsLoginSucced() override;
    bool CanShare() override;
    std::optional<std::string> SDKCPUAbi() override;

    bool HasSDKExit() override;
    void ExitGame() override;
    void ExitGameSuccessCallBack(const std::string& msg) override;
    void ExitGameFailCallBack(const std::string& msg) override;

    /// Asks the platform to which user the login token belongs. The scripts get the answer and set the user.
    void DoRequestPlatformUserInfoByToken();
    void OnGetServerPlatformUserInfoCallback(int code, const std::string& msg);
    /// Sets the user's id, which the scripts have read from the platform's answer.
    void SetServerPlatformUserInfo(const std::string& info_uid);

    /// Sends a payment to the platform. InternalPaySuccessCallBack or InternalPayFailCallBack follows at once.
    void PurchaseInternal(const ZoInternalPayInfo& data) override;
    /// Takes the platform's answer to PurchaseInternal: the status and the text.
    void OnBuyItemInternalCallback(int code, const std::string& msg);
    void InternalPaySuccessCallBack(const std::string& msg) override;
    void InternalPayFailCallBack(const std::string& msg) override;

protected:
    /// Whether the publisher's package has started and, if needed, an account is logged in. Otherwise it logs "NAME
    /// error! ..." with both states.
    bool IsReady(const char* name, bool needsLogin = true) const;
    bool CanPurchase(const ZoPayInfo& payInfo) const;

    /// Asks whether the package has started, and logs the answer together with the state of the login.
    void RefreshInitState();
    void MarkLoggedIn();
    /// Forgets the account. The player stays logged in.
    void MarkAccountSwitched();
    /// The answer to a login as the log may show it, without its first field, the token.
    static std::string WithoutToken(const std::string& msg);

    /// Logs a request to share, and gives the full path of its image.
    static std::string PrepareShare(const std::string& title, const std::string& summary, const std::string& imageurl);

    virtual std::string GetPlatformUserInfoPostJson();
    static std::string SignedUserInfo(const Channel& channel, const std::string& loginToken, const std::string& key);

    // These stand in the log between a callback's name and its text. The editions differ in them.
    const char* mArrow = "= ";
    const char* mDashes = "----";
};
